namespace Kelvo.Sim;

/// <summary>A gust that shoves one unit; a wild creep blows a fleeing hero towards its pursuer.</summary>
[CreepSpell("enraged_wildkin_hurricane")]
public sealed class WildkinHurricane(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    public const float PushDuration = 1;
    public const float PushTime = 0.5f;
    public const float AiPointOffset = 100;

    public override bool CastByNeutralAI => true;
    public override AbilityBehavior NeutralAICastType => AbilityBehavior.UnitTarget;

    protected override void OnSpellStart()
    {
        if (CursorTarget is not { IsAlive: true } target)
            return;

        var direction = ItemFx.Heading(target.Position, VectorPoint ?? target.Position, Vector3.Zero);
        VectorPoint = null;
        Apply<Push>(target, PushDuration)?.Dir = direction;
        Fx.From("particles/neutral_fx/wildkin_ripper_hurricane_cast.qpcf", Npc, attachment: null);
    }

    protected override void Brain()
    {
        if (NeutralChase.Find(this, out var direction) is not { } hero)
            return;

        VectorPoint = hero.Position - direction * KelvoUnits.U(AiPointOffset);
        Want(hero);
    }

    public sealed class Push : KitModifier
    {
        public Vector3 Dir;

        private float moved;
        private float end;

        public override bool MotionControlled => true;
        public override bool KeepsActivity => true;
        public override string EffectName => "particles/neutral_fx/wildkin_ripper_hurricane_ambient.qpcf";
        public override float ThinkInterval => SimTime.Dt;

        public override void OnCreated()
        {
            // Half a step more, so that rounding cannot drop the last step of the way.
            end = SimTime.Now + PushTime + SimTime.Dt / 2;
            Parent.Orders.BreakChannel();
            Parent.PlayActivity(Activities.Flail);
            Caster?.PlaySound(WildkinTornado.SummonSound);
            LoopSound(WildkinTornado.WindSound);
        }

        public override void OnThink()
        {
            float distance = V("distance");
            if (SimTime.Now >= end || moved >= distance)
            {
                Parent.PlayGesture("ACT_KELVO_FORCESTAFF_END");
                Destroy();
                return;
            }

            float step = MathF.Min(distance - moved, distance * SimTime.Dt / PushTime);
            var next = Parent.Position + Dir * KelvoUnits.U(step);
            if (!KelvoNav.Walkable(next))
            {
                moved = distance;
                return;
            }

            moved += step;
            Trees.CutInRadius(next, KelvoUnits.U(Parent.HullRadius));
            Parent.Position = Parent.Orders.SnapToGround(next);
        }

        public override void OnDestroy()
        {
            Kit.EndActivity(Parent, Activities.Flail);
            if (Parent.IsAlive)
                Parent.FindClearSpace(avoidUnits: false);
        }
    }
}
