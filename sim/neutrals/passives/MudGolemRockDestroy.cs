namespace Kelvo.Sim;

/// <summary>A slain golem falls into shards, which fight on for a while and belong to its camp.</summary>
[CreepSpell("mud_golem_rock_destroy")]
public sealed class MudGolemRockDestroy(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    public const string Golem = "npc_kelvo_neutral_mud_golem";
    public const string Shard = "npc_kelvo_neutral_mud_golem_split";

    private const float DamageSpread = 2;

    protected override Modifier CreateIntrinsic() => new OnDeath(this);

    private void Split()
    {
        for (int i = 0; i < Floored("shard_amount"); i++)
        {
            var shard = CallUp(Shard, Npc.Position);
            shard.SetBaseStats(V("shard_damage") - DamageSpread, V("shard_damage") + DamageSpread, V("shard_health"));
            shard.FindClearSpace();
            Apply<NeutralKillTimer>(shard, V("shard_duration"));
            if (Npc is { PlayerOwner: null, Camp: { } camp })
                Enrol(shard, camp);
        }
    }

    private void Enrol(CreepUnit shard, NeutralCamps.Camp camp)
    {
        var golem = Npc.Object.Get<NeutralAI>();
        var mind = shard.Object.Add<NeutralAI>();
        mind.Init(golem?.leashType ?? camp.PullType);
        mind.SetHome(golem?.home ?? shard.Position, golem?.homeRotation ?? shard.Object.Rotation);
        shard.Camp = camp;
        camp.Units.Add(shard);
        shard.AddModifier(new NeutralSleepAI(), shard, null, -1);
    }

    public sealed class OnDeath(MudGolemRockDestroy spell) : NeutralPassiveModifier
    {
        public override bool PersistsThroughDeath => true;

        public override void OnUnitDied(Unit victim, DamageInfo killingBlow)
        {
            if (victim != Parent || BrokenAtDeath || killingBlow.Attacker is not { } slayer || Parent.Def.Name != Golem)
                return;

            spell.Split();
            NeutralAI.CallForHelp(Parent, slayer);
        }
    }
}
