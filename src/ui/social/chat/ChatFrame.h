#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollRect.h"
#include "ui/social/chat/ChatSimpleFrame.h"

// The whole chat. What the player writes goes to the game server first, and what that allows is
// published in the chat store.
class ChatFrame : public Component {
    COMPONENT(ChatFrame, Component, buttonReport, inputField, textArea, buttonSend, buttonTabs,
              spriteSelected, spriteUnselected, chatSimpleFrame, rollingNotice, scrollRect)
    REQUIRED(buttonReport, inputField, textArea, buttonSend, buttonTabs, chatSimpleFrame,
             rollingNotice, scrollRect)
    static constexpr size_t CHAT_LIMIT_COUNT = 1;
    static constexpr float CHAT_LIMIT_TIME = 10;  // seconds with the chat open

    Ref<Button> buttonReport, buttonSend;
    Ref<InputField> inputField;
    Ref<Label> textArea;
    std::vector<Ref<Button>> buttonTabs;  // by ChatType
    const Sprite *spriteSelected = nullptr, *spriteUnselected = nullptr;
    Ref<ChatSimpleFrame> chatSimpleFrame;
    Ref<SceneObject> rollingNotice;
    Ref<ScrollRect> scrollRect;
    ChatType chatType = ChatType::all;

    void OnClickSend();
    void OnClickTab(int idx);
    void OnClickButtonReport();
    void OnValueChangeInputField(const std::string& text);

    void RefreshTabs();
    void RefreshChat() { OnChangeChats(chatType, ChatStore::instance->chats[int(chatType)]); }
    void OnChangeChats(ChatType type, const std::vector<Chat>& chats);

    void OnCreated() override;
    void OnEnabled() override { RefreshTabs(); }
    void OnFrame() override;

    // --- no caller in the game yet
    bool IsInputFieldFocused() const { return inputField->IsFocused(); }

private:
    bool CheckMayWrite() const;

    std::vector<float> remainChatTimes;
    bool scrollToEnd = false;
};
