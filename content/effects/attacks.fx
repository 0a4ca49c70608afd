// Ranged attacks. The living side throws crystal and gold petals, the burnt side embers and soot.
in base_attacks

effect creep_crystal = missile colour=#4FDCD0 tail=#2FC9C0 r=17 width=6 size=17 chips=#F4B83A bits=leaf/shard
effect creep_ember neutral_ember = fireball r=13
effect forged_spirit = fireball r=15 colour=#FFB030
effect siege_stone = missile colour=#D8C49C shape=chip r=22 tail=#E8DCC0 size=28 bits=chip bright=1.15
effect siege_coal = fireball r=20 colour=#8A4A34
effect neutral_frost = missile colour=#8CD4FA shape=flake r=16 width=6 size=17
effect neutral_orb = orb colour=#9A5CF0 r=11
effect neutral_seed = missile colour=#8CB83A shape=leaf r=15 width=5 size=16 bits=leaf bright=1.3
effect neutral_spark = missile colour=#FFD24A shape=star r=18 width=5 size=16
effect neutral_water = orb colour=#2FB8E8 r=11
effect summon_quill = missile colour=#F4EEFF shape=feather r=18 tail=#B8A0F0 width=5 size=16 bright=1.1
effect fountain_spark = missile colour=#FFE29A shape=star r=26 tail=#FFC62E size=26

effect tower_crystal = missile colour=#4FDCE0 r=36 tail=#22B8C8 width=17 hit=#38D0D0 size=38 chips=#F4B83A bits=leaf/shard
  + shedding colour=#F4B83A shape=leaf r=12..16
  + ripple colour=#7CF0E8 r=80; at cp1; when released

effect tower_ember = fireball r=29 flames=#FF5A14
  + shedding colour=#5A4450 shape=chip r=9..13 gravity=300
  + ripple colour=#FFA040 r=80; at cp1; when released

recipe charge colour r=60 life=0.3
  charge: ring; life $life; radius $r; colour $colour; bright 1.2; size 1.3>0.3; fade in 0.2; lock; bias 80; > sprite
  preview cp0=@(0,0,100)

effect ranged_tower_anticipation_good = charge colour=#9CF4EC
effect ranged_tower_anticipation_bad = charge colour=#FFB060
