namespace Kelvo.Sim;

/// <summary>Heals an ally.</summary>
[CreepSpell("forest_troll_high_priest_heal")]
public sealed class TrollHeal(CreepUnit npc, AbilityDef def) : NeutralPatientSpell(npc, def)
{
    protected override Modifier CreateIntrinsic() => new Autocast();

    protected override void OnSpellStart()
    {
        if (CursorTarget is not { IsAlive: true } target)
            return;

        HealAndShow(target, V("health"));
        Fx.On("particles/neutral_fx/troll_heal.qpcf", target);
        target.PlaySound("n_creep_ForestTrollHighPriest.Heal");
    }

    protected override Unit? FindTarget()
    {
        Nearest<Unit> nearest = new();
        using var allies = Friends(Npc.Position, CastRange, NeutralFind.Fighters);
        foreach (var ally in allies)
        {
            if ((int)ally.MaxHealth - (int)ally.Health > V("health"))
                nearest.Offer(ally, Npc.DistanceTo(ally));
        }

        return nearest.Found;
    }

    /// <summary>While autocast is on, heals somebody who is hurt, a hero if there is one, and nobody else until they are well.</summary>
    public sealed class Autocast : NeutralPassiveModifier
    {
        private Unit? remembered;

        public override float ThinkInterval => 0.5f;

        public override void OnThink()
        {
            if (remembered is not null && !IsHurt(remembered))
                remembered = null;
            if (!A.AutoCastOn || !A.CanStart || remembered is not null || Parent.Orders.IsCasting)
                return;

            using var hurt = A.Friends(Parent.Position, A.CastRange, NeutralFind.Fighters);
            hurt.RemoveAll(static unit => !IsHurt(unit));
            if (hurt.Exists(static unit => unit.IsHero))
                hurt.RemoveAll(static unit => !unit.IsHero);
            if (hurt.Count == 0)
                return;

            remembered = hurt[SimRandom.Range(0, hurt.Count)];
            A.CastOnUnit(remembered);
        }

        private static bool IsHurt(Unit unit) => unit.IsAlive && unit.Health < unit.MaxHealth;
    }
}
