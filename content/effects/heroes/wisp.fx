in units/heroes/hero_wisp

effect wisp_base_attack = orb colour=#FFD070 core=#FFFFFF r=12
