// Toadstool and bark: thorns and spores.
in units/heroes/hero_lion

effect lion_base_attack = missile colour=#E04AC0 shape=spike r=20 tail=#8A2A78 bright=1.35
effect lion_spell_impale_staff = flash colour=#E04AC0 size=22

recipe impale_edge side
  edge: band; burst 9; path cp0>cp1; aim cp0>cp1; offset (0,$side,0); local; life 0.9; ground 2; radius 2.2; colour #D84AB8; bright 1.3; fade in 0.08 out 0.3; settle 0.55; > rope flat
  teeth: tooth; for foe; burst 18; path cp0>cp1; aim cp0>cp1; offset (0,$side*0.95,0); local; life 0.9; ground 2; radius 9; settle 0.7; colour #FF4A2A; bright 1.3; face forward -90*$side/[lion_impale.width]; fade out 0.3; > sprite flat

// Two lines mark the true width from control point 0 to point 1.
effect lion_spell_impale_ground
  + impale_edge side=[lion_impale.width]
  + impale_edge side=-[lion_impale.width]
  preview cp0=@(-400,0,0) cp1=@(400,0,0)

// Thorns break out behind a front that moves at the velocity in control point 1.
effect lion_spell_impale
  root: none; life held; release 0; velocity cp1
  cracks: crack; at root; rate 22; offset (0,-40,0)..(0,40,0); local; ground 1; life 0.9; radius 52; rotation 0..360; colour #4A2C24; bright 1.2; size 0.3>1@0.08; fade out 0.3; detail medium; > sprite flat
  thorns: spike; at root; rate 24; ring 62 even 2.6; ground 42; life 0.42; radius 46..56; rotation -16..16; colour #B07A48; bright 1.3; size 0.05>1.15@0.08>1@0.16>1@0.72>0.05; > sprite upright
  tips: spike; at root; rate 24; ring 62 even 2.6; ground 63; life 0.42; radius 26..29; rotation -8..8; colour #E04AC0; bright 1.4; size 0.05>1.15@0.1>1@0.2>1@0.7>0.05; bias 12; > sprite upright
  soil: chip; at root; rate 12; life 0.4; radius 12..17; rotation 0..360; spin -500..500; colour #8A6242; velocity (-60,-70,160)..(60,70,260); gravity 800; size 1>1@0.5>0.3; detail medium; > sprite
  preview cp0=@(-400,0,0) cp1=(1500,0,0) release=0.54

effect lion_spell_impale_hit_spikes = body_hit colour=#E04AC0 size=30 chips=#B07A48

effect lion_spell_voodoo
  cap: puff; burst 7; ring 16 wide 8 even 7 speed 70..110; life 0.34..0.5; offset (0,0,44); radius 24..31; rotation -20..20; colour #D84AB8; bright 1.3; drag 0.1; size 0.5>1.1@0.15>0.05; bias 16; > sprite
  spores: disc; burst 5; sphere 4..14 speed 90..190 up; offset (0,0,40); life 0.7..1; radius 6..10; colour #FFF0E0..#F08AE0; gravity 120; drag 0.06; size 1>1@0.5>0.2; > sprite
  + vanish colour=#F08AE0; when released
  twirl: spiral; life held; offset (0,0,76); radius 18; spin 400; colour #F08AE0; bright 1.3; lock; size 0.3>1.8@0.12>1@0.4; bias 30; > sprite

effect lion_spell_voodoo_ambient = hoop r=48 life=held colour=#D84AB8; lock

// The mana runs from control point 0 to point 1.
effect lion_spell_mana_drain = cord colour=#5C9CFF width=5.5
  + stream colour=#BFE2FF shape=chevron time=0 rate=10 r=15 life=0.5 arc=0; face cp1; bright 1.1

effect lion_spell_finger_of_death_charge = charge colour=#F08AE0 r=40

effect lion_spell_finger_of_death
  stem: band; burst 9; span cp0>cp1 arc 90; life 0.5; radius 17; colour #8A2A78; bright 1.3; size 0.4>1@0.08>1@0.4>0.08; bias 8; > rope
  core: band; burst 9; span cp0>cp1 arc 90; life 0.36; radius 8; colour #FFC8F0; bright 1.2; size 1.2>1.2@0.2>0.1; bias 12; > rope
  thorns: tooth; burst 11; span cp0>cp1 arc 90 lift 22; life 0.46; radius 17; rotation -40..40; colour #D84AB8; bright 1.35; size 0.2>1@0.15>1@0.4>0.1; bias 6; > sprite
  + hit colour=#E84AC0 size=60 n=6 shape=shard/chip chips=#F0A0E0; at cp1; after 0.03
  + ripple colour=#F08AE0 r=125; at cp1; after 0.04
  + crack colour=#6A1A58 r=90; at cp1; after 0.03
  + light colour=#E84AC0 r=400; at cp1
  + quake; at cp1
  preview cp0=@(-250,0,60) cp1=@(250,0,55)

effect lion_spell_finger_of_death_overhead = cheer colour=#E04AC0 shape=soul
effect lion_spell_finger_of_death_overhead_counter = flash colour=#F08AE0 size=20
  preview cp0=@(0,0,115)
effect lion_fistofdeath_buff = orbit colour=#E04AC0 shape=tooth n=4 ring=14 height=0 r=9 turn=300
effect lion_hellandback_buff = rising colour=#E04AC0 shape=disc rate=2 r=6..9

// The hex's creature is a figure; its name must still be an effect.
effect world_creature_fx/frog = vanish colour=#F08AE0
