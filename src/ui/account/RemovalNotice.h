#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"

// Shows the notice that an account is being removed. Answers its empty line for the date.
inline Label* ShowRemovalNotice(SceneObject& notice, const std::string& userId) {
    notice.SetActive(true);
    notice.Find("Frame/TextAccount")->GetComponent<Label>()->text = "Your Account: " + userId;
    Label* date = notice.Find("Frame/TextDate")->GetComponent<Label>();
    date->text.clear();
    return date;
}
