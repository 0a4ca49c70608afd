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

effect satyr_hellcaller = wave colour=#7CC4FF front=#2F7CE8 width=[satyr_hellcaller_shockwave.radius_end]
effect satyr_hellcaller_cast = charge colour=#7CC4FF r=36
effect icefire_bomb_debuff = burning colour=#4F9CFF
effect gnoll_poison_debuff = poisoned
effect kobold_speed_buff = haste colour=#F0C85A
effect dark_troll_ensnare = root colour=#D8C090
effect dark_troll_ensnare_proj = missile colour=#D8C090 shape=cross r=24 bright=1.15
effect mud_golem_hurl_boulder = missile colour=#B08A5A shape=chip r=28 bits=chip size=32 bright=1.2
effect troll_heal = heal
effect tornado_ambient = whirl

effect skeleton_spawn
  + crack colour=#4A2440 r=62 life=1.3
  bones: shard; burst 9; ring 46 even 9; life 0.36; offset (0,0,4); radius 12..16; rotation 0..360; spin -500..500; colour #F4E8CC; bright 1.1; velocity (0,0,150); attract cp0 500; size 0.5>1@0.2; bias 8; > sprite
  crown: ring; after 0.3; offset (0,0,40); life 0.2; radius 38; colour #FFC02E; size 0.4>1.2; fade out 0.5; bias 20; > sprite

effect units/heroes/hero_bloodseeker/bloodseeker_bloodrage = badge colour=#FF5A4A shape=flame
effect units/heroes/hero_brewmaster/brewmaster_thunder_clap_debuff = slow colour=#8A6A4A arrows=#E8C890
effect units/heroes/hero_brewmaster/brewmaster_dispel_magic = pulse colour=#B8D0FF
