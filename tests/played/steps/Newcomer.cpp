/*
 * Plays the tutorial through fed input events. The step "newcomer" calls Play once a frame: while
 * events are queued it feeds one of them, otherwise it looks at the guide every 0.3 s, checks
 * whether the goal is met and lets Decide queue the next taps or keys. What waits is read anew
 * from GuideManager at each look, while the queue and the counts live in one Player that is kept
 * from call to call. "guide.step" tells the waiting step as text.
 */
#include "played/steps/Newcomer.h"

#include <deque>
#include <map>
#include <optional>

#include "engine/app/PlayedSession.h"
#include "engine/app/PlayerSight.h"
#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/ui/InputField.h"
#include "engine/ui/PointerEvent.h"
#include "player/User.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/guide/GuideManager.h"

namespace {
using Kind = InputEvent::Kind;
using Step = std::pair<int, int>;  // the lesson, and the step in it

// The step whose highlight is there to be pressed.
std::optional<Step> WaitingStep() {
    // While neither the plain nor the round highlight is on show there is nothing to press, even
    // if the guide is running, so that counts as no step.
    const GuideManager* guide = GuideManager::instance;
    if (!guide || !guide->IsIng() || !guide->currentGuide ||
        !(guide->imageHighlight->object->ActiveSelf() ||
          guide->imageHighlightCircle->object->ActiveSelf()))
        return std::nullopt;
    return Step{guide->currentGuide->guideQuestIdx, guide->currentShowGuideItemIdx};
}

std::string NameOf(Step step) {
    return std::to_string(step.first) + "/" + std::to_string(step.second);
}

// Pairs compare by lesson first, so for the goal 6/3 the step 7/0 counts and 5/9 does not. With no
// step waiting, only the end of the whole guide counts.
bool HasReached(Step goal) {
    if (auto step = WaitingStep())
        return *step >= goal;
    const GuideManager* guide = GuideManager::instance;
    return guide && User::instance->started && guide->IsCompleteAll() && !guide->currentGuide;
}

class Player {
public:
    // One frame of the session's step; true when that is done.
    bool Play(const std::vector<std::string>& words) {
        // True comes only with the last event of an answer: the exchange behind && is not reached
        // before the queue is empty, so the mark lasts until then.
        if (!moves.empty()) {
            Input::Feed(moves.front());
            moves.pop_front();
            return moves.empty() && std::exchange(answering, false);
        }
        if (Clock::RealTime() < lookedAt + secondsToThink)
            return false;
        lookedAt = Clock::RealTime();
        if (words != std::exchange(task, words))
            shown.clear();
        NoticeCircles();
        bool answers = words.at(0) == "answers";
        // The bool serves as an index: "6 3" is read from words 0 and 1, "answers 6 3" from 1 and
        // 2.
        Step goal{std::stoi(words.at(answers)), std::stoi(words.at(answers + 1))};
        if (answers ? WaitingStep() != goal : HasReached(goal))
            return true;
        answering = answers;
        Decide();
        return false;
    }

private:
    static constexpr double secondsToThink = .3, secondsToLookAround = 3;

    // Whoever comes past a step again and again is led nowhere, even if time ends it some day.
    void NoticeCircles() {
        // Arrivals are counted, not looks: a step that stays equals seen, and one that vanishes
        // and returns counts again. The fourth arrival within a task throws.
        constexpr int often = 3;
        auto step = WaitingStep();
        if (step && step != seen && ++shown[*step] > often)
            throw std::runtime_error("the guide leads in a circle, past step " + NameOf(*step));
        seen = step;
    }

    void Decide() {
        const GuideManager* guide = GuideManager::instance;
        bool inScreen = BackButtonManager::instance && !BackButtonManager::instance->IsClear();
        if (!inScreen || (guide && guide->IsIng()))
            leftAloneAt = Clock::RealTime();
        if (WaitingStep())
            return Answer(*guide);
        // Escape needs 3 s in a row with a screen open and no guide running, since anything else
        // sets leftAloneAt anew above.
        if (Clock::RealTime() > leftAloneAt + secondsToLookAround) {
            leftAloneAt = Clock::RealTime();
            Add(Kind::keyDown).key = Key::Escape;
            Add(Kind::keyUp).key = Key::Escape;
        }
        if (inScreen || (guide && guide->currentGuide && guide->IsIng()))
            return;
        for (const char* path : {"//Title/Intro", "//LoginMenu/Guest", "//Title/Start",
                                 "//PopupRandomSkill/Frame/Items/Card1"})
            if (const SceneObject* button = PlayerSight::FindPath(path))
                return Tap(*button);
    }

    void Answer(const GuideManager& guide) {
        if (guide.imageHighlightCircle->object->ActiveSelf())
            return Tap(*guide.imageHighlightCircle->object);
        // An empty field takes seven frames: three to tap it, one for the text, three to tap the
        // highlight. Once it holds text, the last three are enough.
        const RectTransform* field = guide.currentGuideItem->inputField;
        if (field && field->object->GetComponent<InputField>()->Text().empty()) {
            Tap(*guide.imageInputFieldHighLight->object);
            Add(Kind::text).text = "Seafox";
        }
        Tap(*guide.imageHighlight->object);
    }

    void Tap(const SceneObject& object) {
        for (Kind kind : {Kind::pointerMove, Kind::pointerDown, Kind::pointerUp}) {
            InputEvent& event = Add(kind);
            event.pointer = LeftMouse;
            event.position = PlayerSight::Middle(object);
        }
    }

    InputEvent& Add(Kind kind) {
        moves.emplace_back().kind = kind;
        return moves.back();
    }

    std::deque<InputEvent> moves;  // one a frame
    double lookedAt = 0, leftAloneAt = 0;
    bool answering = false;
    std::vector<std::string> task;
    std::optional<Step> seen;
    std::map<Step, int> shown;  // how often each step has come up during the task
};
}  // namespace

void Newcomer::OfferStep() {
    PlayedSession::OfferStep("newcomer",
                             [player = Player()](const std::vector<std::string>& words) mutable {
                                 return player.Play(words);
                             });
    PlayedSession::Offer("guide.step", [] {
        auto step = WaitingStep();
        return step ? NameOf(*step) : "none";
    });
}
