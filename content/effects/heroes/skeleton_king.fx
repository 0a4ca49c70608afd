// Crown gold, crimson and bone.
in units/heroes/hero_skeletonking

effect skeletonking_hellfireblast_warmup
  mane: flame; rate 20 for 0.5; sphere 0..8; life 0.25; radius 14..18; colour #D02A3A; bright 1.35; lock; size 1>0.25; over; > sprite
  preview cp0=@(0,0,70)

effect skeletonking_hellfireblast = missile colour=#D02A3A shape=burst r=42 width=18 hit=#E8305A size=42 chips=#F0DCB0 bits=shard/chip bright=1.3
  mane: flame; at root; rate 30; life 0.22; radius 22..28; face cp1 180; colour #D02A3A; bright 1.35; size 1>0.25; bias 8; > sprite
  skull: soul; at root; life held; release 0; radius 31; colour #F4E4C0; bright 1.05; lock; bias 26; > sprite
  crown: tongue; at root; life held; release 0; offset (0,24,26); radius 18; colour #FFB41E; bright 1.35; lock; bias 32; > sprite
  + shedding colour=#FFB82E shape=shard r=9..12 gravity=200
  + ripple colour=#FF8A9A r=110; at cp1; when released

effect skeletonking_hellfireblast_debuff = burning colour=#D02A3A; bright 1.4
effect wraith_king_vampiric_aura_lifesteal = rising colour=#F0505A shape=plus rate=8 time=0.2 from=50 speed=70 r=9..12
effect wraith_king_ghosts_ambient = orbit colour=#9CF0C8 shape=soul r=14
effect wraith_king_curse_overhead = badge colour=#FFB41E shape=tongue back=#A02030
effect wraith_king_curse_debuff wraith_king_curse_debuff_creeps = orbit colour=#D02A3A shape=tongue n=2 height=0 r=11
  preview cp0=@(0,0,55)

// A lying crown fills like a clock over the time in control point 1.x; then he stands up.
recipe crown r
  + filling r=$r life=cp1.x colour=#C8204A; alpha 0.55
  + hoop r=$r life=cp1.x colour=#FFC02E width=4.5; fade in 0.03 out 0.03
  points: tooth; burst 7; ring $r*1.18 even 7 yaw 90; life cp1.x; ground 3; radius $r/4; face outward; colour #FFC02E; bright 1.35; size 0.1>1@0.06; > sprite flat
  bones: shard; rate $r/9 for cp1.x; ring $r*1.3; life 0.5; offset (0,0,6); radius 11..15; rotation 0..360; spin -400..400; colour #F4E8CC; bright 1.1; attract cp0 500; around 200; size 0.4>1@0.2>1@0.6>0.3; bias 8; > sprite
  preview cp1=(1.5,0,0)

effect skeleton_king_reincarnate = crown r=36; release 0.1

effect wraith_king_reincarnate = crown r=72
  rise: tooth; burst 9; after cp1.x; ring 74 even 9 yaw 10; life 0.4; offset (0,0,22); radius 24; colour #FFB020; bright 1.4; size 0.2>1.2@0.2>1.2@0.3>0.05; > sprite outward
  + shock colour=#FFD870 r=300 life=0.4; after cp1.x
  + body_hit colour=#FFB020 size=44 n=6 chips=#F4E8CC; after cp1.x
  + quake; after cp1.x
