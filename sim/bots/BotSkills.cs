namespace Kelvo.Sim;

/// <summary>Spends a bot's skill and talent points along its hero's build, and chooses its upgrades.</summary>
public sealed class BotSkills
{
    private readonly HeroUnit hero;
    private readonly HeroScript? script;

    /// <summary>The build is the script's; its steps that must wait are passed over.</summary>
    private readonly bool writtenByHand;

    /// <summary>Each ability of the build with the level to which that entry raises it.</summary>
    private readonly List<(string Ability, int Level)> steps = [];

    /// <summary>The indices of the hero's talents: those of the build first.</summary>
    private readonly int[] talents;

    public BotSkills(HeroUnit hero)
        : this(hero, null)
    {
    }

    internal BotSkills(HeroUnit hero, HeroScript? script)
    {
        this.hero = hero;
        this.script = script;
        var build = BotData.Build(hero.Def.Name);
        writtenByHand = build.Count == 0;
        if (writtenByHand)
            build = [.. script?.HandBuild ?? []];

        foreach (string name in build.Where(name => name != "" && !name.StartsWith(HeroDef.TalentPrefix, StringComparison.Ordinal)))
            steps.Add((name, steps.Count(step => step.Ability == name) + 1));

        talents = [.. Enumerable.Range(0, hero.Talents.Count).OrderBy(index => (uint)build.IndexOf(hero.Talents[index]))];
    }

    public void Learn()
    {
        for (int i = 0; i < talents.Length && hero.TalentPoints > 0; i++)
        {
            if (hero.CanLearnTalent(talents[i]))
                hero.LearnTalent(talents[i]);
        }

        if (hero.SkillPoints > 0 && NextAbility() is { } slot)
            hero.Learn(slot);

        if (hero.NeedsUpgradeChoice(scepter: true))
            hero.ChooseUpgrade(scepter: true, ChoiceWith(hero.Def.ScepterChoices, script?.ScepterPick));

        if (hero.NeedsUpgradeChoice(scepter: false))
            hero.ChooseUpgrade(scepter: false, ChoiceWith(hero.Def.ShardChoices, script?.ShardPick));
    }

    /// <summary>The choice that improves an ability, else the first.</summary>
    private static int ChoiceWith(List<(int Id, string Ability)> choices, string? ability) =>
        choices[Math.Max(0, choices.FindIndex(choice => choice.Ability == ability))].Id;

    /// <summary>The build's next step; while that must wait only an ultimate, and after the build the lowest ability.</summary>
    private AbilitySlot? NextAbility()
    {
        var planned = NextOfBuild();
        if (planned is not null && hero.CanLearn(planned))
            return planned;

        Nearest<AbilitySlot> best = new();
        foreach (var slot in hero.Abilities)
        {
            if ((planned is null || slot.Def.IsUltimate) && hero.CanLearn(slot))
                best.Offer(slot, slot.Def.IsUltimate ? -1 : slot.Level);
        }

        return best.Found;
    }

    private AbilitySlot? NextOfBuild()
    {
        foreach (var (ability, level) in steps)
        {
            if (hero.Ability(ability) is { } slot && slot.Level < Math.Min(level, slot.MaxLevelNow)
                && (!writtenByHand || hero.CanLearn(slot)))
            {
                return slot;
            }
        }

        return null;
    }
}
