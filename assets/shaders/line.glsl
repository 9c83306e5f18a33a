// The line around heroes and bosses: back faces, pushed out by a pixel, or more in large pictures.
#include "frame.glsl"

[vertex]
#include "joints.glsl"
out vec4 color;

void main() {
    vec3 normal;
    vec4 place = figureOnScreen(placed(normal));
    vec2 outwards = vec2(dot(cameraRight.xyz, normal) / length(cameraRight.xyz),
                         dot(cameraUp.xyz, normal) / length(cameraUp.xyz));
    float length = length(outwards);
    if (length > 0.001 && material.w < 0.5)
        place.xy += outwards / length * picture.xy * 2.2 * picture.w;
    place.z += 0.0008;
    gl_Position = place;
    vec3 c = mix(paint.rgb * paint.rgb * 0.55, line.rgb, line.w);
    c *= mix(vec3(1.0), multiply.rgb, multiply.a * 0.5);
    color = vec4(c * look.y, look.y);
}

[fragment]
in vec4 color;
out vec4 pixel;

void main() { pixel = color; }
