// How much of a hero shows through the effects that cover it. Its feet stay in the water, or in whatever holds them.
float shineThrough(vec3 world) { return 0.95 * smoothstep(0.8, 1.4, world.y - objectToWorld()[3].y); }

// A hero is drawn a little nearer to the camera than it is, or any creep in front of it would cover it. Its feet stay on the ground.
vec3 broughtForward(vec3 world)
{
    const float LargestShare = 0.2; // of the way, for a camera beside the hero
    float upright = smoothstep(0.3, 1.2, world.y - objectToWorld()[3].y);
    vec3 toCamera = _CameraPosition - world;
    return world + toCamera * min(_Forward / length(toCamera), LargestShare) * upright;
}
