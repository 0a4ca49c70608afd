// Jade and straw: sword ribbons and leaves.
in units/heroes/hero_juggernaut

// Control point 5.x is the radius. The second effect is the rim, which needs no body to follow.
effect juggernaut_blade_fury
  + arc colour=#2FC886 r=cp5.x-22 width=17 turn=-900 life=held height=20; settle 0.7
  + arc colour=#2FC886 r=cp5.x-22 width=17 turn=-900 life=held height=20 yaw=180; settle 0.7
  + arc colour=#F0E8A8 r=cp5.x-17 width=5 turn=-900 life=held height=23; settle 0.8
  + arc colour=#F0E8A8 r=cp5.x-17 width=5 turn=-900 life=held height=23 yaw=180; settle 0.8
  straw: leaf; rate 6; ring cp5.x*0.88; life 0.5; offset (0,0,14); radius 10..13; rotation 0..360; spin -600; colour #F0C85A; velocity (0,0,30)..(0,0,60); lock; around -420; size 1>1@0.5>0.2; detail medium; > sprite
  preview cp5=(260,260,260)

effect juggernaut_blade_fury_null = hazard colour=#2FB87A r=cp5.x
  preview cp5=(260,260,260)
effect juggernaut_blade_fury_tgt = slash colour=#3FD08A size=44

effect juggernaut_crit_tgt = slash colour=#FFC25A size=60
  + slash colour=#3FD08A size=54; rotation 30..60
  + hit colour=#FFA42E size=34 n=5 shape=chip/shard chips=#F0B860

// Control point 1.x is the share of the stacks, from 0 to 1.
effect jugg_agility_boost
  leaves: leaf; rate cp1.x*3; ring 40; life 1; radius 9; spin 200; colour #2FC886; lock; around 180; size 0>1@0.2>1@0.8>0; > sprite
  preview cp0=@(0,0,55) cp1=(1,0,0)

effect juggernaut_healing_ward_eruption = rosette colour=#5FC850 r=36 size=30 life=0.7
  + chips colour=#7FE05E shape=leaf

effect juggernaut_healing_ward = zone colour=#4FC85A rest=0.4
  wave: ring; rate 1; life 0.8; ground 3; radius 80; colour #6FD860; alpha 0.6; bright 1.2; lock; size 0.2>1; fade out 0.6; > sprite flat
  crosses: plus; rate 2; sphere 0..cp1.x*0.9 flat; life 0.7; ground 14; radius 9..12; colour #6FE868; bright 1.3; size 0.3>1@0.2>1@0.7>0.2; > sprite
  preview cp1=(400,0,-400)

effect juggernaut_omni_slash_tgt juggernaut_omni_slash_tgt_scepter = slash colour=#2FC886 size=72; rotation 0..360; life 0.22
  + hit colour=#3FD08A size=26 n=3 shape=leaf/shard chips=#F0C85A
  preview cp0=@(0,0,55)

// From where he stood, at control point 0, to where he stands, at point 1.
effect juggernaut_omni_slash_trail juggernaut_omni_slash_trail_scepter juggernaut_omni_slash_trail_special juggernaut_omni_slash_trail_special_scepter
  edge: band; burst 7; path cp0>cp1; offset (0,0,50); life 0.28; radius 16; taper 0.1>1>0.1; colour #2FC886; bright 1.2; size 1>1@0.3>0.1; bias 20; > rope
  core: band; burst 7; path cp0>cp1; offset (0,0,50); life 0.2; radius 6; taper 0.1>1>0.1; colour #F4FFE8; bright 1.1; size 1>0.1; bias 24; > rope
  preview cp0=@(-200,-60,0) cp1=@(160,60,0)

effect juggernaut_omni_dash juggernaut_omni_dash_scepter = dust colour=#F0C85A n=5
effect juggernaut_omni_end juggernaut_omni_end_scepter = ripple colour=#2FC886 r=90
effect juggernaut_omnislash_light juggernaut_omnislash_light_scepter = light colour=#2FC886 r=260 life=0.25
effect juggernaut_omni_slash_tgt_overhead juggernaut_omni_slash_tgt_overhead_scepter
  mark: cross; life 0.3; radius 14; colour #2FC886; lock; size 1.6>1@0.3>0.4; bias 30; > sprite
  preview cp0=@(0,0,115)
