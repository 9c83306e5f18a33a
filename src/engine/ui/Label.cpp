/*
 * Draws a text with its inline pictures and, while it is being edited, its selection, composing
 * mark and cursor. Methods that need the text in its present form go through Measure first, which
 * hands text and style to the shared layout and drops the cached size when something has changed.
 * The layout pass asks WishChanged and then Wish for the room needed; Draw fits the layout to the
 * rectangle as it is by then.
 */
#include "engine/ui/Label.h"

#include "engine/gfx/SpriteLibrary.h"
#include "engine/text/Legible.h"
#include "engine/text/TextDrawing.h"

REGISTER_COMPONENT(Label)

bool Label::Measure() {
    if (!layout.Set(text, *this))
        return false;
    // No real width is negative, so the next PreferredSize has to measure again.
    measuredWidth = -1;
    wishChanged = true;
    return true;
}

Vec2 Label::PreferredSize(float width) {
    Measure();
    if (width != measuredWidth) {
        measured = layout.PreferredSize(width);
        measuredWidth = width;
    }
    return measured;
}

const TextLayout& Label::Layout() {
    Measure();
    layout.Fit(object->rect->Size());
    return layout;
}

LayoutWish Label::Wish(int axis) {
    if (axis == 0)
        return {0, PreferredSize().x, 0};
    // The height of wrapping text follows from the width the rectangle has now, so axis 0 has to
    // be settled before axis 1 is asked.
    return {0, PreferredSize(wrapping ? object->rect->Size().x : 1e9f).y, 0};
}

bool Label::WishChanged() {
    Measure();
    // Reading the flag clears it: a change is reported once, to whoever asks first.
    return std::exchange(wishChanged, false);
}

void Label::DrawEditing(UiPainter& painter) {
    Rect frame = object->rect->LocalRect();
    float height = layout.Size() * 1.1f;
    auto bar = [&](Vec2 from, float to, float below, float tall, Color tint) {
        painter.list.Begin(nullptr);
        painter.Quad(
            {frame.x + from.x - editing.scroll, frame.y + from.y - below, to - from.x, tall},
            {0, 0, 1, 1}, tint);
    };
    // A part of the text, one bar a line.
    auto mark = [&](size_t start, size_t end, float below, float tall, Color tint) {
        Vec2 from = layout.CursorAt(start);
        for (size_t at = start; at < end;) {
            // Steps over whole UTF-8 letters: bytes of the form 10xxxxxx continue one, so from the
            // first byte of C3 A9 next moves on by two.
            size_t next = at + 1;
            while (next < text.size() && (text[next] & 0xC0) == 0x80)
                ++next;
            Vec2 to = layout.CursorAt(next);
            // The next letter stands on another line: close the bar before the letter at hand and
            // begin a new one there.
            if (to.y != from.y) {
                bar(from, layout.CursorAt(at).x, below, tall, tint);
                from = to;
            }
            at = next;
            if (at >= end)
                bar(from, to.x, below, tall, tint);
        }
    };
    mark(editing.selectionStart, editing.selectionEnd, height * .2f, height,
         Color::Rgb(0x3DA8FF, .4f));
    mark(editing.composingStart, editing.composingEnd, height * .2f, 2, color);
    if (editing.cursor) {
        Vec2 at = layout.CursorAt(editing.cursorAt);
        bar({at.x - 1, at.y}, at.x + 1, height * .2f, height, color);
    }
}

// Dark letters can't be read on the dark face of a key that is out of use.
Color Label::Ink() const {
    // Weighs the channels by how bright they look: full red gives .3 and is dark, full green gives
    // .59 and isn't. Text with no alpha at all stays invisible when sunk.
    const bool dark = color.r * .3f + color.g * .59f + color.b * .11f < .5f;
    return sunk && dark ? Color::Rgb(0xFFF6E6, .55f * (color.a > 0)) : Legible(color);
}

void Label::Draw(UiPainter& painter) {
    if (text.empty() && !editing.active)
        return;
    // Fits the layout to the rectangle before DrawEditing asks it for cursor places.
    Layout();
    if (editing.active)
        DrawEditing(painter);
    Rect frame = object->rect->LocalRect();
    frame.x -= editing.scroll;
    Affine place = painter.place;
    place.origin += place.x * frame.x + place.y * frame.y;

    TextDrawOptions options;
    options.characters = visibleCharacters;
    // Compared before drawnAt is overwritten below; the text is at rest if its origin is just
    // where the last Draw put it.
    options.atRest = place.origin == drawnAt;
    options.crowded = characterSpacing < -10 && outlineWidth > 0;
    options.material = material;
    drawnAt = place.origin;
    const Color ink = Ink();
    DrawLetters(painter.list, layout, ink.WithAlpha(ink.a * painter.alpha), *this, place, options);

    for (const InlinePicture& picture : layout.Pictures()) {
        const Sprite* sprite = SpriteLibrary::Shared().Get(picture.name);
        if (picture.character >= visibleCharacters || !sprite->page)
            continue;
        painter.list.Begin(sprite->page->GetTexture());
        Rect box{picture.box.x + frame.x, picture.box.y + frame.y, picture.box.width,
                 picture.box.height};
        // White leaves the picture its own colours; of the label's colour it takes only the alpha.
        painter.Quad(box, sprite->Uv(), Color{1, 1, 1, color.a});
    }
}
