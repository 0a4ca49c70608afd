// Names that look like another effect, whose control points and life they share. Below each effect: "folder: names".

alias msg_fx/msg_gold
  msg_fx: msg_xp msg_spell msg_damage msg_poison msg_heal msg_mana_add msg_mana_loss
  units/heroes/hero_alchemist: alchemist_lasthit_msg_gold
alias msg_fx/msg_miss
  msg_fx: msg_evade msg_force_miss

alias status_fx/status_effect_frost
  status_fx: status_effect_snapfire_ice
alias status_fx/status_effect_burn
  status_fx: status_effect_lina_flame_cloak
alias status_fx/status_effect_bloodrage
  status_fx: status_effect_battle_hunger
  units/heroes/hero_pudge: pudge_fleshheap_status_effect
alias status_fx/status_effect_avatar
  status_fx: status_effect_combo_breaker
alias status_fx/status_effect_ghost
  status_fx: status_effect_wraithking_ghosts
alias status_fx/status_effect_omnislash
  status_fx: status_effect_swiftslash status_effect_forcestaff
alias status_fx/status_effect_veil
  status_fx: status_effect_nullifier status_effect_slardar_amp_damage status_effect_lone_druid_savage_roar
  items3_fx: status_effect_mage_slayer_debuff
alias status_fx/status_effect_orb_of_blight
  status_fx: status_effect_prowler_shaman_stomp

alias generic_hero_status/respawn
  items_fx: aegis_respawn
alias generic_gameplay/generic_disarm
  items2_fx: heavens_halberd
  units/heroes/hero_sniper: concussive_grenade_disarm

alias neutral_fx/gnoll_poison_debuff
  items2_fx: orb_of_venom
  items3_fx: witch_blade_debuff
  items4_fx: hydras_breath_burn_debuff
alias neutral_fx/kobold_speed_buff
  items_fx: harpoon_pull
  items8_fx: crellas_crozier_buff
alias items_fx/diffusal_slow
  items8_fx: crellas_crozier_debuff
  units/heroes/hero_sniper: sniper_headshot_slow sniper_shard_concussive_grenade_slow
  units/heroes/hero_skeletonking: wraith_king_reincarnate_slow_debuff
alias items_fx/healing_flask
  items2_fx: urn_of_shadows_heal
  items6_fx: essence_distiller_heal
alias items_fx/arcane_boots_recipient
  items3_fx: mango_active
alias items_fx/blink_dagger_start
  items_fx: abyssal_blink_start
  items3_fx: blink_arcane_start blink_overwhelming_start blink_swift_start
alias items_fx/blink_dagger_end
  items3_fx: blink_arcane_end blink_overwhelming_end blink_swift_end
alias items_fx/chain_lightning
  neutral_fx: harpy_chain_lightning harpy_chain_lightning_head
alias items_fx/generic_item_spell_caster
  items8_fx: specialists_array_follower
alias items_fx/necronomicon_spawn
  items_fx: necronomicon_spawn_warrior
alias items_fx/witch_blade/witch_blade_base
  items4_fx: hydras_breath
alias items2_fx/mekanism_recipient_subtle
  items3_fx: fish_bones_active
alias items2_fx/urn_of_shadows
  items4_fx: spirit_vessel_cast
  items6_fx: essence_distiller
alias items2_fx/urn_of_shadows_damage
  items4_fx: spirit_vessel_damage
  items6_fx: essence_distiller_damage
alias items2_fx/rod_of_atos
  items3_fx: gleipnir_root
alias items2_fx/rod_of_atos_attack
  items3_fx: gleipnir_projectile
alias items2_fx/shadow_amulet
  items3_fx: glimmer_cape_initial
alias items3_fx/warmage_recipient
  items3_fx: warmage_recipient_nonhero
alias items5_fx/javelin_tgt
  items5_fx: monkey_king_bar_tgt

alias units/heroes/hero_lion/lion_spell_voodoo
  items_fx: item_sheepstick
alias units/heroes/hero_jakiro/jakiro_liquid_fire_debuff
  items4_fx: meteor_hammer_spell_debuff
alias units/heroes/hero_invoker/invoker_base_attack
  units/heroes/hero_invoker_kid: invoker_kid_base_attack_quas invoker_kid_base_attack_wex invoker_kid_base_attack_exort invoker_kid_base_attack_all
alias units/heroes/hero_invoker/invoker_quas_orb
  units/heroes/hero_invoker: invoker_quas_sphere
alias units/heroes/hero_invoker/invoker_wex_orb
  units/heroes/hero_invoker: invoker_wex_sphere
alias units/heroes/hero_invoker/invoker_exort_orb
  units/heroes/hero_invoker: invoker_exort_orb_sphere
alias units/heroes/hero_jakiro/jakiro_liquid_fire_debuff
  units/heroes/hero_invoker: invoker_forge_spirit_ambient
alias neutral_fx/gnoll_poison_debuff
  units/heroes/hero_broodmother: broodmother_spiderling_ambient
