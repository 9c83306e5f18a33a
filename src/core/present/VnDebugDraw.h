#pragma once

#include <concepts>
#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Rect.h"
#include "engine/math/Vec.h"

// Lines in the world that show a developer what the code thinks. They stay for some seconds of real
// time in `Lines()`, where a developer's view finds them; the game itself never draws them.
namespace VnDebugDraw {

struct Line {
    Vec3 from, to;
    Color color;
    double until = 0;
    bool depthTest = true;
};
const std::vector<Line>& Lines();  // those whose time isn't over

inline constexpr Color White{1, 1, 1, 1};

void DrawLine(Vec3 startPos, Vec3 position, Color color = White, float duration = 1,
              bool depthTest = true);
// A line on from where the last one ended; the first one after a reset only begins there.
void DrawLineTo(Vec3 position, Color color = White, float duration = 1, bool depthTest = true);
void SetLineStart(Vec3 position);
void ResetLineStart();
void DrawLines(const std::vector<Vec3>& lineSegments, Color color = White, float duration = 1,
               bool depthTest = true);

void DrawCircle(Vec3 position, float radius, Color color = White, float duration = 1,
                bool depthTest = true);
void DrawRectangle(Vec2 position, Vec2 size, Color color = White, float angle = 0,
                   float duration = 1, bool depthTest = true);
inline void DrawRectangle(Rect rect, Color color = White, float angle = 0, float duration = 1,
                          bool depthTest = true) {
    DrawRectangle(rect.Center(), rect.Size(), color, angle, duration, depthTest);
}
// Between two corners; their z is not used.
template <std::same_as<Vec3> Corner>
void DrawRectangle(Corner min, Corner max, Color color = White, float angle = 0, float duration = 1,
                   bool depthTest = true) {
    DrawRectangle(Rect{min.x, min.y, max.x - min.x, max.y - min.y}, color, angle, duration,
                  depthTest);
}

}  // namespace VnDebugDraw
