/*
 * Moves values along eased curves and runs callbacks on the way. A handle names a slot and a
 * generation; freeing the slot raises the generation, which turns older handles into no-ops.
 * Tweens::Run goes through the tweens in the order of their making and gives each its new time
 * through Seek, which settles the round and the callbacks; Place then applies the value and seeks
 * a sequence's parts in turn. Killing only marks a node, and its slot is freed later by Run.
 * Callbacks may make, complete or kill tweens, so nodes are held by shared pointer while they run.
 */
#include "engine/loop/Tween.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/base/Log.h"
#include "engine/base/TypeName.h"
#include "engine/scene/SceneObject.h"

namespace {
using Actions = std::vector<std::function<void()>>;

struct Node {
    ClockKind clock = ClockKind::game;
    // The duration is that of one round, and elapsed counts from the making, delay included.
    double duration = 0, delay = 0, elapsed = 0;
    int loops = 1;
    TweenLoop loopKind = TweenLoop::restart;
    Ease ease = Ease::OutQuad;
    float strength = 1.70158f;
    int id = 0;
    Ref<SceneItem> target;
    bool hasTarget = false;
    Ref<SceneObject> linked;
    bool hasLink = false, linkActive = false, pausedByLink = false;
    TweenLink link = TweenLink::killOnDisable;

    std::function<void()> begin;
    std::function<void(float)> apply;
    Actions onStart, onUpdate, onComplete, onKill;

    bool begun = false;  // has read its start value
    bool playing = true;
    bool complete = false;
    bool keep = false;
    bool killed = false;
    bool updating = false;  // inside its own update callbacks
    int round = 0;

    // A sequence's parts and when they begin.
    struct Part {
        double at;
        std::shared_ptr<Node> node;
    };
    bool sequence = false;
    std::vector<Part> parts;
    double lastAppended = 0;

    // The delay comes once, before the first round: 0.5 s of delay and three rounds of 2 s make
    // 6.5 s.
    double Total() const { return loops < 0 ? INFINITY : delay + duration * loops; }
    // The flags tell a target or link that is gone from one that was never set.
    bool Orphaned() const { return (hasTarget && !target) || (hasLink && !linked); }
    bool GoesBack() const { return loopKind == TweenLoop::yoyo && round % 2 == 1; }
};

struct Slot {
    std::shared_ptr<Node> node;
    uint32_t generation = 1;
};
// Slot 0 is never handed out, so an empty handle, which has slot 0, finds nothing.
std::vector<Slot> slots(1);
std::vector<uint32_t> freeSlots;

// In the order of their making: so what a tween does never depends on how many others there are.
struct Entry {
    uint32_t slot, generation;
    bool IsGone() const { return slots[slot].generation != generation; }
};
std::vector<Entry> order;

void KillNode(Node& node);

// "the tween of /Canvas/Board (BaseFrame::SetOff)".
std::string NameOf(const Node& node, const std::type_info& code) {
    // The linked object names the tween in the log before its target does; a component stands for
    // the object it sits on.
    SceneItem* item = node.linked ? node.linked.Get() : node.target.Get();
    SceneObject* object = dynamic_cast<SceneObject*>(item);
    if (auto* component = dynamic_cast<Component*>(item))
        object = component->object;
    std::string function = TypeName(code);
    return (object ? "the tween of " + object->Path() : "a tween") + " (" +
           function.substr(0, function.find('(')) + ")";
}

// What throws ends, and nothing else does.
template <class Code, class... Values>
void RunCode(Node& node, const Code& code, Values... values) {
    if (!code)
        return;
    try {
        code(values...);
    } catch (const std::exception& error) {
        Log::Write(LogLevel::exception, NameOf(node, code.target_type()) + ": " + error.what());
        KillNode(node);
    }
}

void CallAll(Node& node, const Actions& actions) {
    // Runs a copy, because an action may add callbacks to the same node. The rest of the copy
    // still runs when one of them kills the node.
    for (const auto& action : Actions(actions))
        RunCode(node, action);
}

void Seek(Node& node, double time);

// Puts the parts that begin later than `at` back to their start.
void ResetParts(Node& node, double at) {
    // In reverse, so that the first one to touch a value has the last word.
    for (size_t i = node.parts.size(); i-- > 0 && node.parts[i].at > at;) {
        Node& part = *node.parts[i].node;
        part.complete = false;
        part.round = 0;
        part.elapsed = 0;
        if (part.begun && !part.killed && !part.Orphaned())
            RunCode(part, part.apply, 0);
        if (part.sequence)
            ResetParts(part, -1);
    }
}

// Puts the node where it is `local` seconds into one round.
void Place(Node& node, double local) {
    float way = node.duration > 0 ? float(local / node.duration) : 1;
    // Up to Flash, the end is exactly 1, which lets Tween::To set the end value itself and not a
    // rounded neighbour. From Flash on, the curve decides where it ends.
    float eased =
        way >= 1 && node.ease < Ease::Flash ? 1 : ApplyEase(node.ease, way, node.strength);
    RunCode(node, node.apply, eased);
    if (!node.sequence)
        return;
    // An ease on a sequence bends its whole time line: at an eased way of 0.25, a sequence of 4 s
    // has its parts at 1 s.
    double at = node.ease != Ease::Linear ? eased * node.duration : local;
    if (node.GoesBack())
        ResetParts(node, at);
    for (size_t i = 0; i < node.parts.size() && !node.killed; ++i) {
        // Holds the part, because its callbacks may change the list of parts.
        std::shared_ptr<Node> part = node.parts[i].node;
        double time = at - node.parts[i].at;
        if (time < 0 || part->killed || part->Orphaned())
            continue;
        // On the way back, what had ended runs again from its end.
        if (part->complete && node.GoesBack() && time < part->Total())
            part->complete = false;
        if (!part->complete)
            Seek(*part, time);
    }
}

// Moves the node to a time since its making, delay included.
void Seek(Node& node, double time) {
    node.elapsed = std::min(time, node.Total());
    if (time < node.delay)
        return;
    if (!node.begun) {
        // Set before the callbacks, so that a Complete or Kill from within them doesn't start the
        // node a second time.
        node.begun = true;
        RunCode(node, node.begin);
        if (!node.killed)
            CallAll(node, node.onStart);
        // The callbacks may have ended the tween already, and going on would apply an older time
        // over its end value.
        if (node.killed || node.complete)
            return;
    }
    double running = time - node.delay;
    // The tolerance ends a tween whose added-up time falls a hair short of its total.
    bool done = node.loops >= 0 && time >= node.Total() - 1e-7;
    // The cap keeps the round within an int however long an endless tween runs.
    int round = node.duration > 0 ? int(std::min(running / node.duration, 1e9)) : node.loops;
    // At the very end the division gives one round too many: three rounds of 2 s give 6 / 2 = 3,
    // but the last round is number 2, and yoyo needs the right number for its direction.
    if (done)
        round = std::max(0, node.loops - 1);
    double local = done ? node.duration : running - round * node.duration;
    if (round != node.round) {
        // Plays the old round to its end while node.round still gives the old direction. Other
        // rounds that passed within the same step are not played.
        if (node.sequence && !done)
            Place(node, node.GoesBack() ? 0 : node.duration);  // what was left of the round before
        node.round = round;
        // A forward round needs all parts fresh; a round that goes back needs them as they ended,
        // and Place wakes them one by one.
        if (node.sequence && !node.GoesBack())
            ResetParts(node, -1);
    }
    // With a duration of 2 s, 0.5 s into a round that goes back is place 1.5 s. A yoyo of two
    // rounds therefore ends on its start value.
    if (node.GoesBack())
        local = node.duration - local;
    Place(node, local);
    if (node.killed)
        return;
    // An update callback may complete its own tween.
    if (!node.onUpdate.empty() && !node.updating) {
        node.updating = true;
        CallAll(node, node.onUpdate);
        node.updating = false;
    }
    // Checked again because an update callback may have completed the tween, and the completion
    // callbacks must not run twice.
    if (done && !node.killed && !node.complete) {
        node.complete = true;
        CallAll(node, node.onComplete);
    }
}

// Marks first and calls back afterwards, so a kill from within OnKill, or an exception there,
// returns at once. The slot stays taken until Run frees it, though handles already find nothing.
void KillNode(Node& node) {
    if (node.killed)
        return;
    node.killed = true;
    node.playing = false;
    CallAll(node, node.onKill);
}

void CompleteNode(Node& node) {
    if (node.complete || node.killed)
        return;
    // An endless tween gets a finite total that ends with its current round: in round 4 it now has
    // 5 loops, and keeps them.
    if (node.loops < 0)
        node.loops = node.round + 1;
    // The jump passes the delay too, so a tween that hasn't begun still reads its start value and
    // runs OnStart first.
    Seek(node, node.Total());
}

// The new generation outdates handles and order entries alike. A node that a sequence took over
// lives on in its list of parts.
void Free(uint32_t slot) {
    ++slots[slot].generation;
    slots[slot].node = nullptr;
    freeSlots.push_back(slot);
}

Node* Get(uint32_t slot, uint32_t generation) {
    if (slot == 0 || slot >= slots.size() || slots[slot].generation != generation)
        return nullptr;
    Node* node = slots[slot].node.get();
    return node && !node->killed ? node : nullptr;
}
}  // namespace

// Declares `node`, either as a statement or inside an if condition, so the setters do nothing on a
// handle whose tween has ended.
#define NODE Node* node = Get(slot, generation)

Tween Tween::Make(float seconds, ClockKind clock, std::function<void()> begin,
                  std::function<void(float)> apply) {
    auto node = std::make_shared<Node>();
    node->clock = clock;
    node->duration = std::max(0.0f, seconds);
    node->begin = std::move(begin);
    node->apply = std::move(apply);
    Tween tween;
    if (freeSlots.empty()) {
        tween.slot = uint32_t(slots.size());
        slots.emplace_back();
    } else {
        tween.slot = freeSlots.back();
        freeSlots.pop_back();
    }
    slots[tween.slot].node = std::move(node);
    tween.generation = slots[tween.slot].generation;
    // The newest goes last, whichever slot it got, so reused slots don't change the order of
    // running.
    order.push_back({tween.slot, tween.generation});
    return tween;
}

// The wait is the duration and not a delay, and the action is the completion of a tween that moves
// nothing.
Tween Tween::Call(float delay, ClockKind clock, std::function<void()> action) {
    return Make(delay, clock, nullptr, nullptr).OnComplete(std::move(action));
}

Tween& Tween::SetEase(Ease ease, float strength) {
    if (NODE)
        node->ease = ease, node->strength = strength;
    return *this;
}
Tween& Tween::SetDelay(float seconds) {
    if (NODE)
        node->delay = seconds;
    return *this;
}
Tween& Tween::SetLoops(int count, TweenLoop kind) {
    if (NODE)
        node->loops = count == 0 ? 1 : count, node->loopKind = kind;
    return *this;
}
Tween& Tween::SetId(int id) {
    if (NODE)
        node->id = id;
    return *this;
}
Tween& Tween::SetTarget(SceneItem* target) {
    if (NODE)
        node->target = target, node->hasTarget = target != nullptr;
    return *this;
}
Tween& Tween::Link(SceneObject* object, TweenLink link) {
    if (NODE)
        node->linked = object, node->hasLink = object != nullptr, node->link = link,
        node->linkActive = object && object->ActiveInHierarchy();
    return *this;
}
Tween& Tween::KeepWhenDone() {
    if (NODE)
        node->keep = true;
    return *this;
}
Tween& Tween::OnStart(std::function<void()> action) {
    if (NODE)
        node->onStart.push_back(std::move(action));
    return *this;
}
Tween& Tween::OnUpdate(std::function<void()> action) {
    if (NODE)
        node->onUpdate.push_back(std::move(action));
    return *this;
}
Tween& Tween::OnComplete(std::function<void()> action) {
    if (NODE)
        node->onComplete.push_back(std::move(action));
    return *this;
}
Tween& Tween::OnKill(std::function<void()> action) {
    if (NODE)
        node->onKill.push_back(std::move(action));
    return *this;
}
void Tween::Pause() {
    if (NODE)
        node->playing = false;
}
void Tween::Play() {
    if (NODE)
        node->playing = true;
}
// The delay counts again afterwards, but the node stays begun, so neither the start value nor
// OnStart comes a second time.
void Tween::Rewind() {
    NODE;
    if (!node)
        return;
    if (node->begun)
        RunCode(*node, node->apply, 0);
    ResetParts(*node, -1);
    node->elapsed = 0;
    node->round = 0;
    node->complete = false;
    node->playing = false;
}
void Tween::Restart() {
    Rewind();
    Play();
}
void Tween::Complete() {
    NODE;
    if (!node)
        return;
    // Keeps the node while callbacks run, which may grow or free the slots.
    auto alive = slots[slot].node;
    CompleteNode(*alive);
    if (!alive->keep)
        KillNode(*alive);
}
void Tween::Kill(bool complete) {
    NODE;
    if (!node)
        return;
    auto alive = slots[slot].node;
    if (complete)
        CompleteNode(*alive);
    KillNode(*alive);
}
bool Tween::IsActive() const { return Get(slot, generation) != nullptr; }
bool Tween::IsPlaying() const {
    NODE;
    return node && node->playing && !node->complete;
}
float Tween::Elapsed() const {
    NODE;
    return node ? float(node->elapsed) : 0;
}

Sequence Sequence::Make(ClockKind clock) {
    Tween tween = Tween::Make(0, clock, nullptr, nullptr);
    // The default ease would bend the times at which the parts begin.
    tween.SetEase(Ease::Linear);
    Sequence sequence;
    static_cast<Tween&>(sequence) = tween;
    slots[sequence.slot].node->sequence = true;
    return sequence;
}

Sequence& Sequence::Insert(float at, Tween tween) {
    NODE;
    Node* part = Get(tween.slot, tween.generation);
    if (!node || !part)
        return *this;
    node->parts.push_back({at, slots[tween.slot].node});
    // Stable, so parts that begin together run in the order they were added, and ResetParts undoes
    // them in reverse.
    std::stable_sort(node->parts.begin(), node->parts.end(),
                     [](const Node::Part& a, const Node::Part& b) { return a.at < b.at; });
    // An endless part counts with its delay and one round, as an infinite length would leave no
    // place for what is appended next.
    double length = std::isfinite(part->Total()) ? part->Total() : part->delay + part->duration;
    node->duration = std::max(node->duration, at + length);
    // Takes the part off the list that Run follows. Its own handles go dead, and from here on its
    // time comes from the sequence and not from its clock.
    Free(tween.slot);
    return *this;
}
Sequence& Sequence::Append(Tween tween) {
    NODE;
    if (!node)
        return *this;
    // Join needs this beginning: after Append of 2 s and Join of 3 s on an empty sequence, both
    // begin at 0 and the next Append at 3.
    node->lastAppended = node->duration;
    return Insert(float(node->duration), tween);
}
Sequence& Sequence::Join(Tween tween) {
    NODE;
    return node ? Insert(float(node->lastAppended), tween) : *this;
}
Sequence& Sequence::AppendInterval(float seconds) {
    NODE;
    if (node) {
        // A Join after the interval begins together with it, not after it.
        node->lastAppended = node->duration;
        node->duration += seconds;
    }
    return *this;
}
Sequence& Sequence::AppendCallback(std::function<void()> action) {
    // The clock given here has no effect, since a part follows the sequence's time.
    return Append(Tween::Call(0, ClockKind::real, std::move(action)));
}

void Tweens::Run() {
    // Those that are made meanwhile begin with the next frame.
    for (size_t i = 0, count = order.size(); i < count; ++i) {
        // Copied, because callbacks that make tweens may move the list.
        Entry entry = order[i];
        if (entry.IsGone())
            continue;
        std::shared_ptr<Node> node = slots[entry.slot].node;
        if (node->Orphaned())
            KillNode(*node);
        // While its clock stands still, it leaves the value to others.
        float delta = Clock::Delta(node->clock);
        // A tween that hasn't begun is sought even at a delta of 0, so one without a delay reads
        // and applies its start value right away.
        if (node->playing && !node->complete && !node->pausedByLink && (delta > 0 || !node->begun))
            Seek(*node, node->elapsed + delta);
        // Looked at after the callbacks, so a tween that restarts itself in OnComplete is no
        // longer complete and lives on.
        if (node->complete && !node->keep)
            KillNode(*node);
        if (node->killed)
            Free(entry.slot);
    }
    std::erase_if(order, [](const Entry& entry) { return entry.IsGone(); });
}

// Compares each linked object with the state seen last and acts when it changed. Parts of a
// sequence are not on this list, so their own links don't take part. A killOnDestroy link has no
// branch here; Run ends it once the object is gone.
void Tweens::StopInactive() {
    for (size_t i = 0; i < order.size(); ++i) {
        std::shared_ptr<Node> node = order[i].IsGone() ? nullptr : slots[order[i].slot].node;
        if (!node || !node->hasLink || node->killed)
            continue;
        SceneObject* object = node->linked;
        bool active = object && object->ActiveInHierarchy();
        if (active == node->linkActive)
            continue;
        node->linkActive = active;
        if (active) {
            // Apart from `playing`, so that an object coming back doesn't undo a Pause.
            node->pausedByLink = false;
        } else if (node->link == TweenLink::killOnDisable) {
            KillNode(*node);
        } else if (node->link == TweenLink::completeOnDisable) {
            CompleteNode(*node);
            KillNode(*node);
        } else if (node->link == TweenLink::pauseOnDisable) {
            node->pausedByLink = true;
        }
    }
}

template <class Matches>
std::vector<Tween> Tweens::Where(Matches&& matches) {
    // Collects handles and not nodes: if killing one tween ends another of the list, the later
    // Kill finds nothing and does nothing.
    std::vector<Tween> found;
    for (const Entry& entry : order)
        if (Node* node = Get(entry.slot, entry.generation); node && matches(*node)) {
            Tween tween;
            tween.slot = entry.slot;
            tween.generation = entry.generation;
            found.push_back(tween);
        }
    return found;
}

std::vector<Tween> Tweens::WithId(int id) {
    return Where([id](const Node& node) { return node.id == id; });
}

std::vector<Tween> Tweens::WithTarget(SceneItem* target) {
    return Where(
        [target](const Node& node) { return node.hasTarget && node.target.Get() == target; });
}

void Tweens::KillId(int id, bool complete) {
    for (Tween tween : WithId(id))
        tween.Kill(complete);
}
void Tweens::Kill(SceneItem* target, bool complete) {
    for (Tween tween : WithTarget(target))
        tween.Kill(complete);
}
// Runs the OnKill callbacks and leaves the slots for Run to free, unlike Clear, which frees them
// without any callback.
void Tweens::KillAll() {
    for (size_t i = 0; i < order.size(); ++i)
        if (!order[i].IsGone())
            KillNode(*slots[order[i].slot].node);
}
void Tweens::Clear() {
    for (const Entry& entry : std::exchange(order, {}))
        if (!entry.IsGone())
            Free(entry.slot);
}
// A sequence counts as one, since its parts gave up their slots.
int Tweens::Count() {
    return int(std::count_if(slots.begin(), slots.end(),
                             [](const Slot& s) { return s.node && !s.node->killed; }));
}
