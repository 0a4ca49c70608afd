namespace Kelvo.Sim;

/// <summary>Health and mana over time from a potion.</summary>
public class RegenModifier : Modifier
{
    public float HealthPerSec;
    public float ManaPerSec;
    public string? IconName;

    /// <summary>Damage from an enemy player ends it.</summary>
    public bool BreakOnDamage;

    public override bool AllowMultiple => true;
    public override string? Icon => IconName;
    public override float HealthRegen => HealthPerSec;
    public override float ManaRegen => ManaPerSec;

    public override void OnOwnerDamaged(DamageInfo d, float amount)
    {
        if (amount > 0 && BreakOnDamage && ItemFx.IsPlayerBlow(d) && Parent.IsEnemy(d.Attacker))
            Destroy();
    }
}

/// <summary>A regeneration of which a second dose only renews the first.</summary>
public abstract class SingleRegenModifier(string effect) : RegenModifier
{
    public override bool AllowMultiple => false;
    public override string EffectName => effect;
}

/// <summary>The salve at work.</summary>
public sealed class FlaskHealing() : SingleRegenModifier("particles/items_fx/healing_flask.qpcf");

/// <summary>The mana potion at work.</summary>
public sealed class ClarityPotion() : SingleRegenModifier("particles/items_fx/healing_clarity.qpcf");

/// <summary>A sip from the bottle at work.</summary>
public sealed class BottleRegeneration() : SingleRegenModifier("particles/items_fx/bottle.qpcf");

/// <summary>The healing salve, which works at half the rate on somebody else, and the mana potion.</summary>
[ItemBehaviour(Flask)]
[ItemBehaviour("item_clarity")]
public sealed class RegenLogic : ItemLogic
{
    private const string Flask = "item_flask";
    private const float SharedFlaskRate = 0.5f;

    public override void OnSpellStart()
    {
        var unit = ChosenUnit;
        bool flask = Def.Name == Flask;
        RegenModifier regen = flask ? new FlaskHealing() : new ClarityPotion();
        regen.HealthPerSec = V("health_regen") * (flask && unit != Owner ? SharedFlaskRate : 1);
        regen.ManaPerSec = V("mana_regen");
        regen.BreakOnDamage = !flask || V("break_on_hero_damage") > 0;
        regen.IconName = Def.Name;
        Apply(unit, regen, V("buff_duration"));
        Sound(flask ? "KELVO_Item.HealingSalve.Activate" : "KELVO_Item.ClarityPotion.Activate", unit.Position);
        SpendCharge();
    }
}

/// <summary>Releases the rune it holds, or else a sip of regeneration.</summary>
[ItemBehaviour("item_bottle")]
public sealed class BottleLogic : ItemLogic
{
    /// <summary>By <see cref="RuneType"/>.</summary>
    private static readonly string[] RuneIcons = [.. Enum.GetNames<RuneType>().Select(static rune => "bottle_" + rune.ToLowerInvariant())];

    public override string? IconOverride => Item.StoredRune is { } rune ? RuneIcons[(int)rune] : null;

    public override bool CanCast => Item.StoredRune is not null || Item.Charges > 0;

    public override void OnSpellStart()
    {
        if (Item.StoredRune is not null)
        {
            Item.ReleaseRune();
            return;
        }

        float duration = V("restore_time");
        var sip = new BottleRegeneration
        {
            HealthPerSec = V("health_restore") / duration,
            ManaPerSec = V("mana_restore") / duration,
            IconName = Def.Name,
            BreakOnDamage = V("break_on_hero_damage") > 0,
        };
        Apply(ChosenUnit, sip, duration);
        Sound("Bottle.Drink", ChosenUnit.Position);
        Item.Charges--;
    }
}
