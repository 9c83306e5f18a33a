/*
 * Maps the names that scene files use for operations to the functions that carry them out, and
 * makes such a name usable as the value of a field. Classes add their operations during static
 * initialization; parsing a field later looks the name up and stores a pointer to the map's entry.
 */
#include "engine/scene/SceneEvent.h"

#include <map>
#include <stdexcept>

#include "engine/base/Log.h"

namespace {
// Built on first use, so that "Show" and "Hide" are there whichever source file registers first.
std::map<std::string, SceneOperation, std::less<>>& Operations() {
    static std::map<std::string, SceneOperation, std::less<>> operations{
        {"Show", {"Show", [](SceneObject& target) { target.SetActive(true); }}},
        {"Hide", {"Hide", [](SceneObject& target) { target.SetActive(false); }}}};
    return operations;
}
}  // namespace

const SceneOperation& SceneOperation::Add(std::string name, void (*run)(SceneObject& target)) {
    // Map entries keep their address as others are added, so stored pointers stay valid.
    return Operations()[name] = {name, run};
}

const SceneOperation* SceneOperation::Find(std::string_view name) {
    auto found = Operations().find(name);
    return found == Operations().end() ? nullptr : &found->second;
}

void SceneOperation::TellMissing(const SceneObject& target, std::string_view component) {
    Log::Error(target.Path() + " is called, but has no " + std::string(component));
}

FieldType CustomFieldType<const SceneOperation*>::Make() {
    FieldType type;
    type.name = "operation";
    type.parse = [](void* value, std::string_view text) {
        const SceneOperation* operation = SceneOperation::Find(text);
        // The exception is how the reader of a file learns of it and can add the place.
        if (!operation)
            throw std::invalid_argument("no operation \"" + std::string(text) + "\"");
        *static_cast<const SceneOperation**>(value) = operation;
    };
    type.write = [](const void* value) {
        const auto* operation = *static_cast<const SceneOperation* const*>(value);
        return operation ? operation->name : "";
    };
    return type;
}
