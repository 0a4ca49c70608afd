namespace Kelvo.Sim;

/// <summary>Channels a tornado, which outlives the channel for a while; a wild creep sends it after the killer of its kin.</summary>
[CreepSpell("enraged_wildkin_tornado")]
public sealed class WildkinTornado(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    public const string Tornado = "npc_kelvo_enraged_wildkin_tornado";
    public const string Wildkin = "npc_kelvo_neutral_enraged_wildkin";
    public const string SummonSound = "n_creep_Wildkin.SummonTornado";
    public const string WindSound = "n_creep_Wildkin.Tornado";
    public const float Linger = 10;
    public const float WatchRadius = 500;

    private const int OneChanceIn = 3;

    private HeroUnit? remembered;

    /// <summary>The tornado of the last cast.</summary>
    public CreepUnit? Spawned { get; private set; }

    public override bool CastByNeutralAI => true;
    public override AbilityBehavior NeutralAICastType => AbilityBehavior.UnitTarget;

    protected override Modifier CreateIntrinsic() => new Watch(this);

    protected override void OnSpellStart()
    {
        Spawned = CallUp(Tornado, CursorPosition);
        Spawned.SetBaseMoveSpeed(V("tornado_base_movespeed"));
        Spawned.FindClearSpace(avoidUnits: false);
        Spawned.Orders.autoAcquire = false;
        (Spawned.Ability(TornadoTempest.Name) as TornadoTempest)?.Follow = CursorTarget;
    }

    protected override void OnChannelFinish(bool interrupted)
    {
        if (Spawned is not null)
            Apply<NeutralKillTimer>(Spawned, Linger);
    }

    protected override void Brain()
    {
        if (remembered is not { } killer || SimRandom.Range(0, OneChanceIn) != 0)
            return;

        remembered = null;
        if (killer.IsAlive)
            Want(killer);
    }

    public sealed class Watch(WildkinTornado spell) : NeutralPassiveModifier
    {
        public override void OnUnitDied(Unit victim, DamageInfo killingBlow)
        {
            if (killingBlow.Attacker is HeroUnit killer && victim.Def.Name == Wildkin && Parent.DistanceTo(victim) <= WatchRadius)
                spell.remembered = killer;
        }
    }
}
