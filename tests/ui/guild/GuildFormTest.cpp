/*
 * Covers the rules of the guild form and the layout of its text field. Founding and editing both
 * answer with a refusal text that is empty when the input is accepted; editing also yields the
 * changed fields as JSON. The last test needs a running interface, because it measures laid-out
 * text.
 */
#include "ui/guild/GuildForm.h"

#include <gtest/gtest.h>

#include "core/text/StringUtil.h"
#include "engine/ui/InputField.h"
#include "grounds/InterfaceGround.h"
#include "ui/framework/LocalizeString.h"

TEST(GuildForm, FoundingNamesTheFirstThingThatIsWrong) {
    // Both texts are exactly at their limits. A Korean syllable takes three bytes in UTF-8, so the
    // 48 bytes of this name pass only because characters are counted.
    std::string name = StringUtil::Repeat("가", 16), desc = StringUtil::Repeat("나", 60);
    EXPECT_EQ((GuildForm{name, desc}.FoundingRefusal(5000)), "");
    // Gems are checked before the empty name. After that come the name's length, a missing
    // description and the description's length.
    EXPECT_EQ((GuildForm{}.FoundingRefusal(4999)), LC("보석이 부족합니다."));
    EXPECT_EQ((GuildForm{}.FoundingRefusal(5000)), LC("길드 이름을 입력해주세요."));
    EXPECT_EQ((GuildForm{name + "a"}.FoundingRefusal(5000)),
              Format(LC("길드 이름은 {0}글자 이하여야 합니다."), 16));
    EXPECT_EQ((GuildForm{name}.FoundingRefusal(5000)), LC("설명을 입력해주세요."));
    EXPECT_EQ((GuildForm{name, desc + "a"}.FoundingRefusal(5000)),
              Format(LC("설명은 {0}글자 이하여야 합니다."), 60));
}

TEST(GuildForm, OnlyWhatDiffersIsSaved) {
    GuildInfo guild;
    guild.guildName = "Owls";
    guild.guildDesc = "Hoot";
    guild.notice = "At nine";
    guild.guildMarkIdx = 2;
    struct Case {
        GuildForm form;
        int gems;
        const char* sent;  // none: refused
    };
    // Gems matter only for a new name: other changes pass with 0, while "owls" is refused at 4999.
    // Spaces around the old name do not make it new, but a change of case does. The notice may be
    // emptied, the description may not. A form without changes is refused too.
    for (const Case& c : std::initializer_list<Case>{
             {{"Owls", "Hoot", "At nine", 2, 0}, 5000, nullptr},
             {{"Owls", "Hoot", "At nine", 2, 1}, 0, R"({"joinType":1})"},
             {{"Owls", "Hoot", "", 3, 0}, 0, R"({"guildMarkIdx":3,"notice":""})"},
             {{"Owls", "", "At nine", 2, 1}, 0, nullptr},
             {{"Owls", "Hoot", std::string(61, 'a'), 2, 0}, 0, nullptr},
             {{" Owls\t", "Hoot", "At nine", 2, 0}, 5000, nullptr},
             {{"  ", "Hoot", "At nine", 2, 0}, 5000, nullptr},
             {{"owls", "Hoot", "At nine", 2, 0}, 4999, nullptr},
             {{"owls", "Whoo", "At nine", 2, 0},
              5000,
              R"({"guildName":"owls","guildDesc":"Whoo"})"}}) {
        GuildForm::Changes changes = c.form.ChangesOf(guild, c.gems);
        EXPECT_EQ(changes.refusal.empty() ? changes.fields.Text() : "refused",
                  c.sent ? c.sent : "refused");
    }
}

using GuildFields = InterfaceGround;

TEST_F(GuildFields, ATextThatIsTooLongShowsItsEnd) {
    Show(R"(<object name="Notice" template="ui/guild/manage/TextField"/>)");
    InputField& field = Get<InputField>("Notice/Input");
    field.SetText(StringUtil::Repeat("가", field.characterLimit));
    Run(0.1);
    // The cursor index is a byte offset, so the text's size means the place behind the last
    // character. It must lie within the label's height.
    float end = field.textLabel->Layout().CursorAt(field.Text().size()).y;
    EXPECT_GT(end, 0);
    EXPECT_LT(end, field.textLabel->object->rect->Size().y);
}
