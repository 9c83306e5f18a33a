// A picture as a ghost of light, with stripes that run up it. `height` goes from 0 to 1.
vec3 asHologram(vec3 color, float alpha, float height, vec3 stripeColor, float blend, float time) {
    float stripe = 0.5 + 0.5 * sin(height * 160.0 - time * 6.2831853);
    vec3 ghost = dot(color, vec3(0.3, 0.59, 0.11)) * (0.6 + stripeColor) + stripeColor * stripe * 0.35 * alpha;
    return mix(color, min(ghost, vec3(alpha)), blend);
}
