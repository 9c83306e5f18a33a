#pragma once

#include "engine/ui/InputField.h"
#include "ui/framework/BaseFrame.h"

// Lets the player choose a name: the first time for nothing and led by the guide, later for gems.
class ChangeNicknameFrame : public BaseFrame {
    COMPONENT(ChangeNicknameFrame, BaseFrame, type, textNickname, inputFieldNickname,
              buttonChangeName, textFree, textDia)
    REQUIRED(textNickname, inputFieldNickname, buttonChangeName, textFree, textDia)
    ENUM_MEMBER(Type, Repeat, First)

    Type type = Type::Repeat;
    Ref<Label> textNickname;
    Ref<InputField> inputFieldNickname;
    Ref<Button> buttonChangeName;
    Ref<SceneObject> textFree, textDia;

    void RefreshInfo();
    void OnValueChangeInputField(const std::string& text);
    void ChangeName();
    void SetButtonsInteractable(bool value) override;

    void OnCreated() override;
    void OnEnabled() override;

private:
    void OnChanged();
    void OnRefused();
};
