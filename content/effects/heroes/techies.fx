in units/heroes/hero_techies

effect techies_base_attack = fireball colour=#E83A2A flames=#FFC62E r=14
