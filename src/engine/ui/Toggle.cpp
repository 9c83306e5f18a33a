/*
 * Holds a switch's state and shows it anew each frame, so silent changes appear too. A click goes
 * through Set, which raises the event; Show then swaps sprites and slides the knob.
 */
#include "engine/ui/Toggle.h"

#include "engine/gfx/SpriteLibrary.h"
#include "engine/loop/Clock.h"

REGISTER_COMPONENT(Toggle)

void Toggle::Set(bool on) {
    if (on == isOn)
        return;
    isOn = on;
    eventValueChanged(on);
}

void Toggle::Show() {
    // Comes first because it writes overrideSprite itself; the on sprite is laid over that.
    Selectable::Show();
    if (graphic)
        graphic->enabled = isOn;
    if (Image* image = SceneObject::As<Image>(Target()); image && image->sprite) {
        // Looks the name up again only when the sprite changes.
        if (image->sprite != offSprite) {
            offSprite = image->sprite;
            std::string name = offSprite->name;
            if (name.ends_with("_off"))
                name.resize(name.size() - 4);
            onSprite = SpriteLibrary::Shared().Find(name + "_on");
        }
        if (onSprite)
            image->overrideSprite = isOn ? onSprite : nullptr;
    }
    if (knob) {
        if (Image* face = knob->object->GetComponent<Image>(); face && face->sprite) {
            const Sprite* off = SpriteLibrary::Shared().Find(face->sprite->name + "_off");
            face->overrideSprite = isOn ? nullptr : off;
        }
        float goal = isOn ? 1 : 0, step = Clock::Delta(ClockKind::real) / .12f;
        // The negative start puts the knob straight in its place at first sight, without sliding.
        slid = slid < 0 ? goal : Clamp(goal, slid - step, slid + step);
        constexpr float gap = 4;
        // For a width of 100 and a knob of 40, way is 26: the knob goes from -26 to 26.
        float way = (object->rect->Size().x - knob->Size().x) / 2 - gap;
        knob->SetAnchoredPosition({way * (2 * slid - 1), knob->AnchoredPosition().y});
    }
}
