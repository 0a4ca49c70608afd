// Pale gold and sky: hoops, beads and a ribbon.
in units/heroes/hero_wisp

effect wisp_base_attack = orb colour=#FFD070 core=#FFFFFF r=12

// From her, at control point 0, to her partner.
effect wisp_tether
  ribbon: band; burst 6; span cp0>cp1 arc -10; life held; release 0.15; radius 7; colour #5FA8F8; bright 1.3; fade in 0.06; settle 0.8; > rope
  seam: stitches; for friend; burst 6; span cp0>cp1 arc -10; life held; release 0.15; radius 3; colour #FFF2CF; bright 1.1; bias 3; > rope every 30
  barbs: stitches; for foe; burst 6; span cp0>cp1 arc -10; life held; release 0.15; radius 3.5; colour #FF4A2A; bright 1.3; bias 3; > rope every 30
  beads: disc; rate 2.5; life 0.8; radius 9; colour #FFD870; bright 1.5; fly cp0>cp1 arc -10; release 0; bias 6; > sprite
  preview cp0=@(-250,0,60) cp1=@(250,0,55)

// Comes ten times a second while a hero stands on the ribbon.
effect wisp_tether_hit
  glint: star; life 0.12; radius 18; rotation 0..90; colour #FFE29A; bright 1.3; size 1>0.3; bias 14; > sprite
  preview cp0=@(0,0,55)
effect wisp_tether_slow = slow colour=#5FA8F8 arrows=#FFE29A

// The tail is cut where the spirit jumps with its hero, and would otherwise reach back across the map.
effect wisp_guardian
  tail: band; rate 30; life 0.3; radius 7; colour #FFD870; bright 1.3; size 1>0.05; use operator DistanceCull m_flDistance=800; > rope
  glow: burst; life held; release 0; radius 22; spin 200; colour #FFC040; bright 1.5; lock; size 0.2>1@0.15; > sprite
  preview cp0=@(0,0,92)

// Control point 1.x is the radius.
effect wisp_guardian_explosion = flash colour=#FFD870 size=40
  + rim r=cp1.x life=0.4 colour=#FFD870
  + shock colour=#FFE29A r=cp1.x life=0.25
  + chips colour=#7CC4FF shape=disc
  preview cp0=@(0,0,92) cp1=(300,0,0)
effect wisp_guardian_explosion_small = flash colour=#FFD870 size=15; offset (0,0,40)

// Control point 0 is on the body.
effect wisp_overcharge = emblem colour=#FFD060 shape=ring r=90 life=0.4
  + arc colour=#FFD060 r=70 width=6 turn=620 life=held height=-30; settle 0.6
  + arc colour=#7CC4FF r=70 width=6 turn=620 life=held height=-30 yaw=180; settle 0.6
  preview cp0=@(0,0,55)

// Hoops within hoops: a place that she is going to, or coming back to.
recipe dial colour
  + rim r=150 life=held colour=$colour rest=0.9
  + hoop r=90 life=held colour=$colour
  + orbit colour=#FFE29A shape=disc n=4 r=12 ring=90 height=10 turn=120
  sun: burst; life held; ground 3; radius 36; spin -60; colour $colour; bright 1.3; size 0.2>1@0.2; settle 0.7; > sprite flat

effect wisp_relocate_marker_endpoint = dial colour=#FFD060
effect wisp_relocate_marker = dial colour=#7CC4FF

// Control point 1 is at her feet.
effect wisp_relocate_channel
  hoops: ring; at cp1; rate 2.5; life 0.7; ground 3; radius 150; colour #FFD060; bright 1.3; lock; size 1>0.25; fade in 0.3 out 0.2; > sprite flat
  preview cp0=@(0,0,55) cp1=@(0,0,0)

effect wisp_relocate_teleport = fold colour=#FFE29A..#7CC4FF star=#FFE29A
effect wisp_relocate_teleport_out = unfold colour=#FFE29A..#7CC4FF ring=#FFD060 shape=disc
  + shock colour=#FFD060 r=220 life=0.35

// As many beads circle over her head as seconds are left: control point 1 holds the tens and the ones.
recipe second_beads rate ring
  beads: disc; rate $rate; ring $ring even 1; life 1; at root; radius 5; colour #FFE29A; bright 1.4; lock; around 360; > sprite

effect wisp_relocate_timer
  root: none; life held; release 0; offset (75,0,20); local; lock
  + second_beads rate=cp1.y ring=22
  + second_beads rate=cp1.x*10 ring=34
  preview cp0=@(0,0,115) cp1=(0,7,0)

// A bead hops to whoever is at control point 1, while 10.x is 1.
effect wisp_ambient_entity_tentacles
  bead: disc; rate cp10.x*0.8; life 0.7; radius 5; colour #FFE29A; bright 1.3; fly cp0>cp1 arc 30 lift 50; size 0.3>1@0.2>1@0.8>0.2; > sprite
  preview cp1=@(200,0,0) cp10=(1,1,1)
