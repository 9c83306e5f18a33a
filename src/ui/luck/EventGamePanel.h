#pragma once

#include "data/enums/ServerEventType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

// A game of luck in the event screen, played 1, 5 or 30 times for as many tokens. While it runs,
// the screen can't be left and keeps its tab.
class EventGamePanel : public Component {
    COMPONENT(EventGamePanel, Component, startButtons, textTokens, textDate)
    REQUIRED(startButtons, textTokens, textDate)

    std::vector<Ref<Button>> startButtons;  // each with the children "Label" and "Dot"
    Ref<Label> textTokens, textDate;

    void OnClickStart(int count);
    void SetButtonInteractables(bool value);

    void OnCreated() override;

protected:
    struct Game {
        ServerEventType event;
        const char *tokenKey, *tooFew, *noConnection;
    };
    virtual Game Rules() const = 0;
    virtual void Start(int count) = 0;  // the server has agreed, and the buttons are locked
    virtual void Finish() = 0;  // shows what a game that runs has brought so far, and unlocks them
    int Tokens() const;

private:
    void Refresh();
    void OnSeason();

    std::vector<Ref<Button>> lockedButtons;  // of the screen around it
};
