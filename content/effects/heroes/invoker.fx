// Royal blue and gold, and the three orbs: ice, storm and ember.
in units/heroes/hero_invoker

effect invoker_base_attack = orb colour=#3F7CFF core=#FFC62E
// What shows on one of the three balls of his figure. It must lie over him, since heroes are drawn in front of effects.
recipe held_orb colour shape
  glass: disc; life held; release 0; radius 13; colour $colour; bright 1.35; lock; over; > sprite
  sign: $shape; life held; release 0; radius 9; colour #FFFFFF; bright 1.1; bias 8; lock; over; > sprite

effect invoker_quas_orb = held_orb colour=#4FC0FF shape=flake
effect invoker_wex_orb = held_orb colour=#B450FF shape=spiral
effect invoker_exort_orb = held_orb colour=#FF7A22 shape=flame
effect invoker_orb_spawn = flash colour=#FFC62E size=14

// Pages turn around him, in the mixed colour of the orbs at control point 2.
effect invoker_invoke = ripple colour=#FFC62E r=74; lock
  pages: panel; burst 5; ring 44 even 5; life 0.45; offset (0,0,26); radius 15; colour cp2; bright 1.5; velocity (0,0,150); lock; around 420; size 0.2>1.1@0.2>1@0.6>0.1; > sprite outward
  preview cp2=(164,145,167)

effect invoker_death
  pages: panel/feather; burst 7; sphere 10..20 speed 120..200 up; offset (0,0,60); life 0.9; radius 12..16; rotation 0..360; spin -200..200; colour cp1; bright 1.4; gravity 130; drag 0.07; size 1>1@0.7>0.1; > sprite
  preview cp1=(234,171,100)

// The ice on the victim at control point 0, set off by whoever is at point 1.
effect invoker_cold_snap
  snap: flake; life 0.18; radius 28; rotation 0..60; colour #9CD8F8; bright 1.3; size 0.4>1.1@0.25>0.9; fade out 0.4; bias 12; > sprite
  + chips colour=#C8ECFF n=3
  preview cp0=@(0,0,55) cp1=@(-250,0,55)

effect invoker_cold_snap_status = orbit colour=#7CCAF8 shape=flake n=3 r=14 ring=66 height=14 turn=90
  + hoop r=44 life=held colour=#7CCAF8; lock

effect invoker_ghost_walk = vanish colour=#B8D0FF
  + emblem colour=#7CA8F8 shape=spiral r=110 spin=-300 life=0.6 bright=1.2
effect invoker_ghost_walk_debuff = rising colour=#C8ECFF shape=flake rate=2 from=60 speed=-90 bright=1.1
effect invoker_ice_wall_debuff = slow colour=#5FA8E0 shape=flake arrows=#C8ECFF

recipe ice_edge side
  edge: band; burst 12; path cp0>cp1; aim cp0>cp1; offset (0,$side,0); local; life held; ground 2; radius 2.4; colour #7CCAF8; bright 1.3; fade in 0.08 out 0.3; > rope flat
  teeth: tooth; for foe; burst 16; path cp0>cp1; aim cp0>cp1; offset (0,$side,0); local; life held; ground 2; radius 9; colour #FF4A2A; bright 1.3; face forward -90*$side/[invoker_ice_wall.wall_width]; > sprite flat

// The cold ground from control point 0 to point 1 at its true width, and the spikes on it.
effect invoker_ice_wall
  rime: band; burst 12; path cp0>cp1; life held; ground 1; radius [invoker_ice_wall.wall_width]; colour #9CD8F8; alpha 0.6; bright 1.1; fade in 0.1 out 0.3; settle 0.65; > rope flat
  + ice_edge side=[invoker_ice_wall.wall_width]
  + ice_edge side=-[invoker_ice_wall.wall_width]
  preview cp0=@(-500,0,0) cp1=@(500,0,0)

effect invoker_ice_wall_b
  ice: spike; burst 17; path cp0>cp1; offset (-8,-12,0)..(8,12,0); life held; release 0.15; ground 30; radius 34..44; rotation -12..12; colour #8CD4FA; bright 1.3; size 0.05>1.15@0.1>1@0.18; > sprite upright
  + debris colour=#C8ECFF n=8 shape=shard; when released
  preview cp0=@(-500,0,0) cp1=@(500,0,0)

// A line beside a glacier, which lies along the effect's direction. Control point 1.z is its time.
recipe glacier_edge side
  edge: band; burst 12; row (-[invoker_ice_wall.wall_total_length]/2,$side*[invoker_ice_wall.wall_width],0)>([invoker_ice_wall.wall_total_length]/2,$side*[invoker_ice_wall.wall_width],0); local; life held; ground 2; radius 2.4; colour #7CCAF8; bright 1.3; fade in 0.08 out 0.2; > rope flat
  teeth: tooth; for foe; burst 16; row (-[invoker_ice_wall.wall_total_length]/2,$side*[invoker_ice_wall.wall_width],0)>([invoker_ice_wall.wall_total_length]/2,$side*[invoker_ice_wall.wall_width],0); local; life held; ground 2; radius 9; colour #FF4A2A; bright 1.3; face forward -90*$side; > sprite flat
  preview cp1=(500,120,5) cp2=(1000,0,0)

effect invoker_glacierwall_marker = glacier_edge side=1
  + glacier_edge side=-1
  flakes: flake; burst 9; row (-[invoker_ice_wall.wall_total_length]/2*0.9,0,0)>([invoker_ice_wall.wall_total_length]/2*0.9,0,0); local; life cp1.z; ground 2; radius 34; rotation 0..60; colour #9CD8F8; alpha 0.7; bright 1.1; size 0.1>1; > sprite flat

// The part of the ice between two shares of the half length, which stands when the growth has got there.
recipe floes from to wait
  east: spike; burst 3; after $wait; row ([invoker_ice_wall.wall_total_length]/2*$from,-14,0)>([invoker_ice_wall.wall_total_length]/2*$to,14,0); local; life held; release 0.15; ground 38; radius 44..56; rotation -12..12; colour #6FB4F4; bright 1.35; size 0.05>1.15@0.1>1@0.18; > sprite upright
  west: spike; burst 3; after $wait; row (-[invoker_ice_wall.wall_total_length]/2*$from,14,0)>(-[invoker_ice_wall.wall_total_length]/2*$to,-14,0); local; life held; release 0.15; ground 38; radius 44..56; rotation -12..12; colour #6FB4F4; bright 1.35; size 0.05>1.15@0.1>1@0.18; > sprite upright

effect invoker_glacierwall = glacier_edge side=1
  + glacier_edge side=-1
  rime: band; burst 12; row (-[invoker_ice_wall.wall_total_length]/2,0,0)>([invoker_ice_wall.wall_total_length]/2,0,0); local; life held; ground 1; radius [invoker_ice_wall.wall_width]; colour #6FB4F4; alpha 0.6; bright 1.1; fade in 0.4 out 0.3; settle 0.65; > rope flat
  + floes from=0.05 to=0.28 wait=0
  + floes from=0.39 to=0.62 wait=0.2
  + floes from=0.73 to=0.96 wait=0.36

effect invoker_ice_wall_hero_shatter = fence colour=#7CCAF8 r=38 n=6 life=[invoker_ice_wall.root_duration]s; lock
  + body_hit colour=#7CC8FF chips=#C8ECFF

// Control point 0 floats over the middle, 1.x is the radius. The release is the discharge.
effect invoker_emp = rim r=cp1.x life=held colour=#B88AF8 rest=0.8
  + filling r=cp1.x life=[invoker_emp.delay]s colour=#9A6CF0; release 0
  coil: spiral; life held; release 0; radius 30; spin 700; colour #B88AF8; bright 1.5; size 0.3>1.2@2.6; bias 10; > sprite
  core: star; life held; release 0; radius 18; colour #FFF2CF; pulse 0.25 6; bias 14; > sprite
  + emblem colour=#A87CF8 shape=spiral r=cp1.x*0.8 life=0.45 spin=500; when released
  + shock colour=#D8C0FF r=cp1.x life=0.3; when released
  + light colour=#B88AF8 r=600; when released
  preview cp0=@(0,0,64) cp1=(550,550,550) release=2.6

// Control point 1 is the velocity, 2.x the radius.
effect invoker_tornado
  root: none; life held; release 0.1; velocity cp1
  + whirl colour=#D8C8FF; at root
  eye: spiral; life held; release 0.1; ground 3; radius cp2.x; spin -900; velocity cp1; colour #B88AF8; alpha 0.7; bright 1.3; size 0.3>1@0.1; > sprite flat
  dust: puff; at root; rate 10; ring 30 wide 30; life 0.4; ground 10; radius 14..20; colour #D8D0E8; bright 1.1; size 0.5>1@0.2>0.1; detail medium; > sprite
  preview cp0=@(-450,0,0) cp1=(950,0,0) cp2=(175,0,0) release=0.9

effect invoker_tornado_child = whirl colour=#D8C8FF foot=-110

effect invoker_twister = hazard colour=#B88AF8 r=[invoker_tornado.twister_radius]
  + arc colour=#D8C8FF r=22 width=6 turn=-900 life=held height=14
  + arc colour=#D8C8FF r=36 width=7 turn=-750 life=held height=42 yaw=150

effect invoker_alacrity = emblem colour=#FFC62E shape=star r=110 spin=200
  + orbit colour=#FFC62E shape=chevron n=3 r=13 ring=66 turn=320 height=20
effect invoker_alacrity_buff = badge colour=#FFC62E shape=feather back=#2F4CA8

// Control point 1.x is the radius. Only his own side sees the warning.
effect invoker_sun_strike_team = rim r=cp1.x life=held colour=#FFC62E rest=0.9
  + filling r=cp1.x life=[invoker_sun_strike.delay]s colour=#FFB020
  sun: burst; life held; release 0; ground 3; radius 34; spin 90; colour #FFC62E; bright 1.3; size 0.2>1@0.15; > sprite flat
  preview cp1=(200,0,0) release=1.6

effect invoker_sun_strike = emblem colour=#FFB020 shape=burst r=cp1.x*1.05 bright=1.7
  + rim r=cp1.x life=0.6 colour=#FFC62E
  ray: band; burst 2; row (0,0,0)>(0,0,300); life 0.3; radius 38; taper 1>0.05; colour #FFB020; bright 1.6; size 1.2>1@0.3>0.05; > rope
  core: band; burst 2; row (0,0,0)>(0,0,300); life 0.24; radius 17; taper 1>0.05; colour #FFF8E0; bright 1.3; size 1.2>0.05; bias 4; > rope
  + light colour=#FFC62E r=500
  + shake
  preview cp1=(200,0,0)

// Falls from control point 0 to point 1 in the time in 2.x; 3.x is the radius, and 4.x is 1 for the larger stone.
effect invoker_chaos_meteor_fly
  root: meteor; life cp2.x; radius 0.8+0.3*cp4.x; spin -300; fly cp0>cp1; > model tumbling
  tail: flame; at root; rate 22 for cp2.x; life 0.25; radius 32; colour #FF5E10; bright 1.6; size 1>0.2; > sprite
  + rim r=cp3.x life=held colour=#FF7A22 rest=0.9; at cp1
  + filling r=cp3.x life=cp2.x colour=#FF7A1E; at cp1
  preview cp0=@(-400,0,1100) cp1=@(0,0,90) cp2=(1.2,0,0) cp3=(250,0,0) cp4=(0,0,0) release=1.2

// Control point 1 is the velocity, 2.x the radius.
effect invoker_chaos_meteor
  root: none; life held; release 0.1; velocity cp1
  + splat colour=#FF8A1E r=cp2.x
  + shake
  + hazard colour=#FF7A22 r=cp2.x; at root
  blaze: burst; life held; release 0; ground 4; radius 84; spin 140; velocity cp1; colour #FF6A14; bright 1.6; pulse 0.08 6; > sprite flat
  stone: meteor; life held; release 0; ground 33; radius 0.88; spin -260; velocity cp1; > model tumbling
  track: crack; at root; rate 4; life 1.4; ground 1; radius 70; rotation 0..360; colour #E8501A; alpha 0.7; bright 1.3; fade out 0.6; detail medium; > sprite flat
  + chips colour=#FF7A22 n=6 shape=chip r=14..20; at root; offset (0,0,40); when released
  + light colour=#FF8A30 r=420 life=held; at root; lock
  preview cp0=@(-300,0,0) cp1=(325,0,0) cp2=(250,0,0) release=1.8

effect invoker_chaos_meteor_burn_debuff = burning

// A fan of three arcs of sound at the velocity in control point 1.
recipe sound_arc colour back share
  arc: crescent; life held; release 0.1; offset (-$back*[invoker_deafening_blast.radius_start],0,0); local; ground 3; radius $share*[invoker_deafening_blast.radius_end]/0.92; velocity cp1; face forward; colour $colour; bright 1.45; size [invoker_deafening_blast.radius_start]/[invoker_deafening_blast.radius_end]>1@0.9; > sprite flat

effect invoker_deafening_blast = sound_arc colour=#3F7CFF back=0.3 share=1
  + sound_arc colour=#FFC62E back=0.6 share=0.72
  + sound_arc colour=#B88AF8 back=0.85 share=0.45
  preview cp0=@(-450,0,0) cp1=(1050,0,0) release=0.9

effect invoker_deafening_blast_knockback_debuff
  dust: puff; rate 9; life 0.35; ground 8; radius 13..18; colour #C8B090; bright 1.2; size 0.5>1@0.2>0.1; > sprite
effect invoker_deafening_blast_disarm_debuff = disarm

in status_fx
effect status_effect_alacrity = status colour=#FFC62E amount=0.12
effect status_effect_iceblast = status colour=#7CA8F8 amount=0.15
