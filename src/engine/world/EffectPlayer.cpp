/*
 * Works out the moment of a recipe from the clock on each draw, so nothing is stepped from frame
 * to frame. Enabling notes the start, draws a seed and counts the player under its effect's name;
 * drawing dims it by that count.
 */
#include "engine/world/EffectPlayer.h"

#include <algorithm>
#include <map>

#include "engine/base/Random.h"
#include "engine/gfx/EffectRecipe.h"
#include "engine/gfx/WorldView.h"
#include "engine/res/Resources.h"

REGISTER_COMPONENT(EffectPlayer)

const EffectRecipe& EffectPlayer::Recipe(std::string_view name) {
    // Built at the first call, so the resource roots must be known by then, with at least one
    // among them.
    static EffectLibrary library((Resources::Roots().back() / "effects").string());
    return library.Get(name);
}

namespace {
// How many of each are shown. Beyond a handful they share their light: a blow on a whole crowd
// must not drown it.
std::map<std::string, int, std::less<>> shown;
constexpr float handful = 5;
}  // namespace

void EffectPlayer::OnEnabled() {
    Drawable::OnEnabled();
    Restart();
    // Remembers the name it counted under, so that disabling takes off the same one even if
    // `effect` has changed since.
    ++shown[counted = effect];
}

void EffectPlayer::OnDisabled() {
    Drawable::OnDisabled();
    --shown[counted];
}

void EffectPlayer::Restart() {
    began = Clock::Now(clock);
    seed = Random::sights.Range(0, 1 << 20);
}

float EffectPlayer::Seconds() const {
    const EffectRecipe& recipe = Recipe(effect);
    // A delay of .5, a recipe of 2 seconds and a speed of 2 give .5 + 2 / 2 = 1.5 seconds.
    return recipe.Lasting() ? 0
                            : delay + recipe.Seconds() / (speed > 0 ? speed * playbackSpeed : 1);
}

bool EffectPlayer::Ended() const { return Seconds() > 0 && Clock::Now(clock) - began > Seconds(); }

void EffectPlayer::Draw(WorldView& view, const Camera&) {
    static const PropertyName alphaAmount = "_AlphaAmount";
    double time = (Clock::Now(clock) - began - delay) * speed * playbackSpeed;
    // What belongs to a body fades with it.
    float shownAlpha = alpha * Property(alphaAmount);
    if (time < 0 || Ended() || shownAlpha <= 0)
        return;
    EffectMoment moment;
    moment.position = object->DrawnPosition();
    moment.heading = object->Rotation().Euler().y;
    moment.time = time;
    moment.scale = size * object->WorldScale().y;
    moment.seed = seed;
    moment.flipX = flipX;
    // Up to five of a kind keep their full light; ten get 5 / 10 = .5 each.
    moment.alpha = shownAlpha * tint.a * std::min(1.0f, handful / float(shown[counted]));
    moment.tint = {tint.r, tint.g, tint.b};
    Recipe(effect).Show(view.effects, moment);
}
