// The creatures of the camps.
in neutral_fx

effect generic_creep_sleep
  dream: spiral; rate 0.7; life 1.8; offset (8,0,0); radius 11; spin -70; colour #C8D8FF; bright 1.1; velocity (8,0,18); size 0.2>1@0.3>1@0.8>0.1; bias 20; > sprite
  preview cp0=@(0,0,100)

effect generic_creep_lost = badge colour=#FFE9C8 shape=spiral
effect neutral_centaur_khan_war_stomp ursa_thunderclap ogre_bruiser_smash = stomp
effect neutral_prowler_shaman_stomp = stomp colour=#B8D060
effect neutral_prowler_shaman_stomp_debuff = root; at cp1
  preview cp1=@(0,0,0)
effect wolf_intimidate_howl_cast = shout colour=#C8B8E8 r=cp2.x
  preview cp2=(400,400,400)

effect satyr_hellcaller = wave colour=#7CC4FF front=#2F7CE8 width=[satyr_hellcaller_shockwave.radius_end] growth=[satyr_hellcaller_shockwave.radius_start]/[satyr_hellcaller_shockwave.radius_end]>1@0.7
effect satyr_hellcaller_cast = charge colour=#7CC4FF r=36
effect icefire_bomb_debuff = burning colour=#4F9CFF
effect gnoll_poison_debuff = poisoned
effect kobold_speed_buff = haste colour=#F0C85A
effect dark_troll_ensnare = root colour=#D8C090
effect dark_troll_ensnare_proj = missile colour=#D8C090 shape=cross r=24 bright=1.15
effect mud_golem_hurl_boulder = missile colour=#B08A5A shape=chip r=28 bits=chip size=32 bright=1.2
effect troll_heal = heal
// It hurts far beyond what turns in its middle.
effect tornado_ambient = whirl
  + hazard colour=#D8E8E0 r=[tornado_tempest.far_radius]

effect fell_spirit_proj_enemy = missile colour=#B8A0F0 shape=soul r=22 tail=#6A4AA8 bits=star bright=1.3
effect icefire_bomb = fireball colour=#7CC4FF r=19 flames=#3F7CFF
effect icefire_bomb_cast = charge colour=#7CC4FF r=30
effect pine_cone_seed_shot_tracking = missile colour=#9A6A34 shape=drop r=19 tail=#7AB83A width=6 bits=leaf size=14 bright=1.25
effect pine_cone_seed_shot_impact = chips colour=#7AB83A n=5 shape=leaf; detail low
  preview cp0=@(0,0,55)
effect thunder_lizard_frenzy = buff colour=#5AC8F0 shape=streak
effect hellbear_rush = buff colour=#FFB04A
effect hellbear_power = buff colour=#F0503A shape=tooth
effect hellbear_rush_cast = shout colour=#F0704A r=260
effect prowler_shaman_shamanistic_ward = root colour=#9CD8FF..#D8F0FF shape=spike ground=#4A70B8
effect wildkin_ripper_hurricane_cast = unfold colour=#E8F0E8 ring=#B8D8C8
effect black_dragon_fireball_cast = hit colour=#FF7A22 size=30 shape=flame
  preview cp0=@(0,0,70)
effect wildkin_ripper_hurricane_ambient
  + arc colour=#D8E8E0 r=44 width=8 turn=-1100 life=held height=18
  + arc colour=#D8E8E0 r=56 width=9 turn=-950 life=held height=48 yaw=180

effect black_dragon_fireball = hazard colour=#FF7A22 r=[black_dragon_fireball.radius]
  + splat colour=#FFA030 r=0.8*[black_dragon_fireball.radius]
  scorch: crack; life held; release 0.4; ground 1; radius 0.85*[black_dragon_fireball.radius]; colour #E8541E; bright 1.3; size 0.4>1@0.15; settle 0.5; > sprite flat
  fire: flame; rate 12; sphere 0..0.85*[black_dragon_fireball.radius] flat; life 0.6; ground 16; radius 17..23; rotation -8..8; colour #FF6A14; bright 1.55; size 0.2>1@0.25>1@0.5>0.1; > sprite upright

effect frogmen_arm_of_the_deep_projectile = wave colour=#8CE0E8 front=#2A9CC8 width=[frogmen_arm_of_the_deep.projectile_width] shape=drop size=18..24 n=3 core=#E8FFFF
effect frogmen_arm_of_the_deep_hit = ripple colour=#8CE0E8 r=80
  + chips colour=#6CC8F0 n=6 shape=drop r=10..14 speed=260..380; offset (0,0,20)
// Control point 0 is on the body.
effect frogmen_water_bubble
  bubble: ring; life held; release 0.1; radius 0.8*cp1.x; colour #8CE0F8; bright 1.3; size 0.2>1.1@0.1>1@0.18; pulse 0.05 2; settle 0.6; lock; > sprite
  + chips colour=#6CC8F0 n=6 shape=drop; when released
  preview cp0=@(0,0,45) cp1=(60,60,60) release=1.5
effect frogmen_water_bubble_hit = chips colour=#8CE0F8 n=3 shape=drop r=7..10; detail low
  preview cp0=@(0,0,45)

effect skeleton_spawn
  + crack colour=#4A2440 r=62 life=1.3
  bones: shard; burst 9; ring 46 even 9; life 0.36; offset (0,0,4); radius 12..16; rotation 0..360; spin -500..500; colour #F4E8CC; bright 1.1; velocity (0,0,150); attract cp0 500; size 0.5>1@0.2; bias 8; > sprite
  crown: ring; after 0.3; offset (0,0,40); life 0.2; radius 38; colour #FFC02E; size 0.4>1.2; fade out 0.5; bias 20; > sprite

effect units/heroes/hero_bloodseeker/bloodseeker_bloodrage = badge colour=#FF5A4A shape=flame
effect units/heroes/hero_brewmaster/brewmaster_thunder_clap_debuff = slow colour=#8A6A4A arrows=#E8C890
effect units/heroes/hero_brewmaster/brewmaster_dispel_magic = pulse colour=#B8D0FF
