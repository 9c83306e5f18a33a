// Four neighbours into one: softens the shadow mask.
[vertex]
layout(location = 0) in vec2 corner;
out vec2 place;

void main() {
    place = corner * 0.5 + 0.5;
    gl_Position = vec4(corner, 0.0, 1.0);
}

[fragment]
in vec2 place;
out vec4 pixel;
uniform sampler2D mask;

void main() {
    vec2 step = 1.0 / vec2(textureSize(mask, 0));
    pixel = 0.25 * (texture(mask, place + step * vec2(0.5, 1.2)) +
                    texture(mask, place + step * vec2(-1.2, 0.5)) +
                    texture(mask, place + step * vec2(-0.5, -1.2)) +
                    texture(mask, place + step * vec2(1.2, -0.5)));
}
