#include "ui/framework/SpeechCrowd.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <optional>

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

// What of the interface hides a call. Narrow parts are passed at their side, those across the
// screen above.
bool IsAcrossTheScreen(const Rect& cover) { return cover.width > Screen::size.x / 2; }

std::vector<Rect> Covers() {
    std::vector<Rect> covers;
    for (const Ref<NumberCover>& cover : NumberCover::shown)
        if (cover && !cover->ofFighter)
            covers.push_back(cover->object->rect->WorldBox());
    return covers;
}

void StayInSight(Rect& box, const std::vector<Rect>& covers) {
    constexpr float margin = 8;
    for (const Rect& cover : covers)
        if (!IsAcrossTheScreen(cover) && cover.Overlaps(box))
            box.x = box.Center().x < cover.Center().x ? cover.x - box.width - margin
                                                      : cover.Max().x + margin;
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

float Distance(const Rect& a, const Rect& b) {
    return std::hypot(std::max({0.0f, a.x - b.Max().x, b.x - a.Max().x}),
                      std::max({0.0f, a.y - b.Max().y, b.y - a.Max().y}));
}

// Whether a call would be taken for that of another hero.
bool LooksForeign(const Rect& call, const AttributeContainer& fighter) {
    constexpr float clearly = 4;
    float own = Distance(call, GaugeOf(fighter)) - clearly;
    return std::ranges::any_of(BattleContext::Get().battleCharacters[0], [&](const auto& hero) {
        return hero && hero.Get() != &fighter && !hero->life->IsDead() &&
               Distance(call, GaugeOf(*hero)) < own;
    });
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
    constexpr float farthest = 130, gap = 3, element = 16;
    // As bad as such a way; what grows towards its fighter begins far from it.
    constexpr float aside = 8, beside = 16, growsTowards = 20, another = 24, foreign = 90;
    float pixels = call.bubble->object->World().x.Length();  // of a canvas unit
    Rect gauge = GaugeOf(*call.fighter);
    Vec2 size = call.size * pixels;
    float above = gauge.Max().y + gap * pixels;
    float left = gauge.x - element * pixels, right = gauge.Max().x;
    // Over the life bar, from either of its ends, or beside it.
    const std::array<std::pair<Vec2, float>, 5> places{{
        {{gauge.Center().x - size.x / 2, above}, 0},
        {{left, above}, aside},
        {{right - size.x, above}, aside + growsTowards / 2},
        {{right + gap * pixels, gauge.y}, beside},
        {{left - gap * pixels - size.x, gauge.y}, beside + growsTowards},
    }};
    std::vector<Rect> covers = Covers(), others = taken;
    std::ranges::copy_if(covers, std::back_inserter(others), IsAcrossTheScreen);
    size_t own = others.size();
    others.insert(others.end(), heroes.begin(), heroes.end());

    // Far from its fighter, beside a wide banner for instance, a call would be nobody's.
    auto findsRoom = [&](Rect& box) {
        return Rise(box, others, above + farthest * pixels) &&
               Distance(box, gauge) <= farthest * pixels;
    };

    std::optional<Rect> best;
    float leastBad = 0;
    int bestPlace = call.place;
    for (int i = 0; i < int(places.size()); ++i) {
        Rect box{places[i].first.x, places[i].first.y, size.x, size.y};
        StayInSight(box, covers);
        if (!findsRoom(box))
            continue;
        float bad = std::hypot(box.x - places[i].first.x, box.y - places[i].first.y) / pixels +
                    places[i].second + (i == call.place ? 0 : another) +
                    (LooksForeign(box, *call.fighter) ? foreign : 0);
        if (!best || bad < leastBad) {
            best = box;
            leastBad = bad;
            bestPlace = i;
        }
    }
    // Of a monster in the crowd nobody would know whose it is.
    if (best && call.place < 0 && !IsHero(call.fighter) && LooksForeign(*best, *call.fighter))
        return Mute(call);
    if (!best) {
        // Rather on a head than unread.
        Rect box{places[0].first.x, places[0].first.y, size.x, size.y};
        StayInSight(box, covers);
        others.resize(own);
        if (!IsHero(call.fighter) || !findsRoom(box))
            return Mute(call);
        best = box;
    }
    call.place = bestPlace;
    taken.push_back(*best);
    call.bubble->object->SetPosition({std::round(best->x), std::round(best->y), 0});
}

void SpeechCrowd::OnLateFrame() {
    // Who has fallen has no life bar for the call to stand over. After the last blow the banner of
    // the victory would push calls onto empty ground.
    bool isOver = BattleContext::Get().stageState == StageState::PreEnd;
    for (Call& call : calls)
        if (isOver || (call.fighter && call.fighter->life->IsDead()))
            Mute(call);
    DropEnded(calls);
    if (calls.empty())
        return;
    std::vector<Rect> taken, heroes = HeroBoxes();
    for (Call& call : calls)
        Place(call, taken, heroes);
    DropEnded(calls);
}
