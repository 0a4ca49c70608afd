namespace Kelvo.Sim;

/// <summary>Magic resistance always; when cast, a brief shield that turns targeted spells back.</summary>
[Ability("antimage_counterspell")]
public sealed class AntimageCounterspell : KitAbility
{
    public override bool ShowsInstantCast => true;

    public override void OnSpellStart()
    {
        Owner.PlaySound("Hero_Antimage.Counterspell.Cast");
        Apply<CounterspellShield>(Owner, V("duration"));
    }

    /// <summary>The shard's answer to a reflected spell: an illusion beside the caster that attacks it.</summary>
    public void SpawnFragment(Unit enemy)
    {
        if (!Owner.IsAlive || !enemy.IsAlive)
            return;
        var side = Kit.Direction(Owner.Position - enemy.Position, enemy.Object.Forward);
        var place = enemy.Position + side * KelvoUnits.U(enemy.HullRadius + Owner.HullRadius);
        float outgoing = 100 + V("outgoing_damage");
        float incoming = 100 + V("incoming_damage");
        IllusionUnit.Spawn(Owner, place, Maths.LookRotation(-side), V("duration_illusion"), outgoing, incoming).Orders.Attack(enemy);
    }

    protected override void KeepPassives() => Keep<CounterspellPassive>();
}

/// <summary>The lasting resistance.</summary>
public sealed class CounterspellPassive : KitPassive
{
    public override float MagicResistPct => V("magic_resistance");
}

/// <summary>The shield; it reflects any number of enemy spells while it lasts.</summary>
public sealed class CounterspellShield : KitModifier, ISpellMirror
{
    private const string ShieldFx = "particles/units/heroes/hero_antimage/antimage_counter.qpcf";
    private const string ReflectFx = "particles/units/heroes/hero_antimage/antimage_spellshield_reflect.qpcf";
    private const float FxSize = 122.2f;

    public override void OnCreated() => Effect = Fx.From(ShieldFx, Parent).Size(1, FxSize);

    public bool TryReflect(Unit? source)
    {
        if (source is not null && !Parent.IsEnemy(source))
            return false;
        Parent.PlaySound("Hero_Antimage.Counterspell.Target");
        Fx.From(ReflectFx, Parent).Size(1, FxSize);
        if (source is not null && Ability?.Owner is { HasShard: true })
            Logic<AntimageCounterspell>().SpawnFragment(source);
        return true;
    }
}
