layout(location = 0) in vec3 corner;
layout(location = 1) in vec3 cornerNormal;
layout(location = 2) in uint joint;
layout(location = 3) in vec4 paint;     // colour, and how open to the sky
layout(location = 4) in vec4 material;  // shine, glow, sway, thin
layout(location = 5) in vec4 flash;     // colour and amount
layout(location = 6) in vec4 multiply;  // colour and amount
layout(location = 7) in vec4 look;      // greyness, alpha, and where the joints stand
layout(location = 8) in float precedence;  // so much nearer for the depth test alone

uniform sampler2D joints;

// Like a sine whose turns are whole numbers, for a fraction of the work.
float swing(float turns) {
    float t = fract(turns) * 2.0 - 1.0;
    return -4.0 * t * (1.0 - abs(t));
}

// The corner's place in the world, moved by its joint and the wind. Scenery has no joints: STILL.
vec3 placed(out vec3 normal) {
#ifdef STILL
    normal = cornerNormal;
    vec3 world = corner;
#else
    ivec2 at = ivec2(int(look.z) + int(joint) * 3, int(look.w));
    vec4 x = texelFetch(joints, at, 0);
    vec4 y = texelFetch(joints, at + ivec2(1, 0), 0);
    vec4 z = texelFetch(joints, at + ivec2(2, 0), 0);
    normal = vec3(dot(x.xyz, cornerNormal), dot(y.xyz, cornerNormal), dot(z.xyz, cornerNormal));
    vec4 c = vec4(corner, 1.0);
    vec3 world = vec3(dot(x, c), dot(y, c), dot(z, c));
#endif
    float time = picture.z;
    float wind = swing(time * 0.302 + world.x * 0.0875 + world.z * 0.0557);
    wind += 0.5 * swing(time * 0.493 + world.x * 0.207);
    world.xz += vec2(0.10, 0.04) * wind * material.z;
    return world;
}

vec4 figureOnScreen(vec3 world) {
    return onScreen(world) - vec4(0.0, 0.0, precedence * length(cameraForward.xyz), 0.0);
}
