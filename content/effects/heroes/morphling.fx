// Sea and foam: crescent waves and drops.
in units/heroes/hero_morphling

effect morphling_base_attack = orb colour=#2FB8E8 core=#E8FFFF

// He is not drawn meanwhile, so the crest is as high as he is. Control point 2.x is half the width.
effect morphling_waveform = wave colour=#2FB8E8 front=#2F98E0 core=#E8FFFF shape=drop size=36..46 n=3 width=cp2.x*1.2
  foam: puff; at root; rate 22; offset (-20,-50,0)..(0,50,0); local; ground 8; life 0.45; radius 16..22; colour #D8F8FF; bright 1.05; size 0.5>1@0.2>0.1; > sprite
  preview cp2=(100,0,0)

effect morphling_waveform_dmg = body_hit colour=#2FB8E8 shape=drop chips=#C8F4FF

effect morphling_adaptive_strike_agi_proj = missile colour=#4FD0F0 shape=drop r=26 tail=#2FB8E8 width=13 spin=180 size=26 bits=drop bright=1.35
  + shedding colour=#E8FFFF shape=disc bright=1.05

// The strike lands at control point 1: a thin geyser when he is agile, a heavy splash when he is strong.
effect morphling_adaptive_strike = ripple colour=#4FE0C8 r=90; at cp1
  jet: drop; burst 5; at cp1; ring 22 even 5; life 0.3; offset (0,0,20); radius 20..28; colour #4FE0C8; bright 1.4; velocity (0,0,380)..(0,0,620); size 0.6>1.1@0.2>0.1; > sprite
  preview cp0=@(-250,0,0) cp1=@(0,0,0)

effect morphling_adaptive_strike_str = emblem colour=#2F6CE0 shape=burst r=130; at cp1
  + fence colour=#2F98E8 shape=drop r=70 n=8; at cp1
  preview cp0=@(-250,0,0) cp1=@(0,0,0)

effect morphling_morph_agi = rising colour=#2FD890 shape=drop rate=3 speed=130 r=12..15
  + hoop r=56 life=held colour=#2FD890 width=5; lock
effect morphling_morph_str = rising colour=#FF7A5A shape=drop rate=3 from=70 speed=-90 rotation=180 r=12..15
  + hoop r=56 life=held colour=#FF7A5A width=5; lock

// Control point 1 is at his feet: in whatever shape, he stands in a puddle.
effect morphling_replicate_buff
  puddle: spiral; at cp1; life held; ground 2; radius 56; spin 90; colour #2FB8E8; bright 1.3; size 0.2>1@0.15; settle 0.6; lock; > sprite flat
  preview cp0=@(0,0,55) cp1=@(0,0,0)

effect morphling_replicate_finish = ripple colour=#2FB8E8 r=100
  + fence colour=#4FC8F0 shape=drop r=44 n=7 size=30..40 life=0.3

effect status_fx/status_effect_morphling_morph_target = status colour=#2FB8E8 amount=0.22
