// How much of a hero shows through the effects that cover it. Its feet stay in the water, or in whatever holds them.
float shineThrough(vec3 world) { return 0.85 * smoothstep(0.8, 1.4, world.y - objectToWorld()[3].y); }
