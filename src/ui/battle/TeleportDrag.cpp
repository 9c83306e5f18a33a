/*
 * Keeps which stage card is chosen and dresses the cards by sprites and colours; the owner runs
 * Init first, then Select, then ShowStage for each stage, since ShowStage reads the frame that
 * Select has set.
 */
#include "ui/battle/TeleportDrag.h"

REGISTER_COMPONENT(TeleportDrag)

void TeleportDrag::Init() {
    for (Button* button : object->GetComponentsInChildren<Button>(true))
        buttonChapters.emplace_back(button);
}

Image& TeleportDrag::ImageOf(int idx, const char* child) const {
    return *Slot(idx).Find(child)->GetComponent<Image>();
}

void TeleportDrag::SetFrame(const Sprite* sprite, bool selected) {
    ImageOf(currentIdx, "ImageNumFrame").sprite = sprite;
    if (SceneObject* forGuide = Slot(currentIdx).Find("EmptyChapterItemForGuide"))
        forGuide->SetActive(selected);
}

// The old card loses its frame while currentIdx still points to it. An index past the last slot
// falls back to 0.
void TeleportDrag::Select(int idx, bool hell) {
    SetFrame(spriteUnselected, false);
    currentIdx = idx < SlotCount() ? idx : 0;
    SetFrame(hell ? spriteSelectedHell : spriteSelected, true);
}

void TeleportDrag::ShowStage(int idx, const std::string& name, Progress progress) {
    // Dark text goes with the normal selected frame alone; on the hell frame it is white, as on
    // the cards not chosen.
    bool onPaper = ImageOf(idx, "ImageNumFrame").sprite == spriteSelected;
    Label& label = *Slot(idx).Find("TextNum")->GetComponent<Label>();
    label.text = name;
    label.color = progress == Progress::locked ? Color{.5f, .5f, .5f, 1}
                                               : Color::Rgb(onPaper ? 0x3D2B3F : 0xFFFFFF);
    ImageOf(idx, "ImageMark").sprite = progress == Progress::cleared ? spriteCleared
                                       : progress == Progress::next  ? spriteNext
                                                                     : spriteLocked;
}

void TeleportDrag::Align(int stageCount) {
    // Eleven cards are centred and twelve begin at the left; an unchanged count leaves the strip
    // where it is.
    if (std::exchange(prevLength, stageCount) == stageCount)
        return;
    constexpr int manyCards = 12;
    Vec2 corner{stageCount < manyCards ? .5f : 0, 1};
    object->rect->SetAnchors(corner, corner);
    object->rect->SetPivot(corner);
    object->rect->SetAnchoredPosition({0, 2});
}
