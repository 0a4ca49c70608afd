namespace Kelvo.Sim;

/// <summary>What the two bosses share: they belong to no camp, choose their fights themselves and have no ability slots.</summary>
public abstract class BossUnit : Unit
{
    /// <summary>Minutes since the horn, with their fraction.</summary>
    protected static float MatchMinutes => MathF.Max(0, KelvoVision.MatchTime) / 60;

    /// <summary>The side behind a blow; <see cref="Team.None"/> without an attacker.</summary>
    protected static Team SideOf(DamageInfo blow) => blow.Attacker?.Team ?? Team.None;

    /// <summary>A value of one of the boss's abilities; 0 when it lacks that ability.</summary>
    protected static float Value(AbilityDef? ability, string key) => ability?.Value(key, 1) ?? 0;

    protected void Enter(string unitName, Vector3 place, float yaw)
    {
        new SceneObject(unitName, Kit.OpenGround(place), Maths.YawRotation(yaw)).Add(this);
        InitUnit(GameData.Unit(unitName) ?? throw new GameDataException("[GameData] нет юнита " + unitName), Team.Neutral);
        Orders.autoAcquire = false;
    }

    protected void Damage(Unit victim, float amount, DamageType type = DamageType.Magical) =>
        victim.TakeDamage(new DamageInfo(this, null, amount, type));
}
