namespace Kelvo.Sim;

/// <summary>The body of a spirit: it sees, and is carried around by the ring.</summary>
public sealed class WispSpiritUnit : Summon
{
    private const string Npc = "npc_kelvo_wisp_spirit";
    private const string SpiritFx = "particles/units/heroes/hero_wisp/wisp_guardian.qpcf";

    private readonly WispSpiritInvulnerable shell = new();

    public override bool BlocksCreepSpawn => false;

    protected override float CorpseTime => 0;

    public static WispSpiritUnit? Spawn(HeroUnit owner, Vector3 point)
    {
        var spirit = new WispSpiritUnit();
        if (!spirit.Place(Npc, owner, point, Quaternion.Identity, Forever))
            return null;
        spirit.AddModifier(spirit.shell, owner, null, -1);
        spirit.shell.Effect = spirit.Fx.On(SpiritFx, spirit).Bind(1, owner, Attachments.HitLocation).Bind(2, spirit);
        return spirit;
    }

    /// <summary>Leaves the world without dying.</summary>
    public void Vanish(bool atOnce)
    {
        Fx.Release(ref shell.Effect, atOnce);
        GameWorld.Despawn(Object);
    }
}

/// <summary>Keeps a spirit out of everybody's reach and way.</summary>
public sealed class WispSpiritInvulnerable : KitFixture
{
    public override bool Invulnerable => true;
    public override bool NoUnitCollision => true;
    public override bool Unselectable => true;
    public override bool NoHealthBar => true;
}
