/*
 * Fills the gallery with figures, effects, pictures, eases, sounds and languages. On pages with
 * leaves, Turn wraps the number, clears the old leaf, calls ShowLeaf and writes the name.
 * GalleryStage places what Make returns in a grid in the world and lets Describe put labels over
 * it on the canvas; all of it is kept in shown for Clear to destroy. The eases, sounds and
 * languages get one row or button each on creation instead.
 */
#include "ui/gallery/GalleryPage.h"

#include <algorithm>
#include <set>

#include "core/log/Vn.h"
#include "data/text/LocalizeManager.h"
#include "engine/app/Screen.h"
#include "engine/audio/AudioClip.h"
#include "engine/figure/FigureLibrary.h"
#include "engine/gfx/SpriteLibrary.h"
#include "engine/loop/Tween.h"
#include "engine/res/Resources.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Button.h"
#include "engine/ui/GridLayoutGroup.h"
#include "engine/ui/UiParticles.h"
#include "engine/world/Camera.h"
#include "engine/world/FigureRenderer.h"
#include "presentation/sound/AudioClips.h"

REGISTER_COMPONENT(GalleryPage)
REGISTER_COMPONENT(GalleryStage)
REGISTER_COMPONENT(GalleryFigures)
REGISTER_COMPONENT(GalleryEffects)
REGISTER_COMPONENT(GalleryIcons)
REGISTER_COMPONENT(GalleryTweens)
REGISTER_COMPONENT(GallerySounds)
REGISTER_COMPONENT(GalleryLanguages)

namespace {
void ClearChildren(SceneObject& parent) {
    // Ends only if Destroy takes the child out of its parent at once.
    while (parent.ChildCount() > 0)
        parent.Child(0)->Destroy();
}

SceneObject& Put(const char* what, SceneObject& parent) {
    SceneObject& made = Instantiate(*Templates::Get(what), &parent);
    made.SetActive(true);
    return made;
}

std::vector<std::string> NamesBelow(const char* folder, const char* ending) {
    std::vector<std::string> names = Resources::Under(folder, ending);
    // Keeps what follows the last slash; a name without one stays whole, as npos + 1 is 0.
    for (std::string& name : names)
        name = name.substr(name.rfind('/') + 1);
    return names;
}

bool IsForCanvas(const std::string& effect) { return effect.starts_with("ui/"); }
}  // namespace

// --- leaves

void GalleryPage::OnCreated() {
    OnClick("ButtonPrev", [this] { Turn(-1); });
    OnClick("ButtonNext", [this] { Turn(1); });
}

void GalleryPage::OnClick(const char* child, std::function<void()> action) {
    // A page without such a button is simply left without the action.
    if (SceneObject* button = object->Find(child))
        button->GetComponent<Button>()->eventClick.Add(this, std::move(action));
}

std::string GalleryPage::LeafName(int shown) const {
    return std::to_string(shown + 1) + " / " + std::to_string(LeafCount());
}

void GalleryPage::Turn(int by) {
    int count = std::max(LeafCount(), 1);
    // Adding count keeps the sum from going negative: from leaf 0 of 5, one back is 4. The minimum
    // of 1 avoids a division by zero on an empty page.
    leaf = (leaf + by + count) % count;
    Clear();
    ShowLeaf(leaf);
    object->Find("TextLeaf")->GetComponent<Label>()->text = LeafName(leaf);
}

// --- on the battlefield

void GalleryStage::ShowLeaf(int shownLeaf) {
    SceneObject& stage = SceneObject::Create("GalleryStage");
    // The stage must be the first entry, since OnFrame of the figures and effects looks for its
    // components below shown[0].
    shown.emplace_back(&stage);
    // All columns stay in sight on a screen that is less wide than usual.
    float nearer = std::min(1.f, Screen::size.x / Screen::size.y * 9 / 16);
    for (int i = 0; i < PerLeaf(); ++i) {
        size_t index = size_t(shownLeaf * PerLeaf() + i);
        if (index >= names.size())
            break;
        // The tabs cover the left of the screen.
        float across = (float(i % columns) - float(columns - 1) / 2) * spacing.x + 2.2f;
        // The grid is centred on its columns and rows: with 5 columns the first stands 2 spacings
        // left of the middle, before the shift. On a 4:3 screen nearer is .75, which draws the
        // columns together.
        Vec3 place{across * nearer, 0, (float(i / columns) - float(rows - 1) / 2) * spacing.y};
        SceneObject& made = Make(names[index], stage);
        made.SetLocalPosition(place);
        Describe(names[index], place);
    }
}

SceneObject& GalleryStage::PutOver(const char* widget, Vec3 place) {
    SceneObject& made = Put(widget, *object);
    if (Camera* camera = Camera::Main()) {
        // The place in the world is turned into pixels once, so the widget does not follow a
        // camera that moves later.
        Vec2 pixel = camera->WorldToScreen(place);
        made.SetPosition({pixel.x, pixel.y, 0});
    }
    shown.emplace_back(&made);
    return made;
}

void GalleryStage::Describe(const std::string& name, Vec3 place) {
    PutOver("gallery/parts/Name", place + Vec3{0, 0, 1.2f}).GetComponent<Label>()->text =
        name.substr(name.rfind('/') + 1);
}

void GalleryStage::Clear() {
    // Something may already be gone by itself, so each reference is checked.
    for (const Ref<SceneObject>& thing : shown)
        if (thing)
            thing->Destroy();
    shown.clear();
}

// --- figures

void GalleryFigures::OnCreated() {
    // The set keeps each clip name once, however many figures have it, and in alphabetical order.
    std::set<std::string> all;
    for (const char* folder : {"heroes", "monsters", "pets"})
        for (const std::string& name : Figures().Names(folder)) {
            names.push_back(name);
            for (const auto& [clipName, known] : GetFigure(name).clips)
                all.insert(clipName);
        }
    // First how they stand and walk, then the rest by name.
    clips.assign(all.begin(), all.end());
    // A stable sort keeps that order among the rest: attack, idle, run, walk becomes idle, walk,
    // attack, run.
    std::stable_sort(clips.begin(), clips.end(), [](const std::string& a, const std::string& b) {
        auto order = [](const std::string& clip) {
            return clip == "idle" ? 0 : clip == "walk" ? 1 : 2;
        };
        return order(a) < order(b);
    });
    OnClick("ButtonPrevClip", [this] { TurnClip(-1); });
    OnClick("ButtonNextClip", [this] { TurnClip(1); });
    GalleryStage::OnCreated();
}

void GalleryFigures::TurnClip(int by) {
    int count = std::max(int(clips.size()), 1);
    clip = (clip + by + count) % count;
    // The new clip starts from its beginning. The figures stay as they are, since OnFrame picks
    // the clip by its number.
    began = Clock::RealTime();
    object->Find("TextLeaf")->GetComponent<Label>()->text = LeafName(leaf);
}

std::string GalleryFigures::LeafName(int shownLeaf) const {
    return GalleryPage::LeafName(shownLeaf) + "   " + clips[size_t(clip)];
}

SceneObject& GalleryFigures::Make(const std::string& name, SceneObject& parent) {
    SceneObject& made = SceneObject::Create(name, &parent);
    made.AddComponent<FigureRenderer>().SetFigure(name);
    return made;
}

void GalleryFigures::OnFrame() {
    if (shown.empty() || !shown[0])
        return;
    // Each shows the clip again and again, with a moment's rest; who lacks it stands.
    const std::string& wanted = clips[size_t(clip)];
    // A clip of 1.5 seconds that does not loop repeats every 2 seconds, so 3.7 seconds in it is
    // asked for 1.7, within the rest. Looping clips get the full time.
    for (FigureRenderer* figure : shown[0]->GetComponentsInChildren<FigureRenderer>()) {
        const std::string& played = figure->HasClip(wanted) ? wanted : "idle";
        float time = float(Clock::RealTime() - began);
        if (!figure->ClipLoops(played))
            time = std::fmod(time, figure->ClipSeconds(played) + .5f);
        figure->ShowClip(played, time, 0);
    }
}

// --- effects

void GalleryEffects::OnCreated() {
    // Cuts at the first slash, not the last, because the rest of the path is the effect's name and
    // IsForCanvas needs its "ui/" at the front.
    for (const std::string& path : Resources::Under("effects", ".txt"))
        names.push_back(path.substr(path.find('/') + 1));
    // Canvas effects come first, and both groups keep their order.
    std::stable_partition(names.begin(), names.end(), IsForCanvas);
    GalleryStage::OnCreated();
}

SceneObject& GalleryEffects::Make(const std::string& name, SceneObject& parent) {
    SceneObject& made = SceneObject::Create(name, &parent);
    // An effect for the canvas leaves only an empty object in the world; Describe puts its
    // particles over that place.
    if (IsForCanvas(name))
        return made;
    // The object is off while the effect's name is set, so the player has it by the time it is
    // switched on.
    made.SetActive(false);
    made.AddComponent<EffectPlayer>().effect = name;
    made.SetActive(true);
    return made;
}

void GalleryEffects::Describe(const std::string& name, Vec3 place) {
    if (IsForCanvas(name))
        PutOver("gallery/parts/Particles", place + Vec3{0, 1.8f, 0})
            .GetComponentInChildren<UiParticles>()
            ->effect = name;
    GalleryStage::Describe(name, place);
}

void GalleryEffects::OnFrame() {
    if (!shown.empty() && shown[0])
        for (EffectPlayer* effect : shown[0]->GetComponentsInChildren<EffectPlayer>())
            if (effect->Ended())
                effect->Restart();
}

// --- pictures

void GalleryIcons::OnCreated() {
    for (const char* folder : {"UI", "Sprite Assets", "Images", "GuildMarks"})
        for (const Sprite* sprite : SpriteLibrary::Shared().FindAll(folder))
            sprites.push_back(sprite);
    GalleryPage::OnCreated();
}

int GalleryIcons::LeafCount() const {
    int perLeaf = columns * rows;
    // Rounds up, so a last leaf that is partly filled counts: 50 sprites at 24 a leaf make 3.
    return (int(sprites.size()) + perLeaf - 1) / perLeaf;
}

std::string GalleryIcons::LeafName(int shownLeaf) const {
    const std::string& first = sprites[size_t(shownLeaf * columns * rows)]->path;
    // Names the folder of the leaf's first picture; later ones may come from another.
    return GalleryPage::LeafName(shownLeaf) + "   " + first.substr(0, first.rfind('/'));
}

void GalleryIcons::ShowLeaf(int shownLeaf) {
    SceneObject& grid = *object->Find("Grid");
    ClearChildren(grid);
    for (int i = 0; i < columns * rows; ++i) {
        size_t index = size_t(shownLeaf * columns * rows + i);
        if (index >= sprites.size())
            break;
        SceneObject& icon = Put("gallery/parts/Icon", grid);
        icon.GetComponentInChildren<Image>()->sprite = sprites[index];
        icon.GetComponentInChildren<Label>()->text = sprites[index]->name;
    }
}

// --- movement

void GalleryTweens::OnCreated() {
    for (const auto& member : EnumOf<Ease>().members) {
        SceneObject& row = Put("gallery/parts/Ease", *object);
        // The row's name carries the ease, and OnEnabled parses it back.
        row.name = std::string(member.name);
        row.GetComponentInChildren<Label>()->text = row.name;
    }
}

void GalleryTweens::OnEnabled() {
    for (SceneObject* row : object->Children()) {
        Ref<RectTransform> ball = row->Find("Way/Ball")->rect;
        // The tween loops without end, so the one from an earlier showing must go before a new one
        // moves the same ball.
        Tweens::Kill(ball.Get());
        ball->SetAnchorMin({0, .5f});
        // Each way takes 1.2 real seconds, then the ball runs back. A name that is no ease moves
        // linearly.
        Tween::Make(
            1.2f, ClockKind::real, [] {},
            [ball](float way) { ball->SetAnchors({way, .5f}, {way, .5f}); })
            .SetEase(ParseEnum<Ease>(row->name).value_or(Ease::Linear))
            .SetLoops(-1, TweenLoop::yoyo)
            .SetTarget(ball.Get())
            .Link(row);
    }
}

// --- sounds and languages

void GallerySounds::OnCreated() {
    for (const std::string& name : NamesBelow("sounds", ".wav")) {
        SceneObject& button = Put("gallery/parts/Key", *object);
        button.GetComponentInChildren<Label>()->text = name;
        // The name is captured by value, as the list it comes from is gone after this method.
        button.GetComponent<Button>()->eventClick.Add(
            this, [name] { AudioClips::PlayForUI(AudioClip::Get(name)); });
    }
}

void GalleryLanguages::OnCreated() {
    for (size_t i = 0; i < EnumOf<LocalizeManager::Type>().members.size(); ++i) {
        // Takes positions as values, so the enum must count up from 0 without gaps.
        auto type = LocalizeManager::Type(i);
        SceneObject& button = Put("gallery/parts/Key", *object);
        button.GetComponentInChildren<Label>()->text = LocalizeManager::GetLangStr(type);
        button.GetComponent<Button>()->eventClick.Add(
            this, [type] { LocalizeManager::ChangeLanguage(type); });
    }
}
