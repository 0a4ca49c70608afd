// Rose and ivory, with scraps of blue: feathers and panes.
in units/heroes/hero_antimage

effect antimage_blink_pre = charge colour=#FF9AB8; offset (0,0,50)
  preview cp0=@(0,0,0)

// Control point 1 follows the hero, so the seam shows where he went.
effect antimage_blink_start = fold colour=#FFF4EE..#FF9AB8 star=#FFD8E4
  seam: stitch; burst 14; after 0.05; path cp0>cp1; life 0.45; ground 3; radius 10; face cp1 90; colour #FF7AA8; bright 1.1; fade out 0.6; > sprite flat
  preview cp0=@(-300,0,0) cp1=@(300,0,0)

effect antimage_blink_end = unfold colour=#FFF4EE..#FF9AB8 ring=#FF9AB8
effect antimage_counter = panes colour=#FF7AA8 height=-12
  preview cp0=@(0,0,55)
effect antimage_spellshield_reflect = deflect colour=#FF7AA8
effect antimage_blade_hit = slash colour=#FF9AB8 size=44
effect antimage_manabreak_enemy_debuff = debuff colour=#4F8CFF shape=shard
effect antimage_manabreak_slow = rising colour=#4F8CFF shape=chevron rate=4 time=0.5 from=80 speed=-100 rotation=180

// Control point 0 is on the victim's body, 1.x is the radius.
effect antimage_manavoid = rim r=cp1.x life=0.9 colour=#FF6A9A
  drops: shard; burst 10; ring 150 even 10 speed -900; life 0.15; radius 24..30; face inward; colour #3F7CFF; bright 1.5; size 1>0.3; bias 20; > sprite
  void: disc; life 0.16; radius 62; colour #1E2A4A; bright 1.2; size 0.2>1.1; bias 10; > sprite
  + splat colour=#FF5A92 r=cp1.x*0.66; after 0.14
  + shock colour=#FF9AB8 r=cp1.x life=0.42; after 0.14
  scraps: shard/feather; burst 9; after 0.14; ring 30 wide 20 even 9 speed 560..800; life 0.35..0.45; radius 20..26; rotation 0..360; spin -600..600; colour #4F8CFF..#FFB8CE; bright 1.3; velocity (0,0,60)..(0,0,180); gravity 300; drag 0.08; size 1>1@0.5>0.2; > sprite
  + light colour=#FF6A9A r=600; after 0.14
  + quake; after 0.14
  preview cp0=@(0,0,55) cp1=(450,0,0)
