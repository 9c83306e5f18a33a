#include "ui/framework/SpeechCrowd.h"

#include <algorithm>
#include <cmath>

#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "engine/app/Screen.h"
#include "player/AttributeContainer.h"
#include "presentation/numbers/NumberCover.h"
#include "presentation/units/HeroFaces.h"
#include "ui/framework/SpeechBubbleUI.h"

REGISTER_COMPONENT(SpeechCrowd)

namespace {
// The light tone of a fighter's element.
Color ToneOf(Element element) {
    switch (element) {
        case Element::fire:
            return Color::Rgb(0xFFC08A);
        case Element::water:
            return Color::Rgb(0x9DE8FF);
        case Element::nature:
            return Color::Rgb(0xCBF08A);
        case Element::dark:
            return Color::Rgb(0xE2B4FF);
        case Element::light:
            return Color::Rgb(0xFFF0B0);
        default:
            return Color::Rgb(0xFFF6E6);
    }
}

bool IsHero(const Ref<AttributeContainer>& fighter) { return fighter && fighter->teamIdx == 0; }

// The life bar with the states over it.
Rect GaugeOf(const AttributeContainer& fighter) {
    constexpr float statesHeight = 2.2f;  // in heights of the bar
    const SceneObject* bar = fighter.life->GetLifeBarObject();
    if (!bar || !bar->rect)
        return {};
    Rect box = bar->rect->WorldBox();
    if (!fighter.life->buffIcons.empty())
        box.height *= 1 + statesHeight;
    return box;
}

// Heads and life bars, which no call of somebody else may hide.
std::vector<Rect> HeroBoxes() {
    std::vector<Rect> boxes = HeroFaces::Heads();
    for (const auto& hero : BattleContext::Get().battleCharacters[0])
        if (hero && !hero->life->IsDead())
            boxes.push_back(GaugeOf(*hero));
    return boxes;
}

// Beside whatever of the interface lies there.
void StayInSight(Rect& box) {
    constexpr float margin = 8;
    for (const Ref<NumberCover>& cover : NumberCover::shown) {
        if (!cover || cover->risesOver)
            continue;
        Rect hidden = cover->object->rect->WorldBox();
        if (hidden.Overlaps(box))
            box.x = box.Center().x < hidden.Center().x ? hidden.x - box.width - margin
                                                       : hidden.Max().x + margin;
    }
    box.x = Clamp(box.x, margin, std::max(margin, Screen::size.x - box.width - margin));
}

// Up over everything that it meets; false when that is too far.
bool Rise(Rect& box, const std::vector<Rect>& others, float highest) {
    for (bool meets = true; meets;) {
        meets = false;
        for (const Rect& other : others)
            if (other.Overlaps(box)) {
                box.y = other.Max().y + 1;
                meets = true;
            }
        if (box.y > highest)
            return false;
    }
    return true;
}
}  // namespace

void SpeechCrowd::Mute(Call& call) {
    if (!call.bubble)
        return;
    call.bubble->bubbleText->enabled = false;
    if (auto* cover = call.bubble->bubbleText->GetComponent<NumberCover>())
        cover->enabled = false;
    call.bubble = nullptr;
}

void SpeechCrowd::DropEnded(std::vector<Call>& calls) {
    std::erase_if(calls, [](const Call& call) {
        return !call.bubble || !call.fighter || !call.bubble->object->ActiveSelf();
    });
}

void SpeechCrowd::Add(SpeechBubbleUI& bubble, AttributeContainer& fighter,
                      const std::string& text) {
    // The bubble may have been somebody else's a moment ago.
    std::erase_if(calls, [&](const Call& call) { return call.bubble.Get() == &bubble; });
    DropEnded(calls);
    Label& label = *bubble.bubbleText;
    label.enabled = true;
    if (auto* cover = label.GetComponent<NumberCover>())
        cover->enabled = true;
    label.color = ToneOf(fighter.currentElement);
    std::string typed = std::exchange(label.text, text);
    Call call{&bubble, &fighter, text, label.PreferredSize()};
    label.text = typed;

    bool isHero = fighter.teamIdx == 0;
    if (!isHero && std::ranges::any_of(calls, [&](const Call& other) {
            return !IsHero(other.fighter) && other.text == text;
        }))
        return Mute(call);
    for (Call& other : calls)
        if (other.fighter.Get() == &fighter)
            Mute(other);
    DropEnded(calls);
    auto place = isHero ? std::ranges::find_if_not(calls, IsHero, &Call::fighter) : calls.end();
    calls.insert(place, std::move(call));
}

void SpeechCrowd::Place(Call& call, std::vector<Rect>& taken, const std::vector<Rect>& heroes) {
    constexpr float farthest = 130, gap = 3;
    float pixels = call.bubble->object->World().x.Length();  // of a canvas unit
    Rect gauge = GaugeOf(*call.fighter);
    Vec2 size = call.size * pixels;
    Rect box{gauge.Center().x - size.x / 2, gauge.Max().y + gap * pixels, size.x, size.y};
    StayInSight(box);
    float highest = box.y + farthest * pixels;
    std::vector<Rect> others = taken;
    others.insert(others.end(), heroes.begin(), heroes.end());
    Rect free = box;
    if (!Rise(free, others, highest)) {
        free = box;
        // Nobody would know whose it is.
        if (!Rise(free, taken, highest) || !IsHero(call.fighter))
            return Mute(call);
    }
    taken.push_back(free);
    call.bubble->object->SetPosition({std::round(free.x), std::round(free.y), 0});
}

void SpeechCrowd::OnLateFrame() {
    DropEnded(calls);
    if (calls.empty())
        return;
    std::vector<Rect> taken, heroes = HeroBoxes();
    for (Call& call : calls)
        Place(call, taken, heroes);
    DropEnded(calls);
}
