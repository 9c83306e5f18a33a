// One place of a sprite of light or smoke. Red of the shapes is their form, green the hot core; a
// glow below zero marks a digit, whose form is its dark edge.
vec4 glowingShape(vec2 shape, vec4 color, float glow) {
    vec3 c = glow < 0.0 ? mix(vec3(0.13, 0.07, 0.18), color.rgb, shape.g)
                        : mix(color.rgb, vec3(1.0, 0.98, 0.90), shape.g * (0.22 + 0.43 * glow));
    float form = shape.r * color.a;
    return vec4(c * form, form * (1.0 - max(glow, 0.0)));
}
