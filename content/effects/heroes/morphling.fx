in units/heroes/hero_morphling

effect morphling_base_attack = orb colour=#2FB8E8 core=#E8FFFF
