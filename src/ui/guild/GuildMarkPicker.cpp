/*
 * Holds the index of the chosen guild mark and shows its sprite. Buttons and taps go through Step,
 * which wraps round at both ends, while Select stops at the nearest end.
 */
#include "ui/guild/GuildMarkPicker.h"

#include "battle/units/CharacterIconSystem.h"
#include "ui/framework/UiSound.h"
#include "ui/framework/widgets/PointerEventDetector.h"
#include "ui/guild/GuildWidgets.h"

REGISTER_COMPONENT(GuildMarkPicker)

namespace {
int MarkCount() { return int(CharacterIconSystem::guildMarkSprites.size()); }
}  // namespace

void GuildMarkPicker::OnCreated() {
    buttonPrevGuildMark->eventClick.Add(this, &GuildMarkPicker::OnClickPrevGuildMark);
    buttonNextGuildMark->eventClick.Add(this, &GuildMarkPicker::OnClickNextGuildMark);
    guildMarkSetupImg->GetComponent<PointerEventDetector>()->onPointerClick.Add(
        this, [this](PointerEvent&) { OnClickNextGuildMark(); });
    Select(curGuildMarkIdx);
}

void GuildMarkPicker::Select(int markIdx) {
    curGuildMarkIdx = std::clamp(markIdx, 0, MarkCount() - 1);
    guildMarkSetupImg->sprite = GuildWidgets::Mark(curGuildMarkIdx);
}

void GuildMarkPicker::Step(int by) {
    // Adding the count keeps the left side of % from going negative. With 5 marks, back from 0
    // gives (0 - 1 + 5) % 5 = 4, and forward from 4 gives 10 % 5 = 0.
    Select((curGuildMarkIdx + by + MarkCount()) % MarkCount());
    UiSound::Play(&AudioClips::costumeSelectSound);
}
