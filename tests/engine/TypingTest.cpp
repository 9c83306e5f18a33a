/*
 * Checks how text fields take in typing that passes through an input method, by pushing SDL events
 * in the orders such methods produce and reading the text that results. A small imitation of a
 * Korean input method turns syllables and keys into native presses, key events, compositions and
 * finished text, either at once or stored until the next round of frames. The fixture puts two
 * input fields and a button on a canvas; a test pushes, runs frames, then looks. Whatever is
 * pushed without frames in between arrives together, as in one slow frame.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include <functional>
#include <tuple>
#include <utility>

#include "engine/NativePress.h"
#include "engine/app/Screen.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"
#include "engine/input/PlainKey.h"
#include "engine/input/WindowEvents.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"

namespace {
// SDL's plain text events hold 32 bytes with the closing zero, so longer text is cut after 31. The
// fourteen kana of the Japanese test take 42 bytes and need the extended event, which carries a
// pointer; the copy on SDL's heap is for the receiver to free.
void Push(SDL_EventType type, const std::string& text) {
    SDL_Event event{};
    event.type = type;
    if (type == SDL_TEXTEDITING_EXT)
        event.editExt.text = SDL_strdup(text.c_str());
    else
        SDL_strlcpy(type == SDL_TEXTINPUT ? event.text.text : event.edit.text, text.c_str(), 32);
    SDL_PushEvent(&event);
}

// The answer runs between key down and text, the moment at which an input method that is asked
// first writes its word or passes the key on. SDL_PushEvent copies the event, so it can be altered
// and pushed again as key up.
void PushKey(
    SDL_Keycode key, int held = KMOD_NONE, const std::string& text = "",
    const std::function<void()>& answer = [] {}) {
    SDL_Event event{};
    event.key.keysym.sym = key;
    event.key.keysym.mod = Uint16(held);
    event.type = SDL_KEYDOWN;
    SDL_PushEvent(&event);
    answer();
    if (!text.empty())
        Push(SDL_TEXTINPUT, text);
    event.type = SDL_KEYUP;
    SDL_PushEvent(&event);
}

// Stands in for Korean typing: the events are those of real input methods in a real window, in
// their order.
class Hangul {
public:
    enum class Kind {
        takesAllKeys,     // ibus-hangul
        leavesKeysAlone,  // the same with other settings
        writesFirst,      // fcitx5-hangul
        isAskedFirst      // nabi, uim-byeoru
    };
    static constexpr Kind kinds[] = {Kind::takesAllKeys, Kind::leavesKeysAlone, Kind::writesFirst,
                                     Kind::isAskedFirst};
    Kind kind = Kind::leavesKeysAlone;
    bool answersLate = false;  // when all keys of a frame have been pressed

    // A letter that completes the open syllable, or one that begins the next.
    void Complete(const std::string& syllable) {
        Take(39, SDLK_s);
        // Hands the old syllable over only if Begin() has set the flag. Otherwise Compose() merely
        // replaces it: 녀 becomes 녕 without a text event.
        End();
        Compose(syllable);
    }
    void Begin(const std::string& syllable, const std::string& before = "") {
        ends = true;
        // The open syllable may lose its last letter to the next one: with 핫 open, 하 is written
        // and 세 composed.
        if (!before.empty())
            open = before;
        Complete(syllable);
    }
    // Whatever isn't Korean ends the syllable, which comes after the key.
    void Key(unsigned place, SDL_Keycode key, const std::string& text = "") {
        // Captures copies, because a late answer runs this after Key() has returned. The second
        // argument is shift, held here for the exclamation mark.
        auto press = [=] { PushNativePress(place, text == "!"); };
        ends = true;
        if (kind == Kind::isAskedFirst && answersLate) {
            // The key goes out first without its text. The syllable and then the key are stored,
            // so the key that counts comes behind the syllable.
            PushKey(key);
            End();
            said.emplace_back([=] {
                press();
                PushKey(key, KMOD_NONE, text);  // once more
            });
        } else if (kind == Kind::isAskedFirst) {
            PushKey(key, KMOD_NONE, text, [&] {
                End();
                press();
            });
        } else {
            // These kinds send the key ahead of the syllable that it ends, though it belongs
            // behind it in the text. The kind that takes all keys sends no key event or text, so
            // the native press alone has to bring a digit or a blank.
            press();
            if (kind != Kind::takesAllKeys)
                PushKey(key, KMOD_NONE, text);
            End();
            Compose("");
        }
    }
    // One that takes the last letter away.
    void Backspace(const std::string& rest) {
        Take(22, SDLK_BACKSPACE);
        Compose(rest);
    }
    // Told to stop, it hands the open syllable over as soon as somebody listens again.
    void Frame() {
        // A syllable that is open when listening stops is written once text input is active again,
        // perhaps into another field. The field that showed it has kept it by then, so this is a
        // repetition which the tests expect to be dropped.
        if (!SDL_IsTextInputActive())
            late += std::exchange(open, {});
        else if (!late.empty())
            HandOver(std::exchange(late, {}));
    }

    void Answer() {
        // The list is emptied before its steps run, so a step that stored another would leave it
        // for the next call and not disturb this loop.
        for (const auto& one : std::exchange(said, {}))
            one();
    }

private:
    void Take(unsigned place, SDL_Keycode key) {
        if (kind == Kind::isAskedFirst)
            PushKey(key);
        else
            PushNativePress(place);
    }
    void Compose(const std::string& word) {
        open = word;
        if (kind != Kind::isAskedFirst)  // which shows it itself
            Say(SDL_TEXTEDITING, word);
    }
    void End() {
        // The flag is cleared even if no syllable is open. Left set, it would make Complete()
        // write ㅎ before 핫 replaces it.
        if (std::exchange(ends, false) && !open.empty())
            HandOver(std::exchange(open, {}));
    }
    void Say(SDL_EventType type, const std::string& text) {
        said.emplace_back([=] { Push(type, text); });
        if (!answersLate)
            Answer();
    }
    // What precedes the text depends on the kind: native press 0 for one that is asked first,
    // nothing for one that writes first, an empty composition for the other two. The stored press
    // is played by the Say() that follows, or waits with it.
    void HandOver(const std::string& word) {
        if (kind == Kind::isAskedFirst)
            said.emplace_back([] { PushNativePress(0); });
        else if (kind != Kind::writesFirst)
            Say(SDL_TEXTEDITING, "");
        Say(SDL_TEXTINPUT, word);
        Compose("");
    }
    std::string open, late;
    bool ends = false;
    std::vector<std::function<void()>> said;
};

class TypedText : public testing::Test {
protected:
    TypedText() {
        Screen::SetSize({1280, 720});
        SDL_InitSubSystem(SDL_INIT_EVENTS);
        SDL_StartTextInput();  // as every window begins
        // A covers heights 0 to 50 from the bottom, B 100 to 150 and Send 200 to 250, so
        // Click(20), Click(120) and Click(220) reach them in this order.
        SceneObject* made = Templates::Define("test/typing", R"(
            <object name="Canvas"><RectTransform/><Canvas/><CanvasScaler/>
                <object name="A" place="left bottom 0 0 300 50"><Image/><InputField/></object>
                <object name="B" place="left bottom 0 100 300 50"><Image/><InputField/></object>
                <object name="Send" place="left bottom 0 200 300 50"><Image/><Button/></object>
            </object>)");
        canvas = &Instantiate(*made);
        a = canvas->Find("A")->GetComponent<InputField>();
        b = canvas->Find("B")->GetComponent<InputField>();
        // The bar ends each submission, so even an empty one shows.
        a->eventSubmit.Add(canvas, [this](const std::string& text) { submitted += text + "|"; });
        Layout::RebuildAll();
        Frames();
    }
    ~TypedText() override {
        Loop::Restart();
        Input::Reset();
        // Has to come before SDL's events are shut down, since it pumps their queue.
        Frames();
        SDL_QuitSubSystem(SDL_INIT_EVENTS);
        PlainKey::areTold = false;
        std::tie(EventSystem::readClipboard, EventSystem::writeClipboard) = clipboard;
    }

    // Stored answers are pushed before the pump, so the same round reads them. What hangul.Frame()
    // pushes has missed that pump and is read in the next round, so one round wouldn't be enough.
    void Frames() {
        for (int i = 0; i < 4; ++i) {
            hangul.Answer();
            WindowEvents::Pump(renderer);
            hangul.Frame();
            Input::NextFrame();
            Loop::Frame();
        }
    }
    // SDL counts y from the top, so height 20 becomes 700. Events that a test pushed before the
    // click stay ahead of it in the queue.
    void Click(int height, int button = SDL_BUTTON_LEFT) {
        Loop::Run(.5);  // no double click
        SDL_Event event{};
        event.button.button = Uint8(button);
        event.button.x = 290;
        event.button.y = 720 - height;
        for (SDL_EventType type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
            event.type = type;
            SDL_PushEvent(&event);
        }
        Frames();
    }

    Renderer renderer{[] {
        RendererOptions options;
        options.display = Display::none;
        options.width = 1280;
        options.height = 720;
        return options;
    }()};
    std::tuple<decltype(EventSystem::readClipboard), decltype(EventSystem::writeClipboard)>
        clipboard{EventSystem::readClipboard, EventSystem::writeClipboard};
    Hangul hangul;
    SceneObject* canvas = nullptr;
    InputField *a = nullptr, *b = nullptr;
    std::string submitted;
};
}  // namespace

TEST_F(TypedText, KeysPlayUntilATextFieldIsOpen) {
    EXPECT_FALSE(SDL_IsTextInputActive());
    Click(20);
    EXPECT_TRUE(SDL_IsTextInputActive());
    Click(220);
    EXPECT_FALSE(SDL_IsTextInputActive());
}

// An input method would write each repetition of a key that still leads the party.
TEST_F(TypedText, TypingBeginsWhenTheLeadingKeyIsUpOrAnotherGoesDown) {
    auto push = [](SDL_EventType type, SDL_Keycode key, bool repeats = false) {
        SDL_Event event{};
        event.type = type;
        event.key.keysym.sym = key;
        event.key.repeat = repeats;
        SDL_PushEvent(&event);
    };
    // No frame runs between one of these and the check, so text input has to start while the event
    // is being pushed.
    const std::function<void()> begins[] = {[&] { push(SDL_KEYUP, SDLK_w); },
                                            [&] { push(SDL_KEYDOWN, SDLK_g); },
                                            [] { PushNativePress(42); }};
    for (const auto& begin : begins) {
        push(SDL_KEYDOWN, SDLK_w);
        Click(20);
        push(SDL_KEYDOWN, SDLK_w, true);
        // Shift writes nothing by itself, so neither it nor the repeated W may start text input.
        push(SDL_KEYDOWN, SDLK_LSHIFT);
        push(SDL_KEYUP, SDLK_LSHIFT);
        Frames();
        EXPECT_FALSE(SDL_IsTextInputActive());
        begin();
        EXPECT_TRUE(SDL_IsTextInputActive()) << "the next key may come in the same frame";
        push(SDL_KEYUP, SDLK_w);
        push(SDL_KEYUP, SDLK_g);
        Click(220);
        EXPECT_FALSE(SDL_IsTextInputActive());
    }
}

TEST_F(TypedText, TheLastKoreanSyllableStaysInItsOwnText) {
    Click(20);
    hangul.Begin("안");
    hangul.Begin("녕");
    Frames();
    Click(220);
    EXPECT_EQ(a->Text(), "안녕");
    // The method still holds 녕 and hands it over when the field opens again. The field had kept it
    // already, so it must not reappear in the emptied text.
    a->SetText("");
    Click(20);
    EXPECT_EQ(a->Text(), "");

    hangul.Begin("으");
    hangul.Complete("은");
    Frames();
    Click(120);
    hangul.Begin("나");
    Frames();
    Click(20);
    EXPECT_EQ(a->Text(), "은");
    EXPECT_EQ(b->Text(), "나");
}

TEST_F(TypedText, TheLastKoreanSyllableStaysWhenAnotherWindowComes) {
    // The open syllable may or may not be written as the window goes. 로 has to stand in the text
    // exactly once either way.
    for (std::string late : {"", "로"}) {
        a->SetText("");
        Click(20);
        hangul.Begin("새");
        hangul.Begin("로");
        Frames();
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
        SDL_PushEvent(&event);
        Push(SDL_TEXTEDITING, "");
        if (!late.empty())
            Push(SDL_TEXTINPUT, late);
        Frames();
        EXPECT_EQ(a->Text(), "새로");
        // A new method holds nothing; the old one would hand 로 over again before composing 운.
        hangul = {};
        hangul.Begin("운");
        Frames();
        Click(220);
        EXPECT_EQ(a->Text(), "새로운");
    }
}

TEST_F(TypedText, AKeyThatEndsAKoreanWordFollowsIt) {
    PlainKey::areTold = true;
    for (Hangul::Kind kind : Hangul::kinds) {
        hangul.kind = kind;
        a->SetText("");
        submitted = "";
        Click(20);
        hangul.Key(11, SDLK_2, "2");
        hangul.Key(87, SDLK_KP_1, "1");
        Frames();
        PushNativePress(65, true);  // Shift+Space, which switches to Korean letters
        Frames();
        hangul.Begin("안");
        hangul.Key(65, SDLK_SPACE, " ");
        hangul.Begin("녀");
        hangul.Complete("녕");
        hangul.Key(10, SDLK_1, "!");
        Frames();
        hangul.Begin("하");
        hangul.Backspace("ㅎ");
        hangul.Backspace("");
        Frames();
        hangul.Begin("요");
        Frames();
        // 요 must be written before the key acts: left goes in front of it, backspace takes the
        // exclamation mark and 네 fills the gap. If left acted first, 요 would land before the mark
        // and backspace would take 요 itself.
        hangul.Key(113, SDLK_LEFT);
        hangul.Key(22, SDLK_BACKSPACE);
        hangul.Begin("네");
        Frames();
        hangul.Key(36, SDLK_RETURN);
        Frames();
        EXPECT_EQ(submitted, "21안 녕네요|") << int(kind);
    }
}

TEST_F(TypedText, WithoutNumLockTheNumberBlockStillWritesPlusAndMinus) {
    Click(20);
    for (unsigned place : {86, 87, 82}) {  // + 1 -
        PushNativePress(place, false, false, false);
        // The empty composition is what Hangul::Key() also sends when a method takes the key.
        // Without Num Lock the middle key is no digit and adds nothing.
        Push(SDL_TEXTEDITING, "");
        Frames();
    }
    EXPECT_EQ(a->Text(), "+-");
}

TEST_F(TypedText, ASlowFrameBringsALineInItsOrder) {
    PlainKey::areTold = true;
    for (Hangul::Kind kind : Hangul::kinds) {
        a->SetText("");
        submitted = "";
        Click(20);
        hangul = {};
        hangul.kind = kind;
        hangul.answersLate = true;
        // No frame runs until the return, so the presses of the whole line are out before its
        // first syllable is. The text still has to come as 하, 세, blank, 요, !, 2, 나; ㅇ is taken
        // back unwritten.
        hangul.Begin("ㅎ");
        hangul.Complete("핫");
        hangul.Begin("세", "하");  // the last letter goes on to the next syllable
        hangul.Key(65, SDLK_SPACE, " ");
        hangul.Begin("요");
        hangul.Begin("ㅇ");
        hangul.Backspace("");
        hangul.Key(10, SDLK_1, "!");
        hangul.Key(11, SDLK_2, "2");
        hangul.Begin("나");
        hangul.Key(36, SDLK_RETURN);
        Frames();
        EXPECT_EQ(submitted, "하세 요!2나|") << int(kind);

        hangul.answersLate = kind != Hangul::Kind::isAskedFirst;  // clicks don't wait for nabi
        a->SetText("");
        Click(20);
        // With late answers, 한 is pushed by the Frames() inside Click(), behind the mouse events
        // that open B. It still belongs to A, before the 1 that ended it.
        hangul.Begin("한");
        hangul.Key(10, SDLK_1, "1");
        Click(120);
        EXPECT_EQ(a->Text(), "한1") << int(kind);
        EXPECT_EQ(b->Text(), "") << int(kind);
    }
}

TEST_F(TypedText, AHeldReturnThatClosesAWindowSendsNothingBeneathIt) {
    PlainKey::areTold = true;
    for (Hangul::Kind kind : Hangul::kinds) {
        submitted = "";
        Click(20);
        hangul = {};
        hangul.kind = kind;
        hangul.answersLate = kind == Hangul::Kind::isAskedFirst;
        hangul.Begin("반");
        Frames();
        // The first return meets covered text, the other two come while the key is still held.
        // Some kinds push an SDL key up after each return, so that event alone can't count as
        // letting go.
        for (bool covered : {true, false, false}) {
            EventSystem::isTextCovered = covered;
            hangul.Key(36, SDLK_RETURN);
            Frames();
        }
        EXPECT_EQ(submitted, "") << int(kind);
        // After this call the next return counts as a new press and submits 반.
        PushNativePress(36, false, true);
        hangul.Key(36, SDLK_RETURN);
        Frames();
        EXPECT_EQ(submitted, "반|") << int(kind);
        a->SetText("");
    }
}

// uim tells nothing of the word that it shows in a window of its own.
TEST_F(TypedText, KeysForAJapaneseWordDoNothingToTheText) {
    PlainKey::areTold = true;
    Click(20);
    PushKey(SDLK_a, KMOD_NONE, "a", [] { PushNativePress(38); });
    // No native press comes with these, so the method has kept them for its own word. Otherwise
    // backspace would take the a away, and left would put 胃 before it.
    for (SDL_Keycode key : {SDLK_i, SDLK_BACKSPACE, SDLK_i, SDLK_LEFT, SDLK_ESCAPE, SDLK_i})
        PushKey(key);
    PushKey(SDLK_a, KMOD_LCTRL);  // to the word's beginning
    PushKey(SDLK_RETURN, KMOD_NONE, "胃", [] { PushNativePress(0); });
    Frames();
    EXPECT_EQ(a->Text(), "a胃");
    EXPECT_EQ(submitted, "");
    // With a native press the same combination reaches the field: it selects a胃, b replaces that,
    // and return submits.
    PushKey(SDLK_a, KMOD_LCTRL, "", [] { PushNativePress(38); });
    PushKey(SDLK_b, KMOD_NONE, "b", [] { PushNativePress(56); });
    PushKey(SDLK_RETURN, KMOD_NONE, "", [] { PushNativePress(36); });
    Frames();
    EXPECT_EQ(submitted, "b|");
}

// An input method that takes the control key asks SDL about it at the next letter.
TEST_F(TypedText, ControlCountsBeforeTheFrameIsOver) {
    Click(20);
    PushNativePress(37);
    // No frame has run yet, so SDL's state has to change with the press. The key isn't released
    // here, but the state is clear again once the click has closed the field.
    EXPECT_TRUE(SDL_GetModState() & KMOD_CTRL);
    Frames();
    Click(220);
    EXPECT_FALSE(SDL_GetModState() & KMOD_CTRL);
}

TEST_F(TypedText, AJapaneseSentenceIsWrittenInOnePiece) {
    const std::string kana = "わたしはにほんごをはなします", sentence = "私は日本語を話します";
    Click(20);
    Push(SDL_TEXTEDITING_EXT, kana);
    Frames();
    Click(120);  // it is left as it stands
    EXPECT_EQ(a->Text(), kana);

    // Longer words come in pieces.
    Push(SDL_TEXTEDITING_EXT, sentence + sentence);
    Frames();
    // One sentence is ten signs or 30 bytes and fits a text event; two don't. The second piece
    // must follow the first, not replace it.
    Push(SDL_TEXTINPUT, sentence);
    Push(SDL_TEXTINPUT, sentence);
    Push(SDL_TEXTEDITING, "");
    Frames();
    EXPECT_EQ(b->Text(), sentence + sentence);
}

// Where others have a digit or a sign, Chinese and some Korean keyboards have letters.
TEST_F(TypedText, AWordMayBeginWithASign) {
    Click(20);
    for (std::string word : {"타", "ㄅㄝ", "１、"}) {
        a->SetText("");
        // The press alone could mean a plain sign. The composition after it shows that the method
        // made a letter of the key, so the plain sign must not stay beside it.
        PushNativePress(48);
        if (word == "１、")
            Frames();  // ibus-anthy takes its time
        Push(SDL_TEXTEDITING, word.substr(0, 3));
        Frames();
        PushNativePress(59);
        Push(SDL_TEXTEDITING, word);
        Frames();
        Push(SDL_TEXTINPUT, word);
        Push(SDL_TEXTEDITING, "");
        Frames();
        EXPECT_EQ(a->Text(), word);
    }
}

TEST_F(TypedText, JapaneseSignsMayFollowKorean) {
    Click(20);
    hangul.kind = Hangul::Kind::takesAllKeys;
    hangul.Begin("가");
    hangul.Key(65, SDLK_SPACE, " ");
    Frames();
    PushNativePress(10);
    Frames();  // ibus-anthy takes its time
    Push(SDL_TEXTEDITING, "１");
    Push(SDL_TEXTINPUT, "１");
    Push(SDL_TEXTEDITING, "");
    Frames();
    // The wide blank comes without a composition and takes the place of the plain one; keeping
    // both would leave two blanks.
    PushNativePress(65);
    Push(SDL_TEXTINPUT, "　");
    Frames();
    PushNativePress(59);
    Frames();
    Push(SDL_TEXTEDITING, "、");
    Push(SDL_TEXTINPUT, "、");
    Push(SDL_TEXTEDITING, "");
    Frames();
    hangul.Key(11, SDLK_2, "2");  // and Korean typing follows
    Frames();
    EXPECT_EQ(a->Text(), "가 １　、2");
}

// Some input methods say only frames later whether they have made something of it.
TEST_F(TypedText, ADigitStaysInTheTextThatAClickLeaves) {
    Click(20);
    Push(SDL_TEXTEDITING, "あ");
    Push(SDL_TEXTINPUT, "あ");
    Frames();
    // Nothing has answered this press when the click comes. The digit belongs to A, where it was
    // typed, not to B.
    PushNativePress(10);
    Frames();
    Click(120);
    EXPECT_EQ(a->Text(), "あ1");
    EXPECT_EQ(b->Text(), "");

    PushNativePress(10);
    Frames();
    PushNativePress(38);
    // The 1 has to be in the text before everything is selected, so that b replaces it. The twelve
    // rounds that follow would show one that came in late.
    PushKey(SDLK_a, KMOD_LCTRL);
    PushNativePress(56);
    PushKey(SDLK_b, KMOD_NONE, "b");
    for (int i = 0; i < 3; ++i)
        Frames();
    EXPECT_EQ(b->Text(), "b");
}

// Japanese and Chinese ones write blanks and commas without composing them.
TEST_F(TypedText, ASignMayFollowAWordThatWasLeftOpen) {
    for (std::string word : {"あり", "！"})
        for (std::string late : {std::string(), word}) {
            a->SetText("");
            b->SetText("");
            Click(20);
            Push(SDL_TEXTEDITING, word);
            Frames();
            Click(120);
            // A repeated word must be dropped, since A has kept it. If none comes, the next text
            // is new and belongs to B, so the first text after a click can't simply be thrown
            // away.
            if (!late.empty())
                Push(SDL_TEXTINPUT, late);
            Frames();
            Push(SDL_TEXTINPUT, "　");
            Push(SDL_TEXTINPUT, "，");
            Frames();
            EXPECT_EQ(a->Text(), word);
            EXPECT_EQ(b->Text(), "　，");
        }
}

TEST_F(TypedText, KeysOfOtherKeyboards) {
    Click(20);
    PushKey(SDLK_a, KMOD_NONE, "a");
    PushKey(SDLK_KP_7, KMOD_NONE, "7");
    // Control alone keeps ф out, while control with right alt lets @ in.
    PushKey(0x444, KMOD_LCTRL, "ф");               // Ctrl+A in Russian
    PushKey(SDLK_q, KMOD_LCTRL | KMOD_RALT, "@");  // German on some systems
    PushKey(SDLK_KP_ENTER);
    Frames();
    EXPECT_EQ(submitted, "a7@|");
}

TEST_F(TypedText, OnlyLeftAndRightPressButtons) {
    int presses = 0;
    canvas->Find("Send")->GetComponent<Button>()->eventClick.Add(canvas, [&] { ++presses; });
    for (int button : {SDL_BUTTON_MIDDLE, SDL_BUTTON_X1, SDL_BUTTON_X2})
        Click(220, button);
    EXPECT_EQ(presses, 0);
    Click(220);
    EXPECT_EQ(presses, 1);
}
