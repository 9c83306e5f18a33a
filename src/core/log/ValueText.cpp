#include "core/log/ValueText.h"

#include "engine/scene/SceneObject.h"
#include "engine/text/Format.h"

namespace valueText {

std::string OfNumber(double value) { return NumberText(value); }
std::string OfNumber(float value) { return NumberText(value); }

std::string OfBytes(ByteView bytes, std::string_view separator) {
    std::string text = "[";
    for (size_t i = 0; i < std::min<size_t>(bytes.size(), 10); i++) {
        if (i > 0)
            text += separator;
        text += NumberText(int(bytes[i]), "X2");
    }
    return text + (bytes.size() > 10 ? ", ..." : "") + "](:" + std::to_string(bytes.size()) + ")";
}

std::string OfField(const FieldType& type, const void* value) {
    if (type.kind != FieldKind::reference)
        return type.write ? type.write(value) : std::string(type.name);
    SceneItem* item = type.target(value);
    if (auto* object = dynamic_cast<SceneObject*>(item))
        return object->name;
    auto* component = dynamic_cast<Component*>(item);
    return component ? component->Name() : "null";
}

}  // namespace valueText
