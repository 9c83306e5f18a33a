#pragma once

#include "engine/text/DateTime.h"
#include "ui/account/AccountRequestFrame.h"

// Meets a player whose account is being removed: counts down to its end, and takes the removal
// back. The back key does not close it.
class PopupAccountRestore : public AccountRequestFrame {
    COMPONENT(PopupAccountRestore, AccountRequestFrame, GDPRAccountRemovalProcessNotice,
              textRequestDate, textCompleteDate)
    REQUIRED(GDPRAccountRemovalProcessNotice, textRequestDate, textCompleteDate)

    Ref<SceneObject> GDPRAccountRemovalProcessNotice;
    Ref<Label> textRequestDate, textCompleteDate;

    // Midnight in Korea, 31 days after the day of the request; 8 under the European rules.
    static DateTimeOffset CompleteDate(DateTimeOffset requested, bool gdpr);
    static std::string Countdown(TimeSpan remaining);

    void OnClickConfirm() override;
    void OnClickClose() override;

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override { RefreshCompleteDateText(); }
    void OnDisabled() override {}

private:
    void RefreshCompleteDateText();
    void OnApplicationWantsToQuit();

    DateTimeOffset completeDate;
    bool completed = false, isGdpr = false;
    Ref<Label> textCompleteDateGDPR;
};
