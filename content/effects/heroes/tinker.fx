// Copper and teal: links and straight beams.
in units/heroes/hero_tinker

effect tinker_base_attack = missile colour=#E88A4A shape=link tail=#3FA3A0

// It is sent as a projectile, from control point 0 to point 1, but the ray is there at once.
effect tinker_laser = beam colour=#2FC8C0 core=#F0FFFF life=0.35 width=13
  + hit colour=#3FE0D0 size=34 shape=star; at cp1
  + flash colour=#E88A4A size=18
effect tinker_laser_aghs = beam colour=#FF8A3A core=#FFF8E0 life=0.4 width=19
  + hit colour=#FFA04A size=42 shape=star; at cp1
  + flash colour=#3FE0D0 size=22
effect tinker_laser_secondary = beam colour=#2FC8C0 core=#F0FFFF life=0.25 width=6

// A wind-up toy that twirls along at the velocity in control point 1. Some forty are out at once.
effect tinker_machine
  root: robot; life held; release 0; ground 0; radius 1.1; rotation 0..360; spin 300; velocity cp1; size 0.1>1@0.12; > model
  threat: burst; for foe; life held; release 0; ground 2; radius 26; velocity cp1; colour #FF4A2A; alpha 0.5; bright 1.2; > sprite flat
  preview cp0=@(-300,0,0) cp1=(375,0,0) release=1.6

// Control point 1.x is the radius of the impact, 5.x the reach of the missiles.
effect tinker_turret_drop = rim r=cp1.x life=held colour=#E88A4A rest=0.9
  + filling r=cp1.x life=[tinker_deploy_turrets.drop_delay]s colour=#E88A4A
  crate: robot; life [tinker_deploy_turrets.drop_delay]s; offset (0,0,600); radius 2; spin 400; velocity (0,0,-600/[tinker_deploy_turrets.drop_delay]s); > model
  preview cp1=(250,-250,-250) cp5=(700,-700,-700) release=0.6

effect tinker_turret_drop_impact = emblem colour=#E88A4A shape=burst r=cp1.x*0.9 life=0.5
  + rim r=cp1.x life=0.5 colour=#3FC8C0
  + chips colour=#C8CCD4 n=5 shape=link r=12..16 speed=240..380; offset (0,0,14)
  + shake
  preview cp1=(250,-250,-250)

effect tinker_turret_spawn = dust colour=#E8F0F0 n=5

// Control point 1 is the velocity.
effect tinker_linear_missile
  root: spike; life held; release 0; radius 19; velocity cp1; face motion; colour #E88A4A; bright 1.4; > sprite
  tail: band; at root; rate 40; life 0.2; radius 6; colour #3FC8C0; bright 1.3; size 1>0.05; > rope
  preview cp0=@(-300,0,50) cp1=(800,0,0) release=0.75

effect turret_missile_explosion = hit colour=#FF9A4A size=22 n=3 shape=link chips=#C8CCD4
  preview cp0=@(0,0,55)

effect tinker_shard_warp_flare = orb colour=#2FC8C0 core=#FFB070 r=16
effect tinker_shard_warp_start_b = fold colour=#3FC8C0..#E88A4A star=#9CF4EC
effect tinker_shard_warp_end_b = unfold colour=#3FC8C0..#E88A4A ring=#3FC8C0 shape=link
effect tinker_shard_warp_debuff = debuff colour=#3FC8C0 shape=spiral

// Control points 0 and 1 are his hands. He winds himself up, and steams.
effect tinker_rearm
  key: plus; life held; radius 17; spin 700; colour #3FE0D0; bright 1.3; lock; size 0.2>1@0.15; bias 12; > sprite
  steam: puff; at cp1; rate 5; life 0.5; radius 12..17; colour #E8F4F4; bright 1.05; velocity (-30,-30,110)..(30,30,160); size 0.3>1@0.3>0.1; > sprite
  cog: burst; life held; radius 30; spin -260; colour #E88A4A; bright 1.3; lock; size 0.2>1@0.15; bias 8; > sprite
  + ripple colour=#3FE0D0 r=100; when released
  preview cp0=@(20,0,50) cp1=@(-20,0,50) release=2
