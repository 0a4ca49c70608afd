namespace Kelvo.Client;

/// <summary>The own hero's attack speed, which no snapshot names, as the server's latest swings betray it.</summary>
internal sealed class AttackRhythm
{
    private const float DefaultBaseAttackTime = 1.7f;

    /// <summary>A measured interval that differs by a larger share from the computed one had a pause in it.</summary>
    private const float IntervalTolerance = 0.25f;

    private float playbackSpeed;
    private int measuredTicks;

    /// <summary>The server's tick at which its latest swing was first seen.</summary>
    public int? LastSwing { get; private set; }

    public void NoteSwing(ClientEntity me, int tick)
    {
        measuredTicks = tick - LastSwing ?? 0;
        LastSwing = tick;
        playbackSpeed = me.ActivitySpeed;
    }

    public float AttackSpeed(ClientEntity me)
    {
        float speed = playbackSpeed > 0 ? playbackSpeed * KelvoRules.BaseAttackSpeed : FromDefinition(me.Def);
        return Maths.Clamp(speed, KelvoRules.MinAttackSpeed, KelvoRules.MaxAttackSpeed);
    }

    public float IntervalTicks(ClientEntity me)
    {
        float ticks = KelvoRules.AttackInterval(me.Def?.BaseAttackTime ?? DefaultBaseAttackTime, AttackSpeed(me)) / SimTime.Dt;
        return MathF.Abs(measuredTicks - ticks) < IntervalTolerance * ticks ? measuredTicks : ticks;
    }

    private static float FromDefinition(UnitDef? def)
    {
        float agility = def is HeroDef hero ? hero.BaseAgi + hero.AgiGain * (GameClient.Hero.Level - 1) : 0;
        return (def?.BaseAttackSpeed ?? KelvoRules.BaseAttackSpeed) + agility * KelvoRules.AttackSpeedPerAgi;
    }
}
