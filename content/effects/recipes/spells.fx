// Spells that cross the ground: projectiles, waves, beams and areas.

// The presenter's projectile: it starts at control point 0 and flies to point 1 at the speed in 2.x. Its end is the release.
recipe missile colour shape=shard r=19 tail=$colour width=8 spin=0 hit=$colour size=22 chips=$hit bits=shard bright=1.45
  root: none; life held; release 0; homing cp1 cp2.x
  tail: band; at root; rate 50; life 0.16; radius $width; colour $tail; bright 1.3; size 0.9>0.05; > rope
  head: $shape; at root; life held; release 0; radius $r; colour $colour; bright $bright; lock; face cp1 $spin; bias 12; > sprite
  + hit colour=$hit size=$size n=3 shape=$bits chips=$chips; at cp1; when released
  preview cp0=@(-300,0,60) cp1=@(300,0,55) cp2=(900,0,0) release=0.66

// What a projectile drops on its way.
recipe shedding colour shape rate=10 r=7..10 gravity=60 bright=1.3
  shed: $shape; at root; rate $rate; sphere 0..6 speed 20..50; life 0.32; radius $r; rotation 0..360; spin -300..300; colour $colour; bright $bright; gravity $gravity; size 1>0.3; detail medium; > sprite

recipe orb colour core=#D8F0FF r=14
  + missile colour=$colour shape=disc r=$r width=0.7*$r bits=star/shard size=1.6*$r bright=1.6
  halo: ring; at root; life held; release 0; radius 1.5*$r; spin 500; colour $colour; lock; bias 10; > sprite
  core: disc; at root; life held; release 0; radius 0.6*$r; colour $core; lock; bias 16; > sprite

recipe fireball colour=#FF7A22 r=16 flames=#FF6A1E
  + missile colour=$colour shape=chip r=$r width=0.55*$r tail=$flames size=1.4*$r chips=#7A4A40 bits=chip bright=1.7
  flames: flame; at root; rate 26; life 0.22; radius $r; face cp1 180; colour $flames; bright 1.6; size 1>0.25; bias 8; > sprite

// A wall that runs along the ground, as wide as the spell. Control point 1 is its velocity; the effect looks that way.
recipe wave colour front width shape=flame size=30..36 n=5 growth=1>1 core=#FFF2C0
  root: none; life held; release 0.1; velocity cp1
  echo: crescent; at root; rate 8; life 0.3; offset (-0.75*$width,0,0); local; ground 1; radius $width/0.92; face forward; colour $colour; alpha 0.4; bright 1.2; fade out 0.95; detail medium; > sprite flat
  body: crescent; life held; release 0.1; offset (-0.72*$width,0,0); local; ground 2; radius $width/0.92; velocity cp1; face forward; colour $front; bright 1.35; size $growth; > sprite flat
  crest: crescent; life held; release 0.1; offset (-0.5*$width,0,0); local; ground 3; radius $width/0.92; velocity cp1; face forward; colour $colour; bright 1.8; size $growth; > sprite flat
  core: crescent; life held; release 0.1; offset (-0.3*$width,0,0); local; ground 4; radius 0.7*$width; velocity cp1; face forward; colour $core; bright 1.3; size $growth; > sprite flat
  front: $shape; burst $n; row (0,-0.55*$width,0)>(0,0.55*$width,0); life held; release 0.1; ground 26; radius $size; rotation -14..14; velocity cp1; colour $front; bright 1.65; size 0.2>1@0.08; pulse 0.08 7; > sprite upright
  + chips colour=$colour n=5 r=10..14; at root; offset (0,0,20); when released
  preview cp0=@(-450,0,0) cp1=(1100,0,0) release=0.8

// From control point 0 to point 1, following both.
recipe beam colour core life=held width=12
  edge: band; burst 2; span cp0>cp1; life $life; radius $width; colour $colour; bright 1.15; fade in 0.05 out 0.3; settle 0.6; bias 8; > rope
  core: band; burst 2; span cp0>cp1; life $life; radius 0.45*$width; colour $core; bright 1.3; fade in 0.05 out 0.3; bias 12; > rope
  preview cp0=@(-250,0,60) cp1=@(250,0,55)

// A cord from control point 0 to point 1 that sags and swings as they move.
recipe cord colour width=5
  cord: none; burst 10; path cp0>cp1; life held; radius $width; colour $colour; gravity 260; drag 0.08; use operator PinParticleToCP; use operator PinParticleToCP m_nControlPointNumber=1 m_nParticleSelection=PARTICLE_SELECTION_LAST; use constraint RopeSpringConstraint m_flRestLength=0.3 m_flMinDistance=0 m_flAdjustmentScale=9; > cable twists 2
  preview cp0=@(-250,0,60) cp1=@(250,0,55)

recipe lightning colour=#3F7CFF width=52 life=0.25 size=22
  bolt: bolt; burst 5; span cp0>cp1 arc 20; life $life; radius $width; taper 0.5>1>1>0.6; colour $colour; bright 2; size 1.15>0.75; fade out 0.35; bias 14; > rope every 260
  + hit colour=$colour size=$size n=3; at cp1
  preview cp0=@(-250,0,60) cp1=@(250,0,55)

recipe explosion r colour=#FF6418 ring=#FFB04A
  + crack colour=#5A2A20 r=0.7*$r
  + rim r=$r life=0.5 colour=$ring
  + splat colour=#FFA030 r=0.8*$r
  fire: flame; burst 7; ring 0.25*$r wide 0.2*$r even 7 speed 0.6*$r..$r; life 0.26..0.34; offset (0,0,30); radius 36..46; rotation -14..14; colour $colour; bright 1.65; drag 0.12; size 0.5>1.1@0.2>0.15; > sprite upright
  + chips colour=#8A5A40 n=6 shape=chip r=10..15 speed=260..420; offset (0,0,20)
  + light colour=$colour r=2*$r
  + shake

recipe stomp r=cp1.x colour=#E8C890
  + crack colour=#5A4030 r=0.6*$r
  + rim r=$r life=0.6 colour=$colour
  + shock colour=$colour r=$r life=0.3
  + dust r=0.3*$r n=7 size=18..24
  + chips colour=#A07A50 n=6 shape=chip r=10..16 speed=240..420; offset (0,0,10)
  preview cp1=(250,250,250)

// An area that is touched once, without damage.
recipe pulse colour r=cp1.x
  + rim r=$r life=0.8 colour=$colour rest=0.4
  + shock colour=$colour r=$r
  preview cp1=(450,450,450)

recipe shout colour r
  + shock colour=$colour r=$r
  voice: crescent; rate 16 for 0.16; offset (0,0,90); life 0.28; radius 44; rotation -50..50; colour #FFE2B8; bright 1.1; size 0.4>1.4; fade out 0.6; bias 20; > sprite

// An area that lasts until it is released.
recipe zone colour r=cp1.x rest=0.6
  + rim r=$r life=held colour=$colour rest=$rest; lock
  preview cp1=(300,300,300)

// An area that hurts until it is released. The enemy's has a red floor and keeps its teeth.
recipe hazard colour r=cp1.x
  + rim r=$r life=held colour=$colour teeth=1; lock
  floor: disc; for foe; life held; ground 1; radius $r/0.93; colour #FF5A40; alpha 0.18; bright 1.45; fade in 0.15; lock; > sprite flat
  preview cp1=(300,300,300)

recipe whirl colour=#D8E8E0 foot=0
  + arc colour=$colour r=34 width=9 turn=-900 life=held height=$foot+20
  + arc colour=$colour r=48 width=10 turn=-800 life=held height=$foot+60 yaw=120
  + arc colour=$colour r=62 width=11 turn=-700 life=held height=$foot+100 yaw=240
  + arc colour=$colour r=76 width=12 turn=-600 life=held height=$foot+140
  leaves: leaf; rate 4; ring 50; life 0.8; offset (0,0,$foot+10); radius 9..12; spin 600; colour #7AB83A; velocity (0,0,170); lock; around -500; size 1>1@0.6>0.2; > sprite

// Falls from control point 0 to point 1 in the time in 2.x.
recipe meteor r
  rock: meteor; life cp2.x; radius 1; spin -300; fly cp0>cp1; > model tumbling
  + filling r=$r life=cp2.x colour=#FF7A1E; at cp1
  + explosion r=$r; at cp1; after cp2.x
  preview cp0=@(0,0,1100) cp1=@(0,0,0) cp2=(0.5,0,0)
