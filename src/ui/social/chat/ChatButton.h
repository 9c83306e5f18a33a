#pragma once

#include "engine/ui/Button.h"

// Goes from the chat's one line to the whole chat, to nothing, and back.
class ChatButton : public Component {
    COMPONENT(ChatButton, Component, buttonChat, chatFrame, chatSimpleFrame)
    REQUIRED(buttonChat, chatFrame, chatSimpleFrame)

    Ref<Button> buttonChat;
    Ref<SceneObject> chatFrame, chatSimpleFrame;

    void OnClickChat();
    void Close();  // back to the one line

    void OnCreated() override;

private:
    void Show();

    int toggleIdx = 0;
};
