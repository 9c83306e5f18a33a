/*
 * Makes a hero's portrait react to touch inside a larger button. The detector on the portrait
 * receives the pointer events; presses, releases and clicks are handed on to the parent button,
 * while a long press opens a bubble about the hero. SetData and SetNull keep uniqueId in step with
 * the icon, and the long press looks the hero up by that id.
 */
#include "ui/heroes/CharacterSimple.h"

#include "data/tables/CharacterCsvData.h"
#include "data/text/NumberHelper.h"
#include "engine/ui/Button.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/Tooltips.h"
#include "ui/framework/widgets/PointerEventDetector.h"

REGISTER_COMPONENT(CharacterSimple)

void CharacterSimple::OnCreated() {
    // Looked up once, so a portrait moved under another button later keeps the first. With no
    // button around it the pointer handlers do nothing.
    parentButton = object->GetComponentInParent<Button>();
    if (auto* detector = GetComponent<PointerEventDetector>()) {
        detector->ifLongDownDispachedDoesNotClick = true;
        detector->onPointerClick.Add(this, &CharacterSimple::OnPointerClick);
        // The button shows that it is held.
        detector->onPointerDown.Add(this, [this](PointerEvent& event) {
            if (parentButton)
                parentButton->OnPointerDown(event);
        });
        detector->onPointerUp.Add(this, [this](PointerEvent& event) {
            if (parentButton)
                parentButton->OnPointerUp(event);
        });
        detector->onPointerDownLong.Add(this, &CharacterSimple::OnPointerLongDown);
    }
}

void CharacterSimple::SetData(const std::string& heroId, int level, int grade, int upgrade, int,
                              int, float expRate) {
    uniqueId = heroId;
    iconUI->SetData(heroId, level, grade, upgrade, 0, 0, expRate);
}

void CharacterSimple::SetNull() {
    uniqueId.clear();
    iconUI->SetNullData();
}

void CharacterSimple::OnPointerClick(PointerEvent&) {
    if (parentButton)
        parentButton->Click();
}

void CharacterSimple::OnPointerLongDown(PointerEvent&) {
    // The level and grade given to SetData play no part here: the text comes from the user's own
    // hero with this id, and without one no bubble appears.
    const AttributeContainer* hero =
        useTooltip && !uniqueId.empty() ? User::instance->GetAttrByUniqueId(uniqueId) : nullptr;
    if (!hero)
        return;
    const CharacterCsvData& row = *hero->csvData;
    std::string text =
        LC(row.name) + "\n" + LC("전투력") + ": " +
        NumberHelper::GetNumString(hero->GetPower(), 0) + "\n" +
        LocalizeString::Format(LC("전직:{0}\nBrannic:{1}"), LC(row.preJob), LC(row.hunterJob));
    Rect box = object->rect->WorldBox();
    // Placed from the portrait's box: at x 200, y 400, width 100 and height 120 the point is 210,
    // 340.
    SpeechBubbleUI* bubble =
        Tooltips::ShowTooltipBubble(text, {box.x + 0.1f * box.width, box.y - 0.5f * box.height, 0});
    if (bubble)
        bubble->tailDirectionV = SpeechBubbleUITailDirectionV::Up;
}
