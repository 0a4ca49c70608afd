// Items. Those that look like a common effect are in aliases.fx.
in items_fx

effect generic_item_spell_caster = stream colour=#FFE29A shape=star rate=24 time=0.15 life=0.22
effect healing_flask healing_tango = healing
effect healing_clarity = mana time=0 rate=5
effect bottle = healing colour=#6FE868..#4F9CFF
effect arcane_boots = mana
  + shock colour=#4F9CFF r=[item_arcane_boots.replenish_radius]
effect arcane_boots_recipient = mana
effect armlet = burning colour=#D02A3A rate=5; bright 1.3
effect bloodstone_heal = healing colour=#F0505A; at cp1
  preview cp1=@(0,0,0)
effect drum_of_endurance_buff = buff
effect force_staff = haste colour=#8CE060
effect diffusal_slow = slow
effect disperser_buff = orbit colour=#B8D0FF shape=feather height=0
effect dust_of_appearance = pulse colour=#C8A0FF
effect dust_of_appearance_debuff = debuff colour=#C8A0FF shape=star
effect blink_dagger_start = fold
effect blink_dagger_end = unfold
effect chain_lightning = lightning
effect dagon = lightning colour=#F0501E width=64 life=0.35 size=36
effect phylactery = lightning colour=#B060F0 width=34
effect dagon_lvl_5_tgt_sparks = chips colour=#F0A01E n=10; at cp1; detail low
  preview cp1=@(0,0,55)
// It rides on the lifted unit and reaches down to the ground.
effect cyclone = whirl foot=-160
effect ghost = orbit colour=#9CF0C8 shape=soul r=13
effect ethereal_blade = missile colour=#9CF0C8 shape=blade r=24 bright=1.2
effect desolator_projectile = missile colour=#E8402A shape=blade
effect harpoon_projectile = missile colour=#A8B0BC shape=spike r=28 bright=1.2
effect immunity_sphere = deflect colour=#4FB4FF
effect abyssal_blade = body_hit colour=#E8402A size=40 n=9
effect ironwood_tree = summon colour=#7AB83A
effect necronomicon_spawn = summon colour=#B060F0
effect occult_bracelet_hit = rising colour=#4F9CFF shape=shard rate=1 time=0.1 from=50
effect blademail = orbit colour=#C8D0DC shape=tooth n=10 r=14 ring=62 turn=60 height=49; face outward; bright 1.15
effect items_fx/witch_blade/witch_blade_base = missile colour=#A8B82A
effect items_fx/parasma/parasma_base = missile colour=#E04AC0

effect black_king_bar_avatar = panes colour=#FFD24A life=0.4
  + hoop r=50 life=held colour=#FFC62E width=5; lock
  + glinting colour=#FFD24A

// Control point 1.x is the radius of the building's footprint.
effect glyph = panes colour=#FFD870 r=cp1.x n=14 size=42 height=70
  preview cp1=(170,0,0)
effect glyph_creeps = panes colour=#FFD870 r=36 n=6 size=17 height=28

effect battlefury_cleave
  sweep: crescent; life 0.22; offset (30,0,0); local; ground 20; radius 130; face forward; colour #FFE2B8; bright 1.1; alpha 0.7; velocity (500,0,0); size 0.6>1.4; fade out 0.6; > sprite flat

effect aegis_timer = rim r=72 life=5 colour=#FFC62E
  + filling r=72 life=5 colour=#FFC62E

in items2_fx

effect magic_stick magic_wand = rising colour=#6FE868 shape=plus rate=10 time=0.4 from=26 speed=75
  + mana time=0.3
effect mekanism = heal
  + shock colour=#6FD860 r=[item_mekansm.heal_radius]
effect mekanism_recipient_subtle = heal
effect holy_locket_cast urn_of_shadows = stream colour=#CFF4C8 shape=soul r=14..17
effect urn_of_shadows_damage = debuff colour=#9A5CF0 shape=soul rotation=0
effect refresher = deflect colour=#6FE868
effect mask_of_madness = buff colour=#F0503A
effect satanic_buff = buff colour=#D02A3A shape=tongue
effect phase_boots = haste colour=#C8A0FF
effect manta_phase = unfold shape=panel colour=#6CA4FF ring=#4F8CFF
effect orchid_pop = body_hit colour=#E04A6E size=34 shape=cross chips=#FFE9C8
effect orb_of_blight = rising colour=#B04A3A shape=chevron rate=2 from=80 speed=-100 rotation=180
effect orb_of_frost = rising colour=#C8ECFF shape=flake rate=3 from=80 speed=-100
effect pipe_of_insight_launch = shock colour=#3FD0E8 r=[item_pipe.barrier_radius]
effect pipe_of_insight_v2 = shield colour=#3FD0E8
effect vanguard_active_launch = shock colour=#F0704A r=[item_crimson_guard.bonus_aoe_radius]
effect vanguard_active_impact = panes colour=#F0704A life=0.7
effect radiance_owner = orbit colour=#FFB030 shape=flame n=5 ring=68 height=-20 r=13 turn=70
effect rod_of_atos = root
effect rod_of_atos_attack = missile colour=#7FA83A shape=vine r=24 bits=leaf bright=1.3
effect shadow_amulet = rising colour=#9A8CB8 shape=puff speed=40
effect smoke_of_deceit = dust colour=#9A8CB8 r=120 n=14 size=40..54
effect smoke_of_deceit_buff = rising colour=#9A8CB8 shape=puff rate=3 speed=30 r=13..17; alpha 0.7
effect veil_of_discord = pulse colour=#9A5CF0
effect veil_of_discord_debuff = debuff colour=#9A5CF0
effect shivas_guard_impact = body_hit colour=#7CCAF8 shape=flake/shard
effect ward_spawn_generic = ripple colour=#FFE29A r=50
  + chips colour=#B08A5A shape=chip
effect ward_die_generic = shatter colour=#F4B83A
effect ward_die_generic_sentry = shatter colour=#4F9CFF

// Control point 1 is (radius, time, speed).
effect shivas_guard_active
  front: band; burst 24; ring 10 even 24 speed cp1.z; life cp1.y; ground 4; radius 16; colour #7CCAF8; bright 1.3; lock; fade out 0.15; > rope closed flat
  spikes: spike; burst 24; ring 10 even 24 speed cp1.z; life cp1.y; ground 30; radius 34..42; rotation -10..10; colour #8CD4FA; bright 1.3; lock; size 0.2>1@0.15>1@0.9>0.1; > sprite upright
  preview cp1=(600,1.5,400) release=1.5

// Flies to control point 5 at the speed in 1.x; 2.y is the radius that it will hit.
effect blood_grenade_projectile
  root: none; life held; release 0; homing cp5 cp1.x
  grenade: chip; at root; life held; release 0; radius 16; spin 800; colour #D02A3A; lock; > sprite
  + rim r=cp2.y life=held colour=#D02A3A; at cp5
  preview cp0=@(-400,0,60) cp1=(700,700,700) cp2=(400,250,1) cp5=@(0,0,0) release=0.6

recipe portal from speed turn
  + rim r=66 life=held; lock
  ribbons: streak; rate 16; ring 52 even 2.5; life 0.5; offset (0,0,$from); radius 9..11; colour #2FB8E8..#FFD870; bright 1.3; velocity (0,0,$speed); lock; around $turn; size 0.4>1@0.2>1@0.6>0.2; > trail 70..110
  + light colour=#35C8F0 r=150 life=held
  + unfold shape=star colour=#BFF4FF ring=#9CEFFF; when released

// Control point 7.x is the time of the channel.
effect teleport_start = portal from=40 speed=180 turn=300
  preview release=2
effect teleport_origin = filling r=60 life=cp7.x colour=#35C8F0; release 0.1; alpha 0.5
  preview cp7=(2,0,0)
effect teleport_end = portal from=170 speed=-220 turn=-300
  preview release=2

in items3_fx

effect blink_overwhelming_burst = stomp colour=#F0704A
effect blink_swift_buff = haste colour=#6FE868
effect lotus_orb_reflect = deflect colour=#F08AB8
effect glimmer_cape_initial_flash = vanish colour=#C8A0FF
effect silver_edge = debuff colour=#A8B0BC
effect warmage = heal
  + mana
  + shock colour=#6FD8B0 r=[item_guardian_greaves.replenish_radius]
effect warmage_recipient = rising colour=#6FE868 shape=plus rate=10 time=0.5 from=26 speed=75
  + mana

// Flies to control point 1 in the time in 2.z and finds nobody.
effect gleipnir_fizzle
  net: vine; life cp2.z; radius 24; spin 400; colour #7FA83A; bright 1.3; fly cp0>cp1 arc 40; > sprite
  + dust; at cp1; after cp2.z
  preview cp0=@(-300,0,55) cp1=@(200,0,0) cp2=(1000,500,0.5)

in items4_fx

effect combo_breaker_spell = deflect colour=#E8F4FF
effect meteor_hammer_aoe = zone colour=#FF7A1E
effect meteor_hammer_cast = rising colour=#FF7A22 shape=chip rate=10 speed=160 bright=1.7
effect meteor_hammer_spell = meteor r=[item_meteor_hammer.impact_radius]
effect nullifier_proj = orb colour=#E8D060 core=#3A2C44 r=17
effect scepter_aura = cheer colour=#6CA4FF shape=star

// Control point 1 is (duration, radius, 0).
effect seer_stone = rim r=cp1.y life=cp1.x colour=#9CE4FF rest=0.4
  preview cp1=(3,500,0)

in items5_fx

effect javelin_tgt = body_hit colour=#FFD24A size=20 n=4
effect helm_of_the_dominator_buff = orbit colour=#B060F0 shape=link n=4 height=20 ring=40 turn=50

effect items6_fx/essence_distiller_wraith = zone colour=#9CF0C8
  + orbit colour=#9CF0C8 shape=soul n=1 ring=10 r=22

effect items8_fx/crellas_crozier_pulses = shock colour=#9CF0C8 r=cp1.x
  preview cp1=(400,1,1)
effect items8_fx/crellas_crozier_pulses_target = stream colour=#9CF0C8 shape=chevron way=cp3>cp2
  preview cp3=@(-200,0,55) cp2=@(0,0,55)
effect items8_fx/consecrated_wraps_stack = flash colour=#FFE29A size=16
