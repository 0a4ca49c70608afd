namespace Kelvo.Sim;

/// <summary>The sandbox's actions on one unit.</summary>
internal static class DemoEdits
{
    private const int MostLevelsOfAnAbility = 32;

    /// <summary>False when the action does not suit the target, which is then left as it is.</summary>
    public static bool Apply(DemoAction action, Unit target, bool own)
    {
        switch (action, target)
        {
            case (DemoAction.LevelUp, HeroUnit { Level: < KelvoRules.MaxLevel } hero):
                LevelUp(hero);
                return true;
            case (DemoAction.MaxLevel, HeroUnit hero):
                MaxLevel(hero);
                return true;
            case (DemoAction.Scepter, HeroUnit hero):
                Grant(hero, ItemNames.ScepterBlessing, owned: hero.HasScepter);
                return true;
            case (DemoAction.Shard, HeroUnit hero):
                Grant(hero, ItemNames.Shard, owned: hero.HasShard);
                return true;
            case (DemoAction.Invulnerable, _):
                ToggleNoDamage(target);
                return true;
            case (DemoAction.SwapTeam, { Team: Team.Radiant or Team.Dire }):
                SwapTeam(target);
                return true;
            case (DemoAction.Reset, HeroUnit hero):
                DemoUnits.Replace(hero, hero.Def.Name);
                return true;
            case (DemoAction.Remove, _) when !own:
                DemoUnits.Remove(target);
                return true;
            default:
                return false;
        }
    }

    public static void Refresh(HeroUnit hero, bool spells, bool health)
    {
        if (health && hero.IsAlive)
            hero.RestoreFull();
        if (!spells)
            return;

        foreach (var slot in hero.Abilities)
            slot.EndCooldown();
        foreach (var item in (Item?[])[.. hero.Items.Bag, .. hero.Items.Stash, hero.Items.Tp, hero.Items.Neutral])
            item?.EndCooldown();
        hero.Items.Notify();
    }

    private static void LevelUp(HeroUnit hero) => hero.AddXp(KelvoRules.XpTable[hero.Level] - hero.Xp, forced: true);

    private static void MaxLevel(HeroUnit hero)
    {
        if (hero.Level < KelvoRules.MaxLevel)
            hero.AddXp(KelvoRules.XpTable[KelvoRules.MaxLevel - 1] - hero.Xp, forced: true);

        foreach (var slot in hero.Abilities.FindAll(slot => slot.Visible))
        {
            for (int i = 0; i < MostLevelsOfAnAbility && hero.CanLearn(slot); i++)
                hero.Learn(slot);
        }
    }

    private static void Grant(HeroUnit hero, string item, bool owned)
    {
        if (!owned)
            hero.Items.AddItem(ItemDef.Get(item));
    }

    private static void ToggleNoDamage(Unit target)
    {
        if (target.Find<DemoNoDamageModifier>() is { } shield)
            shield.Destroy();
        else
            target.AddModifier(new DemoNoDamageModifier(), target, null, -1);
    }

    private static void SwapTeam(Unit target)
    {
        var side = target.Team.Other();
        foreach (var unit in Unit.All.FindAll(unit => unit == target || Rewards.Credit(unit) == target))
        {
            unit.Team = side;
            unit.Orders.Stop();
        }

        if (target is not HeroUnit hero || MatchServer.PlayerOf(hero) is null)
            return;
        hero.RefundGold(HeroDemo.StartGold);
        CourierUnit.Of(hero)?.ChangeSides();
    }
}
