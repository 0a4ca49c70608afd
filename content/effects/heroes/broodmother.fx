// Purple and yellow: lace, and stitches for its threads.
in units/heroes/hero_broodmother

// One thread through the middle of a web, to the point that lies at these shares of the radius east and north.
recipe spoke x y
  spoke: band; burst 21; row (-$x*cp1.x,-$y*cp1.x,0)>($x*cp1.x,$y*cp1.x,0); life held; release 0.5; ground 2; radius 2.2; colour #9A4CD0; bright 1.3; fade in 0.2; settle 0.55; > rope flat

recipe lace share
  lace: stitches; burst 24; ring $share*cp1.x even 24; life held; release 0.5; ground 2; radius 3; colour #9A4CD0; bright 1.3; fade in 0.3; settle 0.6; > rope closed flat every 26

// Control point 1.x is the radius.
effect broodmother_web = rim r=cp1.x life=held colour=#B060E8 rest=0.7
  + spoke x=0.98 y=0.2
  + spoke x=0.55 y=0.83
  + spoke x=-0.2 y=0.98
  + spoke x=-0.83 y=0.55
  + lace share=0.25
  + lace share=0.5
  + lace share=0.75
  doily: flake; life held; release 0.5; ground 2; radius 70; rotation 11; colour #B060E8; alpha 0.8; bright 1.2; size 0.1>1@0.25; settle 0.6; > sprite flat
  preview cp1=(700,0,0)

// From her hand to the middle of the new web at control point 1.
effect broodmother_spin_web_cast
  thread: stitches; burst 8; span cp0>cp1 arc 60; life 0.35; radius 3.5; colour #F0E0FF; bright 1.2; fade out 0.5; > rope every 26
  + shock colour=#B060E8 r=cp2.x life=0.4; at cp1
  preview cp0=@(-400,0,50) cp1=@(0,0,0) cp2=(700,0,0)

effect broodmother_scepter_sticky_snare_telegraph
  thread: stitches; burst 12; path cp0>cp1; life held; ground 2; radius 3; colour #FFD23A; bright 1.1; fade in 0.1; > rope flat every 40
  preview cp0=@(-450,0,0) cp1=@(450,0,0) release=0.8

effect broodmother_scepter_sticky_snare
  glue: band; burst 12; path cp0>cp1; life held; ground 2; radius 28; colour #8A3AB8; alpha 0.5; bright 1.2; fade in 0.1; settle 0.6; > rope flat
  thread: band; burst 12; path cp0>cp1; life held; ground 18; radius 2.6; colour #FFD23A; bright 1.3; > rope
  knots: cross; for friend; burst 9; path cp0>cp1; life held; ground 18; radius 10; colour #FFF2CF; bright 1.1; size 0.1>1.2@0.1>1@0.2; bias 4; > sprite
  barbs: cross; for foe; burst 9; path cp0>cp1; life held; ground 18; radius 12; colour #FF4A2A; bright 1.3; size 0.1>1.2@0.1>1@0.2; bias 4; > sprite
  pins: spike; burst 2; path cp0>cp1; life held; ground 24; radius 28; rotation 180; colour #FFD23A; bright 1.3; size 0.1>1.2@0.1>1@0.2; > sprite upright
  preview cp0=@(-450,0,0) cp1=@(450,0,0)

effect broodmother_scepter_sticky_snare_root
  net: flake; life held; ground 2; radius 66; colour #B060E8; bright 1.3; size 0.3>1@0.1; settle 0.6; lock; > sprite flat
  knots: cross; burst 5; ring 36 even 5; life held; offset (0,0,14); radius 13; colour #FFD23A; bright 1.3; size 0.1>1.15@0.1>1@0.2; lock; > sprite upright

effect broodmother_web_cast = missile colour=#FFE9A0 shape=disc r=22 tail=#8A3AB8 width=5 hit=#B060E8 size=28 chips=#FFE9A0 bits=disc
  + shedding colour=#F0E0FF shape=stitch

effect broodmother_spiderlings_debuff = orbit colour=#FFE9A0 shape=disc n=3 r=13 ring=59 height=16 turn=70; pulse 0.15 3
  + emblem colour=#B060E8 shape=flake r=90 life=0.5

effect broodmother_spiderlings_spawn = emblem colour=#B060E8 shape=flake r=80
  + chips colour=#FFE9A0 shape=crescent n=5; offset (0,0,20)

// Control point 0 is on the body.
effect broodmother_hunger_buff
  + emblem colour=#C83A8E shape=burst r=110 life=0.45
  fangs: tooth; burst 8; ring 84 even 8; life held; ground 3; radius 15; colour #FFD23A; bright 1.35; lock; around 70; face outward; pulse 0.15 3; size 0.2>1@0.1; settle 0.8; > sprite flat
  + hoop r=72 life=held colour=#C83A8E width=4; lock
  preview cp0=@(0,0,40)
effect broodmother_hunger_spiderlings_buff = hoop r=26 life=held colour=#FFD23A; lock
  preview cp0=@(0,0,20)

effect broodmother_incapacitatingbite_debuff = rising colour=#B060E8 shape=drop rate=2.5 from=56 speed=-90

// From the fallen at control point 1 to the fed at point 0.
effect mothers_love_heal = stream colour=#FFF2CF shape=drop way=cp1>cp0 rate=10 time=0.2 r=8..10
