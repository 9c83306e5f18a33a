/*
 * Fills one title's entry: its name, its effect, its medal and the button that puts it on or takes
 * it off. Owning is read from the quest's level and wearing from the key in the user's info, so
 * neither can fall out of step with a copy here. _RefreshText redraws the whole entry,
 * RefreshEquip just what depends on wearing. OnClickEquip changes the user's key and does not
 * redraw by itself.
 */
#include "ui/quests/CalledQuestItem.h"

#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(CalledQuestItem)

namespace {
// The grey that the texts bring along can't be read on a tray.
std::string Lightened(std::string text) {
    // Only the first match is replaced.
    if (size_t at = text.find("#555555"); at != std::string::npos)
        text.replace(at, 7, "#8C90A4");
    return text;
}

// A place that is visited again keeps its emblem.
std::string EmblemOf(const std::string& title) {
    constexpr std::pair<std::string_view, const char*> again[] = {
        {"title_clear6", "title_clear5"},
        {"title_clear12", "title_clear2"},
        {"title_clear14", "title_clear4"},
        {"title_clear16", "title_clear7"}};
    for (auto [later, first] : again)
        if (title == later)
            return first;
    return title;
}
}  // namespace

void CalledQuestItem::OnCreated() {
    QuestItem::OnCreated();
    buttonEquip->eventClick.Add(this, &CalledQuestItem::OnClickEquip);
    // Stays so until _RefreshText finds the title owned.
    buttonEquip->interactable = false;
}

void CalledQuestItem::SetQuest(const QuestCsvData* row) {
    QuestItem::SetQuest(row);
    RefreshEquip();
}

bool CalledQuestItem::IsWorn() const {
    return csvData && User::instance->userInfo->calledTitleKey == csvData->uniqueIdStr;
}

void CalledQuestItem::RefreshEquip() {
    textEquip->text = LC(IsWorn() ? "해제" : "장착");
    buttonEquip->GetComponent<Image>()->sprite = IsWorn() ? spriteEquip : spriteUnequip;
    objectWorn->SetActive(IsWorn());
    // Dark text marks a title that can be put on now. A worn one gets the light colour, and one
    // not owned gets it at .3 opacity.
    textEquip->color =
        IsOwned() && !IsWorn() ? Color::Rgb(0x552604) : Color::Rgb(0xFFF6E6, IsOwned() ? 1 : .3f);
}

void CalledQuestItem::_RefreshText() {
    QuestItem::_RefreshText();
    if (!csvData)
        return;
    const bool owned = IsOwned();
    textCalledTitle->text = Lightened(Format(
        owned ? "<color=#00ff00>{0}</color>" : "<color=#555555>{0}</color>", csvData->title));
    // The grey is lightened in the template, before the description goes in, so the description's
    // own colours are left alone.
    textStatDesc->text = Format(Lightened(LC(owned ? "보유 효과 : <color=#00ff00>{0}</color>"
                                                   : "보유 효과 : <color=#555555>{0}</color>")),
                                Format(LC(csvData->statDesc1), csvData->stat1Value));
    buttonEquip->interactable = owned;
    ShowMedal();
    RefreshEquip();
}

void CalledQuestItem::ShowMedal() {
    constexpr uint32_t ribbons[] = {0x3FAE62, 0xE5504A, 0x3F8FE0, 0x9A55DD};
    const bool owned = IsOwned();
    objectOwned->SetActive(owned);
    imageEmblem->SetSprite(EmblemOf(csvData->uniqueIdStr));
    imageEmblem->color = Color::Rgb(owned ? 0xA8560E : 0x3E4780);
    // The ribbons repeat after four: typeIdx 6 leaves 2 and gets 0x3F8FE0.
    imageRibbon->color =
        Color::Rgb(ribbons[size_t(csvData->typeIdx) % std::size(ribbons)], owned ? 1 : .4f);
}

void CalledQuestItem::OnClickEquip() {
    // A worn title can be taken off even if it is not owned; putting one on needs ownership.
    if (!IsWorn() && !IsOwned())
        return;
    User::instance->SetCalledTitleKey(IsWorn() ? "" : csvData->uniqueIdStr);
    UiSound::Play(&AudioClips::equipSound);
}
