// Stone, moss and blossom: chips and cracks.
in units/heroes/hero_earthshaker

// The ridge stands from control point 0 to point 1 until it is released. It bars the way, so it alone of the areas stays solid.
effect earthshaker_fissure
  rift: band; burst 14; path cp0>cp1; life held; release 0.4; ground 1; radius 40; colour #4A3428; alpha 0.8; bright 1.1; > rope flat
  cracks: crack; burst 7; path cp0>cp1; life 0.9; ground 2; radius [earthshaker_fissure.fissure_radius]; rotation 0..360; colour #5A4030; alpha 0.8; bright 1.2; size 0.4>1@0.06; fade out 0.5; > sprite flat
  ridge: upheaval; burst 20; path cp0>cp1; offset (-6,-8,0)..(6,8,0); life held; release 0; ground 0; radius 0.85..1.2; rotation 0..360; size 0.05>1.25@0.08>1@0.18; > model
  + debris colour=#A07A50
  + debris colour=#A07A50; when released
  + shake units=3
  preview cp0=@(-500,0,0) cp1=@(550,0,0) cp2=(6,0,0) release=2

// Control point 1.x is the radius. 2.x is 1 for the many shocks along a ridge, which are drawn fainter.
effect earthshaker_aftershock
  crack: crack; life 0.7; ground 1; radius cp1.x*0.7; rotation 0..360; colour #5A4030; alpha 0.75-0.5*cp2.x; bright 1.2; size 0.5>1@0.08; fade out 0.5; > sprite flat
  + shock colour=#C8904A r=cp1.x life=0.34; alpha 1-0.7*cp2.x
  preview cp1=(325,325,325) cp2=(0,0,0)

effect earthshaker_totem_cast = rosette colour=#F08AB8 r=50 size=20
  + chips colour=#A07A50 shape=chip; offset (0,0,10)
effect earthshaker_totem_hero_effect = orbit colour=#B08A5A shape=chip n=3 r=12 ring=71 turn=120
  + orbit colour=#F08AB8 shape=burst n=3 r=9 ring=71 height=56 turn=120

effect earthshaker_totem_blur_impact = hit colour=#F08AB8 size=42 n=6 shape=chip chips=#B08A5A
  + crack colour=#5A4030 r=80 life=0.8
  + shake
  preview cp0=@(0,0,55)

effect earthshaker_totem_leap_blur
  trail: band; rate 40; life 0.25; radius 20; colour #E8C890; alpha 0.7; bright 1.2; size 1>0.05; > rope
  + dust n=6 r=40; when released
  preview cp0=@(0,0,55) release=0.5

// Control point 1 is the velocity of the body.
effect earthshaker_slugger
  root: none; life held; release 0; velocity cp1
  dust: puff; at root; rate 18; life 0.35; ground 10; radius 18..24; colour #CDB89C; bright 1.15; size 0.5>1@0.2>0.1; > sprite
  bow: crescent; life held; release 0.1; offset (-30,0,0); local; ground 3; radius [earthshaker_slugger.projectile_body_width_creep]; velocity cp1; face forward; colour #E8C890; alpha 0.8; bright 1.3; > sprite flat
  preview cp0=@(-300,0,0) cp1=(1100,0,0) release=0.55

// Control point 2.x is the radius.
effect earthshaker_echoslam_start = emblem colour=#E8A040 shape=crack r=cp2.x*0.85 life=0.9 bright=1.5
  + rim r=cp2.x life=0.8 colour=#E8C890
  + shock colour=#F8E0B0 r=cp2.x life=0.3
  + shock colour=#E8A040 r=cp2.x life=0.3; after 0.14
  + fence colour=#B08A5A shape=tooth r=130 n=9 life=0.45
  + light colour=#FFC070 r=600
  + quake
  preview cp2=(575,0,0)

effect earthshaker_echoslam_tgt = crack colour=#5A4030 r=70 life=0.7; detail low
  + chips colour=#A07A50 shape=chip n=3

// A crowd sends dozens of echoes at once, so each is one small arc.
effect earthshaker_echoslam
  root: crescent; life held; release 0; homing cp1 cp2.x; radius 17; face cp1; colour #F8D8A0; bright 1.3; > sprite
  preview cp0=@(-300,0,60) cp1=@(300,0,55) cp2=(650,0,0) release=0.9

effect earthshaker_echoslam_bounce_tgt = ripple colour=#E8C890 r=52 life=0.22
