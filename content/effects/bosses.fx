// The two bosses: the first is stone and amber, the second violet crystal.
in neutral_fx

effect roshan_slam = stomp colour=#FFB04A
  + emblem colour=#E89A3A shape=crack r=cp1.x
  + shake units=3 life=0.25
  preview cp1=(375,375,375)

effect roshan_roar = shout colour=#F0503A r=cp1.x
  + rim r=cp1.x life=0.8 colour=#F0503A
  + shock colour=#FFB04A r=0.7*cp1.x life=0.5; after 0.12
  + shake units=4 life=0.4
  preview cp1=(725,725,725)

effect miniboss_shield = panes colour=#9A4CF0 r=82 n=9 size=28 height=40; settle 0.8
  + hoop r=86 life=held colour=#B060F0 width=4; lock

// The warning before a wave: teeth bristle around it.
effect miniboss_damage_reflect_preview
  teeth: tooth; burst 12; ring 104 even 12; life [miniboss_reflect.preview_duration]s; ground 3; radius 24; face outward; colour #E060F0; bright 1.5; size 0.1>1@0.8>1.2; fade out 0.1; > sprite flat

effect miniboss_damage_reflect_wave
  + shock colour=#E060F0 r=[miniboss_reflect.radius] life={[miniboss_reflect.radius]/[miniboss_reflect.speed]}; after [miniboss_reflect.preview_duration]s

effect miniboss_damage_reflect_impact = body_hit colour=#E060F0 size=24

effect miniboss_death = splat colour=#C89CFF r=220
  + shock colour=#B060F0 r=420 life=0.6
  + chips colour=#B88CFF n=14 r=16..26 speed=280..520; offset (0,0,70)
  + light colour=#B060F0 r=420 life=0.8
  + shake units=3 life=0.3

effect miniboss_death_dander = zone colour=#6FE868 rest=0.4
  petals: leaf; burst 12; ring 0.22*cp1.x even 12; life held; release 0.4; ground 2; radius 0.13*cp1.x; face outward; colour #6FE868; bright 1.3; size 0.1>1.05@0.4>1@0.5; settle 0.5; > sprite flat
  motes: plus; rate 8; sphere 0..0.9*cp1.x flat; life 0.9; ground 10; radius 10..13; colour #6FE868; bright 1.3; velocity (0,0,45); size 0.3>1@0.2>1@0.7>0.2; > sprite
  preview cp1=(675,675,675)

effect status_fx/status_effect_roshan_roar_disarm = status colour=#E8803A amount=0.18
