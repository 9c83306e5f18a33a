// Everything of the interface. Pictures, LETTERS cut out of a distance field, BLURred pictures, the
// SHINE band, the HOLOGRAM and the shapes of PARTICLEs; MASKED ones are cut to a shape besides.
layout(std140) uniform Batch {
    vec4 screen;    // 2 / width, 2 / height
    vec4 sprite;    // the sprite's rectangle in the texture
    vec4 special;   // blur: how far; band: place, turn, width, glow; hologram: blend, time
    vec4 specialColor;
    vec4 maskRect[4];   // middle and half size, in pixels
    vec4 maskShape[4];  // radius, fade x, fade y, 1 draws outside only
};

[vertex]
layout(location = 0) in vec2 corner;
layout(location = 1) in vec2 inside;
layout(location = 2) in vec4 multiplied;
layout(location = 3) in vec4 added;
layout(location = 4) in vec4 styled;
out vec2 place;
out vec4 color, add, style;
#ifdef MASKED
out vec2 pixelPlace;
#endif

void main() {
    place = inside;
    color = multiplied;
    add = added;
    style = styled;
#ifdef MASKED
    pixelPlace = corner;
#endif
    gl_Position = vec4(corner * screen.xy - 1.0, 0.0, 1.0);
}

[fragment]
in vec2 place;
in vec4 color, add, style;
#ifdef MASKED
in vec2 pixelPlace;
#endif
out vec4 pixel;
uniform sampler2D picture;

#include "hologram.glsl"
#ifdef PARTICLE
#include "shapes.glsl"
#endif

#ifdef MASKED
float visible() {
    float seen = 1.0;
    for (int i = 0; i < 4; i++) {
        if (maskRect[i].z <= 0.0)
            break;
        vec2 from = abs(pixelPlace - maskRect[i].xy);
        vec2 over = from - maskRect[i].zw + maskShape[i].x;
        float outside = length(max(over, 0.0)) + min(max(over.x, over.y), 0.0) - maskShape[i].x;
        float part = clamp(0.5 - outside, 0.0, 1.0);
        vec2 fade = max(maskShape[i].yz, 0.001);
        vec2 left = clamp((maskRect[i].zw - from) / fade, 0.0, 1.0);
        part *= left.x * left.y;
        seen *= maskShape[i].w > 0.5 ? 1.0 - part : part;
    }
    return seen;
}
#endif

void main() {
#if defined(LETTERS)
    // One screen pixel, measured in values of the field.
    vec2 texels = vec2(textureSize(picture, 0));
    float range = 0.70711 * length(vec2(length(dFdx(place) * texels), length(dFdy(place) * texels)));
    range = max(range / special.x, 0.002);
    float field = texture(picture, place).r;
    // Where the field ends, nothing may be left of a wide outline, or the letters stand in boxes.
    float face = clamp((field - max(style.x, 0.5 * range)) / range + 0.5, 0.0, 1.0);
    float soft = range + style.z;
    float form = clamp((field - max(style.y, 0.5 * soft)) / soft + 0.5, 0.0, 1.0);
    float behind = max(form, face) * add.a * color.a;
    float front = face * color.a;
    pixel = vec4(color.rgb * front + add.rgb * behind * (1.0 - face), front + behind * (1.0 - face));
#elif defined(PARTICLE)
    pixel = glowingShape(texture(picture, place).rg, color, style.y > 0.5 ? -1.0 : style.x);
#else
#ifdef BLUR
    vec4 seen = vec4(0.0);
    for (int i = -4; i <= 4; i++) {
        vec2 at = place + special.xy * float(i) / 4.0;
        vec2 inner = step(sprite.xy, at) * step(at, sprite.zw);
        seen += texture(picture, at) * inner.x * inner.y / 9.0;
    }
#else
    vec4 seen = texture(picture, place);
#endif
    vec3 c = mix(seen.rgb, vec3(dot(seen.rgb, vec3(0.3, 0.59, 0.11))), add.a);
#ifdef SHINE
    // The band crosses the sprite from one side to the other while its place goes from 0 to 1.
    vec2 at = (place - sprite.xy) / (sprite.zw - sprite.xy) - 0.5;
    float turn = special.y;
    float along = at.x * cos(turn) + at.y * sin(turn);
    float halfWidth = max(special.z * 0.5, 0.001);
    float reach = 0.5 * (abs(cos(turn)) + abs(sin(turn))) + halfWidth;
    float band = clamp(1.0 - abs(along - mix(-reach, reach, special.x)) / halfWidth, 0.0, 1.0);
    c += specialColor.rgb * (specialColor.a * band * band * special.w * 0.35 * seen.a);
    c = min(c, vec3(seen.a));
#endif
#ifdef HOLOGRAM
    c = asHologram(c, seen.a, (place.y - sprite.y) / (sprite.w - sprite.y), specialColor.rgb, special.x, special.y);
#endif
    c = min(c * color.rgb + add.rgb * seen.a, vec3(seen.a));
    pixel = vec4(c, seen.a) * color.a;
    pixel.a *= 1.0 - style.w;
#endif
#ifdef MASKED
    pixel *= visible();
#endif
}
