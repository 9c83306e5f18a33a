/*
 * Runs what the token games share: the balance, the start buttons and the lock on the screen. A
 * tap goes through OnClickStart, which checks the tokens, locks the buttons and asks the server;
 * only its agreement leads to the subclass's Start, and a refusal or failure unlocks again. From
 * Start on, the subclass must call SetButtonInteractables(true) once its results are shown.
 * Changes of the balance or the season come back through user events to Refresh.
 */
#include "ui/luck/EventGamePanel.h"

#include "core/present/VnWidgetExtension.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/TabItem.h"
#include "ui/framework/widgets/NoticeChild.h"

REGISTER_COMPONENT(EventGamePanel)

namespace {
constexpr std::array counts{1, 5, 30};

// A tap on it changes nothing, and locked it could not be read.
bool IsOpenTab(const Button& button) {
    const TabItem* tab = button.GetComponent<TabItem>();
    return tab && tab->IsActivated();
}
}  // namespace

void EventGamePanel::OnCreated() {
    for (size_t i = 0; i < counts.size(); ++i) {
        // at() throws if fewer than three buttons are set, so the plain indexing in Refresh stays
        // in range.
        Button& button = *startButtons.at(i);
        button.object->Find("Label")->GetComponent<Label>()->text = Format(LC("{0}회"), counts[i]);
        button.eventClick.Add(this, [this, i] { OnClickStart(counts[i]); });
    }
    User::instance->EventUpdateUserInfoInt.Add(this, [this](const std::string& key, int) {
        if (key == Rules().tokenKey)
            Refresh();
    });
    User::instance->eventChangeServerEvent.Add(this, &EventGamePanel::OnSeason);
    User::instance->eventServerEvents.Add(this, &EventGamePanel::Refresh);
    Refresh();
}

int EventGamePanel::Tokens() const { return User::instance->userInfo->IntField(Rules().tokenKey); }

void EventGamePanel::Refresh() {
    bool runs = User::instance->IsServerEvent(Rules().event);
    textTokens->text = ToStringLC(Tokens(), "N0");
    for (size_t i = 0; i < counts.size(); ++i)
        startButtons[i]->object->Find("Dot")->SetActive(runs && Tokens() >= counts[i]);
    GetComponent<NoticeChild>()->SetNotice(runs && Tokens() > 0);
    const auto& dates = User::instance->userInfo->serverEvent.fromUntilDate;
    // The second date is where the season stops, so a second is taken off: an end at midnight on
    // the 8th shows the 7th.
    if (runs && dates.size() >= 2)
        textDate->text = Format("{0} ~ {1}", dates[0].ToString("yyyy-MM-dd"),
                                (dates[1] - TimeSpan::FromSeconds(1)).ToString("yyyy-MM-dd"));
}

// A season without this game hides the page, on which it would stand still.
void EventGamePanel::OnSeason() {
    Refresh();
    if (!User::instance->IsServerEvent(Rules().event))
        Finish();
}

void EventGamePanel::OnClickStart(int count) {
    if (Tokens() < count)
        return AlertUI::Show(Rules().tooFew);
    // Locked before the request goes out, so a second tap can't start another game while the
    // answer is pending.
    SetButtonInteractables(false);
    ServerRequest request{.action = "/checkUpdate",
                          .refused = [this](const Json&) { SetButtonInteractables(true); }};
    request.show = [this, count](const Json&) {
        // A new season may have taken the tokens meanwhile.
        if (Tokens() >= count)
            Start(count);
        else
            SetButtonInteractables(true);
    };
    request.failed = [this](const std::string& error) {
        SetButtonInteractables(true);
        ServerRequest::Logs(Rules().noConnection)(error);
    };
    request.Send(this);
}

void EventGamePanel::SetButtonInteractables(bool value) {
    for (Button* button : startButtons)
        VnWidgetExtension::SetInteractableExt(button, value);
    // Only buttons that the lock itself switched off are recorded, so those that were off before
    // stay off. Unlocking first also keeps a second lock in a row from losing the list.
    for (Button* button : std::exchange(lockedButtons, {}))
        button->interactable = true;
    if (value)
        return;
    for (const char* name : {"ButtonClose", "TabButtons", "../Header/Resources/Dia/ButtonPlus"})
        if (SceneObject* controls = object->Parent()->Find(name))
            for (Button* button : controls->GetComponentsInChildren<Button>(true))
                if (!IsOpenTab(*button) && std::exchange(button->interactable, false))
                    lockedButtons.push_back(button);
}
