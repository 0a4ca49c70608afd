// Indigo and glass: mirrored panes and feathers.
in units/heroes/hero_terrorblade

effect terrorblade_metamorphosis_base_attack = missile colour=#A8E8FF shape=shard r=24 tail=#5A4AE0 width=9 hit=#7A6AF8 chips=#A8E8FF bits=panel bright=1.3

// Control points 0 and 1 are his blades.
effect terrorblade_reflection_cast = flash colour=#A8E8FF size=22
  + flash colour=#7A6AF8 size=22; at cp1
  preview cp0=@(30,0,60) cp1=@(-30,0,60) release=0.3

effect terrorblade_mirror_image = emblem colour=#7A6AF8 shape=panel r=80 life=0.5
  + panes colour=#A8E8FF life=0.3 n=4 r=44 size=26 height=30

effect terrorblade_reflection_slow = slow colour=#5A4AE0 arrows=#A8E8FF

effect terrorblade_metamorphosis_transform = emblem colour=#5A4AE0 shape=star r=190 spin=260 life=0.8
  + panes colour=#8A7AF8 life=0.4 n=7 r=52 size=30 height=40
  + chips colour=#A8E8FF n=6 shape=panel/shard r=12..17 speed=240..380; offset (0,0,50); after 0.4
  + light colour=#7A6AF8 r=400

effect terrorblade_metamorphosis_transform_end = unfold colour=#A8E8FF..#7A6AF8 ring=#7A6AF8 shape=panel

effect terrorblade_metamorphosis
  shards: shard; rate 2; ring 44 even 2.5; life 0.9; offset (0,0,8); radius 9..12; colour #8A7AF8; bright 1.4; velocity (0,0,50); lock; size 0.3>1@0.2>1@0.7>0.1; > sprite

// Control points 0 and 1 are the eyes.
effect terrorblade_metamorphosis_head
  right: star; life held; radius 7; colour #50F0FF; bright 1.4; lock; pulse 0.2 2; bias 6; > sprite
  left: star; at cp1; life held; radius 7; colour #FF3CC8; bright 1.4; lock; pulse 0.2 2; bias 6; > sprite
  preview cp0=@(-6,0,100) cp1=@(6,0,100)

effect models/heroes/terrorblade/demon_zeal = buff colour=#7A5AF8 shape=feather
  + arc colour=#7A5AF8 r=58 width=8 turn=500 life=held height=8

// The ring spreads at the speed in control point 1.x until it has the radius in 2.x.
effect terrorblade_scepter
  ring: band; burst 32; ring 20 even 32 speed cp1.x; life held; release 0; ground 4; radius 22; colour #5A4AE0; bright 1.4; lock; > rope closed flat
  edge: teeth; burst 32; ring 50 even 32 speed cp1.x; life held; release 0; ground 5; radius 14; colour #A8E8FF; bright 1.2; lock; > rope closed flat every 70
  + light colour=#7A6AF8 r=600
  preview cp1=(950,950,950) cp2=(1000,1000,1000) release=1.05

// One of the two streams of the exchange, from control point 0 to point 1.
effect terrorblade_sunder
  arc: band; burst 9; span cp0>cp1 arc 50; life 0.55; radius 9; colour #5A4AE0; bright 1.4; size 0.3>1@0.1>1@0.5>0.1; > rope
  + stream colour=#FF5A8A shape=soul rate=12 time=0.25 r=15..18 life=0.4 arc=50; bias 6
  + emblem colour=#7A6AF8 shape=panel r=100; at cp2
  + quake
  preview cp0=@(-200,0,55) cp1=@(200,0,55) cp2=@(-200,0,0)

effect status_fx/status_effect_terrorblade_reflection = status colour=#7A6AF8 amount=0.55
