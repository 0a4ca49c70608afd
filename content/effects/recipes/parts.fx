// The pieces that most effects are made of.

// The edge of an area at its true radius. The rim's shape tells the side: a running stitch for mine, teeth for the enemy's.
// It is as fine at every radius, and after a moment only the share `rest` of it stays: 0.4 suits an area that does no harm.
recipe rim r life=1 colour=#35D8C8 rest=0.62 teeth=$rest*1.25
  shade: band; burst 28; ring $r even 28; life $life; ground 2; radius 4.2; colour #24182E; alpha 0.3; bright 1; fade in 0.05 out 0.2; settle $rest; detail medium; > rope closed flat
  line: band; burst 28; ring $r even 28; life $life; ground 2; radius 2; colour $colour; bright 1.3; fade in 0.05 out 0.2; settle $rest; > rope closed flat
  stitches: stitches; for friend; burst 28; ring $r even 28; life $life; ground 2; radius 2.8; colour #FFF2CF; bright 1; fade in 0.05 out 0.2; settle $rest; > rope closed flat every 34
  teeth: teeth; for foe; burst 28; ring $r-7 even 28; life $life; ground 2; radius 7; colour #FF4A2A; bright 1.3; fade in 0.05 out 0.2; settle $teeth; > rope closed flat every 42

// A disc that fills an area while its delay runs.
recipe filling r life colour size=0.05>1
  fill: disc; life $life; ground 1; radius $r/0.93; colour $colour; alpha 0.26; size $size; > sprite flat

recipe hoop r life colour width=2.6
  hoop: band; burst 12; ring $r even 12; life $life; ground 2; radius $width; colour $colour; bright 1.2; fade in 0.08 out 0.2; settle 0.65; > rope closed flat

recipe chips colour n=4 shape=shard r=8..13 speed=150..300
  chips: $shape; burst $n; sphere 3..10 speed $speed up; life 0.28..0.42; radius $r; rotation 0..360; spin -700..700; colour $colour; gravity 720; drag 0.04; bounce; size 1>1@0.55>0.35; detail medium; > sprite

// Chips all along the line from control point 0 to point 1.
recipe debris colour n=10 shape=chip
  debris: $shape; burst $n; path cp0>cp1; offset (0,0,24); life 0.35..0.5; radius 11..16; rotation 0..360; spin -600..600; colour $colour; velocity (-90,-90,160)..(90,90,300); gravity 720; size 1>1@0.55>0.3; detail medium; > sprite

recipe light colour r life=0.4
  light: none; offset (0,0,50); life $life; radius $r; colour $colour; fade out 0.8; detail medium; > light

recipe shake units=2 life=0.15
  shake: none; life $life; alpha $units; > shake

// An ultimate lands.
recipe quake
  + shake units=8 life=0.25

// The moment of a blow: a white-hot star on a burst, the brightest thing on the screen for a tenth of a second.
recipe flash colour size=24
  star: burst; life 0.15; radius 1.35*{$size}; rotation 0..360; colour $colour; bright 1.9; size 0.85>1.1@0.3>1.15; fade out 0.3; over; bias 16; > sprite
  core: burst; life 0.12; radius 0.85*{$size}; rotation 0..360; colour #FFFFFF; bright 1.8; size 1.1>1@0.4>0.2; over; bias 18; > sprite

recipe hit colour size=24 n=4 shape=shard chips=$colour
  + flash colour=$colour size=$size
  + chips colour=$chips n=$n shape=$shape

// A ring that runs outward: torn paper up to radius 200, a ribbon beyond.
recipe ripple colour r life=0.3
  ripple: ring; life $life; ground 4; radius $r/0.93; rotation 0..360; colour $colour; bright 1.35; size 0.25>0.8@0.25>1@0.75; fade out 0.5; > sprite flat

recipe shock colour r life=0.45
  shock: band; burst 20; ring 0.15*$r even 20 speed 0.85*$r/$life; life $life; ground 4; radius 9; colour $colour; bright 1.35; size 0.6>1.2@0.2>0.1; fade out 0.55; > rope closed flat

recipe crack colour r life=1.1
  crack: crack; life $life; ground 1; radius $r; rotation 0..360; colour $colour; alpha 0.7; bright 1.2; size 0.5>1@0.05; fade out 0.45; settle 0.6; detail medium; > sprite flat

// A flat star over the whole area: the moment of the hit.
recipe splat colour r
  splat: burst; life 0.16; ground 5; radius $r; rotation 0..360; colour $colour; bright 1.7; size 0.5>0.95@0.3>1.05; fade out 0.4; > sprite flat

recipe dust colour=#CDB89C r=24 n=6 size=16..22
  dust: puff; burst $n; ring $r wide 10 even $n speed 90..130; life 0.5; offset (0,0,12); radius $size; rotation -20..20; colour $colour; bright 1.15; drag 0.1; size 0.4>1@0.2>1@0.4>0.1; > sprite

// A tapering ribbon that sweeps around: a blade's path.
recipe arc colour r width turn life yaw=0 height=46
  arc: band; burst 10; ring $r even 26 yaw $yaw; life $life; offset (0,0,$height); radius $width; taper 0.2>1>0.85>0.7>0.55>0.4>0.3>0.2>0.1>0.02; colour $colour; bright 1.3; around $turn; fade in 0.05 out 0.15; lock; > rope flat

recipe rosette colour r=52 shape=leaf size=18 life=0.7
  rosette: $shape; burst 10; ring $r even 10; life $life; ground 2; radius $size; face outward; colour $colour; bright 1.25; size 0.15>1.05@0.16>1@0.25; fade out 0.3; settle 0.6; lock; > sprite flat

// Shapes that keep rising, or with a negative speed sinking, around a unit. Without a time they go on until released.
recipe rising colour shape rate=2.5 time=0 from=12 speed=105 rotation=0 r=9..12 bright=1.3
  rising: $shape; rate $rate for $time; ring 49 even 2.5 yaw 18; life 0.6; offset (0,0,$from); radius $r; rotation $rotation; colour $colour; bright $bright; velocity (0,0,$speed); lock; size 0.4>1@0.15>1@0.75>0.2; > sprite

recipe orbit colour shape n=3 r=10 height=38 ring=57 turn=160 places=$n life=held
  orbit: $shape; burst $n; ring $ring even $places; life $life; offset (0,0,$height); radius $r; colour $colour; bright 1.35; lock; around $turn; size 0.2>1.15@0.08>1@0.15; > sprite

// Shapes that fly from one control point to another.
recipe stream colour shape way=cp0>cp1 rate=14 time=0.25 r=11..14 life=0.35 arc=30
  stream: $shape; rate $rate for $time; life $life; radius $r; colour $colour; bright 1.3; fly $way arc $arc; size 0.5>1@0.2>1@0.8>0.6; > sprite
  preview cp0=@(-200,0,55) cp1=@(200,0,55)

recipe panes colour life=held r=68 n=7 size=27 height=36
  panes: panel; burst $n; ring $r even $n yaw 10; life $life; offset (0,0,$height); radius $size; colour $colour; alpha 0.9; bright 1.3; size 0.1>1@0.1; fade out 0.12; settle 0.75; lock; around 25; > sprite outward

// Spikes, flames or thorns that stand up around an area for a moment. They reach a hero's waist.
recipe fence colour r shape=spike n=10 size=26..32 life=0.4 bright=1.3
  fence: $shape; burst $n; ring $r even $n; life $life; ground 24; radius $size; rotation -9..9; colour $colour; bright $bright; size 0.05>1.12@0.12>1@0.22>1@0.6>0.05; > sprite upright

// The one big shape of a spell, flat under the figures and as wide as its area: bright as it lands, then a stain.
recipe emblem colour shape r life=0.7 spin=0 bright=1.4
  emblem: $shape; life $life; ground 3; radius $r/0.93; rotation 0..360; spin $spin; colour $colour; bright $bright; size 0.3>1.04@0.12>1@0.2; fade out 0.5; settle 0.4; > sprite flat
