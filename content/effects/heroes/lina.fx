// Flame and wax: paper flames and candles.
in units/heroes/hero_lina

effect lina_base_attack = fireball colour=#FFB030 r=15

effect lina_spell_dragon_slave = wave colour=#FF7A1E front=#FF6A14 size=32..42 n=5 width=[lina_dragon_slave.dragon_slave_width_end] growth=[lina_dragon_slave.dragon_slave_width_initial]/[lina_dragon_slave.dragon_slave_width_end]>1@0.8
  candles: flame; at root; rate 9; offset (-90,-110,0)..(-90,110,0); local; ground 16; life 0.35..0.5; radius 18..24; rotation -6..6; colour #FF8A1E; bright 1.7; size 0.3>1@0.15>1@0.3>0.1; detail medium; > sprite upright
  + light colour=#FF8A30 r=420 life=held; at root; lock

effect lina_spell_dragon_slave_impact = burning rate=20 time=0.2

// Control point 1.x is the radius. Only her own side sees the warning.
effect lina_spell_light_strike_array_ray_team = rim r=cp1.x life=held colour=#FF8A1E
  + filling r=cp1.x life=0.5 colour=#FF7A1E
  candles: flame; burst 8; ring cp1.x*0.88 even 8; life held; ground 14; radius 16..19; colour #FF8A1E; bright 1.5; size 0.2>1@0.1; > sprite upright
  preview cp1=(225,0,0) release=0.5

effect lina_spell_light_strike_array = crack colour=#7A2A14 r=cp1.x*0.92
  + rim r=cp1.x life=0.6 colour=#FF8A1E
  + splat colour=#FF9A2A r=cp1.x*1.05
  pillars: flame; burst 8; ring cp1.x*0.3 wide cp1.x*0.4 even 8; life 0.26..0.32; ground 48; radius 50..64; rotation -8..8; colour #FF5E10; bright 1.7; size 0.3>1.1@0.15>1.1@0.25>0.05; > sprite upright
  + chips colour=#FFE9C0 n=5 r=12..17 speed=280..460; offset (0,0,30)
  + light colour=#FF8A30 r=480 life=0.45
  + shake
  preview cp1=(225,1,1)

effect lina_spell_laguna_blade
  wax: band; burst 6; span cp0>cp1 arc 18; life 0.45; radius 10; colour #E84A14; bright 1.35; size 0.3>1@0.1>1@0.4>0.1; > rope
  + lightning colour=#FFA02A width=76 life=0.38 size=48
  drips: flame; burst 5; after 0.04; path cp0>cp1 arc 18; life 0.4..0.6; radius 15..20; rotation -10..10; colour #FF7A1E; bright 1.7; velocity (0,0,-40)..(0,0,-110); gravity 100; size 0.4>1@0.2>1@0.4>0.1; bias 10; > sprite
  + ripple colour=#FFB04A r=110; at cp1; after 0.05
  + light colour=#FF8A30 r=400; at cp1
  + quake; at cp1

// Control point 1.x is the number of stacks.
effect lina_fiery_soul
  flames: flame; rate cp1.x*0.6; ring 42; life 1.2; offset (0,0,20); radius 10; colour #FF8A1E; bright 1.7; lock; around 200; size 0>1@0.15>1@0.8>0; release 0.2; > sprite
  preview cp1=(5,0,0)

effect lina_flame_cloak = burning rate=9; at cp1
  preview cp1=@(0,0,0)
effect lina_supercharge_buff = buff colour=#FF8A1E
effect units/heroes/hero_jakiro/jakiro_liquid_fire_debuff = burning

// The flame is out.
effect lina_snuffed
  smoke: puff; rate 9 for 0.5; life 0.7; radius 9..13; rotation 0..360; colour #8A8494; alpha 0.8; bright 1.1; velocity (-14,0,70)..(14,0,110); size 0.3>1@0.3>0.15; > sprite
  preview cp0=@(0,0,55)
