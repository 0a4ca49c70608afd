namespace Kelvo.Sim;

/// <summary>Replaces the hero's forged spirits by a new row of them in front of him.</summary>
[Ability("invoker_forge_spirit")]
public sealed class InvokerForgeSpirit : InvokerSpell
{
    public override string CastActivity => "ACT_KELVO_CAST_FORGE_SPIRIT";

    public override void OnSpellStart()
    {
        int count = Math.Min(Whole("extra_spirit_count_quas"), Whole("extra_spirit_count_exort"));
        Summon.DismissAll<ForgedSpiritUnit>(Owner);
        Owner.PlaySound("Hero_Invoker.ForgeSpirit");
        float hull = GameData.Unit(ForgedSpiritUnit.Npc)?.HullRadius ?? 0;
        var ahead = new Course(Owner.Position, Facing);
        for (int i = 0; i < count; i++)
            Forge(ahead.At(hull + Owner.HullRadius) - ahead.Left * KelvoUnits.U(hull * (2 * i - (count - 1))));
    }

    public void Forge(Vector3 point, Unit? quarry = null) => new ForgedSpiritUnit(this, quarry).Spawn(point);
}

/// <summary>A spirit whose attacks melt the armour of heroes. Its values are those of the moment it was forged.</summary>
public sealed class ForgedSpiritUnit(InvokerForgeSpirit forge, Unit? quarry) : Follower
{
    public const string Npc = "npc_kelvo_invoker_forged_spirit";
    public const string MeltingStrikeName = "forged_spirit_melting_strike";

    private readonly float armorPerAttack = forge.V("armor_per_attack");

    public override float BaseMaxHealth { get; } = forge.V("spirit_hp");
    public override float BaseMaxMana { get; } = forge.V("spirit_mana");
    public override float BaseArmor { get; } = forge.V("spirit_armor");
    public override float BaseDamageMin { get; } = forge.V("spirit_damage");
    public override float BaseDamageMax => BaseDamageMin;

    public static int CountOf(HeroUnit owner) => CountOf<ForgedSpiritUnit>(owner);

    public void Spawn(Vector3 point)
    {
        if (!Enter(Npc, forge.Owner, point, forge.V("spirit_duration")))
            return;
        AddModifier(new ForgedSpiritRange(forge.V("spirit_attack_range")), this, null, -1);
        OnEachHit(MeltingStrike);
        Orders.Attack(quarry);
    }

    /// <summary>It fights the one it was forged beside, however far away its hero is, and goes to him afterwards.</summary>
    protected override void Decide()
    {
        if (quarry is null || Orders.Target != quarry)
            base.Decide();
    }

    private void MeltingStrike(Unit target)
    {
        if (!target.LooksLikeHero || !IsEnemy(target) || target.IsDebuffImmune || GameData.Ability(MeltingStrikeName) is not { } strike)
            return;
        var debuff = forge.Apply<MeltingStrikeDebuff>(target, strike.Value("duration", 1));
        if (debuff?.Stacks < Maths.RoundEven(strike.Value("max_armor_removed", 1)))
        {
            debuff.Stacks++;
            debuff.Removed += armorPerAttack;
        }
    }
}

/// <summary>The reach that the orbs add to a spirit's attack.</summary>
public sealed class ForgedSpiritRange(float bonus) : KitPassive
{
    public override float AttackRangeBonus => bonus;
}

/// <summary>The armour that all spirits of one hero have melted away.</summary>
public sealed class MeltingStrikeDebuff : KitDebuff
{
    public float Removed;

    public override string Icon => ForgedSpiritUnit.MeltingStrikeName;
    public override float Armor => -Removed;

    public override bool DispellableBy(bool strong) => false;
}
