// Sprites of light and smoke, life bars and numbers.
#include "frame.glsl"

[vertex]
layout(location = 0) in vec3 corner;
layout(location = 1) in vec2 inside;
layout(location = 2) in vec4 paint;
layout(location = 3) in float glowing;
out vec2 place;
out vec4 color;
out float glow;

void main() {
    place = inside;
    color = paint;
    glow = glowing;
    gl_Position = onScreen(corner);
}

[fragment]
in vec2 place;
in vec4 color;
in float glow;
out vec4 pixel;
uniform sampler2D shapes;
#include "shapes.glsl"

void main() { pixel = glowingShape(texture(shapes, place).rg, color, glow); }
