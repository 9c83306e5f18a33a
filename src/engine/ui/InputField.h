#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

// Return ends the input, or starts a new line. A wrapped text is one line that may take several to
// show.
ENUM(LineType, singleLine, wrapped, multiLine)

// A text that the player writes.
class InputField : public Selectable,
                   public PointerClickHandler,
                   public DragHandler,
                   public KeyHandler {
    COMPONENT(InputField, Selectable, text, textLabel, placeholder, characterLimit, lineType,
              buttonReturn)

    const std::string& Text() const { return text; }
    // Raises eventValueChanged when it differs, also for code; a handler may write again.
    void SetText(std::string value);
    void SetTextSilently(std::string value);

    Ref<Label> textLabel;
    Ref<Graphic> placeholder;  // shows while the text is empty
    int characterLimit = 0;    // UTF-16 units; 0: none
    LineType lineType = LineType::singleLine;
    Ref<Button> buttonReturn;  // what return clicks, if it can be pressed; may be missing

    Event<const std::string&> eventValueChanged;
    Event<const std::string&> eventEndEdit;  // focus lost or input confirmed
    Event<const std::string&> eventSubmit;   // return was pressed

    // Asked for each sign before it enters: (text, index, sign) -> the sign to take, 0 for none.
    Hook<char32_t, const std::string&, int, char32_t> eventValidate;

    void Activate();
    void Deactivate();
    // Escape goes back to what is written now.
    void AcceptText() { before = text; }
    void Clear();  // with the word that is still being composed
    bool IsFocused() const { return focused; }
    // Whether Escape has anything to take back.
    bool IsChanged() const { return focused && (text != before || !composing.empty()); }

    void Show() override;
    void OnPointerDown(PointerEvent& event) override;
    bool TakesQuickPresses() const override { return true; }
    void OnPointerClick(PointerEvent& event) override {}
    void OnDrag(PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnKey(const KeyPress& key) override;
    void OnText(std::string_view typed) override;
    void OnComposing(std::string_view composed) override { composing = composed; }
    void OnDisabled() override;

    // Written by files and copies only.
    std::string text;

private:
    bool HasSelection() const { return cursor != anchor; }
    void TakeOpenWord();
    void MoveTo(size_t place, bool select);
    size_t Before(size_t place) const;
    size_t After(size_t place) const;
    size_t PlaceAt(Vec2 pixel) const;
    void Replace(size_t from, size_t to, const std::string& by);
    void DeleteSelection();
    void MoveLine(float direction, bool select);

    bool focused = false;
    size_t cursor = 0, anchor = 0;  // bytes; the selection lies between them
    std::string composing, before;
    double cursorMoved = 0;
};
