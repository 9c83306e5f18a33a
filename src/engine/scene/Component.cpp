/*
 * Keeps the registry of component classes, on which lookups by name, the order inside a physics
 * step and the copying of trees rest. A class enters it once, while its static type is built, and
 * takes its step order from the list set at that time; setting a new list computes the order of
 * all known classes again. Copying marks each original with the number of the current run, so
 * marks of earlier runs go stale without any clean-up.
 */
#include "engine/scene/Component.h"

#include <algorithm>
#include <map>

#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneTransitions.h"

ComponentType& Component::StaticType() {
    static ComponentType& type = ComponentTypeOf<Component>();
    return type;
}

Component::~Component() = default;

Component::Switch& Component::Switch::operator=(bool value) {
    if (on == value)
        return *this;
    on = value;
    // Without an object there is nothing to refresh, and the flag alone is kept.
    if (owner.object && !owner.IsDestroyed())
        SceneTransitions::Refresh(owner);
    return *this;
}

namespace {
struct Registry {
    std::map<std::string_view, ComponentType*> byName;
    std::vector<ComponentType*> all;
    std::vector<std::string_view> stepOrder;
};
// Built on first use, because classes register during static initialization, whose order across
// source files is not fixed.
Registry& Types() {
    static Registry registry;
    return registry;
}

int StepOrderOf(const ComponentType& type) {
    const auto& order = Types().stepOrder;
    // The nearest named class counts: with the order {"A", "B"}, an unnamed class derived from B
    // gets 2. One with no named ancestor gets 0 and so comes before them all.
    for (const ComponentType* t = &type; t; t = t->base) {
        auto found = std::find(order.begin(), order.end(), t->Name());
        if (found != order.end())
            return int(found - order.begin()) + 1;
    }
    return 0;
}
}  // namespace

void ComponentType::Register(ComponentType& type) {
    auto& types = Types();
    types.byName[type.Name()] = &type;
    type.stepOrder = StepOrderOf(type);
    types.all.insert(std::upper_bound(types.all.begin(), types.all.end(), &type,
                                      [](auto* a, auto* b) { return a->Name() < b->Name(); }),
                     &type);
}

ComponentType* ComponentType::Find(std::string_view name) {
    auto found = Types().byName.find(name);
    return found == Types().byName.end() ? nullptr : found->second;
}

const Record* ComponentRecord(std::string_view className) {
    const ComponentType* type = ComponentType::Find(className);
    return type ? type->record : nullptr;
}

const std::vector<ComponentType*>& ComponentType::All() { return Types().all; }

void ComponentType::SetStepOrder(std::vector<std::string_view> classes) {
    Types().stepOrder = std::move(classes);
    for (ComponentType* type : Types().all)
        type->stepOrder = StepOrderOf(*type);
    SceneTransitions::OrderChanged();
}

uint32_t CloneMap::run = 0;

void CloneMap::Begin() { ++run; }

void CloneMap::Note(const SceneItem& original, SceneItem& copy) {
    auto& source = const_cast<SceneItem&>(original);
    source.cloneRun = run;
    source.copy = &copy;
}

SceneItem* CloneMap::CopyOf(SceneItem* original) {
    // An original outside the copied tree has no mark of this run and is returned itself, so
    // references out of the tree stay as they are.
    return original->cloneRun == run ? original->copy : original;
}

std::vector<std::string_view> SplitNames(std::string_view names) {
    std::vector<std::string_view> parts;
    while (!names.empty()) {
        size_t comma = names.find(',');
        std::string_view name = names.substr(0, comma);
        names.remove_prefix(comma == names.npos ? names.size() : comma + 1);
        // For nothing but blanks the search gives npos, which min cuts to the length: "a, ,b"
        // yields "a" and "b".
        name.remove_prefix(std::min(name.find_first_not_of(' '), name.size()));
        if (!name.empty())
            parts.push_back(name);
    }
    return parts;
}
