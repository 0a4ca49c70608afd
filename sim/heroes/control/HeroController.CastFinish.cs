using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Sim;

// The finish of a cast: paying, events, spell block, the effect and the channel.
public sealed partial class HeroController
{
    private readonly Action onChannelDone;
    private readonly Action onChannelInterrupted;
    private AbilitySlot? channelSlot;

    /// <summary>Raised for every executed cast of every hero, with the caster and the target.</summary>
    public static event Action<Unit, AbilitySlot, Unit?>? AnySpellUsed;

    /// <summary>Raised for every executed cast of this hero, and again when a channel ends.</summary>
    public event Action<AbilitySlot>? SpellUsed;

    private void Complete(AbilitySlot slot)
    {
        try
        {
            if (hero.IsAlive && !FearStops(slot) && (slot is Item item ? StillUsable(item) : StillCastable(slot)) && Pay(slot))
            {
                Announce(slot);
                TakeEffect(slot);
            }
            else
            {
                // The cast fizzles, and what its cast point showed must go.
                slot.Logic?.OnPhaseInterrupted();
            }
        }
        finally
        {
            slot.Logic?.ResetAim();
        }
    }

    private bool CanStillTarget(AbilitySlot slot, [NotNullWhen(true)] Unit? target) =>
        Exists(target) && target.IsAlive && (!hero.IsEnemy(target) || slot.Def.CanTargetEnemy(target.Invulnerable, target.IsDebuffImmune));

    private bool StillCastable(AbilitySlot slot) =>
        slot.Logic is not { } logic || (!logic.NeedsTarget && (logic.Target is null || logic.Target == hero))
            || (CanStillHit(slot, logic.Target) && logic.TargetFilter(logic.Target));

    private bool CanStillHit(AbilitySlot slot, [NotNullWhen(true)] Unit? target) =>
        CanStillTarget(slot, target) && !(hero.IsEnemy(target) && HasEscaped(slot, target));

    /// <summary>During the cast point the enemy has got farther than he could walk: he has blinked or teleported away.</summary>
    private bool HasEscaped(AbilitySlot slot, Unit enemy)
    {
        float range = slot.CastRangeTo(enemy);
        float walk = enemy.MoveSpeed * slot.Def.CastPoint(slot.ValueLevel, hero);
        return range > 0 && hero.DistanceTo(enemy) > range + CommandTolerance + walk;
    }

    private bool StillUsable(Item item)
    {
        // An item that was sold, dropped or combined during its cast point is gone.
        if (item.Logic is not { } logic || item.Owner != hero || !(item.Equipped || item.IsTp) || !item.HasChargesToUse || hero.IsMuted)
            return false;

        if (logic.TargetTree is { } tree)
            return tree.Alive;

        if (logic.Target is not { } target)
            return !logic.NeedsTarget && !logic.TargetsTree;

        return (!logic.NeedsTarget || CanStillHit(item, target)) && (target == hero || logic.TargetFilter(target));
    }

    private bool Pay(AbilitySlot slot)
    {
        var logic = slot.Logic;
        bool pays = logic?.PaysCost != false;
        float mana = pays ? slot.ManaCost : 0;
        if (!hero.SpendMana(mana))
            return false;

        if (pays && logic is not null && logic.HealthCost + hero.ExtraHealthCost(slot) is > 0 and var healthCost)
            hero.SetHealthNonLethal(hero.Health - healthCost);

        if (!slot.IsItem)
            hero.RaiseAbilityCast(slot, mana);

        if (pays)
        {
            StartCooldown(slot);
            if (!slot.Def.Is(AbilityBehavior.IgnoreInvisible))
                hero.NotifyAction();
        }

        return true;
    }

    private static void StartCooldown(AbilitySlot slot)
    {
        float cooldown = slot.Logic?.CooldownOnCast(slot.CooldownTotal) ?? slot.CooldownTotal;
        if (slot is Item item)
        {
            item.StartSharedCooldown(cooldown);
        }
        else
        {
            slot.StartCooldown(cooldown);
        }
    }

    private void Announce(AbilitySlot slot)
    {
        ModifierEvents.AbilityExecuted(hero, slot, slot.Logic?.Target);
        SpellUsed?.Invoke(slot);
        AnySpellUsed?.Invoke(hero, slot, slot.Logic?.Target);
        if (!slot.IsItem)
            SpeechFeed.CastExecute(hero, slot);
    }

    private void TakeEffect(AbilitySlot slot)
    {
        var logic = slot.Logic;
        if (slot.Def.Is(AbilityBehavior.Toggle))
        {
            slot.Toggled = !slot.Toggled;
            logic?.OnToggle(slot.Toggled);
        }
        else if (logic is null)
        {
            Log.Info($"[Hero] {slot.Def.Name}: логика ещё не написана");
        }
        else if (logic.IsBlocked())
        {
            logic.OnPhaseInterrupted();
        }
        else
        {
            logic.OnSpellStart();
            if (slot.Def.Is(AbilityBehavior.Channelled) && hero.IsAlive && !slot.Removed)
                BeginChannel(logic);
        }

        if (slot.Def.Is(AbilityBehavior.DontResumeAttack) && hero.Orders.Current == UnitOrders.Order.Attack && !hero.Orders.IsCasting)
            hero.Orders.Stop();

        if (slot is Item item)
        {
            item.Used = true;
            hero.Items.Notify();
        }
    }

    private void BeginChannel(AbilityLogic logic)
    {
        var slot = logic.Slot;
        var def = slot.Def;
        float duration = logic.ChannelTimeOnCast(def.Value("AbilityChannelTime", slot.Level, hero));
        if (duration <= 0)
            return;

        string? activity = logic.ChannelActivity ?? def.Raw["AbilityChannelAnimation"]?.Text ?? def.CastAnimation;
        float rate = CastAnimRate(slot, def.CastPoint(slot.Level, hero) / hero.CastSpeed);
        hero.Orders.BreakChannel();
        channelSlot = slot;
        logic.Channeling = true;
        hero.Orders.BeginChannel(duration, def.Name, activity, onChannelDone, onChannelInterrupted, rate);
    }

    private void EndChannel(bool interrupted)
    {
        var slot = channelSlot!;
        channelSlot = null;
        slot.Logic!.Channeling = false;
        slot.Logic.OnChannelFinish(interrupted);
        SpellUsed?.Invoke(slot);
    }
}
