// What always hangs about a hero: one or two tiny things at a time, which must never be taken for a state. ambient.json says whose they are.
in units/ambient

recipe motes colour shape height=100 rise=40 rate=1.5 r=4..6 around=14 bright=1.3
  motes: $shape; rate $rate; sphere 0..$around flat; offset (0,0,$height); life 1; radius $r; rotation -20..20; colour $colour; bright $bright; velocity (-8,-8,$rise)..(8,8,$rise); size 0>1@0.2>1@0.6>0; > sprite

effect sparks = motes colour=#FF8A30 shape=chip rate=2.5 bright=1.7
effect gloom = motes colour=#8A48F0 shape=soul height=14 around=30 r=6..8 rate=1
effect snow = motes colour=#E8F8FF shape=flake rise=-40 around=34 bright=1.05
effect spores = motes colour=#F8C8F0 shape=disc height=46 rise=-24 around=30 r=0.6..1 rate=2.5
effect flies = motes colour=#3A3A20 shape=wing rise=6 around=30
effect petals = motes colour=#F08AB8 shape=leaf rise=-40 around=36 rate=1
effect bubbles = motes colour=#C8F4FF shape=disc height=30 around=34 r=1..1.8 rate=2
effect steam = motes colour=#F4EEE8 shape=puff r=7..9 rate=1 bright=1.1
effect glitter = motes colour=#FFE29A shape=star height=60 rise=16 around=34 r=6..8
