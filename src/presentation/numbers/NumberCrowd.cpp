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
// As of the last frame, with the numbers that have come since.
std::vector<Rect> numbers, covers;

float PixelsPerCanvasUnit(const TextMeshValue& text) {
    return text.object->Parent()->World().x.Length();
}

// What it covers on the screen, so many canvas units from its anchor.
Rect BoxAt(const TextMeshValue& text, const TextMotion& motion, Vec2 way, float pixels) {
    const Vec3 anchor = text.Position();
    const Vec2 corner = Vec2{anchor.x, anchor.y} + (way - motion.room / 2) * pixels;
    return {corner.x, corner.y, motion.room.x * pixels, motion.room.y * pixels};
}

// The share of one box that lies under another.
float Hidden(const Rect& box, const Rect& other) {
    float width = std::min(box.Max().x, other.Max().x) - std::max(box.x, other.x);
    float height = std::min(box.Max().y, other.Max().y) - std::max(box.y, other.y);
    return width > 0 && height > 0 ? width * height / (box.width * box.height) : 0;
}

// Where one digit is covered, the whole number is lost: only the heights count.
float SharedLine(const Rect& box, const Rect& other) {
    const float height = std::min(box.Max().y, other.Max().y) - std::max(box.y, other.y);
    return height / std::min(box.height, other.height);
}

// How much room it takes once it has appeared, in canvas units.
Vec2 RoomOf(const TextMeshValue& text, const TextMotion& motion) {
    Label& label = *text.worldText;
    const float icon = text.imageIcon ? text.imageIcon->object->rect->Size().x : 0;
    const float scale = motion.Scale() * text.object->LocalScale().x;
    // A digit's width stays free to the next in its line, or the two would read as one. Digits
    // leave a part of their line free. A sign without text is as wide as it is high.
    const float width = label.PreferredSize().x + 2 * icon + 0.6f * label.size;
    return Vec2{std::max(width, label.size), label.size * 0.9f} * scale;
}

// A tall stack would leave its owner, so all look for their place from its foot. In canvas units.
float BelowStack(const TextMeshValue& text, float pixels) {
    const Camera* camera = Camera::Main();
    if (text.stack == 0 || !camera)
        return 0;
    Vec3 lower = text.spawnedWorldPos - Vec3{0, float(text.stack), 0};
    return (camera->WorldToScreen(lower).y - text.Position().y) / pixels;
}

// To the places around, in sizes of the number; the nearest first.
constexpr float farthestAside = 1, farthestUp = 6, farthestDown = 1.5f;
std::vector<Vec2> WaysAround() {
    std::vector<Vec2> ways;
    for (float x = -farthestAside; x <= farthestAside; x += 0.5f)
        for (float y = -farthestDown; y <= farthestUp; y += 0.5f)
            ways.push_back({x, y});
    std::ranges::stable_sort(ways, {}, &Vec2::Length);
    return ways;
}

// What a new number would rather not lie over.
class Surroundings {
public:
    // Those that can meet it on any of its ways.
    Surroundings(const Rect& first, float rise) : rise(rise) {
        const Rect reach{first.x - farthestAside * first.width,
                         first.y - farthestDown * first.height,
                         (1 + 2 * farthestAside) * first.width,
                         (1 + farthestDown + farthestUp) * first.height + rise};
        auto isNear = [&](const Rect& box) { return box.Overlaps(reach); };
        std::ranges::copy_if(numbers, std::back_inserter(others), isNear);
        std::ranges::copy_if(covers, std::back_inserter(kept), isNear);
        std::ranges::copy_if(HeroFaces::Heads(), std::back_inserter(kept), isNear);
    }
    // Adds to `harm` what speaks against a place: about 1 for each number in the same line. It
    // stops at `most`. All numbers rise alike, but heads and covers stay.
    float Harm(const Rect& box, float harm, float most) const {
        constexpr float touch = 0.3f, keptFree = 8;
        const Rect passed{box.x, box.y, box.width, box.height + rise};
        for (size_t i = 0; i < kept.size() && harm < most; ++i)
            // A large number may cover a whole life bar with a small part of itself.
            harm += keptFree * std::max(Hidden(passed, kept[i]), Hidden(kept[i], passed));
        for (size_t i = 0; i < others.size() && harm < most; ++i)
            if (box.Overlaps(others[i]))
                harm += touch + SharedLine(box, others[i]);
        return harm;
    }

private:
    std::vector<Rect> others, kept;
    float rise;
};
}  // namespace

void NumberCrowd::Place(TextMeshValue& text) {
    static const std::vector<Vec2> ways = WaysAround();
    constexpr float tooFar = 80;  // canvas units; as bad as a hidden number, and soon much worse
    TextMotion* motion = text.GetComponent<TextMotion>();
    if (!motion || !text.worldText)
        return;
    motion->room = RoomOf(text, *motion);
    const float pixels = PixelsPerCanvasUnit(text);
    const Vec2 nearest{0, BelowStack(text, pixels)};
    const Rect first = BoxAt(text, *motion, nearest, pixels);
    const Surroundings surroundings(first, motion->speed * text.lifeTime * pixels);
    Vec2 best;
    float least = std::numeric_limits<float>::max();
    for (Vec2 step : ways) {
        const Vec2 way = step * motion->room;
        // Rather above than below.
        const float far = (way.Length() + std::max(-way.y, 0.0f)) / tooFar;
        const Rect there{first.x + way.x * pixels, first.y + way.y * pixels, first.width,
                         first.height};
        const float harm = surroundings.Harm(there, far * far, least);
        if (harm < least) {
            least = harm;
            best = way;
        }
    }
    motion->start = nearest + best;
    numbers.push_back(BoxAt(text, *motion, motion->start, pixels));
}

void NumberCrowd::Update() {
    constexpr float faint = 0.35f, seconds = 0.12f;
    covers.clear();
    for (const Ref<NumberCover>& cover : NumberCover::shown)
        if (cover)
            covers.push_back(cover->object->rect->WorldBox());
    numbers.clear();
    const float step = Clock::RealDelta() / seconds;
    for (const Ref<TextMeshValue>& text : TextMeshValue::spawnedObjects) {
        TextMotion* motion = text ? text->GetComponent<TextMotion>() : nullptr;
        if (!motion || motion->room.x == 0)
            continue;
        const Rect box = BoxAt(*text, *motion, motion->Way(), PixelsPerCanvasUnit(*text));
        numbers.push_back(box);
        float hidden = 0;  // of a face; what lies under a cover only disturbs its reader a little
        for (const Rect& face : HeroFaces::Now())
            hidden = std::max(hidden, Hidden(face, box));
        for (const Rect& cover : covers)
            hidden = std::max(hidden, Hidden(box, cover) / 2);
        const float wanted = Lerp(1, faint, SmoothStep(0.08f, 0.3f, hidden));
        motion->clear += Clamp(wanted - motion->clear, -step, step);
    }
}
