// Brass and leaf: splinters and leaves.
in units/heroes/hero_sniper

effect sniper_base_attack = missile colour=#FFC848 shape=streak r=15 tail=#F0A01E width=4.5 hit=#FFA020 size=19

// Control point 1 is high over the place where the hail will fall.
effect sniper_shrapnel_launch = flash colour=#FFC040 size=28
  + stream colour=#F0A01E shape=shard rate=24 time=0.15 r=14..17 life=0.4 arc=0

effect sniper_shrapnel = hazard colour=#F0A01E
  hail: shard; rate 14; sphere 0..cp1.x*0.94 flat; life 0.16; offset (0,0,150); radius 8..10; colour #F0A01E; velocity (0,0,-940); > trail 50..64
  pings: burst; rate 14; after 0.15; sphere 0..cp1.x*0.92 flat; life 0.18; ground 3; radius 18..24; rotation 0..90; colour #FFD870; bright 1.2; size 0.3>1@0.3>0.1; > sprite flat
  litter: shard; rate 16; after 0.15; sphere 0..cp1.x*0.94 flat; life 0.9; ground 1; alpha 0.6; radius 11..15; rotation 0..360; colour #C88A2A..#E8B040; bright 1.15; fade out 0.3; detail medium; > sprite flat
  preview cp1=(400,0,0)

// The simulation carries the grenade, control point 0, to point 5; 2.y is the radius of the gust.
effect sniper_shard_concussive_grenade_model
  grenade: chip; life held; release 0; radius 16; spin 800; colour #6FA83A; lock; bias 20; > sprite
  fuse: star; rate 36; life 0.25; radius 9..13; colour #FFD060; size 1>0.1; > sprite
  + rim r=cp2.y life=held colour=#F0C860; at cp5; release 0.35
  + shock colour=#F0E0A8 r=cp2.y life=0.34; at cp5; when released
  + splat colour=#F0B83A r=170; at cp5; when released
  leaves: leaf; burst 10; at cp5; when released; ring 40 wide 30 even 10 speed 420..620; life 0.5..0.7; offset (0,0,24); radius 17..24; rotation 0..360; spin -700..700; colour #7AB83A..#D8B040; bright 1.25; velocity (0,0,60)..(0,0,160); gravity 260; drag 0.09; size 1>1@0.6>0.3; > sprite
  preview cp0=@(-100,0,60) cp2=(0,350,0) cp5=@(0,0,0) release=0.35

effect sniper_take_aim_overhead = badge colour=#F0A01E shape=star back=#4A6A2A

effect sniper_crosshair = hoop r=46 life=held colour=#F03A2A; lock
  marks: tooth; burst 4; ring 64 even 4; life held; ground 3; radius 19; colour #F03A2A; bright 1.35; lock; around 60; face inward; size 1.7>1@0.18; > sprite flat
  dot: burst; life held; offset (0,0,62); radius 10; colour #F03A2A; lock; pulse 0.3 4; bias 40; > sprite

effect sniper_assassinate = missile colour=#FFC848 shape=streak r=30 tail=#F0A01E width=12 hit=#FFA020 size=50 chips=#F0C060 bright=1.6
  + flash colour=#FFC040 size=30
  + shedding colour=#E8E0D0 shape=puff rate=30 r=11..16 gravity=-60 bright=1.05
  + ripple colour=#FFC860 r=120; at cp1; when released
  + quake; at cp1; when released
