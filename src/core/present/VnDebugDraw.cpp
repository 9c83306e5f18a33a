/*
 * Collects coloured lines with an end time in one shared list, from which Lines drops those that
 * are over. Circles and rectangles are broken up into single lines, and all of them pass through
 * DrawLine, which also moves the point that DrawLineTo goes on from.
 */
#include "core/present/VnDebugDraw.h"

#include <optional>

#include "core/Error.h"
#include "core/present/VnVectorUtil.h"
#include "engine/base/ProgramLoad.h"
#include "engine/loop/Clock.h"

namespace VnDebugDraw {

static std::vector<Line> lines;
static std::optional<Vec3> _lineStartPos;
static const AtProgramLoad reset(30, [] {
    lines.clear();
    ResetLineStart();
});

const std::vector<Line>& Lines() {
    std::erase_if(lines, [](const Line& line) { return line.until < Clock::RealTime(); });
    return lines;
}

void DrawLine(Vec3 startPos, Vec3 position, Color color, float duration, bool depthTest) {
    // Clears out old lines even if nobody reads the list. Lines whose time still runs stay, so
    // 10000 is no hard limit.
    if (lines.size() >= 10000)
        Lines();
    lines.push_back({startPos, position, color, Clock::RealTime() + duration, depthTest});
    _lineStartPos = position;
}

void DrawLineTo(Vec3 position, Color color, float duration, bool depthTest) {
    DrawLine(_lineStartPos.value_or(position), position, color, duration, depthTest);
}

void SetLineStart(Vec3 position) { _lineStartPos = position; }
void ResetLineStart() { _lineStartPos.reset(); }

// Takes the points in pairs. With an odd number the full pairs are drawn before the error is
// thrown.
void DrawLines(const std::vector<Vec3>& lineSegments, Color color, float duration, bool depthTest) {
    for (size_t i = 0; i + 1 < lineSegments.size(); i += 2)
        DrawLine(lineSegments[i], lineSegments[i + 1], color, duration, depthTest);
    if (lineSegments.size() % 2 != 0)
        throw Error::OutOfRange("index");
}

void DrawCircle(Vec3 position, float radius, Color color, float duration, bool depthTest) {
    ResetLineStart();
    // After the reset the first step, at 0 degrees, is a line without length; the 90 others close
    // the circle at 360.
    for (int degrees = 0; degrees <= 360; degrees += 4) {
        float angle = float(degrees) * DegreesToRadians;
        DrawLineTo(position + Vec3{std::cos(angle), std::sin(angle), 0} * radius, color, duration,
                   depthTest);
    }
}

void DrawRectangle(Vec2 position, Vec2 size, Color color, float angle, float duration,
                   bool depthTest) {
    // x and y are -1 or 1: with size (4, 2), corner(1, 1) lies (2, 1) from the centre before the
    // turn.
    auto corner = [&](float x, float y) {
        Vec2 place = VnVectorUtil::RotateAroundPivot(position + size * Vec2{x, y} * 0.5f,
                                                     angle * DegreesToRadians, position);
        return Vec3{place.x, place.y, 0};
    };
    Vec3 topLeft = corner(-1, 1), topRight = corner(1, 1);
    Vec3 bottomRight = corner(1, -1), bottomLeft = corner(-1, -1);
    DrawLines(
        {topLeft, topRight, topRight, bottomRight, bottomRight, bottomLeft, bottomLeft, topLeft},
        color, duration, depthTest);
}

}  // namespace VnDebugDraw
