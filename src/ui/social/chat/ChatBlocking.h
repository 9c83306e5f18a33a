#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "player/ChatBlockInfo.h"

// A player in one of the two lists of blocking, with the button that moves them to the other.
class ChatBlockRow : public Component {
    COMPONENT(ChatBlockRow, Component, textName, button)
    REQUIRED(textName, button)

    Ref<Label> textName;
    Ref<Button> button;
    int userIdx = 0;

    void SetUserInfo(const ChatBlockInfo& info);

protected:
    struct Request {
        const char *action, *field, *done, *failed;
        void (*apply)(int userIdx, const std::string& name);
    };
    void Ask(const Request& request);
};

class ChatBlockUserItem : public ChatBlockRow {
    COMPONENT(ChatBlockUserItem, ChatBlockRow)

    void OnClickBlock();
    void OnCreated() override { button->eventClick.Add(this, &ChatBlockUserItem::OnClickBlock); }
};

class ChatBlockedItem : public ChatBlockRow {
    COMPONENT(ChatBlockedItem, ChatBlockRow)

    void OnClickUnblock();
    void OnCreated() override { button->eventClick.Add(this, &ChatBlockedItem::OnClickUnblock); }
};

// A list of such rows, with the number of blocked players.
class ChatBlockList : public Component {
    COMPONENT(ChatBlockList, Component, textMaxChatBlockNum, baseItem, objectEmpty)
    REQUIRED(textMaxChatBlockNum, baseItem, objectEmpty)

    Ref<Label> textMaxChatBlockNum;
    Ref<ChatBlockRow> baseItem;
    Ref<SceneObject> objectEmpty;

    virtual void RefreshInfos() { Show({}, false); }

    void OnCreated() override;
    void OnEnabled() override { RefreshInfos(); }

protected:
    void Show(const std::vector<ChatBlockInfo>& userInfos, bool usable);
};

// Those who have written lately.
class ChatBlockUserPanel : public ChatBlockList {
    COMPONENT(ChatBlockUserPanel, ChatBlockList)

    void RefreshInfos() override;
};

// Those whose lines are hidden.
class ChatBlockedPanel : public ChatBlockList {
    COMPONENT(ChatBlockedPanel, ChatBlockList)

    void RefreshInfos() override;
};
