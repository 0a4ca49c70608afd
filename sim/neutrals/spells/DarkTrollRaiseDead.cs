namespace Kelvo.Sim;

/// <summary>Calls up helpers for a while; a wild creep does so when it is losing to a hero.</summary>
[CreepSpell("dark_troll_warlord_raise_dead")]
public sealed class DarkTrollRaiseDead(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    public const string Skeleton = "npc_kelvo_dark_troll_warlord_skeleton_warrior";
    public const float HeroRadius = 500;
    public const int HpThreshold = 49;

    private const float DamageSpread = 1;

    public override bool CastByNeutralAI => true;
    public override AbilityBehavior NeutralAICastType => AbilityBehavior.NoTarget;

    protected override void OnSpellStart()
    {
        for (int i = 0; i < Floored("skeletons_created"); i++)
        {
            var skeleton = CallUp(Skeleton, Npc.Position);
            skeleton.SetBaseStats(V("skeletons_damage") - DamageSpread, V("skeletons_damage") + DamageSpread, V("skeletons_health"));
            skeleton.FindClearSpace();
            Fx.At("particles/neutral_fx/skeleton_spawn.qpcf", skeleton.Position);
            Apply<NeutralKillTimer>(skeleton, V("duration"));
            Npc.PlaySound("n_creep_TrollWarlord.RaiseDead");
            skeleton.Orders.Attack(AttackTargetOf(Npc));
        }
    }

    protected override void Brain()
    {
        if (NeutralAI.Of(Npc) is { IsCamped: true } || Npc.Orders.IsCasting || HpPct(Npc) > HpThreshold)
            return;

        using var heroes = Enemies(Npc.Position, HeroRadius, TargetType.Hero);
        if (heroes.Count > 0)
            Want(null);
    }
}
