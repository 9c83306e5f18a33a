#include "presentation/numbers/NumberCrowd.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "engine/world/Camera.h"
#include "presentation/numbers/NumberCover.h"
#include "presentation/numbers/TextMeshValue.h"
#include "presentation/numbers/TextMotion.h"
#include "presentation/units/HeroFaces.h"

namespace {
// A part of the screen, in pixels.
struct Box {
    Vec2 middle, half;

    bool Meets(const Box& other) const {
        return std::abs(middle.x - other.middle.x) < half.x + other.half.x &&
               std::abs(middle.y - other.middle.y) < half.y + other.half.y;
    }
};

struct Number {
    TextMeshValue* text;
    Box box;
    float weight;
};

std::vector<Number> ShownNumbers() {
    std::vector<Number> numbers;
    for (const Ref<TextMeshValue>& text : TextMeshValue::spawnedObjects) {
        TextMotion* motion = text && text->worldText ? text->GetComponent<TextMotion>() : nullptr;
        if (!motion || motion->beside || text->type == TextMeshValue::Type::UISlow)
            continue;
        motion->Move();  // its own turn may come later in the frame
        Label& label = *text->worldText;
        float pixels = label.object->World().x.Length(), height = label.size * pixels;
        // Beside the digits stands an icon, or the mark of a critical hit.
        Vec2 half{label.PreferredSize().x * pixels / 2 + height * 0.45f, height * 0.48f};
        numbers.push_back({text,
                           {{label.Position().x, label.Position().y}, half},
                           label.size * motion->size * text->object->LocalScale().x});
    }
    return numbers;
}

Box BoxOf(const Rect& rect) { return {rect.Center(), rect.Size() / 2}; }

void AddCovers(bool risesOver, std::vector<Box>& boxes) {
    for (const Ref<NumberCover>& cover : NumberCover::shown)
        if (cover && cover->risesOver == risesOver) {
            Rect box = cover->object->rect->WorldBox();
            if (box.width > 0)
                boxes.push_back(BoxOf(box));
        }
}

// A small step up or down the screen, seen in this very frame.
void Lift(Number& number, const Camera& camera, float step = 0.25f) {
    Vec3& place = number.text->spawnedWorldPos;
    Vec2 before = camera.WorldToScreen(place);
    place.y += step;
    Vec2 way = camera.WorldToScreen(place) - before;
    number.box.middle += way;
    number.text->object->SetPosition(number.text->Position() + Vec3{way.x, way.y, 0});
}
}  // namespace

void NumberCrowd::Sort() {
    constexpr int mostSteps = 24, mostStepsDown = 6;
    Camera* camera = Camera::Main();
    if (!camera || TextMeshValue::spawnedObjects.empty())
        return;
    std::vector<Number> numbers = ShownNumbers();
    std::ranges::reverse(numbers);
    std::ranges::stable_sort(numbers, std::greater(), &Number::weight);
    std::vector<Box> below, above, taken;
    std::ranges::transform(HeroFaces::Now(), std::back_inserter(below), BoxOf);
    AddCovers(true, below);
    AddCovers(false, above);
    for (Number& number : numbers) {
        auto meets = [&](const Box& box) { return box.Meets(number.box); };
        for (int i = 0; i < mostSteps && std::ranges::any_of(below, meets); ++i)
            Lift(number, *camera);
        const bool tooHigh = std::ranges::any_of(above, meets);
        for (int i = 0; i < mostStepsDown && std::ranges::any_of(above, meets); ++i)
            Lift(number, *camera, -0.25f);
        const bool squeezed = tooHigh && std::ranges::any_of(below, meets);
        if (squeezed || std::ranges::any_of(above, meets) || std::ranges::any_of(taken, meets))
            number.text->End();
        else
            taken.push_back(number.box);
    }
}
