// How much of a hero's line shows over the effects that cover it. Its feet stay in the water, or in whatever holds them.
float shineThrough(vec3 world) { return 0.95 * smoothstep(0.8, 1.4, world.y - objectToWorld()[3].y); }

// A hero is drawn a little nearer to the camera than it is, or any creep in front of it would cover it. Its feet stay on the ground.
vec3 broughtForward(vec3 world)
{
    const float LargestShare = 0.2; // of the way, for a camera beside the hero
    float upright = smoothstep(0.3, 1.2, world.y - objectToWorld()[3].y);
    vec3 toCamera = _CameraPosition - world;
    return world + toCamera * min(_Forward / length(toCamera), LargestShare) * upright;
}

// A translucent figure steps back along the line of sight, by a share of its way to the ground, so that it does not veil the solid one
// beside it.
vec3 setBack(vec3 world, float share)
{
    const float Farthest = 3.1;
    vec3 away = normalize(world - _CameraPosition);
    float toGround = max(world.y - objectToWorld()[3].y, 0.0) / max(-away.y, 0.1);
    return world + away * share * min(toGround, Farthest);
}
