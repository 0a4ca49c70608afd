// What any unit can show.
in generic_gameplay

// Control point 1.x grows from 0 to 2 with the damage, so that creeps' blows barely show.
effect generic_hit_blood
  + flash colour=#FFA42E size=cp1.x*38-3; offset (0,0,16)
  chips: chip/shard; burst cp1.x*4+1; sphere 3..10 speed 130..260 up; offset (0,0,16); life 0.3..0.42; radius 7..11; rotation 0..360; spin -700..700; colour #F0B860; gravity 720; size 1>1@0.55>0.35; detail medium; > sprite
  preview cp0=@(0,0,55) cp1=(0.8,1,1)

// Only for who struck.
effect damage_flash = slash colour=#FFB040 size=56; offset (0,0,16)
  + light colour=#FFC060 r=170 life=0.16
effect generic_stunned generic_bashed = stun
effect generic_minibash = stun life=0.4 n=2
effect generic_disarm = disarm
effect generic_slowed_cold = slow colour=#7CCAF8 shape=flake arrows=#E8F8FF
effect generic_lifesteal = rising colour=#F0505A shape=plus rate=10 time=0.25 from=50 speed=70 r=9..12
effect generic_lifesteal_lanecreeps = rising colour=#F0505A shape=plus rate=1 time=0.1 from=50 speed=70 r=8..10
effect generic_purge = unfold shape=star colour=#FFF4C8..#B8D0FF
effect radiant_fountain_regen = rising colour=#6FE868..#7CE8FF shape=plus rate=2.5 from=26 speed=70 r=9..12
effect illusion_created = unfold shape=panel colour=#6CA4FF ring=#4F8CFF
effect illusion_killed = shatter colour=#6CA4FF shape=panel/shard

effect generic_manaburn
  + chips colour=#3F8CFF r=10..14; offset (0,0,54)
  tear: crack; life 0.2; offset (0,0,56); radius 34; rotation 0..360; colour #FF7AA8; size 0.5>1@0.3>1; fade out 0.4; bias 28; > sprite

// Made at the origin of the world; control point 1 is the victim.
effect lasthit_coins units/heroes/hero_alchemist/alchemist_lasthit_coins
  coins: coin; burst 3; at cp1; sphere 2..6 speed 90..150 up; offset (0,0,50); life 0.7..0.9; radius 8..10; spin -200..200; colour #FFC21E; bright 1.35; velocity (0,0,170); gravity 620; bounce; size 1>1@0.85>0.2; > sprite
  preview cp1=@(0,0,0)

effect landing_dust = dust r=30 size=13..18

effect water_splash
  rings: ring; rate 3; life 0.6; ground 6; radius 44; rotation 0..360; colour #E8FFFF; alpha 0.6; bright 1; size 0.4>1; fade out 0.6; > sprite flat

effect dropped_item
  glint: star; rate 1.5; sphere 8..22; offset (0,0,26); life 0.5; radius 11..15; colour #FFF2B0; bright 1.2; size 0.1>1@0.4>0.1; bias 20; > sprite

// A rune floats over a turning star of its colour, and glints.
recipe rune colour
  rays: burst; life held; ground 8; radius 52; colour $colour; alpha 0.5; bright 1.3; spin 30; pulse 0.08 0.8; > sprite flat
  glints: star; rate 2.5; ring 30 wide 8; life 0.6; offset (0,0,20)..(0,0,60); radius 9..13; colour #FFF8D8; bright 1.2; velocity (0,0,24); size 0.1>1@0.4>0.1; bias 24; > sprite

effect rune_doubledamage = rune colour=#4F9CFF
effect rune_haste = rune colour=#FF5038
effect rune_illusion = rune colour=#FFD84A
effect rune_invisibility = rune colour=#B88AF8
effect rune_regeneration = rune colour=#6FE868
effect rune_arcane = rune colour=#FF78E0
effect rune_shield = rune colour=#9CE4FF
effect rune_bounty_first = rune colour=#FFC62E
effect rune_water = rune colour=#4FB4FF
effect rune_wisdom = rune colour=#9A84FF
effect rune_doubledamage_owner = orbit colour=#4F9CFF shape=blade n=2 r=16
effect rune_arcane_owner = orbit colour=#FF78E0 shape=star r=15
effect rune_haste_owner = haste colour=#FF5038
effect rune_regen_owner = healing
effect rune_bounty_owner = cheer colour=#FFC21E shape=coin

// A glow around the screen. Control point 1.x is the pain, from 0 to 1.
effect screen_damage_indicator
  border: none; life held; colour #E0141E; bright 1; opacity cp1.x*0.5; > border
  preview cp1=(0.8,0,0)

effect screen_death_indicator
  border: none; life held; colour #180E22; alpha 0.9; bright 1; fade in 0.5; > border

in generic_hero_status

effect hero_levelup
  hoop: band; burst 12; ring 46 even 12; life 0.8; radius 4; colour #FFC62E; bright 1.25; velocity (0,0,130); lock; fade out 0.3; > rope closed flat
  hoop: band; burst 12; after 0.16; ring 46 even 12; life 0.8; radius 4; colour #FFE9A0; bright 1.1; velocity (0,0,130); lock; fade out 0.3; > rope closed flat
  + rosette colour=#FFC62E shape=tooth r=64 size=20 life=0.7
  arrows: chevron; burst 3; after 0.1; row (0,0,118)>(0,0,174); life 0.9; radius 20; colour #FFC62E; bright 1.3; velocity (0,0,60); drag 0.06; lock; size 0.2>1.1@0.15; fade out 0.3; bias 20; > sprite
  confetti: star/chip; burst 8; sphere 4..10 speed 120..240 up; offset (0,0,90); life 0.6..0.9; radius 8..12; rotation 0..360; spin -400..400; colour #FFD24A..#4FD8C8; gravity 420; drag 0.04; size 1>1@0.6>0.2; detail medium; > sprite
  + light colour=#FFC62E r=190 life=0.7

effect respawn
  + rosette colour=#F4B83A r=40 size=27 life=1.1
  shafts: streak; burst 8; ring 44 even 8; life 0.5; radius 9; colour #FFE9A0..#4FE0D0; bright 1.15; velocity (0,0,260); drag 0.05; fade out 0.4; > trail 30..70
  + unfold shape=star colour=#FFF0B8..#7CF0E0 ring=#FFE08A; after 0.3
  + light colour=#FFD060 r=190 life=0.8

effect status_invisibility_start = vanish

// Control point 1 is the colour of the order.
effect ui_mouseactions/clicked_basemove
  teeth: tooth; burst 4; ring 42 even 4 yaw 45 speed -90; life 0.32; ground 3; radius 15; colour cp1; bright 1.2; face inward; size 1.1>0.6; fade out 0.3; > sprite flat
  preview cp1=(0,255,0)

// Words and numbers over a unit. Control point 1 holds the signs and the number, 2 the life and the length, 3 the colour.
in msg_fx

recipe message text r n=1 rise=70 time=cp2.x colour=cp3
  text: $text; burst $n; life $time; offset (0,0,70); radius $r; colour $colour; bright 1.3; velocity (0,0,$rise); drag 0.03; size 0.6>1.15@0.05>1@0.12; fade out 0.3; > text
  preview cp0=@(0,0,96) cp1=(0,148,4) cp2=(1.5,4,0) cp3=(255,200,40)

effect msg_gold = message text=digits n=cp2.y r=10
// Behind the number stands a sign of two places, which is blank.
effect msg_block = message text=digits n=cp2.y+1 r=10; offset (11,0,0)
effect msg_crit = message text=digits n=cp2.y r=11 rise=150
effect msg_damage_numbers_outgoing = message text=digits n=cp2.y r=9.5 rise=120
effect msg_miss = message text=МИМО r=28
effect msg_blocked = message text=БЛОК r=27
effect msg_resist = message text=ЩИТ r=24
effect msg_deny = message text=! r=24
