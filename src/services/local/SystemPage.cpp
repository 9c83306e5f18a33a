/*
 * Builds a page from a template, fills it and gives the player's choice back through a callback.
 * One shared reference holds the page on show, and a new page closes the one before it. The
 * buttons and the Escape key all end in Close.
 */
#include "services/local/SystemPage.h"

#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"

REGISTER_COMPONENT(SystemPage)

namespace {
Ref<SystemPage> shown;
}

SystemPage& SystemPage::Show(const Content& content, Answer answer, std::string_view look) {
    // The old page's answer is called with `closed` here, before the new page exists.
    if (shown)
        shown->Close();
    SceneObject& root = Instantiate(*Templates::Get(look));
    root.name = "SystemPage";
    Scenes::Keep(root);
    SystemPage& page = *root.GetComponent<SystemPage>();
    shown = &page;
    page.answer = std::move(answer);
    page.textTitle->text = content.title;
    page.textBody->text = content.body;
    page.buttonClose->eventClick.Add(&page, [&page] { page.Close(); });
    // A look without buttonChoice will do as long as there are no choices.
    for (int i = 0; i < int(content.choices.size()); ++i) {
        Button& button = Instantiate(page.buttonChoice, page.buttonChoice->object->Parent());
        button.object->name = "Choice" + std::to_string(i + 1);
        button.object->SetActive(true);
        button.object->GetComponentInChildren<Label>()->text = content.choices[size_t(i)];
        button.eventClick.Add(&page, [&page, i] { page.Close(i); });
    }
    return page;
}

bool SystemPage::IsOpen() { return shown; }

void SystemPage::Close(int choice) {
    // Taken out first, so that a second Close finds no answer to call, even one made from within
    // the answer.
    Answer tell = std::exchange(answer, {});
    object->Destroy();
    if (tell)
        tell(choice);
}

// After the game's own frames have seen that the key is not theirs.
void SystemPage::OnLateFrame() {
    if (Input::KeyPressed(Key::Escape))
        Close();
}
