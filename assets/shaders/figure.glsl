// Figures and scenery, lit at their corners; with FINE at every pixel, for portraits.
#include "light.glsl"

vec3 finish(vec3 color, vec3 world, vec4 flashing, vec4 multiplied, float gray) {
    color *= mix(0.86, 1.0, smoothstep(0.0, 1.1, world.y));  // feet sink into the ground
    color = throughAir(color, world);
    color = mix(color, vec3(dot(color, vec3(0.3, 0.59, 0.11))), gray);
    color *= mix(vec3(1.0), multiplied.rgb, multiplied.a);
    color = grade(color);
    // A flash colours the form and leaves its lights and darks, so that a face stays a face.
    float tone = dot(color, vec3(0.3, 0.59, 0.11));
    vec3 flashed = flashing.rgb * (0.35 + 0.9 * tone);
    return mix(color, flashed, flashing.a * mix(0.52, 0.2, smoothstep(0.35, 0.8, tone)));
}

[vertex]
#include "joints.glsl"

#ifdef FINE
out vec3 world, normal;
out vec4 surface;
out vec2 gloss;
flat out vec4 flashing, multiplied, looks;
#else
out vec4 color;
#endif

void main() {
    vec3 n;
    vec3 place = placed(n);
    gl_Position = figureOnScreen(place);
#ifdef FINE
    world = place;
    normal = n;
    surface = paint;
    gloss = material.xy;
    flashing = flash;
    multiplied = multiply;
    looks = look;
#else
    vec3 c = shade(paint.rgb, normalize(n), paint.a, material.x, material.y);
    color = vec4(finish(c, place, flash, multiply, look.x) * look.y, look.y);
#endif
}

[fragment]
#ifdef FINE
in vec3 world, normal;
in vec4 surface;
in vec2 gloss;
flat in vec4 flashing, multiplied, looks;
#else
in vec4 color;
#endif
out vec4 pixel;

void main() {
#ifdef FINE
    vec3 c = shade(surface.rgb, normalize(normal), surface.a, gloss.x, gloss.y);
    pixel = vec4(finish(c, world, flashing, multiplied, looks.x) * looks.y, looks.y);
#else
    pixel = color;
#endif
}
