namespace Kelvo.Sim;

/// <summary>Puts a wounded ally into a bubble that stops the damage of spells and heals when it bursts.</summary>
[CreepSpell("frogmen_water_bubble_small")]
[CreepSpell("frogmen_water_bubble_medium")]
[CreepSpell("frogmen_water_bubble_large")]
public sealed class FrogmenWaterBubble(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    public const int HpThreshold = 49;

    public override bool CastByNeutralAI => true;
    public override AbilityBehavior NeutralAICastType => AbilityBehavior.UnitTarget;

    protected override void OnSpellStart()
    {
        if (TargetOrAI is not { IsAlive: true } target)
            return;

        target.Find<Bubble>()?.Destroy();
        Apply(target, new Bubble(this), V("duration"));
        target.PlaySound("n_frogs.WaterBubble.Target");
    }

    protected override void Brain()
    {
        using var wounded = Friends(Npc.Position, CastRange, NeutralFind.Fighters);
        wounded.RemoveAll(static unit => HpPct(unit) > HpThreshold);
        if (NeutralFind.Nearest(wounded, Npc.Position) is { } ally)
            Want(ally);
    }

    public sealed class Bubble(FrogmenWaterBubble spell) : Modifier
    {
        private const float MinSize = 60;
        private const float MaxSize = 90;
        private const float BarHeightPerSplash = 2.75f;

        private float absorbed;

        public override bool IsPurgable => true;
        public override float BarrierLeft => MathF.Max(0, Capacity - absorbed);

        private float Capacity => Floored("damage_absorb");

        public override void OnCreated() => Effect = Fx.From("particles/neutral_fx/frogmen_water_bubble.qpcf", Parent)
            .Size(1, Math.Clamp(2 * Parent.HullRadius, MinSize, MaxSize));

        public override float Absorb(DamageInfo d, float amount)
        {
            if (d.Type != DamageType.Magical || d.IsAttack)
                return amount;

            Fx.From("particles/neutral_fx/frogmen_water_bubble_hit.qpcf", Parent)
                .Size(1, MathF.Max(0, Parent.Def.HealthBarOffset) / BarHeightPerSplash);
            absorbed += (int)amount;
            if (absorbed <= Capacity)
                return 0;

            Destroy();
            return MathF.Min(amount, absorbed - Capacity);
        }

        public override void OnDestroy()
        {
            float health = V("heal_pct") * Capacity / 100;
            if (V("radius") > 0)
                HealAround(health);
            else
                spell.HealAndShow(Parent, health);
            Parent.PlaySound("n_frogs.WaterBubble.Destroy");
        }

        private void HealAround(float health)
        {
            using var allies = spell.Friends(Parent.Position, V("radius"), Area.Creatures);
            foreach (var ally in allies)
            {
                if (TakesHold(ally))
                    spell.HealAndShow(ally, health);
            }
        }
    }
}
