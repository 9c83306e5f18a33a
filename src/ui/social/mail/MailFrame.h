#pragma once

#include <set>

#include "ui/framework/BaseFrame.h"
#include "ui/social/mail/MailItem.h"

// The mailbox. A claim is granted at once; the server hears of it in the same save as of the
// rewards, so that it keeps both or neither.
class MailFrame : public BaseFrame {
    COMPONENT(MailFrame, BaseFrame, buttonConfirmAll, baseMailItem, objectEmpty)
    REQUIRED(buttonConfirmAll, baseMailItem, objectEmpty)

    static inline Ref<MailFrame> Instance;
    Ref<Button> buttonConfirmAll;
    Ref<MailItem> baseMailItem;
    Ref<SceneObject> objectEmpty;

    void SetMailInfos(const std::vector<MailInfo>& mails);
    void OnClickConfirmAll();
    void SetButtonsInteractable(bool value) override;

    // The steps of a claim, in their order. A save holds one list of claims, so the last must have
    // left.
    static bool CheckNoClaimWaits();
    void RecordClaims(const std::vector<int64_t>& mailIdxs);
    static void ShowRewards(const std::vector<VEKReward>& rewards);
    static void PostClaims();

    void OnCreated() override;
    void OnEnabled() override;

private:
    void OnChangeMails();

    // A reply that was written before the server heard of a claim can bring the mail again.
    std::set<int64_t> claimed;
};
