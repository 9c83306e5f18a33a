/*
 * Plays recorded users' stages and measures whether the fighters can be told apart on the screen.
 * Every half second the test hands both teams to a Formation of their own, which sums distances
 * and overlaps and gives the means at the end. Hidden faces, heroes overlapping monsters and the
 * width of the whole fight are scored for each look by the test itself.
 */
#include <algorithm>
#include <cstdio>

#include "battle/units/CapsuleCollider.h"
#include "battle/units/Life.h"
#include "core/io/FJson.h"
#include "engine/loop/Loop.h"
#include "engine/res/Preferences.h"
#include "engine/res/Resources.h"
#include "grounds/StageGround.h"
#include "player/AttributeContainer.h"

namespace {
using Team = std::vector<Ref<AttributeContainer>>;

// How well the members of a team can be told apart, over all looks at it.
class Formation {
public:
    // A nearest of 0 means that no friend has been found yet, so a dead or lonely unit adds
    // nothing to seen. Units at x = 0, 3 and 7 add 3, 3 and 4, a mean of 3.33. Each pair is met
    // from both sides, which leaves the merged share unchanged.
    void LookAt(const Team& team) {
        for (const auto& unit : team) {
            double nearest = 0;
            for (const auto& other : team)
                if (other != unit && IsUp(unit) && IsUp(other)) {
                    double apart = Apart(*unit, *other);
                    nearest = nearest == 0 ? apart : std::min(nearest, apart);
                    ++pairs;
                    merged += IsMerged(*unit, *other);
                }
            distances += nearest;
            seen += nearest > 0;
        }
    }

    // The mean way to the nearest friend, and the share of friends that stand half in each other.
    double Distance() const { return seen ? distances / seen : 0; }
    double Merged() const { return pairs ? double(merged) / pairs : 0; }

    // Counts pairs, so a monster that stands in two heroes counts twice.
    static int CountMerged(const Team& team, const Team& others) {
        int count = 0;
        for (const auto& unit : team)
            for (const auto& other : others)
                count += IsUp(unit) && IsUp(other) && IsMerged(*unit, *other);
        return count;
    }

    // The camera looks down at a slant, so that whoever stands nearer covers the one behind.
    // Monsters never do: heroes are drawn over them.
    static bool IsFaceHidden(const AttributeContainer& hero, const Team& others) {
        constexpr float foreshortened = 0.574f, upright = 0.9f, face = 1.7f;
        return std::ranges::any_of(others, [&](const auto& other) {
            if (!IsUp(other) || other.Get() == &hero)
                return false;
            // A larger z is nearer to the camera. A body of radius 0.5 and height 2 covers up to
            // 0.75 sideways, and in depth as long as 0.82 > z * 0.574, which is up to about 1.43.
            Vec3 way = other->Position() - hero.Position();
            const CapsuleCollider& body = *other->attrCollider;
            return way.z > 0 &&
                   std::abs(way.x) < std::min(body.radius, 0.3f * body.height) + 0.25f &&
                   (body.height - face) * upright + 0.55f > way.z * foreshortened;
        });
    }

private:
    static bool IsUp(const Ref<AttributeContainer>& unit) { return unit && !unit->life->IsDead(); }
    static double Apart(const AttributeContainer& a, const AttributeContainer& b) {
        return (a.Position() - b.Position()).Flat().Length();
    }
    // The larger radius decides: radii of 0.5 and 1 merge below a distance of 1, though the bodies
    // touch at 1.5 already.
    static bool IsMerged(const AttributeContainer& a, const AttributeContainer& b) {
        return Apart(a, b) < std::max(a.life->radius, b.life->radius);
    }

    double distances = 0;
    int seen = 0, pairs = 0, merged = 0;
};
}  // namespace

class FormationTest : public StageGround, public testing::WithParamInterface<const char*> {};

TEST_P(FormationTest, EveryHeroCanBeFoundInTheFight) {
    Json json = Json::Parse(*Resources::Text("records/" + std::string(GetParam()) + ".json"));
    Preferences::SetInt("_autoSkill_", 1);
    auto record = std::make_shared<UserInfo>();
    FJson::Read(json["userInfo"], *record);
    Open(record);

    constexpr int looks = 180;
    Formation heroes, monsters;
    int covered = 0, clear = 0;
    double width = 0;
    for (int look = 0; look < looks; ++look) {
        Loop::Run(0.5);
        const auto& [party, crowd] = Stage().battleCharacters;
        heroes.LookAt(party);
        monsters.LookAt(crowd);
        // A look is clear only if no living hero's face is hidden by another hero.
        clear += std::ranges::none_of(party, [&](const auto& hero) {
            return !hero->life->IsDead() && Formation::IsFaceHidden(*hero, party);
        });
        // The bounds start crossed over, so that the first unit sets both.
        float left = 99, right = -99;
        for (const Team& team : {party, crowd})
            for (const auto& unit : team) {
                left = std::min(left, unit->Position().x);
                right = std::max(right, unit->Position().x);
            }
        width += (right - left) / looks;
        covered += Formation::CountMerged(party, crowd);
    }
    std::printf(
        "%s: heroes %.1f apart, %.1f %% merged; monsters %.1f apart, %.1f %% merged; "
        "%.1f monsters in front of a hero; all faces seen in %d %%; %.0f wide\n",
        GetParam(), heroes.Distance(), heroes.Merged() * 100, monsters.Distance(),
        monsters.Merged() * 100, double(covered) / looks, clear * 100 / looks, width);
    // With 180 looks, at least 154 must be clear.
    EXPECT_GT(clear, 0.85 * looks);
    EXPECT_GT(heroes.Distance(), 3);
    EXPECT_LT(heroes.Merged(), 0.01);
    EXPECT_GT(monsters.Distance(), 2);
    EXPECT_LT(covered, 2 * looks);
}

// Each name picks a file under records. The tests are numbered in this order, as no name generator
// is given, so the printed line tells which record ran.
INSTANTIATE_TEST_SUITE_P(Records, FormationTest,
                         testing::Values("tutorial-done", "harbour", "junkyard", "mine",
                                         "glassland", "snowfield"));
