/*
 * Tests the text tables of AnimatorTable and an Animator that walks through one. Puppet takes the
 * place of a drawn figure: it answers what clips there are and keeps the last clip and time it was
 * shown. Loop::Run moves time on between the calls, so a trigger or bool set beforehand takes
 * effect during that run.
 */
#include "engine/anim/Animator.h"

#include <gtest/gtest.h>

#include "engine/loop/Loop.h"

TEST(AnimatorTable, MistakesNameTheirLine) {
    for (auto [text, message] : std::initializer_list<std::pair<const char*, const char*>>{
             {"state Idle clip idle then Nowhere", "line 1: no state \"Nowhere\""},
             {"state Idle\nfrom Idle to Idle when Hungry", "line 2: no parameter \"Hungry\""},
             {"stat Idle", "line 1: unknown word \"stat\""}}) {
        try {
            AnimatorTable::Parse(text);
            FAIL() << text;
        } catch (const std::runtime_error& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
}

namespace {
// Clips of one second that write down what is shown.
class Puppet : public Component, public ClipTarget {
    COMPONENT(Puppet, Component)
    bool HasClip(std::string_view) const override { return true; }
    float ClipSeconds(std::string_view) const override { return 1; }
    bool ClipLoops(std::string_view clip) const override { return clip == "idle"; }
    void ShowClip(std::string_view clip, float time, float) override {
        shown = clip;
        at = time;
    }
    std::string shown;
    float at = 0;
};
REGISTER_COMPONENT(Puppet)
}  // namespace

TEST(Animator, WalksThroughItsStates) {
    Loop::Restart();
    AnimatorTable::Define("test", R"(
        bool Moving
        trigger Attack Die
        state Idle clip idle
        state Walk clip walk
        state Attack clip attack then Idle
        state Dead clip death
        from any to Dead when Die
        from any to Attack when Attack
        from Idle to Walk when Moving
        from Walk to Idle when not Moving)");
    SceneObject& object = SceneObject::Create("o");
    // The object sleeps while its components are added, so the controller is already named when it
    // wakes and State() is Idle at once.
    object.SetActive(false);
    Puppet& puppet = object.AddComponent<Puppet>();
    Animator& animator = object.AddComponent<Animator>();
    animator.controller = "test";
    object.SetActive(true);
    EXPECT_EQ(animator.State(), "Idle");
    animator.SetBool("Moving", true);
    Loop::Run(0.04);
    EXPECT_EQ(puppet.shown, "walk");
    animator.SetTrigger("Attack");
    // A trigger the table does not have must change nothing.
    animator.SetTrigger("Missing");
    Loop::Run(0.04);
    EXPECT_EQ(puppet.shown, "attack");
    animator.SetBool("Moving", false);
    Loop::Run(1);
    EXPECT_EQ(animator.State(), "Idle");
    // Near 300000 a float moves in steps of 1/32 second, too coarse for a run of .02; the time
    // shown for the looping clip must still advance evenly.
    animator.PlayAtSecond("Idle", 300000);  // after three days
    Loop::Run(0.02);
    float before = puppet.at;
    Loop::Run(0.02);
    EXPECT_NEAR(puppet.at - before, .02f, .0001f);
    int ends = 0;
    animator.eventClipEnd.Add(&puppet, [&](Animator&, const std::string&) { ++ends; });
    animator.SetTrigger("Die");
    // At speed 0 the death clip stands still for two seconds and cannot end; at speed 1 two
    // seconds pass its one-second length and count one end.
    animator.speed = 0;
    Loop::Run(2);
    EXPECT_LT(animator.NormalizedTime(), 1);
    animator.speed = 1;
    Loop::Run(2);
    EXPECT_EQ(ends, 1);
    EXPECT_GE(animator.NormalizedTime(), 1);
    animator.Rebind();
    EXPECT_EQ(animator.State(), "Idle");
    animator.SetTrigger("Die");
    object.SetActive(false);
    object.SetActive(true);
    Loop::Run(0.04);
    EXPECT_EQ(animator.State(), "Idle") << "what nothing used is over when the object is hidden";
    SceneObject::Destroy(puppet);
    Loop::Run(0.04);
    EXPECT_EQ(animator.NormalizedTime(), 0) << "nobody is left to tell the time";
    Loop::Restart();
}
