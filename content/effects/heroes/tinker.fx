in units/heroes/hero_tinker

effect tinker_base_attack = missile colour=#E88A4A shape=link tail=#3FA3A0
