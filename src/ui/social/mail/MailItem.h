#pragma once

#include <optional>

#include "engine/ui/Button.h"
#include "engine/ui/LayoutElement.h"
#include "player/MailInfo.h"
#include "ui/items/Item.h"

class MailFrame;

// One mail: what it says, what it brings and how long it waits.
class MailItem : public Component {
    COMPONENT(MailItem, Component, textTitle, textDesc, itemParent, textDate, buttonConfirm,
              imageMail, spriteGift, spriteMessage, objectTextGet, objectTextConfirm)
    REQUIRED(textTitle, textDesc, itemParent, textDate, buttonConfirm, imageMail, objectTextGet,
             objectTextConfirm)

    Ref<Label> textTitle, textDesc, textDate;
    Ref<SceneObject> itemParent;  // its first cell is copied for each further reward
    Ref<Button> buttonConfirm;
    Ref<Image> imageMail;
    const Sprite *spriteGift = nullptr, *spriteMessage = nullptr;
    Ref<SceneObject> objectTextGet, objectTextConfirm;  // the two faces of the button
    MailInfo mailInfo;
    Ref<MailFrame> mailFrame;

    void SetMailInfo(const MailInfo& mail);
    void SetRemainTime(int seconds);

    void OnClickConfirm();

    void OnCreated() override;
    void OnFrame() override;

private:
    void _ConfirmMail();
    void AskToDelete();

    std::optional<DateTimeOffset> untilDateTimeOffSet;  // none: it waits for ever
    int intRemainTime = 0;
};
