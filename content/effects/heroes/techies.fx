// Red, yellow and soot: blasts with stars.
in units/heroes/hero_techies

effect techies_base_attack = fireball colour=#E83A2A flames=#FFC62E r=14

recipe bang r stars=5
  + emblem colour=#FF5A22 shape=burst r=$r*0.95 life=0.45 bright=1.6
  + rim r=$r life=0.6 colour=#FFC62E
  core: burst; life 0.18; ground 5; radius 0.5*$r; rotation 0..360; colour #FFD84A; bright 1.6; size 0.5>1.1@0.3>0.2; > sprite flat
  + chips colour=#FFC62E n=$stars shape=star r=16..22 speed=280..440; offset (0,0,24)
  + dust colour=#5A4650 r=0.2*$r n=5 size=20..26; after 0.08; detail medium
  + light colour=#FF7A22 r=1.6*$r
  + shake

// Control point 1.x is the radius.
effect techies_remote_cart_explode = bang r=cp1.x stars=4
  preview cp1=(275,0,0)
effect techies_land_mine_explode techies_mad_explode = bang r=cp1.x
  preview cp1=(400,400,400)
effect techies_blast_off = bang r=cp1.x stars=7
  + crack colour=#4A2A20 r=cp1.x*0.8
  + fence colour=#FF6A14 shape=flame r=cp1.x*0.8 n=12 bright=1.6
  + quake
  preview cp1=(350,0,0)

effect techies_blast_off_trail = flash colour=#FFC62E size=40
  fire: flame; rate 26; life 0.25; radius 26; rotation 180; colour #FF6A14; bright 1.6; size 1>0.2; > sprite
  soot: puff; rate 12; life 0.5; radius 16..22; colour #6E5A62; bright 1.1; size 0.4>1@0.3>0.1; detail medium; > sprite
  preview cp0=@(0,0,55) release=0.9

// The keg will lie at control point 2; 1.x is the radius.
effect techies_mad_castpoint = rim r=cp1.x life=held colour=#FFC62E rest=0.4; at cp2
  preview cp1=(400,400,400) cp2=@(0,0,0) release=0.4

effect techies_mad_trigger = rim r=cp1.x life=held colour=#E83A2A rest=0.9
  + filling r=cp1.x life=[techies_mutually_assured_destruction.explosion_delay]s colour=#FF5A22
  fuse: star; rate 12; life 0.25; offset (0,0,42); radius 12..18; rotation 0..90; colour #FFD060; size 1>0.1; > sprite
  preview cp1=(400,400,400) release=2

effect techies_mad_scorch = burning rate=14 time=0.25

recipe sparks colour=#FFE04A rate=5 height=34
  sparks: star; rate $rate; ring 38 even 2.5; life 0.22; offset (0,0,$height); radius 11..15; rotation 0..90; colour $colour; bright 1.4; lock; size 0.4>1.1@0.3>0.1; > sprite

effect techies_tazer = sparks
  wire: bolt; burst 12; ring 50 even 12; life held; ground 4; radius 16; colour #FFD23A; bright 1.6; lock; around 240; fade in 0.08 out 0.15; settle 0.75; > rope closed flat every 80

effect techies_tazer_link = lightning colour=#FFC62E width=30 size=18

effect techies_tazer_explode = rim r=cp1.x life=0.5 colour=#FFD23A
  wire: bolt; burst 20; ring 0.15*cp1.x even 20 speed 0.85*cp1.x/0.3; life 0.3; ground 4; radius 44; colour #FFD23A; bright 1.8; fade out 0.3; > rope closed flat every 220
  + light colour=#FFD23A r=450
  preview cp1=(350,350,350)

// Control point 0 is on the body.
effect techies_tazer_target = sparks rate=3 height=0
  + disarm lift=78 up=0; over
  preview cp0=@(0,0,55)

effect techies_minefield_cast = hoop r=50 life=held colour=#FFC62E
  soil: chip; rate 6; life 0.35; radius 8..11; spin 500; colour #8A6242; velocity (-70,-70,160)..(70,70,240); gravity 800; size 1>1@0.5>0.3; > sprite
effect techies_minefield_agh = hoop r=50 life=held colour=#E83A2A
  + sparks height=14
effect techies_sign_ambient_base = rim r=[techies_minefield_sign.aura_radius] life=held colour=#FFC62E rest=0.3

// Control point 1.x is the radius.
effect techies_minefield = rim r=cp1.x life=held colour=#E83A2A rest=0.9
  + shock colour=#E83A2A r=cp1.x
  outer: cross; burst 14; ring cp1.x*0.78 even 14; life held; ground 2; radius 20; colour #E83A2A; bright 1.3; size 0.1>1@0.2; pulse 0.15 2; settle 0.7; > sprite flat
  inner: cross; burst 7; ring cp1.x*0.42 even 7; life held; ground 2; radius 20; colour #E83A2A; bright 1.3; size 0.1>1@0.2; pulse 0.15 2; settle 0.7; > sprite flat
  preview cp1=(710,0,0)

effect techies_minefield_target = hoop r=44 life=held colour=#E83A2A; lock
effect techies_minefield_scepter_explode = splat colour=#FF7A22 r=90
  + chips colour=#FFC62E n=3 shape=star r=12..16

effect status_fx/status_effect_techies_tazer = status colour=#FFE04A amount=0.15

// These two ride on the bomb and on the mine, for whoever sees them. Control point 1.x is the radius of the blast.
effect techies_bomb_ambient = rim r=cp1.x life=held colour=#FFC62E; lock
  fuse: star; rate 10; life 0.2; offset (0,0,64); radius 11..16; rotation 0..90; colour #FFD060; lock; size 1>0.1; bias 20; > sprite
  preview cp1=(275,0,0)
effect techies_land_mine_ambient = rim r=cp1.x life=held colour=#E83A2A
  preview cp1=(325,0,0)
