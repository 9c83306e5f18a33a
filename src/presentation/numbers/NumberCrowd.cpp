#include "presentation/numbers/NumberCrowd.h"

#include <algorithm>
#include <iterator>
#include <limits>
#include <vector>

#include "engine/loop/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "engine/world/Camera.h"
#include "presentation/numbers/NumberCover.h"
#include "presentation/numbers/TextMeshValue.h"
#include "presentation/numbers/TextMotion.h"
#include "presentation/units/HeroFaces.h"

namespace {
float PixelsPerCanvasUnit(const TextMeshValue& text) {
    return text.object->Parent()->World().x.Length();
}

// What it covers on the screen, so many canvas units from its anchor.
Rect BoxAt(const TextMeshValue& text, const TextMotion& motion, Vec2 way) {
    const float pixels = PixelsPerCanvasUnit(text);
    const Vec3 anchor = text.Position();
    const Vec2 corner = Vec2{anchor.x, anchor.y} + (way - motion.room / 2) * pixels;
    return {corner.x, corner.y, motion.room.x * pixels, motion.room.y * pixels};
}

template <class Use>
void ForEachPlaced(Use&& use) {
    for (const Ref<TextMeshValue>& text : TextMeshValue::spawnedObjects)
        if (TextMotion* motion = text ? text->GetComponent<TextMotion>() : nullptr)
            if (motion->room.x > 0)
                use(*text, *motion);
}

std::vector<Rect> Covers() {
    std::vector<Rect> boxes;
    for (const Ref<NumberCover>& cover : NumberCover::shown)
        if (cover)
            boxes.push_back(cover->object->rect->WorldBox());
    return boxes;
}

// The share of one box that lies under another.
float Hidden(const Rect& box, const Rect& other) {
    float width = std::min(box.Max().x, other.Max().x) - std::max(box.x, other.x);
    float height = std::min(box.Max().y, other.Max().y) - std::max(box.y, other.y);
    return width > 0 && height > 0 ? width * height / (box.width * box.height) : 0;
}

// How much room it takes once it has appeared, in canvas units.
Vec2 RoomOf(const TextMeshValue& text, const TextMotion& motion) {
    Label& label = *text.worldText;
    const float icon = text.imageIcon ? text.imageIcon->object->rect->Size().x : 0;
    const float scale = motion.Scale() * text.object->LocalScale().x;
    // Digits leave a part of their line free. A sign without text is as wide as it is high.
    return Vec2{std::max(label.PreferredSize().x + 2 * icon, label.size), label.size * 0.9f} *
           scale;
}

// A tall stack would leave its owner, so all above the second begin lower. In canvas units.
float BelowStack(const TextMeshValue& text) {
    constexpr int highest = 1;
    const Camera* camera = Camera::Main();
    if (text.stack <= highest || !camera)
        return 0;
    Vec3 lower = text.spawnedWorldPos - Vec3{0, float(text.stack - highest), 0};
    return (camera->WorldToScreen(lower).y - text.Position().y) / PixelsPerCanvasUnit(text);
}

// To the places around, in sizes of the number; the nearest first.
std::vector<Vec2> WaysAround() {
    std::vector<Vec2> ways;
    for (float x : {0.0f, 0.5f, -0.5f, 1.0f, -1.0f})
        for (float y = -2; y <= 6; y += 0.5f)
            ways.push_back({x, y});
    std::ranges::stable_sort(ways, {}, &Vec2::Length);
    return ways;
}

// What a new number would rather not lie over.
struct Surroundings {
    std::vector<Rect> numbers, kept;

    explicit Surroundings(const TextMeshValue& of) : kept(Covers()) {
        std::ranges::copy(HeroFaces::Heads(), std::back_inserter(kept));
        ForEachPlaced([&](const TextMeshValue& text, const TextMotion& motion) {
            if (&text != &of)
                numbers.push_back(BoxAt(text, motion, motion.Way()));
        });
    }
    // 1 for a number that is wholly hidden. All rise alike, but heads and covers stay where they
    // are.
    float Harm(Rect box, float rise) const {
        constexpr float touch = 0.15f, keptFree = 8;
        float harm = 0;
        for (const Rect& number : numbers)
            if (float hidden = Hidden(box, number); hidden > 0)
                harm += touch + hidden;
        box.height += rise;
        for (const Rect& other : kept)
            harm += keptFree * Hidden(box, other);
        return harm;
    }
};
}  // namespace

void NumberCrowd::Place(TextMeshValue& text) {
    static const std::vector<Vec2> ways = WaysAround();
    constexpr float tooFar = 65;  // canvas units; as bad as a hidden number
    TextMotion* motion = text.GetComponent<TextMotion>();
    if (!motion || !text.worldText)
        return;
    motion->room = RoomOf(text, *motion);
    const Surroundings surroundings(text);
    const float rise = motion->speed * text.lifeTime * PixelsPerCanvasUnit(text);
    const Vec2 nearest{0, BelowStack(text)};
    float least = std::numeric_limits<float>::max();
    for (Vec2 step : ways) {
        const Vec2 way = step * motion->room;
        // Rather above than below.
        float harm = (way.Length() + std::max(-way.y, 0.0f)) / tooFar;
        if (harm < least)
            harm += surroundings.Harm(BoxAt(text, *motion, nearest + way), rise);
        if (harm < least) {
            least = harm;
            motion->start = nearest + way;
        }
    }
}

void NumberCrowd::Clear() {
    if (TextMeshValue::spawnedObjects.empty())
        return;
    constexpr float faint = 0.3f, seconds = 0.12f;
    const std::vector<Rect> covers = Covers();
    const float step = Clock::RealDelta() / seconds;
    ForEachPlaced([&](const TextMeshValue& text, TextMotion& motion) {
        const Rect box = BoxAt(text, motion, motion.Way());
        float hidden = 0;  // of a face, or of the number
        for (const Rect& face : HeroFaces::Now())
            hidden = std::max(hidden, Hidden(face, box));
        for (const Rect& cover : covers)
            hidden = std::max(hidden, Hidden(box, cover));
        const float wanted = Lerp(1, faint, SmoothStep(0.08f, 0.3f, hidden));
        motion.clear += Clamp(wanted - motion.clear, -step, step);
    });
}
