/*
 * Turns ranks, powers, guild names and times into what the social screens show, with -1 standing
 * for a missing rank or power.
 */
#include "ui/social/SocialWidgets.h"

#include <algorithm>

#include "core/text/StringUtil.h"
#include "data/text/NumberHelper.h"
#include "player/User.h"
#include "presentation/sound/AudioClips.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"

namespace SocialWidgets {

void GoodNews(const std::string& text, float seconds) {
    const AudioClips* clips = AudioClips::Instance;
    AlertUI::instance->ShowAlert(text, seconds, Color{0, 1, 0, 1},
                                 clips ? clips->hotTimeBuffStartSound : nullptr);
}

int SecondsUntil(DateTimeOffset date) {
    // Dates gone by give negative seconds. The clamp keeps far dates within the range of int,
    // which ends near 2.147e9; converting a larger double would be undefined.
    return int(std::clamp((date - User::instance->modServerTime).TotalSeconds(), -2e9, 2e9));
}

void SetText(Label* label, std::string text) {
    if (label)
        label->text = std::move(text);
}

std::string PlaceText(int rank) { return rank == -1 ? "-" : ToStringLC(rank, "N0"); }

std::string PowerText(double power) {
    return power == -1 ? "-" : NumberHelper::GetNumString(power, 0);
}

std::string GuildText(const std::string& guildName, int guildMarkIdx) {
    return User::GuildNameStr(StringUtil::StripTags(guildName), guildMarkIdx, "", "");
}

void ShowMedal(Image* image, int rank, const Sprite* medal) {
    if (!image)
        return;
    // Ranks such as 0, -1 or 4 hide the picture.
    image->object->SetActive(rank >= 1 && rank <= 3);
    image->sprite = medal;
}

}  // namespace SocialWidgets
