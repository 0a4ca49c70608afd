namespace Kelvo.Sim;

/// <summary>Something laid on the ground to wait for enemies. It reads its ability's values when it needs them, and outlives it.</summary>
public abstract class TechiesTrapUnit(KitAbility ability) : Summon(ability.Slot)
{
    /// <summary>Of whatever the trap layer throws, himself included; game units per second squared.</summary>
    public const float Gravity = 4000;

    public override bool BlocksCreepSpawn => false;

    protected KitAbility Ability => ability;
    protected override float CorpseTime => 1;

    /// <summary>The factor by which the hero's sign strengthens a blast here.</summary>
    protected float MinefieldMult => Owner.Logic<TechiesMinefieldSign>()?.MinefieldMult(Position) ?? 1;

    /// <summary>Dies and leaves no body.</summary>
    public void Remove()
    {
        Expire();
        GameWorld.Despawn(Object);
    }

    /// <summary>A mine is hidden but can be destroyed once seen; any other trap is plain to see and cannot be touched.</summary>
    protected bool Make(string npc, Vector3 at, bool mine)
    {
        if (!Place(npc, ability.Owner, at, Kit.RandomRotation(), Forever))
            return false;
        AddModifier(new TechiesTrapState(mine), Owner, null, -1);
        return true;
    }

    protected void Blast(Unit victim, float damage) => ability.Damage(victim, damage, DamageType.Magical, Owner);
}

/// <summary>What keeps a trap hidden, or out of reach.</summary>
public sealed class TechiesTrapState(bool mine) : KitFixture
{
    public override bool NoUnitCollision => true;
    public override bool MagicImmune => mine;
    public override bool Rooted => mine;
    public override bool Invisible => mine;
    public override bool Invulnerable => !mine;
    public override bool Unselectable => !mine;
    public override bool NoHealthBar => !mine;
}
