// Ice and snow: flakes and spikes.
in units/heroes/hero_crystalmaiden

effect maiden_base_attack = missile colour=#8CD4FA tail=#6FB4E4 hit=#7CC8FF chips=#C8ECFF bright=1.3
  + shedding colour=#E8F8FF shape=flake rate=12 bright=1.05

// Control point 1.x is the radius.
effect maiden_crystal_nova maiden_crystal_clone_end = rim r=cp1.x colour=#5FB8F0
  + emblem colour=#A4DCFA shape=flake r=cp1.x life=0.8 bright=1.25
  + fence colour=#8CD4FA r=cp1.x*0.88 n=12 size=30..38 life=0.5; after 0.05
  + light colour=#6CC0FF r=520
  + shake
  preview cp1=(375,2,1000)

effect maiden_frostbite
  flakes: flake; rate 30 for 0.12; life 0.2; radius 14..18; colour #C8ECFF; bright 1.1; fly cp0>cp1 lift 55; bias 18; > sprite
  preview cp0=@(-250,0,0) cp1=@(250,0,0)

effect maiden_frostbite_buff
  frost: flake; life held; ground 2; radius 82; rotation 12; colour #BFE6FA; bright 1.1; size 0.2>1@0.1; settle 0.7; lock; > sprite flat
  cage: spike; burst 7; ring 54 even 7 yaw 22; life held; offset (0,0,28); radius 32..40; rotation -12..12; colour #7CCAF8; bright 1.3; size 0.05>1.15@0.08>1@0.15; lock; > sprite upright
  + chips colour=#C8ECFF n=5; offset (0,0,30); bright 1.15; when released

effect maiden_freezing_field_snow maiden_freezing_field_snow_shard = hazard colour=#5FB8F0
  wind: streak; rate 8; ring cp1.x*0.3 wide cp1.x*0.6; life 0.7; offset (0,0,24); radius 8; colour #E8F6FF; bright 1; alpha 0.5; velocity (200,70,0)..(320,110,0); fade in 0.15 out 0.5; > trail 90..150
  preview cp1=(700,700,700)

effect maiden_freezing_field_explosion
  blast: flake; life 0.42; ground 3; radius [crystal_maiden_freezing_field.explosion_radius]/0.93; rotation 0..60; colour #9CD8F8; bright 1.2; alpha 0.75; size 0.2>1@0.15; fade out 0.7; > sprite flat
  ice: spike; burst 3; ring 30 wide 20 even 3; life 0.32; ground 28; radius 30..38; rotation -18..18; colour #8CD4FA; bright 1.35; size 0.05>1.1@0.12>1.1@0.3>0.05; > sprite upright

effect maiden_crystal_clone_movement = haste colour=#C8ECFF
