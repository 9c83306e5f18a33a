#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

// A page that the system shows over the whole game: a text, a few choices, and a way out. While it
// is open the back key belongs to it.
class SystemPage : public Component {
    COMPONENT(SystemPage, Component, textTitle, textBody, buttonChoice, buttonClose)
    REQUIRED(textTitle, textBody, buttonClose)

    struct Content {
        std::string title, body;
        std::vector<std::string> choices;
    };
    static constexpr int closed = -1;
    using Answer = std::function<void(int choice)>;

    Ref<Label> textTitle, textBody;
    Ref<Button> buttonChoice;  // hidden; each choice is a copy of it
    Ref<Button> buttonClose;

    // The answer comes once, when the page has gone: the index of the choice, or `closed`.
    static SystemPage& Show(const Content& content, Answer answer = {},
                            std::string_view look = "services/SystemPage");
    static bool IsOpen();
    void Close(int choice = closed);

    void OnLateFrame() override;

private:
    Answer answer;
};
