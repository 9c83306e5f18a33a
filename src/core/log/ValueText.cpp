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

std::string OfField(const FieldType& type, const void* value, std::string_view separator,
                    int depth) {
    if (depth > MaxDepth)
        return "...";
    switch (type.kind) {
        case FieldKind::list: {
            if (!type.at)
                return std::string(type.name);
            std::string text = "[";
            for (size_t i = 0; i < type.size(value); i++) {
                if (i > 0)
                    text += separator;
                text += OfField(*type.element, type.at(const_cast<void*>(value), i), separator,
                                depth + 1);
            }
            return text + "]";
        }
        case FieldKind::vec2:
            return vn::I(*static_cast<const Vec2*>(value));
        case FieldKind::vec3:
            return vn::I(*static_cast<const Vec3*>(value));
        case FieldKind::record:
            return OfRecord(*type.record, value, separator, depth);
        case FieldKind::reference: {
            SceneItem* item = type.target(value);
            if (auto* object = dynamic_cast<SceneObject*>(item))
                return object->name;
            auto* component = dynamic_cast<Component*>(item);
            return component ? component->Name() : "null";
        }
        default:
            return type.write ? type.write(value) : std::string(type.name);
    }
}

std::string OfRecord(const Record& record, const void* object, std::string_view separator,
                     int depth) {
    if (depth > 2)
        return std::string(record.name);
    std::string text = std::string(record.name) + "{ ";
    std::string between;
    for (const Field& field : record.fields) {
        text +=
            between + std::string(field.name) + " = " +
            OfField(*field.type, field.address(const_cast<void*>(object)), separator, depth + 1);
        between = std::string(separator) + " ";
    }
    return text + " }";
}

}  // namespace valueText
