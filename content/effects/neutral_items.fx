// The crafted trinkets, and what the forager digs up.
in items_fx

effect idol_of_screeauk = rising colour=#F080C8 shape=ring rate=3 speed=60 r=10..14
  + ripple colour=#C8E0F0 r=70; lock
effect mana_draught = mana time=0 rate=5 colour=#3FB0F0
effect pogo_stick = ripple colour=#FFD060 r=76
  + dust n=5
  + dust n=5; when released
  spring: band; at cp1; rate 40; life 0.25; radius 6; colour #FFD060; bright 1.3; size 1>0.1; > rope
  preview cp1=@(0,0,55) release=0.5
effect seeds_of_serenity_cast = stream colour=#8CD850 shape=drop rate=22 time=0.2 life=0.3 arc=70

effect seeds_of_serenity = zone colour=#6FE868 rest=0.4
  petals: leaf; burst 10; ring 0.42*cp1.x even 10; life held; release 0.3; ground 2; radius 0.26*cp1.x; face outward; colour #6FC850; bright 1.2; size 0.1>1.05@0.25>1@0.35; settle 0.35; > sprite flat
  motes: plus; rate 4; sphere 0..0.85*cp1.x flat; life 0.9; ground 10; radius 9..12; colour #9CF080; bright 1.3; velocity (0,0,45); size 0.3>1@0.2>1@0.7>0.2; > sprite

// Control points 0 and 1 are on the bodies of the warrior and its killer, 2 at the warrior's feet.
effect necronomicon_warrior_last_will = lightning colour=#D0509A width=44 life=0.35 size=36
  + ripple colour=#D0509A r=110; at cp2
  preview cp0=@(-200,0,55) cp1=@(200,0,55) cp2=@(-200,0,0)

effect items2_fx/ash_legion_buckler = shield colour=#D02A2A; settle 0.7
effect items2_fx/rattlecage_projectile = missile colour=#C8904A shape=drop r=15 tail=#B0A080 width=5 bright=1.15

in items4_fx

effect item_polliwog_charmlvl3 = healing colour=#4FD8B8 shape=drop
effect hefty_crossbow = missile colour=#C8D0DC shape=spike r=24 tail=#B04A3A width=5 hit=#F0704A bright=1.2
effect hefty_crossbow_debuff = slow colour=#8A3A34 arrows=#F0A890
effect searing_signet_fire_debuff = burning colour=#FF8A2A rate=5
effect serrated_shiv_numbers = slash colour=#F0404A size=46; offset (0,0,55)
  + chips colour=#D02A3A n=3 shape=drop; offset (0,0,55)
  + message text=digits n=4 r=10 time=1.2 colour=#F0404A; offset (0,0,65)
  preview cp1=(0,148,0)
effect gunpowder_gauntlets = splat colour=#FFA030 r=0.55*[item_gunpowder_gauntlets.splash_radius]
  + rim r=[item_gunpowder_gauntlets.splash_radius] life=0.4 colour=#FFB04A
  + chips colour=#F060C8..#FFD040 n=6 shape=star speed=240..400; offset (0,0,40)

in items5_fx

effect kobold_cup = haste colour=#FFD060
effect kobold_cup_caster_aoe = pulse colour=#FFD060
effect dagger_of_ristul = buff colour=#F0402A shape=flame
effect essence_ring = healing colour=#F080A8
effect fallen_sky = meteor r=[item_fallen_sky.impact_radius]
effect giant_maul_debuff = slow colour=#6A5A4A arrows=#D8C8A8
effect giant_maul_debuff_status_effect = status colour=#8A7A6A amount=0.22
effect jidi_pollen_bag = emblem colour=#D8B830 shape=spiral r=0.55*cp1.x spin=200 life=0.55
  + rim r=cp1.x life=0.7 colour=#E8D040
  preview cp1=(500,500,500)
effect jidi_pollen_bag_debuff = poisoned colour=#E8D040
effect minotaur_horn = shout colour=#F0A04A r=170
  + hoop r=52 life=held colour=#F0A04A width=5; lock

// Control point 0 is on the body.
effect spider_legs_buff
  + haste colour=#A8602A; offset (0,0,-45)
  preview cp0=@(0,0,55)

effect items6_fx/chitin_scepter = haste colour=#8CC860
effect items6_fx/flayers_bota = buff colour=#7A3E1E shape=spiral
effect items6_fx/riftshadow_prism_end = unfold shape=shard colour=#B88CFF ring=#8A5CF0

in items7_fx

effect medallion_of_valor_friend = buff colour=#FFC63A shape=panel
effect medallion_of_valor_enemy = debuff colour=#E0703A shape=panel
effect misrule_focus = flash colour=#F060C8 size=38
  preview cp0=@(0,0,55)
effect misrule_focusbase_attack_ground_burnhit_minor = emblem colour=#D050C8 shape=burst r=0.7*[item_conjurers_catalyst.damage_aoe] life=0.5
  + rim r=[item_conjurers_catalyst.damage_aoe] life=0.5 colour=#F060C8

in items8_fx

effect foragers_kit_buff_healing = healing shape=leaf
effect foragers_kit_buff_mana = mana
effect foragers_kit_buff_stats = cheer colour=#E8B060
effect satchel_feathers = unfold
effect satchel_rocks = unfold colour=#E8D8B8 ring=#C8A878 shape=puff

// It must show beside the crown of its tree, so the ring lies wider than that; in a wood only what floats above the crown shows.
effect foragers_kit_tree_aura = hoop r=92 life=held colour=#FFD870 width=3
  + orbit colour=#FFD870 shape=star n=3 r=17 ring=50 height=165 turn=50

effect econ/events/fest9/shovel_dig
  clods: chip; rate 9; ring 60 wide 20; life 0.5; offset (0,0,8); radius 8..13; rotation 0..360; spin -400..400; colour #8A6038; velocity (-60,-60,260)..(60,60,340); gravity 900; size 1>1@0.6>0.3; > sprite
  hole: crack; life held; release 0.4; ground 1; radius 100; colour #5A3A20; size 0.3>1@1; > sprite flat
  preview release=2

effect status_fx/status_effect_chitin_scepter = status colour=#8CC860 amount=0.18
effect status_fx/status_effect_minotaur_horn = status colour=#F0A04A amount=0.22
