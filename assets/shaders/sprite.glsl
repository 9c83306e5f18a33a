// A flat picture in the world.
#include "frame.glsl"
layout(std140) uniform Batch {
    vec4 origin, across, upwards;  // its lower left corner and its two edges
    vec4 sprite;                   // place and size in the texture
    vec4 tint;
    vec4 flashing, multiplied, hologram;  // w: how much
    vec4 moved;                           // offset, blur
    vec4 more;                            // grey, time
};

[vertex]
layout(location = 0) in vec2 corner;
out vec2 inside;

void main() {
    inside = corner * 0.5 + 0.5;
    gl_Position = onScreen(origin.xyz + across.xyz * inside.x + upwards.xyz * inside.y);
}

[fragment]
in vec2 inside;
out vec4 pixel;
uniform sampler2D shown;
#include "hologram.glsl"

void main() {
    // The seam of a shifted picture must not count as a steep change.
    vec2 dx = dFdx(inside) * sprite.zw, dy = dFdy(inside) * sprite.zw;
    int reach = moved.zw == vec2(0.0) ? 0 : 4;
    vec4 seen = vec4(0.0);
    for (int i = -reach; i <= reach; i++) {
        vec2 at = inside + moved.zw * float(i) / 4.0;
        vec2 within = step(0.0, at) * step(at, vec2(1.0));
        seen += textureGrad(shown, sprite.xy + fract(at + moved.xy) * sprite.zw, dx, dy) * within.x * within.y;
    }
    seen /= float(2 * reach + 1);
    vec3 c = seen.rgb * tint.rgb;
    c = mix(c, vec3(dot(c, vec3(0.3, 0.59, 0.11))), more.x);
    c *= mix(vec3(1.0), multiplied.rgb, multiplied.a);
    c = asHologram(c, seen.a, inside.y, hologram.rgb, hologram.a, more.y);
    c = mix(c, flashing.rgb * seen.a, flashing.a);
    pixel = vec4(c, seen.a) * tint.a;
}
