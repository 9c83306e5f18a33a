// Sprites of light and smoke, life bars and numbers. Red of the shapes is their form, green the hot
// core; a glow below zero marks a digit, whose form is its dark edge.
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

void main() {
    vec2 shape = texture(shapes, place).rg;
    vec3 c = glow < 0.0 ? mix(vec3(0.13, 0.07, 0.18), color.rgb, shape.g)
                        : mix(color.rgb, vec3(1.0, 0.98, 0.90), shape.g * (0.22 + 0.43 * glow));
    float form = shape.r * color.a;
    pixel = vec4(c * form, form * (1.0 - max(glow, 0.0)));
}
