namespace Kelvo.Sim;

/// <summary>A wounded wolf howls, and those around it hit more softly.</summary>
[CreepSpell("giant_wolf_intimidate")]
public sealed class GiantWolfIntimidate(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    public const int HpThreshold = 50;

    public override bool CastByNeutralAI => true;
    public override AbilityBehavior NeutralAICastType => AbilityBehavior.NoTarget;

    protected override void OnSpellStart()
    {
        using var victims = Victims();
        foreach (var victim in victims)
            Apply<Fear>(victim, V("duration"));

        Fx.On("particles/neutral_fx/wolf_intimidate_howl_cast.qpcf", Npc).Bind(1, Npc, Attachments.Attack1).Size(2, V("radius"));
    }

    protected override void Brain()
    {
        if (HpPct(Npc) > HpThreshold)
            return;

        using var victims = Victims();
        if (victims.Count > 0)
            Want(null);
    }

    private RentedList<Unit> Victims() => Enemies(Npc.Position, V("radius"), TargetType.Hero | TargetType.Basic, TargetFlags.NoInvis);

    /// <summary>Lowers all damage that its carrier deals.</summary>
    public sealed class Fear : Modifier
    {
        public override float DamageOutgoingMultPct => -Floored("damage_reduction");
    }
}
