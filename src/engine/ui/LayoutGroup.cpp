/*
 * Reads and writes Padding as four numbers in a text, and gives derived groups their common
 * ground: which children take part, and where the content begins.
 */
#include "engine/ui/LayoutGroup.h"

#include <sstream>
#include <stdexcept>

#include "engine/ui/Layout.h"

REGISTER_COMPONENT(LayoutGroup)

FieldType CustomFieldType<Padding>::Make() {
    FieldType type;
    type.name = "left top right bottom";
    type.parse = [](void* value, std::string_view text) {
        // Filled apart from the target, so a text that fails to parse leaves the old value
        // untouched.
        Padding padding;
        std::istringstream words{std::string(text)};
        if (!(words >> padding.left >> padding.top >> padding.right >> padding.bottom))
            throw std::invalid_argument("expected \"left top right bottom\"");
        *static_cast<Padding*>(value) = padding;
    };
    type.write = [](const void* value) {
        auto& p = *static_cast<const Padding*>(value);
        return fieldParsing::Write(p.left) + " " + fieldParsing::Write(p.top) + " " +
               fieldParsing::Write(p.right) + " " + fieldParsing::Write(p.bottom);
    };
    return type;
}

std::vector<RectTransform*> LayoutGroup::LaidOut() const {
    std::vector<RectTransform*> children;
    for (SceneObject* child : object->Children())
        if (Layout::IsLaidOut(*child))
            children.push_back(child->rect);
    return children;
}

float LayoutGroup::StartOffset(int axis, float contentLength) const {
    Vec2 size = object->rect->Size();
    // In a width of 200 with 10 padding on both sides, content of 100 leaves 80 spare; centred, it
    // starts at 10 + 40 = 50. Content that is too long makes spare negative and sticks out
    // according to the alignment.
    float spare = (axis == 0 ? size.x : size.y) - contentLength - PaddingSum(axis);
    return PaddingStart(axis) + spare * Alignment(axis);
}
