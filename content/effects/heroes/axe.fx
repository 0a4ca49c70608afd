// Brick and cream: blades, and arrows that point at him.
in units/heroes/hero_axe

// Control point 2.x is the radius.
effect axe_beserkers_call_owner = shout colour=#E8402A r=cp2.x
  + rim r=cp2.x life=0.9 colour=#E8402A
  pull: chevron; burst 10; after 0.1; ring cp2.x*0.86 even 10; life 0.5; ground 3; radius 34; face inward; colour #E8402A; bright 1.4; attract cp0 900; fade in 0.1 out 0.3; size 1>0.5; > sprite flat
  preview cp2=(325,325,325)

effect axe_beserkers_call = badge colour=#FFE9C8 shape=blade back=#E8402A rotation=180 lift=128 up=0; over
  preview cp0=@(0,0,0)
effect axe_beserkers_call_hero_effect = shield colour=#E8604A
effect axe_armor = orbit colour=#E8604A shape=panel n=2 r=13 turn=80
effect axe_battle_hunger = badge colour=#FFF0D0 shape=tongue back=#B02A1E rotation=180
effect axe_battle_hunger_cast = flash colour=#E8402A

recipe helix r
  + arc colour=#E8402A r=$r-26 width=24 turn=-1350 life=0.3 height=22
  + arc colour=#E8402A r=$r-26 width=24 turn=-1350 life=0.3 height=22 yaw=180
  + arc colour=#FFF0D0 r=$r-18 width=10 turn=-1350 life=0.28 height=25
  + arc colour=#FFF0D0 r=$r-18 width=10 turn=-1350 life=0.28 height=25 yaw=180
  + rim r=$r life=0.4 colour=#E8402A

// Control point 3.x is the radius.
effect axe_counterhelix = helix r=cp3.x
  preview cp3=(300,0,0)

effect axe_culling_blade = body_hit colour=#E8402A size=30 chips=#E8604A

// Control point 4 is the victim.
effect axe_culling_blade_kill
  blade: blade; at cp4; life 0.3; offset (0,0,220); radius 70; rotation 180; colour #E8E4DC; bright 1.15; velocity (0,0,-1900); drag 0.35; size 0.6>1@0.2; fade out 0.25; bias 50; > sprite
  + hit colour=#E8402A size=52 n=6 shape=chip/shard chips=#E8604A; at cp4; offset (0,0,40); after 0.08
  + crack colour=#8A1E1A r=100; at cp4; after 0.08
  + ripple colour=#FF8A5A r=130; at cp4; after 0.08
  + quake; at cp4; after 0.08
  preview cp4=@(0,0,0)

effect axe_culling_blade_boost axe_cullingblade_sprint_axe = cheer colour=#E8402A; at cp1
  preview cp1=@(0,0,0)
effect axe_cullingblade_sprint axe_cullingblade_sprint_creep = haste colour=#E8402A
