// A picture as a ghost of light that keeps a hint of its colours, with stripes that run up it.
// `height` goes from 0 to 1.
vec3 asHologram(vec3 color, float alpha, float height, vec3 stripeColor, float blend, float time) {
    float stripe = 0.5 + 0.5 * sin(height * 70.0 - time * 6.2831853);
    vec3 faded = mix(vec3(dot(color, vec3(0.3, 0.59, 0.11))), color, 0.5);
    vec3 ghost = faded * (vec3(0.62, 0.86, 1.08) + stripe * 0.22) + stripeColor * (0.35 + stripe * 0.5) * alpha;
    return mix(color, min(ghost, vec3(alpha)), blend);
}
