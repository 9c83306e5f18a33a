/*
 * Walks the object trees of the active and the kept scene from the roots down and leaves out each
 * branch whose top is hidden. The searches for texts and paths and the list of shown texts all
 * rest on this one walk, so its order decides which of several matches wins. Nothing is remembered
 * between calls; each answer holds for the scenes as they are at that moment.
 */
#include "engine/app/PlayerSight.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "engine/app/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectMask.h"

namespace {
using Visitor = std::function<void(SceneObject&)>;

// A menu folds by its scale, a list by the rectangle that it is cut to.
bool IsFolded(const SceneObject& object) {
    Vec3 scale = object.LocalScale();
    RectMask* cut = object.GetComponent<RectMask>();
    // Without an enabled mask the size counts as 1 by 1, so that the scale alone decides.
    Vec2 size = cut && cut->enabled ? object.rect->Size() : Vec2{1, 1};
    return std::min(std::abs(scale.x), std::abs(scale.y)) < 0.01f || std::min(size.x, size.y) < 1;
}

// Looks at the object's own scale, mask, canvas and alpha; only being active takes the parents
// into account. Callers must therefore cover the ancestors themselves, as Visit does from above
// and Shown from below.
bool Hides(const SceneObject& object) {
    CanvasGroup* group = object.GetComponent<CanvasGroup>();
    Canvas* canvas = object.GetComponent<Canvas>();
    return !object.ActiveInHierarchy() || IsFolded(object) || (canvas && !canvas->enabled) ||
           (group && group->alpha <= 0.01f);
}

void Visit(SceneObject& object, const Visitor& visit) {
    if (Hides(object))
        return;
    visit(object);
    for (SceneObject* child : object.Children())
        Visit(*child, visit);
}

void VisitLabels(const std::function<void(Label&)>& visit) {
    PlayerSight::VisitShown([&](SceneObject& object) {
        if (Label* label = object.GetComponent<Label>(); label && label->enabled)
            visit(*label);
    });
}

std::string PathOf(const SceneObject& object) {
    return (object.Parent() ? PathOf(*object.Parent()) : "") + "/" + object.name;
}
}  // namespace

void PlayerSight::VisitShown(const Visitor& visit) {
    for (Scene* scene : {&Scenes::Active(), &Scenes::Kept()})
        for (SceneObject* root : scene->Roots())
            Visit(*root, visit);
}

bool PlayerSight::InReach(const SceneObject& object) {
    Vec2 middle = Middle(object);
    if (!Rect{0, 0, Screen::size.x, Screen::size.y}.Contains(middle))
        return false;
    // A middle covered by something outside the object's branch fails, even if the object's edges
    // are free.
    SceneObject* hit = Canvas::Hit(middle);
    return hit && hit->IsChildOf(object);
}

bool PlayerSight::Shown(const SceneObject& object) {
    return !Hides(object) && (!object.Parent() || Shown(*object.Parent()));
}

Vec2 PlayerSight::Middle(const SceneObject& object) {
    Vec3 middle = (object.rect->WorldCorner(0) + object.rect->WorldCorner(2)) * 0.5f;
    return {middle.x, middle.y};
}

std::string PlayerSight::TextOf(const Label& label) {
    if (!label.richText)
        return label.text;
    constexpr std::string_view picture = "\uFFFC";
    std::string plain = RichText::Parse(label.text).text;
    // The mark for an inline picture takes three bytes in UTF-8, so its whole length is erased.
    for (size_t at; (at = plain.find(picture)) != plain.npos;)
        plain.erase(at, picture.size());
    return plain;
}

Label* PlayerSight::FindText(const std::string& text) {
    Label *equal = nullptr, *part = nullptr;
    VisitLabels([&](Label& label) {
        if (std::string plain = TextOf(label); plain.find(text) != plain.npos)
            (plain == text ? equal : part) = &label;
    });
    return equal ? equal : part;
}

SceneObject* PlayerSight::FindPath(const std::string& path) {
    bool anywhere = path.starts_with("//");
    std::string name = path.substr(path.rfind('/') + 1);
    SceneObject* found = nullptr;
    VisitShown([&](SceneObject& object) {
        if (object.name != name)
            return;
        // Of siblings with one name, such as the rows of a list, the first is meant.
        std::string whole = PathOf(object);
        // One slash is kept, so "//List/Row" fits "/Menu/List/Row" but not "/Menu/BigList/Row". A
        // match with another path than the last one replaces it.
        if ((anywhere ? whole.ends_with(path.substr(1)) : whole == path) &&
            (!found || PathOf(*found) != whole))
            found = &object;
    });
    return found;
}

std::string PlayerSight::Describe() {
    std::string lines;
    VisitLabels([&](Label& label) {
        if (TextOf(label).empty() || !label.object->rect)
            return;
        // Places are given for a height of 720, counted from the top: on a screen 360 high, a
        // middle at 100, 50 is written as 200 620.
        Vec2 place = Middle(*label.object) * (720 / Screen::size.y);
        lines += "\"" + TextOf(label) + "\" at " + std::to_string(int(place.x)) + " " +
                 std::to_string(720 - int(place.y)) + " " + PathOf(*label.object) + "\n";
    });
    return lines;
}
