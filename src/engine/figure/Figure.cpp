/*
 * Turns a clip and a time into a pose, and a pose into one matrix a joint. Sample finds the keys
 * around the time, eases the way between them and blends joint by joint. Matrices goes through the
 * joints once, front to back, and sets each on its parent's finished matrix, so parents must stand
 * before their children in the list. Arms are the exception to plain turns: the upper arm works
 * out the bend for its elbow too.
 */
#include "engine/figure/Figure.h"

#include <algorithm>

namespace {
// Takes 0 to 1; every curve starts at 0 and ends at 1, so neighbouring keys join without a jump.
float Eased(KeyEase ease, float t) {
    switch (ease) {
        case KeyEase::in:
            return t * t * t;
        case KeyEase::out:
            return 1 - (1 - t) * (1 - t) * (1 - t);
        case KeyEase::line:
            return t;
        case KeyEase::snap:
            return t < 1 ? 0 : 1;
        case KeyEase::back:
            // Overshoots and returns: at 0.5 it is 1 + 0.25 * 0.35 = 1.0875.
            return 1 + (t - 1) * (t - 1) * (2.7f * (t - 1) + 1.7f);
        case KeyEase::bounce: {
            // Four parabolas that meet at 1, with low points of 0, 0.75, 0.9375 and 0.984375, like
            // a ball that comes to rest.
            constexpr float steep = 7.5625f, length = 2.75f;
            if (t < 1 / length)
                return steep * t * t;
            if (t < 2 / length)
                return steep * (t - 1.5f / length) * (t - 1.5f / length) + 0.75f;
            if (t < 2.5f / length)
                return steep * (t - 2.25f / length) * (t - 2.25f / length) + 0.9375f;
            return steep * (t - 2.625f / length) * (t - 2.625f / length) + 0.984375f;
        }
        case KeyEase::both:
            break;
    }
    return t * t * (3 - 2 * t);
}

// The two keys around a moment, and how far it is from the first to the second.
struct Moment {
    const FigureKey* from;
    const FigureKey* to;
    float t;
};

// Needs at least one key, and keys in order of time. A moment before the first key gives that key,
// since the way is clamped to 0.
Moment Around(const FigureClip& clip, double since) {
    const std::vector<FigureKey>& keys = clip.keys;
    // A float that counted for days would move it in steps.
    float time = float(clip.loop ? std::fmod(since, clip.seconds) : since);
    // fmod keeps the sign, and late joints ask for times before 0: in a clip of 1 second, -0.2
    // becomes 0.8.
    if (clip.loop && time < 0)
        time += clip.seconds;
    size_t i = 0;
    while (i + 1 < keys.size() && keys[i + 1].time <= time)
        ++i;
    const FigureKey& from = keys[i];
    bool last = i + 1 == keys.size();
    // Nothing follows: a clip that doesn't loop holds its last key, and a lone key has no other to
    // go to.
    if (last && (!clip.loop || i == 0))
        return {&from, &from, 0};
    const FigureKey& to = last ? keys[0] : keys[i + 1];
    // After its last key a loop goes back to the first by the end of the clip: with the last key
    // at 0.8 and a length of 1, the time 0.9 is halfway. A last key right at the end leaves no
    // time for it, hence the 1 below.
    float end = last ? clip.seconds : to.time;
    float t = end > from.time ? Clamp01((time - from.time) / (end - from.time)) : 1;
    return {&from, &to, Eased(to.ease, t)};
}

JointPose Between(const JointPose& from, const JointPose& to, float t) {
    return {Lerp(from.turn, to.turn, t), Lerp(from.offset, to.offset, t),
            Lerp(from.scale, to.scale, t)};
}

Affine Scaled(const Affine& space, Vec3 scale) {
    return {space.x * scale.x, space.y * scale.y, space.z * scale.z, space.origin};
}

// A vector without length gives straight up instead of a division by zero.
Vec3 UnitLength(Vec3 v) {
    float length = v.Length();
    return length > 1e-9f ? v * (1 / length) : Vec3{0, 1, 0};
}

// Only the turn of a space, without its place and scale.
Affine TurnOf(const Affine& space) {
    return {UnitLength(space.x), UnitLength(space.y), UnitLength(space.z), {}};
}

// The way back out of a pure turn.
Affine TurnedBack(const Affine& turn) {
    // Swapping rows and columns undoes a turn only while the axes are perpendicular and of length
    // 1, so scaled spaces go through TurnOf first.
    return {{turn.x.x, turn.y.x, turn.z.x},
            {turn.x.y, turn.y.y, turn.z.y},
            {turn.x.z, turn.y.z, turn.z.z},
            {}};
}

// A bone hangs down its own y axis; "side" is roughly its x axis.
Affine BoneAlong(Vec3 direction, Vec3 side) {
    Vec3 y = -direction;
    Vec3 z = UnitLength(Cross(side, y));
    return {Cross(y, z), y, z, {}};
}

struct Arm {
    Affine upper, fore;  // each in the space of its parent joint; the fore arm without its place
};

// Bends an arm so that the hand arrives at its place, the elbow down and outwards. An arm that is
// too short grows by up to a third.
Arm Reach(const FigureJoint& shoulder, Vec3 place, Vec3 hand, float upperLength, float foreLength) {
    Vec3 way = hand - place;
    Vec3 towards = UnitLength(way);
    float distance = way.Length(), longest = (upperLength + foreLength) * 0.999f, stretch = 1;
    // With both bones 0.5 long the reach is 0.999: a hand 1.2 away stretches the arm by 1.2, and
    // the bend is worked out as for 0.999.
    if (distance > longest) {
        stretch = std::min(distance / longest, 1.35f);
        distance = longest;
    }
    // A hand nearer than the difference of the bones cannot be reached either.
    distance = std::max(distance, std::abs(upperLength - foreLength) + 0.02f);
    // The law of cosines, for the angle at the shoulder: bones of 0.5 and a distance of 0.6 give
    // 0.6, so the elbow lies 0.3 along the way and 0.4 beside it. The clamp keeps rounding from
    // putting a negative number under the root.
    float cosine =
        Clamp((upperLength * upperLength + distance * distance - foreLength * foreLength) /
                  (2 * upperLength * distance),
              -1, 1);
    float sine = std::sqrt(1 - cosine * cosine);
    float side = shoulder.place.x < 0 ? -1 : 1;
    Vec3 outwards{side * 0.8f, -0.55f, -0.45f};
    // Without its part along the arm, the wish to point outwards is perpendicular to the way to
    // the hand.
    Vec3 bend = UnitLength(outwards - towards * Dot(outwards, towards));
    Vec3 elbow = towards * (upperLength * cosine) + bend * (upperLength * sine);
    Vec3 across{1, 0, 0.15f * side};

    Affine upper = BoneAlong(UnitLength(elbow), across);
    Affine fore = BoneAlong(UnitLength(towards * distance - elbow), across);
    Arm arm{upper, TurnedBack(upper) * fore};
    // Only the upper arm is lengthened here; the fore arm gets its stretch through the parent's
    // matrix.
    arm.upper.y *= stretch;
    arm.upper.origin = place;
    return arm;
}
}  // namespace

Affine TurnedBy(Vec3 degrees) {
    if (degrees == Vec3{})
        return {};
    Vec3 a = degrees * DegreesToRadians;
    float sx = std::sin(a.x), cx = std::cos(a.x), sy = std::sin(a.y), cy = std::cos(a.y),
          sz = std::sin(a.z), cz = std::cos(a.z);
    return {{cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz},
            {-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz},
            {sy * cx, -sx, cy * cx},
            {}};
}

int Figure::Joint(std::string_view joint) const {
    for (size_t i = 0; i < joints.size(); ++i)
        if (joints[i].name == joint)
            return int(i);
    return -1;
}

const FigureClip* Figure::Clip(std::string_view clip) const {
    auto found = clips.find(clip);
    return found == clips.end() ? nullptr : &found->second;
}

void Figure::Sample(const FigureClip& clip, double time, FigurePose& pose) const {
    pose.resize(joints.size());
    const Moment now = Around(clip, time);
    Moment late = now;
    float lag = 0;
    for (size_t i = 0; i < joints.size(); ++i) {
        const Moment* moment = &now;
        if (joints[i].lag > 0) {
            // Joints in a row with the same lag share one search of the keys. The lag starts at 0,
            // so the first late joint always searches.
            if (joints[i].lag != lag) {
                lag = joints[i].lag;
                late = Around(clip, time - lag);
            }
            moment = &late;
        }
        pose[i] = Between(moment->from->pose[i], moment->to->pose[i], moment->t);
    }
}

void Figure::Matrices(const FigurePose& pose, const Affine& world, Affine* matrices) const {
    // The figure's scale enters here alone and reaches all joints through their parents.
    const Affine root = Scaled(world, {scale, scale, scale});
    const Affine facing = TurnOf(world);
    for (size_t i = 0; i < joints.size(); ++i) {
        const FigureJoint& joint = joints[i];
        const JointPose& bend = pose[i];
        const Affine& parent = joint.parent < 0 ? root : matrices[joint.parent];
        Affine local;
        if (joint.hand >= 0) {
            // For a hand, turn holds a place and no angles. The bones' lengths are the distances
            // of elbow and hand from their parents.
            Arm arm = Reach(joint, joint.place + bend.offset, pose[joint.hand].turn,
                            joints[joint.elbow].place.Length(), joints[joint.hand].place.Length());
            local = arm.upper;
            // Works only if the elbow comes after the upper arm in the list; its own turn below
            // picks this up and adds the place.
            matrices[joint.elbow] = arm.fore;  // until its own turn comes
        } else if (joint.parent >= 0 && joints[joint.parent].elbow == int(i)) {
            local = matrices[i];
            local.origin = joint.place;
        } else if (joint.reach) {
            // The turn was already used up as the arm's goal, so it must not turn the hand as
            // well.
            local.origin = joint.place;
        } else if (joint.aim) {
            // Undoes the parent's turn first, so the product with the parent leaves the figure's
            // facing and this joint's own angles, however the body bends.
            local = TurnedBack(TurnOf(parent)) * facing * TurnedBy(bend.turn);
            local.origin = joint.place + bend.offset;
        } else {
            local = TurnedBy(bend.turn);
            local.origin = joint.place + bend.offset;
        }
        matrices[i] = parent * Scaled(local, bend.scale);
    }
}

// Both poses need the same number of joints. The result may be one of them, as each joint is read
// before it is written.
void BlendPoses(const FigurePose& from, const FigurePose& to, float t, FigurePose& result) {
    result.resize(from.size());
    for (size_t i = 0; i < from.size(); ++i)
        result[i] = Between(from[i], to[i], t);
}
