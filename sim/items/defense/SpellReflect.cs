namespace Kelvo.Sim;

/// <summary>Casts copies of other heroes' spells and items, free and outside the cast life cycle.</summary>
public static class SpellReflect
{
    private static readonly Dictionary<(HeroUnit Reflector, AbilityDef Def), AbilitySlot> copies = [];

    [ClearAtWorldStart]
    public static void Reset()
    {
        foreach (var copy in copies.Values)
            copy.MarkRemoved();

        copies.Clear();
    }

    /// <summary>Casts the reflector's copy of an ability at the target; whether there was one to cast.</summary>
    public static bool Cast(AbilitySlot ability, Unit reflector, Unit target)
    {
        if (reflector is not HeroUnit hero || !target.IsAlive || CopyOf(ability, hero).Logic is not { } logic)
            return false;

        logic.ResetAim();
        logic.Target = target;
        logic.AimVector = ItemFx.Heading(hero.Position, target.Position, Vector3.Zero);
        logic.AimWorld = target.Position;
        try
        {
            if (!logic.IsBlocked())
            {
                logic.OnSpellStart();
                RunChannel(logic);
            }
        }
        finally
        {
            logic.ResetAim();
        }

        return true;
    }

    private static AbilitySlot CopyOf(AbilitySlot ability, HeroUnit hero)
    {
        if (!copies.TryGetValue((hero, ability.Def), out var copy))
        {
            copies[(hero, ability.Def)] = copy = ability is Item item ? new Item(item.Def, hero) : new AbilitySlot(hero, ability.Def);
            copy.IsReflectedCopy = true;
        }

        copy.SetLevelQuiet(ability.Level);
        return copy;
    }

    /// <summary>Nobody channels a copy; it simply ends when its time is up.</summary>
    private static void RunChannel(AbilityLogic logic)
    {
        if (logic.Def.Is(AbilityBehavior.Channelled))
        {
            logic.Channeling = true;
            SimDelay.After(logic.V("AbilityChannelTime"), () =>
            {
                logic.Channeling = false;
                logic.OnChannelFinish(interrupted: false);
            });
        }
    }
}
