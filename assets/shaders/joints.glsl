layout(location = 0) in vec3 corner;
layout(location = 1) in vec3 cornerNormal;
layout(location = 2) in uint joint;
layout(location = 3) in vec4 paint;     // colour, and how open to the sky
layout(location = 4) in vec4 material;  // shine, glow, sway, thin
layout(location = 5) in vec4 flash;     // colour and amount
layout(location = 6) in vec4 multiply;  // colour and amount
layout(location = 7) in vec4 look;      // greyness, alpha, and where the joints stand

uniform sampler2D joints;

// The corner's place in the world, moved by its joint and the wind.
vec3 placed(out vec3 normal) {
    ivec2 at = ivec2(int(look.z) + int(joint) * 3, int(look.w));
    vec4 x = texelFetch(joints, at, 0);
    vec4 y = texelFetch(joints, at + ivec2(1, 0), 0);
    vec4 z = texelFetch(joints, at + ivec2(2, 0), 0);
    normal = vec3(dot(x.xyz, cornerNormal), dot(y.xyz, cornerNormal), dot(z.xyz, cornerNormal));
    vec4 c = vec4(corner, 1.0);
    vec3 world = vec3(dot(x, c), dot(y, c), dot(z, c));
    if (material.z > 0.0) {
        float time = picture.z;
        float wind = sin(time * 1.9 + world.x * 0.55 + world.z * 0.35);
        wind += 0.5 * sin(time * 3.1 + world.x * 1.3);
        world.xz += vec2(0.10, 0.04) * wind * material.z;
    }
    return world;
}
