// The colours that a unit's body takes on, and how strongly.
in status_fx

effect status_effect_frost = status colour=#8CD0FF amount=0.18
effect status_effect_frost_armor = status colour=#8CD0FF amount=0.12
effect crystal_maiden_crystal_clone = status colour=#C8ECFF amount=0.85
effect status_effect_burn = status colour=#FF7A22 amount=0.18
effect status_effect_beserkers_call = status colour=#E8402A amount=0.18
effect status_effect_bloodrage = status colour=#D02A3A amount=0.18
effect status_effect_avatar = status colour=#FFD24A amount=0.22
effect status_effect_ghost = status colour=#9CF0C8 amount=0.45
effect status_effect_illusion = status colour=#4F8CFF amount=0.5
effect status_effect_omnislash = status colour=#2FC886 amount=0.18
effect status_effect_blademail = status colour=#A8B0BC amount=0.22
effect status_effect_shield_rune = status colour=#9CE4FF amount=0.18
effect status_effect_veil = status colour=#9A5CF0 amount=0.22
effect status_effect_orb_of_blight = status colour=#8A9A2E amount=0.15
effect status_effect_brewmaster_thunder_clap = status colour=#B08A5A amount=0.22
effect status_effect_dark_willow_shadow_realm = status colour=#B8B0D8 amount=0.15

// Whoever is dead looks it before the fall has ended.
effect status_effect_dead = status colour=#8C8898 amount=0.75
