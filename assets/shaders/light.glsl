#include "frame.glsl"

// Painted wood in warm light: soft two tones, shade in the colour of the thing, a pale rim.
vec3 shade(vec3 color, vec3 normal, float open, float shine, float glow) {
    float facing = dot(normal, towardsSun.xyz);
    float lit = smoothstep(-0.12, 0.42, facing);
    vec3 hidden = clamp(color * 0.9 + deep.rgb * 0.25, 0.0, 1.0);
    vec3 around = mix(bounce.rgb, sky.rgb, normal.y * 0.5 + 0.5) * mix(hidden, vec3(1.0), open);
    vec3 c = mix(color, color * color * 1.22, 0.42) * around * 1.06;
    c += color * sun.rgb * lit * mix(0.45, 1.0, open);
    c += color * color * sun.rgb * (lit * (1.0 - lit) * open);

    float away = 1.0 - max(dot(normal, towardsCamera.xyz), 0.0);
    float edge = away * away * away * smoothstep(-0.35, 0.5, normal.y);
    edge *= 0.35 + 0.65 * smoothstep(-0.6, 0.5, facing);
    c += rim.rgb * (color * 0.6 + 0.4) * edge * rim.w * open;

    float gleam = max(dot(normal, halfway.xyz), 0.0);
    gleam *= gleam;
    gleam *= gleam;
    gleam *= gleam;
    float upwards = 2.0 * dot(towardsCamera.xyz, normal) * normal.y - towardsCamera.y;
    c = mix(c, c * 0.72 + sky.rgb * 0.55 * smoothstep(0.25, 0.75, upwards), shine * 0.65);
    c += sun.rgb * (gleam * gleam * gleam * shine * 1.1);
    c = mix(c, color * 1.22, glow);

    // Whites keep their form.
    vec3 bright = max(c - 0.70, 0.0);
    return min(c, 0.70) + bright / (1.0 + bright * 1.7);
}

// The sunlit middle of the picture, its dim edges, and haze in the distance.
vec3 throughAir(vec3 color, vec3 world) {
    vec2 fromCenter = (world.xz - poolCenter.xz) * vec2(0.86, 1.22);
    color *= mix(pool.rgb, poolEdge.rgb,
                 smoothstep(pool.w * 0.30, pool.w * 1.15, length(fromCenter)));
    float far = clamp((hazeRange.x - world.z) / (hazeRange.x - hazeRange.y), 0.0, 1.0);
    far *= hazeRange.z;
    return mix(color, haze.rgb, far * far * (3.0 - 2.0 * far) * 0.999);
}

vec3 grade(vec3 color) {
    color = clamp(color, 0.0, 1.0);
    return mix(color, color * color * (3.0 - 2.0 * color), 0.30);
}
