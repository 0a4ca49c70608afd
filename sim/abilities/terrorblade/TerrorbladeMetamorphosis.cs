namespace Kelvo.Sim;

/// <summary>
/// Turns the hero and his illusions near him into ranged demons. An aura keeps an applier on each, which starts a transformation,
/// whose end is the form; the form goes when the applier does.
/// </summary>
[Ability("terrorblade_metamorphosis")]
public sealed class TerrorbladeMetamorphosis : KitAbility
{
    public const string TurnGesture = "ACT_KELVO_CAST_ABILITY_3";
    public const string TurnBackGesture = "ACT_KELVO_CAST_ABILITY_3_END";

    public override float HoldSeconds => V("transformation_time");

    public override void OnPhaseStart() => Apply<TerrorbladeTransforming>(Owner, 1);

    public override void OnSpellStart() => Begin(V("duration"));

    /// <summary>Starts the form, or lets a running one last longer.</summary>
    public void Prolong(float seconds)
    {
        if (Own<TerrorbladeMetamorphosisAura>() is not { } aura)
        {
            Begin(seconds);
            return;
        }
        aura.SetDuration(aura.Remaining + seconds);
        Owner.PlayGesture(TurnGesture);
    }

    private void Begin(float duration)
    {
        Own<TerrorbladeDemonZealAura>()?.Destroy();
        Apply<TerrorbladeMetamorphosisAura>(Owner, duration);
    }
}

/// <summary>Marks the hero from the start of the cast point.</summary>
public sealed class TerrorbladeTransforming : KitFixture;

/// <summary>The time that the form has left.</summary>
public sealed class TerrorbladeMetamorphosisAura : TerrorbladeAura<TerrorbladeMetamorphosisApplier>
{
    protected override float Radius => V("metamorph_aura_tooltip");
    protected override bool ReachesReflections => false;
}

/// <summary>Being within the aura.</summary>
public sealed class TerrorbladeMetamorphosisApplier : KitFixture
{
    public override bool IsHidden => Parent == Caster;

    public override void OnCreated() => Apply<TerrorbladeMetamorphosisTransform>(Parent, V("transformation_time"));

    /// <summary>The form lasts as long as the aura, also on illusions that are copied in it.</summary>
    public override void OnRefresh()
    {
        float auraLeft = Caster!.Find<TerrorbladeMetamorphosisAura>()?.Remaining ?? 0;
        Parent.Find<TerrorbladeMetamorphosisModifier>()?.SetDuration(auraLeft + Duration);
    }

    public override void OnDestroy()
    {
        Parent.Find<TerrorbladeMetamorphosisTransform>()?.Destroy();
        Parent.Find<TerrorbladeMetamorphosisModifier>()?.Destroy();
    }
}

/// <summary>The helpless moment of turning. Only one that runs its time leads to the form.</summary>
public sealed class TerrorbladeMetamorphosisTransform : KitFixture
{
    private const string TurnFx = "particles/units/heroes/hero_terrorblade/terrorblade_metamorphosis_transform.qpcf";

    public override bool Stunned => true;
    public override string ActivityModifier => "metamorphosis";

    public override void OnCreated()
    {
        Parent.PlaySound("Hero_Terrorblade.Metamorphosis");
        Parent.PlayGesture(TerrorbladeMetamorphosis.TurnGesture);
        Fx.On(TurnFx, Parent);
    }

    public override void OnDestroy()
    {
        if (Expired)
            Apply<TerrorbladeMetamorphosisModifier>(Parent, V("duration"), Parent);
    }
}

/// <summary>The demon form.</summary>
public sealed class TerrorbladeMetamorphosisModifier : KitFixture
{
    private const string DemonFx = "particles/units/heroes/hero_terrorblade/terrorblade_metamorphosis.qpcf";
    private const string HeadFx = "particles/units/heroes/hero_terrorblade/terrorblade_metamorphosis_head.qpcf";
    private const string EndFx = "particles/units/heroes/hero_terrorblade/terrorblade_metamorphosis_transform_end.qpcf";

    /// <summary>The new model must be there before anything holds on to its head.</summary>
    private const float HeadDelay = 0.1f;

    public override string ModelChange => "models/heroes/terrorblade/demon.qmdl";
    public override int ModelPriority => 2;
    public override float ModelScalePct => -10;
    public override string ActivityModifier => "metamorphosis";
    public override string SoundSet => "Hero_Terrorblade_Morphed";
    public override string ProjectileName => "particles/units/heroes/hero_terrorblade/terrorblade_metamorphosis_base_attack.qpcf";
    public override bool RangedAttack => true;
    public override float AttackRangeBonus => V("bonus_range");
    public override float BaseAttackTimeOverride => V("base_attack_time");
    public override float BaseAttackBonusDamage => V("bonus_damage");
    public override float MoveSpeedFlat => -V("speed_loss");
    public override Modifier DuplicateForIllusion => new TerrorbladeMetamorphosisModifier();

    public override void OnCreated()
    {
        Effect = Fx.On(DemonFx, Parent).Size(9, Parent is IllusionUnit ? 1 : 0);
        SimDelay.After(HeadDelay, () =>
        {
            if (IsAttached && Exists(Parent))
                Hold(Fx.On(HeadFx, Parent).Bind(0, Parent, "attach_eye_r").Bind(1, Parent, "attach_eye_l").Bind(2, Parent, "attach_mouth"));
        });
    }

    public override void OnDestroy()
    {
        Parent.Find<TerrorbladeMetamorphosisApplier>()?.Destroy();
        if (!Parent.IsAlive)
            return;
        Parent.PlayGesture(TerrorbladeMetamorphosis.TurnBackGesture);
        if (Parent is not IllusionUnit)
            Fx.On(EndFx, Parent);
    }
}
