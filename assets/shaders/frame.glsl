// What one camera sees; filled in once for each view.
layout(std140) uniform Frame {
    vec4 cameraRight, cameraUp, cameraForward;  // a world place times these is its place on screen
    vec4 towardsSun, sun, sky, bounce;
    vec4 rim;  // w: strength
    vec4 deep, towardsCamera, haze;
    vec4 halfway;    // between sun and camera
    vec4 hazeRange;  // near, far, strength
    vec4 pool;       // w: radius
    vec4 poolEdge, poolCenter;
    vec4 shadow;
    vec4 backdropMiddle, backdropEdge;
    vec4 groundRect;                                      // x and z of two corners
    vec4 viewOrigin, viewRight, viewUp, viewForward;      // of the picture, in world units
    vec4 line;                                            // w: how much of it
    vec4 picture;                                         // one pixel's width and height, time
};

vec4 onScreen(vec3 world) {
    vec4 place = vec4(world, 1.0);
    return vec4(dot(cameraRight, place), dot(cameraUp, place), dot(cameraForward, place), 1.0);
}
