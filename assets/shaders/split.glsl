// Pulls red and blue apart towards the edges of the picture.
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
uniform sampler2D shown;
layout(std140) uniform Batch { vec4 amount; };

void main() {
    vec2 apart = (place - 0.5) * 2.0 * amount.xy;
    vec4 middle = texture(shown, place);
    pixel = vec4(texture(shown, place + apart).r, middle.g, texture(shown, place - apart).b,
                 middle.a);
}
