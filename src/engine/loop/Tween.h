#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Ease.h"
#include "engine/math/Color.h"
#include "engine/math/Quat.h"

class SceneObject;

enum class TweenLoop { restart, yoyo };

// What a tween does when the object it is linked to goes inactive. All end when it is destroyed.
enum class TweenLink { killOnDisable, completeOnDisable, pauseOnDisable, killOnDestroy };

// A value on its way. The handle is a plain value, safe after the tween's end and when empty.
//
//     Tween::To([=] { return image->Alpha(); }, [=](float a) { image->SetAlpha(a); }, 0.0f, 0.2f,
//               ClockKind::real).SetEase(Ease::InCubic).OnComplete([=] { Close(); }).Link(object);
//
// The start value is read when it begins to run, after its delay.
class Tween {
public:
    // The general form: `begin` runs once at the start, `apply` gets the eased way from 0 to 1.
    static Tween Make(float seconds, ClockKind clock, std::function<void()> begin,
                      std::function<void(float)> apply);
    template <class V>
    static Tween To(std::function<V()> get, std::function<void(V)> set, V end, float seconds,
                    ClockKind clock) {
        auto start = std::make_shared<V>();
        return Make(
            seconds, clock, [=] { *start = get(); },
            [=](float t) { set(t == 1 ? end : Between(*start, end, t)); });
    }
    template <class Get, class Set, class V>
        requires(!std::is_same_v<Get, std::function<V()>>)
    static Tween To(Get get, Set set, V end, float seconds, ClockKind clock) {
        return To<V>(std::function<V()>(get), std::function<void(V)>(set), end, seconds, clock);
    }
    static Tween Call(float delay, ClockKind clock, std::function<void()> action);

    Tween& SetEase(Ease ease, float strength = 1.70158f);
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int count, TweenLoop kind = TweenLoop::restart);  // -1: endless
    Tween& SetId(int id);
    Tween& SetTarget(SceneItem* target);  // ends with it
    Tween& Link(SceneObject* object, TweenLink link = TweenLink::killOnDisable);
    Tween& KeepWhenDone();  // stays after its completion, so that Restart works
    // Callbacks add up; each kind runs in the order of adding.
    Tween& OnStart(std::function<void()> action);
    Tween& OnUpdate(std::function<void()> action);
    Tween& OnComplete(std::function<void()> action);
    Tween& OnKill(std::function<void()> action);

    void Pause();
    void Play();
    void Restart();  // from the first start value, after the first delay
    void Rewind();   // back to the start, standing still
    // The end value now, callbacks run inside the call; an endless one ends at its current round.
    void Complete();
    void Kill(bool complete = false);
    bool IsActive() const;
    bool IsPlaying() const;
    float Elapsed() const;

private:
    friend class Tweens;
    friend class Sequence;
    static float Between(float a, float b, float t) { return a + (b - a) * t; }
    static double Between(double a, double b, float t) { return a + (b - a) * t; }
    static int Between(int a, int b, float t) { return int(a + (b - a) * t); }
    static Vec2 Between(Vec2 a, Vec2 b, float t) { return Lerp(a, b, t); }
    static Vec3 Between(Vec3 a, Vec3 b, float t) { return Lerp(a, b, t); }
    static Color Between(Color a, Color b, float t) { return Lerp(a, b, t); }
    static Quat Between(Quat a, Quat b, float t) { return Slerp(a, b, t); }
    uint32_t slot = 0, generation = 0;
};

// Several tweens on one time line. It takes them over: they no longer run by themselves.
class Sequence : public Tween {
public:
    static Sequence Make(ClockKind clock);
    Sequence& Append(Tween tween);
    Sequence& Join(Tween tween);  // begins with the one appended last
    Sequence& Insert(float at, Tween tween);
    Sequence& AppendInterval(float seconds);
    Sequence& AppendCallback(std::function<void()> action);
};

class Tweens {
public:
    static void Run();
    static void Kill(SceneItem* target, bool complete = false);
    static void KillId(int id, bool complete = false);
    static std::vector<Tween> WithId(int id);
    static std::vector<Tween> WithTarget(SceneItem* target);
    static void StopInactive();  // applies the links
    static void KillAll();
    static void Clear();
    static int Count();

private:
    template <class Matches>
    static std::vector<Tween> Where(Matches&& matches);
};
