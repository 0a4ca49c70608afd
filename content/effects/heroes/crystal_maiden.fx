// Ice and snow: flakes and spikes.
in units/heroes/hero_crystalmaiden

effect maiden_base_attack = missile colour=#8CD4FA tail=#6FB4E4 hit=#7CC8FF chips=#C8ECFF bright=1.3
  + shedding colour=#E8F8FF shape=flake rate=12 bright=1.05

// Control point 1.x is the radius.
effect maiden_crystal_nova maiden_crystal_clone_end = rim r=cp1.x colour=#5FB8F0 n=30
  flake: flake; ground 2; life 1; radius cp1.x/0.94; rotation 0..60; colour #6FB4E4; bright 1.2; alpha 0.85; size 0.15>0.8@0.05>1@0.12; fade out 0.72; bias 24; > sprite flat
  + splat colour=#7CC8FF r=cp1.x*0.5
  ice: spike; burst 16; after 0.05; ring cp1.x*0.84 wide 20 even 16; life 0.75..0.95; ground 40; radius 42..56; rotation -14..14; colour #8CD4FA; bright 1.3; size 0.05>1.1@0.07>1@0.12>1@0.75>0.05; > sprite upright
  + chips colour=#C8ECFF n=12 r=15..21 speed=380..620; offset (0,0,20); bright 1.15
  + light colour=#6CC0FF r=520
  + shake
  preview cp1=(375,2,1000)

effect maiden_frostbite
  flakes: flake; rate 30 for 0.12; life 0.2; radius 14..18; colour #C8ECFF; bright 1.1; fly cp0>cp1 lift 55; bias 18; > sprite
  preview cp0=@(-250,0,0) cp1=@(250,0,0)

effect maiden_frostbite_buff
  frost: flake; life held; ground 2; radius 70; rotation 12; colour #BFE6FA; bright 1.1; size 0.2>1@0.1; lock; > sprite flat
  cage: spike; burst 8; ring 44 even 8 yaw 22; life held; offset (0,0,26); radius 27..36; rotation -12..12; colour #7CCAF8; bright 1.3; size 0.05>1.15@0.08>1@0.15; lock; bias 8; > sprite upright
  + rising colour=#E8F8FF shape=flake rate=6 from=115 speed=-100 r=9..12 bright=1.05
  + chips colour=#C8ECFF n=9; offset (0,0,30); bright 1.15; when released

effect maiden_freezing_field_snow maiden_freezing_field_snow_shard = rim r=cp1.x life=held colour=#5FB8F0 n=40 size=1.5; lock
  wind: streak; rate 16; ring cp1.x*0.3 wide cp1.x*0.6; life 0.7; offset (0,0,60); radius 11; colour #E8F6FF; bright 1; alpha 0.8; velocity (200,70,0)..(320,110,0); fade in 0.15 out 0.5; > trail 90..150
  preview cp1=(700,700,700)

effect maiden_freezing_field_explosion
  blast: flake; life 0.55; ground 3; radius [crystal_maiden_freezing_field.explosion_radius]*0.55; rotation 0..60; colour #9CD8F8; bright 1.2; alpha 0.85; size 0.2>1@0.15; fade out 0.55; > sprite flat
  ice: spike; burst 4; ring 40 wide 30 even 4; life 0.42; ground 40; radius 40..54; rotation -18..18; colour #8CD4FA; bright 1.35; size 0.05>1.1@0.12>1.1@0.3>0.05; > sprite upright
  pop: burst; life 0.12; offset (0,0,40); radius 56; colour #7CC8FF; bright 1.7; size 0.6>1.1; fade out 0.3; bias 20; > sprite

effect maiden_crystal_clone_movement = haste colour=#C8ECFF
