// The painted ground under moving shadows; WATER adds waves where the paint says so, SHEET is the
// plain one behind portraits and galleries.
#include "light.glsl"

[vertex]
layout(location = 0) in vec2 corner;
out vec2 screen, painted;
out vec3 light, air;
out vec3 world;

void main() {
    screen = corner * 0.5 + 0.5;
    vec3 place = viewOrigin.xyz + viewRight.xyz * corner.x + viewUp.xyz * corner.y;
    place -= viewForward.xyz * (place.y / viewForward.y);
    world = place;
    painted = (place.xz - groundRect.xy) / (groundRect.zw - groundRect.xy);
    air = throughAir(vec3(0.0), place);
    light = throughAir(vec3(1.0), place) - air;
    gl_Position = vec4(corner, 0.999, 1.0);
}

[fragment]
in vec2 screen, painted;
in vec3 light, air;
in vec3 world;
out vec4 pixel;
uniform sampler2D shadows, paint;

void main() {
    vec2 shaded = texture(shadows, screen).rg;
#ifdef SHEET
    float away = length((screen - vec2(0.5, 0.45)) * vec2(1.0, 1.15));
    vec4 sheet = mix(backdropMiddle, backdropEdge, smoothstep(0.05, 0.85, away));
    vec3 c = sheet.rgb;
#else
    vec4 sheet = texture(paint, painted);
    vec3 c = sheet.rgb;
#endif
#ifdef WATER
    if (sheet.a < 0.98) {
        float turn = picture.z * 6.2831853;
        float wave = sin(world.x * 0.42 + sin(world.z * 0.9 + turn * 0.080) * 1.7 + turn * 0.056);
        wave += sin(world.z * 2.3 - turn * 0.143 + sin(world.x * 0.31) * 2.0);
        float crest = smoothstep(1.30, 1.42, wave) - smoothstep(1.66, 1.74, wave) * 0.6;
        c = mix(c, c * 1.15 + vec3(0.10, 0.13, 0.12), crest * (1.0 - sheet.a) * 0.7);
    }
#endif
    c *= mix(vec3(1.0), shadow.rgb, max(shaded.x, shaded.y * 0.55));
    c = grade(c * light + air);
#ifdef SHEET
    pixel = vec4(c * sheet.a, sheet.a);
#else
    pixel = vec4(c, 1.0);
#endif
}
