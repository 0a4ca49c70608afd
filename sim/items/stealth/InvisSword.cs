namespace Kelvo.Sim;

/// <summary>Invisibility until the next attack, which strikes harder; the upgrade's strike also breaks the victim's passives.</summary>
[ItemBehaviour("item_invis_sword", false)]
[ItemBehaviour("item_silver_edge", true)]
public sealed class InvisSwordLogic(bool silver) : ItemLogic
{
    public override Modifier? CreateIntrinsic() => silver ? new InvisEdgePassive() : null;

    public override void OnSpellStart()
    {
        Apply(Owner, new WindWalk(V("windwalk_fade_time"), silver), V("windwalk_duration"));
        Owner.PlaySound("KELVO_Item.InvisibilitySword.Activate");
    }
}

/// <summary>The sword's invisibility, with speed and a harder first blow.</summary>
public sealed class WindWalk(float fadeTime, bool silver) : FadeInvisibility(fadeTime)
{
    /// <summary>What is left of the body shows the hero to its own side and, once it is revealed, to the enemy.</summary>
    private const float FullFade = 0.65f;

    public override bool IsPurgable => false;
    public override bool IsPurgeException => false;
    public override bool CannotMiss => silver;
    public override bool NoUnitCollision => silver || Faded;
    public override float MoveSpeedPct => V("windwalk_movement_speed");
    public override float Translucency => FullFade * FadeLevel;

    public override string? AttackActivity(Unit target) => Faded ? Activities.CritAttack : null;

    public override float PostCritBonusDamage(Unit target) =>
        Faded && target is not (BuildingUnit or WardUnit) ? V("windwalk_bonus_damage") : 0;

    public override void OnCreated() => Fx.On("particles/generic_hero_status/status_invisibility_start.qpcf", Parent);
}

/// <summary>Marks the attack out of invisibility, because the invisibility is gone before the attack may miss or land.</summary>
public sealed class InvisEdgePassive : ProcPassive
{
    public override void OnAttackStart(AttackRecord r)
    {
        if (Parent.Find<WindWalk>() is { Faded: true })
        {
            r.CannotMiss = true;
            Procs.Add(r.Id);
        }
    }

    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        if (Procs.Take(r.Id) && r.Target is { IsMagicImmune: false } and not (BuildingUnit or WardUnit))
        {
            Apply<SilverEdgeBreak>(r.Target, V("backstab_duration"));
            r.Target.PlaySound("KELVO_Item.SilverEdge.Target");
        }
    }
}

/// <summary>The break that also caps its parent's speed.</summary>
public sealed class SilverEdgeBreak : BreakDebuff
{
    public override float MoveSpeedAbsoluteMax => Parent.IsDebuffImmune ? 0 : V("max_movement_speed");
}
