/*
 * Opens screens in each language and measures whether their texts fit, are translated and can be
 * read. ScreenTexts walks a tree with Look, which opens what is hidden and hands each label to
 * Check. Check lets Measure compare the ink from InkOf with the label and with the widget from
 * WidgetOf, and keeps the labels it has seen so that none is judged twice. The other tests need no
 * walk: they look up the templates' texts in the translation table, size the stage names, and try
 * the blemish detector on made-up texts.
 */
#include <filesystem>
#include <map>
#include <set>

#include "app/BattleStart.h"
#include "core/text/StringUtil.h"
#include "data/DataTables.h"
#include "data/text/LocalizeManager.h"
#include "engine/app/SeenTexts.h"
#include "engine/loop/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "engine/text/Fonts.h"
#include "engine/text/Format.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectMask.h"
#include "grounds/InterfaceGround.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/Localize.h"
#include "ui/gallery/ScreenGallery.h"

namespace {
using Type = LocalizeManager::Type;

// Around everything that is drawn of a text, in the label's own units from its lower left corner.
Rect InkOf(Label& label) {
    // The limits start inside out, so a label without glyphs yields a width of about -2e9, which
    // Measure takes as nothing drawn.
    Vec2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
    for (const GlyphQuad& glyph : label.Layout().Glyphs()) {
        // A glyph's box includes a margin around the letter, given in the atlas's scale. A letter
        // drawn at half of LetterSize has half of Reach around it, and leaving that in would make
        // texts look larger than their ink.
        float air = GlyphAtlas::Reach * glyph.size / GlyphAtlas::LetterSize;
        min = {std::min(min.x, glyph.box.x + air), std::min(min.y, glyph.box.y + air)};
        max = {std::max(max.x, glyph.box.Max().x - air), std::max(max.y, glyph.box.Max().y - air)};
    }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

// What a reader sees the text lie on: the nearest thing around it that shows something. What
// scrolls does not lie on the window around it.
RectTransform* WidgetOf(const Label& label) {
    // The search begins at the parent, so an image on the label's own object does not count. It
    // ends with null at a mask or at an object without a rect, even if an image follows further
    // up. An image with an alpha of .1 or less is passed over.
    for (SceneObject* at = label.object->Parent(); at && at->rect && !at->GetComponent<RectMask>();
         at = at->Parent())
        if (Image* image = at->GetComponent<Image>(); image && image->color.a > .1f)
            return at->rect;
    return nullptr;
}

bool IsScrolled(const SceneObject& object) {
    return object.GetComponentInParent<RectMask>() != nullptr;
}

// A positive value is the length by which the ink sticks out. Zero or less means that it fits.
struct Overflow {
    float sideways = 0, upright = 0;
};
Overflow Measure(Label& label) {
    Rect ink = InkOf(label);
    Overflow over;
    if (ink.width <= 0)
        return over;
    Vec2 room = label.object->rect->Size();
    // In a label 100 wide, ink from -2 to 105 gives max(2, 5) = 5.
    over.sideways = std::max(-ink.x, ink.Max().x - room.x);
    // A line may be higher than its label as long as it stays on the widget.
    over.upright = std::max(-ink.y, ink.Max().y - room.y);
    if (RectTransform* widget = WidgetOf(label)) {
        const Rect own = label.object->rect->LocalRect();
        // A place counts from the label's lower left corner. Adding the corner of the local rect
        // makes it relative to the pivot, as TransformPoint needs it, and taking away the widget's
        // Min makes the result count from the widget's corner.
        auto inWidget = [&](Vec2 place) {
            Vec3 at = label.object->TransformPoint({own.x + place.x, own.y + place.y, 0});
            return widget->FromScreen({at.x, at.y}) - widget->LocalRect().Min();
        };
        Vec2 low = inWidget(ink.Min()), high = inWidget(ink.Max());
        // Upright the milder of label and widget counts, sideways the worse. Ink 8 above its label
        // but 4 below the widget's edge gives min(8, -4) = -4, which is no overflow.
        over.upright = std::min(over.upright, std::max(-low.y, high.y - widget->Size().y));
        over.sideways = std::max({over.sideways, -low.x, high.x - widget->Size().x});
    }
    return over;
}

class ScreenTexts : public InterfaceGround {
protected:
    // Opens everything that is hidden, one after another, and looks at all texts.
    void Look(SceneObject& at, const std::string& where) {
        if (!at.GetComponentInChildren<Label>(true))
            return;
        // The frames run below may destroy the object, so it is asked for again after each step
        // that lets time pass.
        Ref<SceneObject> alive = &at;
        bool opened = !at.ActiveSelf();
        if (opened) {
            at.SetActive(true);
            // A screen comes with a movement; what a page shows is written a frame later.
            Run(at.GetComponent<BaseFrame>() ? 0.3 : 0.02);
            // What has closed itself or is gone by now shows nothing to a player either.
            if (!alive || !at.ActiveSelf())
                return;
            Layout::RebuildAll();
        }
        // At a scale of 0 the ink would shrink to a point on its way to the widget and hide an
        // overflow there.
        if (at.LocalScale().x == 0 || at.LocalScale().y == 0)
            at.SetLocalScale({1, 1, 1});  // a folded menu
        for (Label* label : at.GetComponents<Label>())
            Check(*label, where);
        // ChildCount is read anew each round because children may come or go while their siblings
        // are looked at.
        for (int i = 0; alive && i < at.ChildCount(); ++i)
            Look(*at.Child(i), where);
        // Closed again, so that the next sibling is seen without this one.
        if (opened && alive)
            at.SetActive(false);
    }

    void LookAtScene(const std::string& where) {
        Layout::RebuildAll();
        for (Canvas* root : Scenes::FindComponents<Canvas>())
            if (root->IsRoot())
                Look(*root->object, where);
    }

    void Check(Label& label, const std::string& where) {
        // The path is the key, not the text: a label whose text changes later under the same path
        // is not checked a second time.
        if (label.text.empty() || !seen.insert(where + label.object->Path()).second)
            return;
        ++checked;
        Overflow over = Measure(label);
        constexpr float shadow = 3;
        // Up to 3 units beyond the edge are let pass. A scrolled text may be higher than its
        // label, since it can be moved into sight, but not wider.
        if (over.sideways > shadow || (over.upright > shadow && !IsScrolled(*label.object)))
            ADD_FAILURE() << where << label.object->Path() << " \"" << label.text
                          << "\" leaves its widget by " << over.sideways << ", " << over.upright;
        if (SeenTexts::Blemish(label) == "breaks a word")
            ADD_FAILURE() << where << label.object->Path() << " breaks a word of " << label.text;
        // This looks for a backslash followed by an n, two visible signs that should have become a
        // line break.
        if (label.text.find("\\n") != label.text.npos)
            ADD_FAILURE() << where << label.object->Path() << " shows a \\n in " << label.text;
        if (LocalizeManager::type != Type::KO && StringUtil::CheckHangul(label.text) &&
            !speaksForItself.contains(label.text))
            ADD_FAILURE() << where << label.object->Path() << " is still Korean: " << label.text;
    }

    std::set<std::string> seen;
    // A language's own name stays in its own script, whichever language is chosen.
    std::set<std::string> speaksForItself{"한국어"};
    // Tells a walk that found all in order from one that found nothing.
    int checked = 0;
};
}  // namespace

// Whoever writes a text into a template or scene brings its seven translations.
TEST_F(ScreenTexts, EveryTextOfTheTemplatesIsTranslated) {
    LocalizeManager::Start("ko_KR");
    // A set joins equal messages and reports them sorted.
    std::set<std::string> missing;
    auto look = [&](const SceneObject& root, const std::string& where) {
        for (Label* label : root.GetComponentsInChildren<Label>(true)) {
            // The table is asked with the unescaped text, so its keys have to match in that form.
            std::string key = StringUtil::Unescape(label->text);
            if (!StringUtil::CheckHangul(key))
                continue;
            // Without a Localize the text stays as it is, even if the table has a translation.
            if (!label->GetComponent<Localize>())
                missing.insert(where + label->object->Path() + ": \"" + key + "\" needs Localize");
            else if (!LocalizeCsvData::dict.contains(key))
                missing.insert("\"" + key + "\" (" + where + ") has no translation");
        }
    };
    for (const std::string& name : Templates::All())
        if (name.starts_with("ui/") || name.starts_with("gallery/"))
            look(*Templates::Get(name), name);
    for (const std::string& text : missing)
        ADD_FAILURE() << text;
}

// Runs the tests of this suite once for each language.
class ScreenTextsIn : public ScreenTexts, public testing::WithParamInterface<Type> {};
INSTANTIATE_TEST_SUITE_P(Language, ScreenTextsIn, testing::ValuesIn(EnumValues<Type>()),
                         [](const auto& language) { return EnumName(language.param); });

// Every screen of the game and of its gallery, with what a player far into the game has.
TEST_P(ScreenTextsIn, StayOnTheirWidgets) {
    LocalizeManager::Start("ko_KR");
    LocalizeManager::ChangeLanguage(GetParam());
    DataTables::LoadAll();
    Scenes::Load("gallery");
    Run(0.1);
    LookAtScene("gallery ");

    BattleStart::Open("harbour");
    Run(1);
    // Opening the battle must not have changed the language, or the texts below would be judged in
    // the wrong one.
    ASSERT_EQ(LocalizeManager::type, GetParam());
    Clock::Pause("reading");
    for (const std::string& path : ScreenGallery::ScreenTemplates())
        ScreenGallery::Place(path);
    LookAtScene("game ");
    EXPECT_GT(checked, 200);
    // The language belongs to the class and not to the test, so it would otherwise stay for the
    // tests that follow in the same process.
    LocalizeManager::ChangeLanguage(Type::KO);
    for (char32_t sign : Fonts::Shared().Missing())
        ADD_FAILURE() << "no font has U+" << std::hex << uint32_t(sign);
}

// The header has little room, and every stage has a name in eight languages.
TEST_F(ScreenTexts, StageNamesCanBeRead) {
    LocalizeManager::Start("ko_KR");
    DataTables::LoadAll();
    Scenes::Load("GameScene");
    Run(0.1);
    Label& label = *Scenes::Find("/MasterCanvas")
                        ->Find("SafeArea/Battle/StageInfo/Stage/Chapter")
                        ->GetComponent<Label>();
    int names = 0;
    for (Type type : EnumValues<Type>())
        for (const auto& [key, row] : LocalizeCsvData::dict) {
            // Keys of this form are the patterns of stage names. With 10 and 10 filled in they end
            // in "10-10", two digits on either side.
            if (!key.ends_with(" {0}-{1}"))
                continue;
            ++names;
            label.text = Format(row->allLanguages[size_t(type)], 10, 10);
            EXPECT_GE(label.Layout().Size(), 17) << label.text;
        }
    // Each name counts once per language, so more than 80 means more than ten names in eight
    // languages.
    EXPECT_GT(names, 8 * 10);
}

// Whoever reads a language through is told what spoils a text on its screen.
TEST_F(ScreenTexts, BrokenAndCutTextsAreNoticed) {
    SceneObject& object = SceneObject::Create("Text");
    object.AddComponent<RectTransform>().SetSizeDelta({80, 60});
    Label& label = object.AddComponent<Label>();
    auto blemishOf = [&](const char* text, TextOverflow overflow) {
        label.text = text;
        label.overflow = overflow;
        return SeenTexts::Blemish(label);
    };
    EXPECT_EQ(blemishOf("a few words", TextOverflow::show), "");
    // Nine letters without a space are too wide for 80 units and get split. Thai writes no spaces
    // either, but there a line may end between two words, so the next case is no blemish.
    EXPECT_EQ(blemishOf("ミッションイベント", TextOverflow::show), "breaks a word");
    EXPECT_EQ(blemishOf("หัวหน้ากิลด์", TextOverflow::ellipsis), "");
    // The settings pile up from here: wrapping stays off for the last case as well, where autoSize
    // shrinks the text instead of cutting it.
    label.wrapping = false;
    EXPECT_EQ(blemishOf("a few words", TextOverflow::ellipsis), "is cut off");
    label.autoSize = true;
    EXPECT_EQ(blemishOf("a few words", TextOverflow::show), "is small");
}
