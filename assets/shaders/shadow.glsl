// Soft ellipses into the mask: red what a body throws, green the round one under the feet.
#include "frame.glsl"

[vertex]
layout(location = 0) in vec2 ground;
layout(location = 1) in vec2 inside;
layout(location = 2) in vec2 amount;
out vec2 place;
flat out vec2 strength;

void main() {
    place = inside;
    strength = amount;
    gl_Position = vec4(onScreen(vec3(ground.x, 0.0, ground.y)).xy, 0.0, 1.0);
}

[fragment]
in vec2 place;
flat in vec2 strength;
out vec4 pixel;

void main() {
    float open = 1.0 - dot(place, place);
    pixel = vec4(clamp(open * 3.2, 0.0, 1.0) * strength.x, clamp(open, 0.0, 1.0) * strength.y, 0.0,
                 1.0);
}
