/*
 * Edits a text with a cursor and an anchor, both byte offsets into UTF-8, and shows it through a
 * label. Typed and pasted text goes through OnText, which filters it, and then through Replace and
 * SetText, which raises the change event. A word still being composed is kept apart from the text
 * until OnText takes it. Focus begins in OnSelect and ends in OnDeselect; outside of it keys and
 * text are ignored. Show copies the state into the label and has to run before changes can be seen
 * there.
 */
#include "engine/ui/InputField.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/text/Utf.h"
#include "engine/ui/EventSystem.h"

REGISTER_COMPONENT(InputField)

void InputField::SetTextSilently(std::string value) {
    // Taken before the text changes. With the cursor before "def" in "abcdef", the new text
    // "abXYdef" ends in "def" too, and the cursor moves to 7 - 3 = 4.
    std::string behind = text.substr(std::min(cursor, text.size()));
    text = std::move(value);
    if (characterLimit > 0)
        text = CutUtf16(text, size_t(characterLimit));
    // It stays before what stood behind it, if that is still there.
    cursor = text.ends_with(behind) ? text.size() - behind.size() : std::min(cursor, text.size());
    // Steps back from the middle of a UTF-8 sign, whose later bytes all start with the bits 10.
    while (cursor > 0 && cursor < text.size() && (text[cursor] & 0xC0) == 0x80)
        --cursor;
    anchor = cursor;
}

void InputField::SetText(std::string value) {
    std::string old = text;
    SetTextSilently(std::move(value));
    // Compared after the limit has cut the value, so a text that is cut back to the old one raises
    // nothing.
    if (text != old) {
        std::string now = text;  // a handler may write again
        eventValueChanged(now);
    }
}

void InputField::Activate() { EventSystem::Select(object); }

void InputField::Deactivate() {
    if (EventSystem::Selected() == object)
        EventSystem::Select(nullptr);
}

void InputField::OnSelect() {
    if (!IsInteractable())
        return Deactivate();  // or a later click would find it selected already
    focused = true;
    // What Escape brings back.
    before = text;
    cursor = anchor = text.size();
    cursorMoved = Clock::RealTime();
    Rect box = object->rect->WorldBox();
    Input::StartText(box.Min(), box.height);
}

void InputField::OnDeselect() {
    // Makes a second call harmless, so that eventEndEdit comes once for each focus.
    if (!focused)
        return;
    // Has to come while focused is still set, since OnText drops everything without it.
    TakeOpenWord();
    focused = false;
    Input::StopText();
    std::string now = text;
    eventEndEdit(now);
}

// Korean is composed syllable by syllable, and the last one is still open when the player reaches
// for a button or another place in the text.
void InputField::TakeOpenWord() {
    if (composing.empty())
        return;
    Input::wordTaken = true;
    OnText(std::exchange(composing, {}));
}

void InputField::Clear() {
    Input::wordTaken |= !composing.empty();
    composing.clear();
    SetText("");
    // From here on Escape goes back to the emptied text, not to the one from the start of the
    // input.
    AcceptText();
}

void InputField::OnDisabled() {
    Selectable::OnDisabled();
    Deactivate();
    OnDeselect();  // what is out of sight isn't told by the event system
}

// Start of the sign before this place, passing over the later bytes of UTF-8; 0 stays 0.
size_t InputField::Before(size_t place) const {
    while (place > 0 && (text[--place] & 0xC0) == 0x80) {
    }
    return place;
}

size_t InputField::After(size_t place) const {
    if (place < text.size())
        NextCodePoint(text, place);
    return place;
}

void InputField::MoveTo(size_t place, bool select) {
    cursor = place;
    if (!select)
        anchor = place;
    // Restarts the blinking, so the cursor is visible right after a move.
    cursorMoved = Clock::RealTime();
}

size_t InputField::PlaceAt(Vec2 pixel) const {
    if (!textLabel)
        return 0;
    RectTransform& rect = *textLabel->object->rect;
    Vec2 local = rect.FromScreen(pixel) - rect.LocalRect().Min();
    // The scroll is added because the label shows its text shifted by it. The label may still hold
    // a composed word or an older text until the next Show, so the result is limited to the
    // present text.
    return std::min(textLabel->Layout().ByteAt(local + Vec2{textLabel->editing.scroll, 0}),
                    text.size());
}

void InputField::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    if (!focused)
        return;
    TakeOpenWord();
    MoveTo(PlaceAt(event.position), false);
    event.dragging = event.pointerId < 0;  // a mouse also chooses a single letter
}

void InputField::OnDrag(PointerEvent& event) {
    if (focused)
        MoveTo(PlaceAt(event.position), true);
}

void InputField::Replace(size_t from, size_t to, const std::string& by) {
    std::string changed = text;
    changed.replace(from, to - from, by);
    // SetTextSilently keeps the cursor before what stands behind it, so setting it to the end of
    // the replaced part brings it behind the insertion. Replacing "b" in "abcd" by "XY" sets it to
    // 2, and with "cd" behind it ends at 5 - 2 = 3.
    cursor = to;
    cursorMoved = Clock::RealTime();
    SetText(std::move(changed));
}

void InputField::DeleteSelection() {
    Replace(std::min(cursor, anchor), std::max(cursor, anchor), "");
}

void InputField::OnText(std::string_view typed) {
    if (!focused)
        return;
    composing.clear();
    size_t from = std::min(cursor, anchor), to = std::max(cursor, anchor);
    std::string rest = text;
    rest.erase(from, to - from);
    // The selection is already gone from rest, so its room can be used again: with a limit of 5
    // and "ell" chosen in "hello", 3 units are free. A text over the limit gives 0 instead of
    // wrapping around.
    size_t room = characterLimit > 0
                      ? size_t(characterLimit) - std::min(Utf16Length(rest), size_t(characterLimit))
                      : SIZE_MAX;
    std::string soFar = rest;
    // Two counts of the same spot: place in bytes for inserting, index in UTF-16 units for the
    // validation.
    size_t place = from, index = Utf16Length(std::string_view(rest).substr(0, from));
    for (size_t i = 0; i < typed.size();) {
        char32_t sign = NextCodePoint(typed, i);
        if (sign == '\r' || (sign == '\n' && lineType != LineType::multiLine))
            continue;
        // The hook sees the text with the signs accepted so far, so it can judge each one of a
        // paste in its context.
        sign = eventValidate(sign, soFar, int(index), sign);
        if (!sign)
            continue;
        // Signs from 0x10000 on take two UTF-16 units. One that does not fit ends the input
        // instead of being split.
        size_t units = sign >= 0x10000 ? 2 : 1;
        if (units > room)
            break;
        room -= units;
        index += units;
        std::string letter;
        AppendUtf8(letter, sign);
        soFar.insert(place, letter);
        place += letter.size();
    }
    // If no sign was accepted, the selection stays as it is.
    if (place > from)
        Replace(from, to, soFar.substr(from, place - from));
}

void InputField::MoveLine(float direction, bool select) {
    if (!textLabel)
        return;
    const TextLayout& layout = textLabel->Layout();
    Vec2 place = layout.CursorAt(cursor);
    // Up is positive: the cursor moves by the height of one line, and the layout tells which byte
    // lies there.
    place.y += direction * layout.Size() * textLabel->lineHeight;
    MoveTo(std::min(layout.ByteAt(place), text.size()), select);
}

void InputField::OnKey(const KeyPress& press) {
    // While an input method composes, the keys are its own.
    if (!focused || !composing.empty())
        return;
    bool many = lineType != LineType::singleLine;
    bool breaks = lineType == LineType::multiLine;
    bool ends = press.key == Key::Escape || (press.key == Key::Return && !breaks);
    if (ends && press.repeated)
        return;  // still held from closing a window over the text
    size_t low = std::min(cursor, anchor), high = std::max(cursor, anchor);
    if (press.control) {
        std::string chosen = text.substr(low, high - low);
        switch (press.key) {
            case 'a':
                anchor = 0;
                cursor = text.size();
                return;
            case 'c':
            case 'x':
                // Without a selection the clipboard keeps what it has.
                if (chosen.empty())
                    return;
                EventSystem::writeClipboard(chosen);
                if (press.key == 'x')
                    DeleteSelection();
                return;
            case 'v':
                // Pasting takes the same way as typing, so limit, line breaks and validation apply
                // to it.
                return OnText(EventSystem::readClipboard());
            default:
                // Other keys go on to the switch below, so Control with an arrow moves as the
                // arrow alone does.
                break;
        }
    }
    switch (press.key) {
        case Key::Left:
            // Without Shift a selection collapses to its edge on that side, and the cursor does
            // not move a sign further.
            return MoveTo(HasSelection() && !press.shift ? low : Before(cursor), press.shift);
        case Key::Right:
            return MoveTo(HasSelection() && !press.shift ? high : After(cursor), press.shift);
        case Key::Up:
            return many ? MoveLine(1, press.shift) : MoveTo(0, press.shift);
        case Key::Down:
            return many ? MoveLine(-1, press.shift) : MoveTo(text.size(), press.shift);
        case Key::Home:
            return MoveTo(0, press.shift);
        case Key::End:
            return MoveTo(text.size(), press.shift);
        case Key::Backspace:
            if (HasSelection())
                DeleteSelection();
            else if (cursor > 0)
                Replace(Before(cursor), cursor, "");
            return;
        case Key::Delete:
            if (HasSelection())
                DeleteSelection();
            else if (cursor < text.size())
                Replace(cursor, After(cursor), "");
            return;
        case Key::Return: {
            if (breaks)
                return OnText("\n");
            // Copied before the focus goes, so eventSubmit gets the text as it was at Return,
            // whatever handlers write meanwhile.
            std::string now = text;
            Deactivate();
            eventSubmit(now);  // who wants more of the player activates it again
            if (buttonReturn && buttonReturn->IsInteractable())
                buttonReturn->Click();
            return;
        }
        case Key::Escape:
            // Restored before the focus is given up, so that the end of the input reports the old
            // text.
            SetText(before);
            return Deactivate();
        default:
            return;
    }
}

void InputField::Show() {
    Selectable::Show();
    if (placeholder)
        placeholder->enabled = text.empty() && composing.empty();
    if (!textLabel)
        return;
    Label& label = *textLabel;
    size_t low = std::min(cursor, anchor), high = std::max(cursor, anchor);
    label.richText = false;
    label.text = text;
    // Only the label shows the open word in place of the selection; the text itself is unchanged
    // until the word is taken.
    if (!composing.empty())
        label.text.replace(low, high - low, composing);

    Label::Editing& editing = label.editing;
    // The scroll outlasts the reset, because the new one is worked out from it below.
    float scroll = editing.scroll;
    editing = {};
    editing.active = focused;
    if (lineType == LineType::singleLine)
        label.wrapping = false;
    if (!focused)
        return;
    editing.composingStart = low;
    editing.composingEnd = editing.cursorAt = low + composing.size();
    if (composing.empty()) {
        editing.selectionStart = low;
        editing.selectionEnd = high;
        editing.cursorAt = cursor;
    }
    double since = Clock::RealTime() - cursorMoved;
    // Visible for the first .6 of each second since the last move, hidden for the rest.
    editing.cursor = since - int64_t(since) < .6;
    if (lineType == LineType::singleLine) {
        // The cursor stays in sight in texts longer than the field.
        float width = label.object->rect->Size().x;
        float at = label.Layout().CursorAt(editing.cursorAt).x;
        // Scrolls only as far as needed to keep the cursor 2 inside the edges. With a width of
        // 100, the cursor at 150 and no scroll yet, the limits are 52 and 148, so it becomes 52.
        editing.scroll = Clamp(scroll, at - width + 2, std::max(at - 2, 0.f));
        editing.scroll = std::max(editing.scroll, 0.f);
        // A text that fits again, after deleting for example, is shown from its start.
        if (label.PreferredSize().x <= width)
            editing.scroll = 0;
    }
}
