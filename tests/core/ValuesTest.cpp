// Values as texts, and out of texts.

#include <gtest/gtest.h>

#include "core/collections/BiDictionary.h"
#include "core/collections/EnumerableExtension.h"
#include "core/io/VnFileUtil.h"
#include "core/io/VnJsonUtil.h"
#include "core/math/Maths.h"
#include "core/text/RegexConst.h"
#include "engine/res/Resources.h"

using namespace std::string_view_literals;

namespace {
struct Spot {
    FIELDS(Spot, place)
    Vec3 place{1, 2.5f, 0};
};
struct Loot {
    FIELDS(Loot, name, count)
    static constexpr const char* Pattern = R"(([a-z]+) x(\d+))";
    static constexpr RegexOptions PatternOptions = RegexOptions::IgnoreCase;
    std::string name;
    int count = 0;
};
}  // namespace

TEST(Values, TheLogAndJoinLoseNothing) {
    BiDictionary<int, std::string> pairs;
    pairs.Add(1, "a");
    EXPECT_EQ(vn::I(std::tuple(Vec2Int{1, 2}, pairs, Spot())),
              "(v2(1, 2),[{1:a}],Spot{ place = v3(1, 2.5, 0) })");
    using EnumerableExtension::Join;
    // A null text joins as an empty one and keeps both commas, so positions in the list survive.
    EXPECT_EQ(Join(std::vector<const char*>{"1", nullptr, "3"}, ","), "1,,3");
    // The double is written with all its digits, not as 1.23457e+06, and the empty optional still
    // gets its comma.
    EXPECT_EQ(Join(std::vector<std::optional<double>>{1234567.0, {}}, ","), "1234567,");
    EXPECT_EQ(Join(vn::repeat<int>(7, 3), ""), "777");
}

TEST(Values, AWalkThatWasLeftGoesOnBehindItsLastItem) {
    std::vector numbers{1, 2, 3, 4, 5};
    auto walk = EnumerableExtension::ToIEnumerator(numbers);
    EnumeratorExtension::ToIEnumerable rest(walk);
    // The break comes before the loop steps on, so the walk still stands on 2. The second pass has
    // to move first, or it would yield 2 again.
    for (int number : rest)
        if (number == 2)
            break;
    EXPECT_EQ(EnumerableExtension::Join(rest, ""), "345");
}

TEST(Values, ARecordIsExtractedByItsOwnPattern) {
    EXPECT_EQ(RegexConst::Extract<Loot>("got Gold X12").count, 12);
    std::vector<std::string> texts{"a x1", "b x2"};
    EXPECT_EQ(RegexConst::Extract<Loot>(texts).ToList().at(1).name, "b");
    EXPECT_EQ(RegexConst::Extract<int>(texts, RegexConst::IntNumber).ToList(), (std::vector{1, 2}));
    // An int brings no pattern of its own, so leaving the pattern out is an error.
    EXPECT_THROW(RegexConst::Extract<int>("1"), Error);
}

TEST(Values, AnElementWithoutATypeIsOfTheListsOwn) {
    auto list = VnJsonUtil::DeserializeTypedList(TypedList<Loot>(), R"([{"count":3}])");
    EXPECT_EQ(list->at(0)->count, 3);
}

TEST(Values, AByteOrderMarkSaysHowAFileIsRead) {
    std::string file = BUILD_DIR "/wide-text.txt";
    // The same text in UTF-16 of both byte orders and in UTF-32. The UTF-32 mark begins with the
    // bytes of a UTF-16 one, so the longer has to be ruled out first. The sv suffix keeps the zero
    // bytes, which would end a plain C string.
    for (auto bytes : {"\xFF\xFE"
                       "a\0\0\xAC"sv,
                       "\xFE\xFF\0a\xAC\0"sv, "\xFF\xFE\0\0a\0\0\0\0\xAC\0\0"sv}) {
        WriteWholeFile(file, bytes);
        EXPECT_EQ(VnFileUtil::ReadText(file), "a가");
    }
}
