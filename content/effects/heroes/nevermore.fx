// Plum and bone: ribs and wisps.
in units/heroes/hero_nevermore

effect nevermore_base_attack = missile colour=#B88AF8 shape=soul r=19 tail=#7A3CE0 hit=#8A48F0 bright=1.2

recipe raze r
  + crack colour=#3A1C5C r=0.9*$r life=0.7
  + rim r=$r life=0.6 colour=#9A5CF0
  + splat colour=#8A48F0 r=0.85*$r
  + fence colour=#E8D8C0 r=0.84*$r n=9 size=26..30 life=0.34 bright=1.1
  wisps: soul; burst 2; after 0.1; ring 80 wide 50 even 2; life 0.45..0.55; radius 18..22; colour #B88AF8; bright 1.2; velocity (0,0,90)..(0,0,140); size 0.3>1@0.2>1@0.6>0.2; detail medium; > sprite
  + light colour=#8A48F0 r=380 life=0.35

// Control point 1.x is the radius.
effect nevermore_shadowraze = raze r=cp1.x
  preview cp1=(225,0,0)

effect nevermore_shadowraze_debuff = rising colour=#9A5CF0 shape=chevron rate=1.5 from=85 speed=-100 rotation=180
effect nevermore_shadowraze_double = orbit colour=#E8D8C0 shape=spike n=2 r=16 life=3
effect nevermore_shadowraze_triple = cheer colour=#9A5CF0 shape=soul
effect nevermore_necro_souls = stream colour=#D8B8FF shape=soul rate=1 time=0.1 r=19 life=0.6 arc=70
effect nevermore_necro_souls_hero = stream colour=#D8B8FF shape=soul rate=8 time=0.3 r=25 life=0.6 arc=90

// One wisp for every four souls in control point 4.x; the count is read again whenever a wisp fades.
effect nevermore_souls
  wisps: soul; rate cp4.x/8; ring 46; life 2; offset (0,0,-30)..(0,0,-10); radius 9; colour #B088F0; bright 1.3; lock; around 130; size 0>1@0.15>1@0.85>0; release 0.2; > sprite
  preview cp0=@(0,0,55) cp4=(20,10,0)

// The wind-up of the requiem shows how far it will reach.
effect nevermore_wings = rim r=[nevermore_requiem.requiem_radius] life=held colour=#9A5CF0 rest=0.45; lock
  wisps: soul; rate 12; ring 240 wide 40; life 0.55; offset (0,0,40); radius 20..26; colour #B88AF8; bright 1.2; attract cp0 1500; around 120; size 0.3>1@0.25>0.4; > sprite
  well: spiral; life held; ground 2; radius 120; spin 300; colour #5A2CA0; size 0.2>1@1.2; > sprite flat

effect nevermore_requiemofsouls = splat colour=#8A48F0 r=240
  + shock colour=#C8A0FF r=300 life=0.35
  + light colour=#8A48F0 r=500 life=0.6
  + quake

// Control point 1 is the velocity, 2 is (width, life, 0).
effect nevermore_requiemofsouls_line
  crest: crescent; life cp2.y; release 0.15; offset (-60,0,0); local; ground 3; radius cp2.x*0.6; velocity cp1; face forward; colour #7A3CE0; size 1>2; fade out 0.12; settle 0.6; > sprite flat
  soul: soul; life cp2.y; release 0.15; ground 30; radius 28; velocity cp1; colour #D8B8FF; bright 1.1; size 0.6>1.3; fade out 0.12; > sprite
  preview cp0=@(-400,0,0) cp1=(700,0,0) cp2=(150,1.25,0)

effect units/heroes/hero_lone_druid/lone_druid_savage_roar_debuff = orbit colour=#B88AF8 shape=soul height=115 ring=22 turn=300; over
