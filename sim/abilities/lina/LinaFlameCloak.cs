namespace Kelvo.Sim;

/// <summary>Spell power and magic resistance for a while, with full stacks at once.</summary>
[Ability("lina_flame_cloak")]
public sealed class LinaFlameCloak : KitAbility
{
    public override bool ShowsInstantCast => true;

    public override void OnSpellStart()
    {
        Owner.PlaySound("Hero_Lina.FlameCloak.Cast");
        Apply<FlameCloakBuff>(Owner, V("flame_cloak_duration"));
        Owner.Logic<LinaFierySoul>()?.FillStacks();
    }
}

/// <summary>The cloak.</summary>
public sealed class FlameCloakBuff : Modifier
{
    private const string CloakFx = "particles/units/heroes/hero_lina/lina_flame_cloak.qpcf";

    public override string StatusEffect => "particles/status_fx/status_effect_lina_flame_cloak.qpcf";
    public override string ActivityModifier => "flame_cloak";
    public override float MagicResistPct => V("magic_resistance");
    public override float SpellAmpPct => V("spell_amp");

    public override void OnCreated()
    {
        Effect = Fx.From(CloakFx, Parent).Bind(1, Parent);
        Parent.PlaySound("Hero_EmberSpirit.FlameGuard.Cast");
    }
}
