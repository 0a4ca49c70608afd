// Buildings and the air over the map.
in world

effect radiant_fx2/radiant_building_damage_minor = chips colour=#D8C49C n=3 shape=chip r=9..14; bias 90; bright 1.15; detail low
effect radiant_fx2/radiant_building_damage_major = chips colour=#D8C49C n=6 shape=chip r=11..18; bias 90; bright 1.15; detail low
effect dire_fx/dire_building_damage_minor = chips colour=#6E6068 n=3 shape=chip r=9..14; bias 90; bright 1.15; detail low
effect dire_fx/dire_building_damage_major = chips colour=#6E6068 n=6 shape=chip r=11..18; bias 90; bright 1.15; detail low

// A damaged building smokes, and a badly damaged one burns until it falls.
recipe smoking rate
  smoke: puff; rate $rate; life 1.3..1.6; offset (-40,-20,150)..(40,20,190); radius 28..40; rotation -20..20; colour #5E5060; bright 1.2; velocity (50,20,90)..(80,30,120); size 0.3>1@0.3>1@0.6>0.2; bias 40; > sprite
  window: tongue; rate $rate; ring 74 even 3 yaw -150; life 0.6..0.8; offset (0,0,70); radius 26..34; rotation -6..6; colour #FF5E14; bright 1.6; size 0.3>1@0.2>1@0.6>0.2; bias 60; > sprite upright

effect building_smoke_living building_smoke_burnt = smoking rate=3

effect building_fire_living building_fire_burnt = smoking rate=5
  fire: flame; rate 12; ring 56 even 5 yaw -126; life 0.5..0.7; offset (0,-4,120)..(0,0,170); radius 28..38; rotation -10..10; colour #FF5E14; bright 1.65; velocity (0,0,44); size 0.3>1@0.2>1@0.4>0.1; bias 60; > sprite upright
  embers: chip; rate 6; life 0.9; offset (-70,-40,60)..(70,20,200); radius 7..10; spin -300..300; colour #FF8A30; bright 1.7; velocity (10,0,60)..(50,10,120); size 1>0.2; bias 60; detail medium; > sprite
  + light colour=#FF7A20 r=260 life=held; release 0.3

recipe collapse glow blocks dust
  + crack colour=#4A3430 r=230 life=2.4
  star: burst; offset (0,0,150); life 0.16; radius 190; colour $glow; bright 1.5; size 0.5>1.1; fade out 0.3; bias 120; > sprite
  + shock colour=$glow r=300
  blocks: $blocks; burst 18; sphere 10..40 speed 160..380 up; offset (-50,-50,60)..(50,50,260); life 1.3..1.9; radius 0.5..1; rotation 0..360; spin -360..360; gravity 760; drag 0.01; bounce; size 1>1@0.85>0.2; > model tumbling
  crystal: shard; burst 10; sphere 5..20 speed 200..380 up; offset (0,0,280); life 1..1.4; radius 18..28; rotation 0..360; spin -500..500; colour $glow; gravity 700; bounce; size 1>1@0.8>0.2; bias 30; > sprite
  dust: puff; burst 14; after 0.08; ring 80 wide 30 even 14 speed 150..210; life 1..1.4; offset (0,0,26); radius 44..62; rotation -20..20; colour $dust; bright 1.15; drag 0.07; size 0.3>1@0.2>1@0.4>0.1; bias 20; > sprite
  + light colour=$glow r=420 life=0.6
  + shake units=5.5 life=0.5

effect building_collapse_living = collapse glow=#4FDCE0 blocks=living_block dust=#B8A484
effect building_collapse_burnt = collapse glow=#FF7A22 blocks=burnt_block dust=#6E6068
// As long as the shell takes to sink: bursts run over it, the heart breaks after a second, and the ruin smoulders on.
recipe downfall glow blocks dust
  bursts: burst; rate 11 for 1.1; sphere 110..170; offset (0,0,170); life 0.2; radius 60..90; rotation 0..360; colour $glow; bright 1.6; size 0.4>1@0.3>1.1; fade out 0.3; bias 200; > sprite
  rays: streak; rate 16 for 1; sphere 30..40 speed 500..700 up; offset (0,0,210); life 0.4; radius 16..24; colour $glow; bright 1.6; size 1>0.3; bias 60; > trail 160..260
  spall: chip; rate 26 for 2.2; sphere 90..150 speed 120..260 up; offset (0,0,120); life 1..1.3; radius 14..26; rotation 0..360; spin -360..360; colour $blocks; bright 1.15; gravity 760; bounce; size 1>1@0.85>0.2; > sprite
  star: burst; after 1.05; offset (0,0,190); life 0.26; radius 300; colour $glow; bright 1.7; size 0.3>1@0.3>1.1; fade out 0.5; bias 260; > sprite
  + emblem colour=$glow shape=burst r=560 life=0.9; after 1.05
  + shock colour=$glow r=900 life=0.8; after 1.05
  + shock colour=#FFF2CF r=700 life=0.9; after 1.25
  heart: shard; burst 30; after 1.05; sphere 20..60 speed 320..640 up; offset (0,0,220); life 1.3..1.9; radius 24..46; rotation 0..360; spin -500..500; colour $glow; gravity 700; bounce; size 1>1@0.8>0.2; > sprite
  blocks: chip; burst 28; after 1.1; sphere 60..120 speed 260..520 up; offset (0,0,90); life 1.5..2; radius 26..46; rotation 0..360; spin -300..300; colour $blocks; bright 1.15; gravity 760; bounce; size 1>1@0.85>0.2; > sprite
  dust: puff; rate 24 for 1.5; after 0.9; ring 170 wide 30 even 7.3 speed 150..240; life 1.1..1.4; offset (0,0,34); radius 54..80; rotation -20..20; colour $dust; bright 1.15; drag 0.05; size 0.3>1@0.2>1@0.4>0.1; > sprite
  smoke: puff; rate 3 for 40; after 2; sphere 30..110 flat; offset (0,0,60); life 2.4..3; radius 34..52; rotation -20..20; colour #5E5560; alpha 0.85; bright 1.2; velocity (30,10,70)..(60,24,100); size 0.3>1@0.3>1@0.6>0.1; > sprite
  flames: flame; rate 7 for 40; after 2; ring 90 wide 50; offset (0,0,50); life 0.6..0.9; radius 22..34; rotation -8..8; colour #FF5E14; bright 1.6; size 0.3>1@0.2>1@0.5>0.1; bias 30; > sprite upright
  + light colour=$glow r=900 life=1.2; after 0.9
  + shake units=3 life=1
  + shake units=9 life=1.2; after 1.05

effect main_collapse_living = downfall glow=#4FDCE0 blocks=#D8C49C..#B49C78 dust=#C8B494
effect main_collapse_burnt = downfall glow=#FF7A22 blocks=#7E7380..#4A424F dust=#8A7E7A
effect siege_fx/siege_good_death_01 = shatter colour=#B08A5A n=12
effect siege_fx/siege_bad_death_01 = shatter colour=#5E5563 n=12
effect world_environmental_fx/radiant_creep_spawn = dust colour=#B8D890 r=70
effect world_environmental_fx/dire_creep_spawn = dust colour=#8A7A88 r=70
effect world_destruction_fx/tree_living = shatter colour=#5FA83A..#A07A50 shape=leaf/leaf/chip n=10
effect world_destruction_fx/tree_burnt = shatter colour=#5A4650..#8A5A4A shape=shard/chip n=10

// A few small things adrift. They stay quiet: nothing here may be taken for a spell.
recipe drift colour shape rate r velocity area=300 height=40 life=3..4 spin=-90..90 bright=1.15 alpha=1
  drift: $shape; rate $rate; sphere 0..$area flat; offset (0,0,$height*0.6)..(0,0,$height*1.4); life $life; radius $r; rotation 0..360; spin $spin; colour $colour; alpha $alpha; bright $bright; velocity $velocity; size 0>1@0.15>1@0.75>0; > sprite

effect pollen_drift = drift colour=#FFF0B8 shape=star rate=1.2 r=5..7 velocity=(10,-8,-4)..(30,12,8)
effect ash_drift = drift colour=#9A8E98 shape=chip rate=1.2 r=4..6 velocity=(10,-8,-26)..(30,12,-14) height=110
effect leaf_fall = drift colour=#8CB83A..#D8B040 shape=leaf rate=0.6 r=8..10 velocity=(14,-10,-44)..(36,10,-30) height=150 spin=-200..200
effect fireflies = drift colour=#D8F860 shape=star rate=1.2 r=7..9 velocity=(-18,-18,-4)..(18,18,10) height=70 bright=1.5; pulse 0.4 1.5
effect ember_sparks = drift colour=#FF8A30 shape=chip rate=1.2 r=4..6 velocity=(-6,-8,20)..(20,12,40) height=50 bright=1.7
effect smoke_wisp = drift colour=#6E6068 shape=puff rate=0.7 r=20..28 velocity=(14,4,30)..(24,10,40) area=30 spin=-20..20 alpha=0.5
effect low_mist = drift colour=#8CA4C8 shape=puff rate=0.35 r=60..90 velocity=(6,-4,0)..(14,4,0) height=30 life=6..8 spin=-4..4 alpha=0.1; bias 90
effect water_glint = drift colour=#FFFFFF shape=star rate=2 r=7..11 velocity=(0,0,0) height=24 life=0.5..0.8 spin=0
effect deep_bubbles = drift colour=#BFE8F0 shape=ring rate=1.5 r=6..11 velocity=(0,0,6) height=24 life=1..1.6 area=220 alpha=0.7
effect butterflies = drift colour=#FFD24A..#F08AB8 shape=wing rate=0.5 r=8..10 velocity=(-34,-34,-4)..(34,34,8) height=60 area=200 spin=-30..30; pulse 0.25 6
effect ash_moths = drift colour=#C8B8B0 shape=wing rate=0.5 r=7..9 velocity=(-34,-34,-4)..(34,34,8) height=60 area=200 spin=-30..30; pulse 0.25 8

effect tower_crystal_glow = drift colour=#9CF4EC shape=star rate=1.5 r=8..11 velocity=(0,0,14)..(0,0,30) area=50 height=230 life=1..1.4
effect tower_ember_glow = drift colour=#FF8A30 shape=chip rate=2.5 r=5..7 velocity=(0,0,40)..(16,8,70) area=40 height=230 life=1..1.4 bright=1.7
effect main_crystal_petals = drift colour=#F4B83A shape=leaf rate=2 r=9..12 velocity=(-24,-24,-30)..(24,24,-10) area=220 height=300
effect main_ember_sparks = drift colour=#FF8A30 shape=chip rate=4 r=6..9 velocity=(-10,-10,40)..(20,10,80) area=160 height=240 life=1.5..2 bright=1.7
// What the bowl spills, and the rings that it makes in the basin.
recipe spilling colour shape
  spray: $shape; rate 16; ring 26 speed 38..46; offset (0,0,92); life 0.85; radius 5..7; colour $colour; bright 1.5; velocity (0,0,30); gravity 380; > sprite
  rings: ring; rate 0.9; life 2.4; offset (0,0,-22); radius 160; rotation 0..360; colour $colour; alpha 0.45; bright 1.3; size 0.42>1; fade in 0.15 out 0.7; > sprite flat

effect fountain_water = spilling colour=#B8FFF4 shape=drop
effect fountain_lava = spilling colour=#FF8A2A shape=chip

in base_static
effect base_gate_ambient_radiant = drift colour=#9CF4EC shape=star rate=2 r=7..10 velocity=(0,0,14)..(0,0,30) area=160 life=1..1.4
effect base_gate_ambient_dire = drift colour=#FF8A30 shape=chip rate=2 r=5..7 velocity=(0,0,20)..(0,0,40) area=160 life=1..1.4 bright=1.7
effect experience_shrine_active_rune_twinkle = drift colour=#B8A4FF shape=star rate=3 r=8..12 velocity=(0,0,14)..(0,0,30) area=60 height=60 life=1..1.4
effect lantern_smoke = drift colour=#4A4450 shape=puff rate=2.5 r=16..24 velocity=(10,4,44)..(22,10,60) area=8 height=150 life=1.6..2 spin=-30..30 alpha=0.8
effect team_portal_ambient = drift colour=#7CE8FF shape=star rate=3 r=8..12 velocity=(0,0,20)..(0,0,40) area=90 height=90 life=1..1.4

// The twin gates: one gathers itself while somebody channels, the other lets them out.
effect base_static/team_portal_chanelling
  swirl: spiral; life held; release 0.2; ground 4; radius 150; spin -200; colour #A86CF8; bright 1.4; size 0.1>1@0.6; settle 0.6; > sprite flat
  motes: shard; rate 10; ring 170 wide 20; life 0.6; offset (0,0,10)..(0,0,60); radius 10..14; colour #E0C8FF; bright 1.4; attract cp0 700; around 200; size 0.3>1@0.25>1@0.6>0.2; > sprite
  + light colour=#A86CF8 r=320 life=held
  preview release=3

effect base_static/team_portal_active = emblem colour=#A86CF8 shape=spiral r=170 spin=260
  + shock colour=#E0C8FF r=300
  + light colour=#A86CF8 r=320
