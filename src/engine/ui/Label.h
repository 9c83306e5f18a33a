#pragma once

#include "engine/text/TextLayout.h"
#include "engine/ui/Graphic.h"

// A text in the interface. All fields of TypeStyle (size, weight, align, ...) and TextPaint
// (outlineWidth, ...) are its own; write them at any time.
class Label : public Graphic, public TypeStyle, public TextPaint {
    COMPONENT(Label, Graphic, text, font, size, weight, align, verticalAlign, overflow, wrapping,
              richText, lineHeight, characterSpacing, wordSpacing, lineSpacing, paragraphSpacing,
              autoSize, minSize, maxSize, maxCondense, outlineColor, outlineWidth, shadowColor,
              shadowOffset, shadowSoftness)

    std::string text;
    uint32_t visibleCharacters = UINT32_MAX;  // the rest is there, but not drawn

    // For text that is being written: bytes of the plain text.
    struct Editing {
        bool active = false, cursor = false;
        size_t selectionStart = 0, selectionEnd = 0;
        size_t composingStart = 0, composingEnd = 0;
        size_t cursorAt = 0;
        float scroll = 0;  // how far the text has moved to the left
    };
    Editing editing;

    // The room the text would like, known as soon as the text is written.
    Vec2 PreferredSize(float width = 1e9f);

    // The text as it stands in the rectangle now.
    const TextLayout& Layout();

    void Draw(UiPainter& painter) override;
    LayoutWish Wish(int axis) override;
    bool WishChanged() override;

private:
    bool Measure();
    void DrawEditing(UiPainter& painter);
    Color Ink() const;

    TextLayout layout;
    bool wishChanged = true;
    float measuredWidth = -1;  // that `measured` belongs to
    Vec2 measured;
    Vec3 drawnAt;
};
