// What happens to one unit. Control point 0 is at its feet unless a recipe says otherwise.
// Over the head stands what it cannot do, at the feet why it cannot move.

recipe body_hit colour size=24 n=4 shape=shard chips=$colour
  + hit colour=$colour size=$size n=$n shape=$shape chips=$chips; offset (0,0,64)

// Control point 0 is on the body.
recipe slash colour size=40
  slash: crescent; life 0.16; radius $size; rotation -70..-30; spin -520; colour $colour; bright 1.5; size 0.8>1.15; fade out 0.45; over; bias 14; > sprite
  preview cp0=@(0,0,55)

recipe heal colour=#6FE868 leaves=#4FB84A
  + rosette colour=$leaves
  + rising colour=$colour shape=plus rate=7 time=0.5 from=26 speed=75
  + light colour=$colour r=120 life=0.6

recipe healing colour=#6FE868 shape=plus
  + rosette colour=$colour life=0.6 size=16
  + rising colour=$colour shape=$shape rate=2 from=26 speed=75

recipe mana time=0.55 rate=14 colour=#2F7CFF
  drops: shard; rate $rate for $time; ring 76 wide 8; life 0.4; offset (0,0,20)..(0,0,90); radius 11..15; colour $colour; lock; attract cp0 700; around 240; size 0.3>1@0.25>1@0.6>0.3; > sprite
  pool: ring; life 0.7; ground 2; radius 57; colour $colour; size 1.25>0.4; spin 120; fade in 0.12 out 0.5; lock; > sprite flat

recipe buff colour=#FFC63A shape=chevron
  + ripple colour=$colour r=61; lock
  + rising colour=$colour shape=$shape

recipe cheer colour=#FFC63A shape=chevron
  + ripple colour=$colour r=73; lock
  + rising colour=$colour shape=$shape rate=6 time=0.4

recipe debuff colour=#E04A6E shape=chevron rotation=180
  + rosette colour=$colour shape=tooth size=10 r=61 life=0.5
  + rising colour=$colour shape=$shape rate=2 from=70 speed=-105 rotation=$rotation

recipe burning colour=#FF6A14 rate=9 time=0
  burn: flame; rate $rate for $time; ring 42 wide 8 even 2.5; life 0.45; offset (0,0,14)..(0,0,28); radius 14..19; rotation -8..8; colour $colour; bright 1.6; lock; size 0.3>1@0.25>1@0.4>0.1; > sprite upright

recipe poisoned colour=#A8B82A
  + rising colour=$colour shape=disc rate=3 from=20 speed=60 r=6..9 bright=1.5

recipe slow colour=#4A70B8 shape=chevron arrows=#A8C8FF
  patch: puff; burst 6; ring 42 even 6; life held; ground 2; radius 22..26; rotation 0..360; colour $colour; alpha 0.8; bright 1.2; size 0.3>1@0.12; settle 0.65; lock; > sprite flat
  + rising colour=$arrows shape=$shape rate=1.5 from=60 speed=-100 rotation=180 bright=1.2

recipe haste colour
  streaks: streak; rate 9; sphere 12..35 flat; life 0.3; offset (0,0,10)..(0,0,46); radius 7..9; colour $colour; bright 1.25; velocity (-120,0,0); local; size 1>0.2; > trail 40..70
  arrow: chevron; life held; offset (68,0,0); ground 3; radius 21; colour $colour; bright 1.3; local; lock; face forward; pulse 0.12 3; > sprite flat

recipe root colour=#7FA83A..#9A8A3A shape=vine ground=#6A4428
  hole: crack; life held; ground 2; radius 80; colour $ground; size 0.4>1@0.1; lock; > sprite flat
  vines: $shape; burst 5; ring 46 even 5 yaw -90; life held; offset (0,0,20); radius 42; colour $colour; bright 1.45; size 0.1>1.12@0.09>1@0.18; lock; > sprite upright
  + chips colour=#A07A50 shape=chip r=7..11 speed=120..220; offset (0,0,6)

// Control point 0 is over the head.
recipe stun life=held n=3
  halo: band; burst 10; ring 21 even 10; life $life; radius 2; colour #8A5A2E; bright 1.2; lock; > rope closed flat
  stars: burst; burst $n; ring 21 even $n; life $life; offset (0,0,2); radius 11.5; colour #FFB420; bright 1.5; lock; around 260; spin 200; size 0.2>1.15@0.1>1@0.18; bias 14; > sprite
  pop: ring; life 0.16; radius 30; colour #FFD060; size 0.4>1.2; fade out 0.5; > sprite
  preview cp0=@(0,0,115)

// A sign over the head, where control point 0 is, and far enough up the screen to clear the health bar.
recipe badge colour shape back=#3A2C44 rotation=0 lift=14 up=58
  back: disc; life held; offset ($up,0,$lift); local; radius 15; colour $back; bright 1.3; lock; size 0.2>1.2@0.1>1@0.18; bias 30; > sprite
  sign: $shape; life held; offset ($up,0,$lift); local; radius 10.5; rotation $rotation; colour $colour; bright 1.2; lock; size 0.2>1.2@0.1>1@0.18; bias 34; > sprite
  preview cp0=@(0,0,115)

recipe disarm lift=14 up=58
  + badge colour=#E8E4DC shape=blade back=#5A6A8A lift=$lift up=$up
  stitch: cross; life held; offset ($up,0,$lift); local; radius 15; colour #F03A2A; bright 1.2; lock; size 1.9>1@0.1; bias 38; > sprite

recipe shield colour
  + panes colour=$colour

// Control point 0 is on the body.
recipe deflect colour
  deflect: ring; life 0.2; radius 50; colour $colour; bright 1.2; size 0.4>1.2; fade out 0.4; bias 30; > sprite
  shards: panel; burst 5; ring 30 even 5 speed 160..220; life 0.35; radius 14..18; rotation 0..360; spin -400..400; colour $colour; bright 1.3; drag 0.06; size 1>1@0.5>0.2; > sprite
  preview cp0=@(0,0,55)

recipe vanish colour=#9A8CB8
  + dust colour=$colour r=30 size=20..26

recipe fold colour=#F4EEFF..#B8D0FF star=#DCE8FF
  fold: feather; burst 6; sphere 34..52; offset (0,0,50); life 0.3; radius 18..24; rotation 0..360; spin 500; colour $colour; bright 1.05; attract cp0 1400; size 1>0.15; bias 10; > sprite
  cutout: star; offset (0,0,50); life 0.14; radius 52; colour $star; bright 1.2; size 1.2>0.15; bias 16; > sprite

recipe unfold colour=#F4EEFF..#B8D0FF ring=#B8D0FF shape=feather
  + ripple colour=$ring r=76 life=0.28
  unfold: $shape; burst 6; sphere 10..18 speed 170..260 up; offset (0,0,44); life 0.4; radius 14..19; rotation 0..360; spin -300..300; colour $colour; bright 1.05; gravity 140; drag 0.09; size 1>1@0.5>0.3; > sprite

recipe summon colour=#E8B83A
  rune: spiral; life 0.8; ground 2; radius 62; spin -260; colour $colour; bright 1.4; size 0.1>1@0.2; fade out 0.3; > sprite flat
  + hoop r=58 life=0.8 colour=$colour
  + chips colour=$colour n=5 shape=chip/leaf; offset (0,0,20)

recipe shatter colour shape=chip n=8
  + chips colour=$colour n=$n shape=$shape r=10..15; offset (0,0,40)
  + dust n=4

recipe status colour amount
  root: none; life held; release 0.2; tint $colour $amount

// The hands and feet of a figure on two legs.
snapshot limbs
  (0,30,50)@hand_l (0,-12,6)@foot_r (0,-30,50)@hand_r (0,12,6)@foot_l

// Glints that go with the unit's hands and feet.
recipe glinting colour
  glints: star; rate 6; on limbs; life 0.6; radius 12..15; colour $colour; bright 1.4; size 0.1>1@0.3>0.1; over; > sprite
