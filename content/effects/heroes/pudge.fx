// Iron, apron red and pickle: links and teeth.
in units/heroes/hero_pudge

// The hook leaves his hand, control point 0, and chases point 1 at the speed in 2.x: the far end, then the victim or the hand.
effect pudge_meathook
  root: none; life held; release 0; homing cp1 cp2.x
  chain: chain; burst 2; span root>cp0; life held; release 0; radius 12; colour #A8B0BC; bright 1.25; bias 10; > rope every 44
  hook: hook; at root; life held; release 0; radius 40; colour #F0B83A; bright 1.3; lock; face cp0; bias 30; > sprite
  dust: puff; at root; rate 12; life 0.35; ground 8; radius 13..18; colour #C8B090; bright 1.2; size 0.5>1@0.2>1@0.3>0.1; detail medium; > sprite
  preview cp0=@(-450,0,60) cp1=@(450,0,60) cp2=(1300,900,100) release=0.75

effect pudge_meathook_impact = hit colour=#E8402A size=38 n=5 shape=chip chips=#E86050
  preview cp0=@(0,0,55)

effect pudge_rot = hazard colour=#A8B82A
  broth: puff; rate 8; ring cp1.x*0.2 wide cp1.x*0.6 even 3.4; life 0.9; ground 1; radius 46..58; rotation 0..360; colour #8A9A2E; bright 1.1; alpha 0.36; lock; size 0.3>1@0.3; fade out 0.4; > sprite flat
  bubbles: disc; rate 5; ring cp1.x*0.2 wide cp1.x*0.7; life 0.55; offset (0,0,6); radius 7..11; colour #C8D83A; bright 1.35; velocity (0,0,40)..(0,0,80); lock; size 0.2>1@0.7>1.3; fade out 0.12; > sprite
  + orbit colour=#4A4A20 shape=wing n=3 r=6 ring=90 height=40 turn=190; bob 10 2; detail medium
  preview cp1=(250,1,250)

// One bite: two rows of teeth close on the victim.
effect pudge_dismember
  upper: tooth; burst 5; row (-44,0,135)>(44,0,135); life 0.34; radius 17; rotation 180; colour #FFF0D8; bright 1.05; velocity (0,0,-420); drag 0.2; fade out 0.3; bias 30; > sprite
  lower: tooth; burst 5; row (-44,0,-5)>(44,0,-5); life 0.34; radius 17; colour #FFE4C0; bright 1.05; velocity (0,0,420); drag 0.2; fade out 0.3; bias 30; > sprite
  + hit colour=#D8342A size=30 n=5 shape=chip chips=#E86050; offset (0,0,62); after 0.1

effect pudge_rot_recipient = poisoned
effect pudge_fleshheap_count = cheer colour=#E8604A
effect pudge_fleshheap_block_activation = panes colour=#E8604A life=0.8 r=78
