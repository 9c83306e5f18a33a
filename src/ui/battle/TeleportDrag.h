#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

// The strip of a chapter's stages, a small card for each. Its buttons have the children "TextNum",
// "ImageNumFrame" and "ImageMark", and may have an "EmptyChapterItemForGuide".
class TeleportDrag : public Component {
    COMPONENT(TeleportDrag, Component, spriteSelectedHell, spriteSelected, spriteUnselected,
              spriteCleared, spriteNext, spriteLocked)
    REQUIRED(spriteSelectedHell, spriteSelected, spriteUnselected, spriteCleared, spriteNext,
             spriteLocked)

    enum class Progress { cleared, next, locked };

    const Sprite *spriteSelectedHell = nullptr, *spriteSelected = nullptr,
                 *spriteUnselected = nullptr;
    const Sprite *spriteCleared = nullptr, *spriteNext = nullptr, *spriteLocked = nullptr;
    std::vector<Ref<Button>> buttonChapters;
    int currentIdx = 0;  // may lie past the chapter's last stage

    void Init();
    int SlotCount() const { return int(buttonChapters.size()); }
    SceneObject& Slot(int idx) const { return *buttonChapters[size_t(idx)]->object; }
    void Select(int idx, bool hell);
    void ShowStage(int idx, const std::string& name, Progress progress);
    // A few cards stand in the middle; many begin at the left edge.
    void Align(int stageCount);

private:
    Image& ImageOf(int idx, const char* child) const;
    void SetFrame(const Sprite* sprite, bool selected);

    int prevLength = 0;
};
