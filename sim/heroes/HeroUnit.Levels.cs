namespace Kelvo.Sim;

// Experience, levels, and the skill and talent points they bring.
public sealed partial class HeroUnit
{
    public const string TargetDummyName = "npc_kelvo_hero_target_dummy";

    private const int FirstAutoAttributeLevel = 15;
    private const int LevelsPerUltimateLevel = 6;
    private const int MaxLinkedAbilities = 4;

    private static readonly int[] MinAttributeLevels = [1, 2, 3, 3, 4, 5, 6, 7, 7, 7, 7, 7, 7, 7, 7, 7];

    public int Level = 1;

    /// <summary>All experience since level 1.</summary>
    public float Xp;

    public int SkillPoints = 1;
    public int TalentPoints;

    private readonly HashSet<string> talents = [];

    /// <summary>Raised for each level gained, with the new level.</summary>
    public event Action<int>? LeveledUp;

    public int HeroLevel => Level;

    /// <summary>The experience span of the current level; 0 at the last.</summary>
    public int XpToNext => Level >= KelvoRules.MaxLevel ? 0 : KelvoRules.XpTable[Level] - KelvoRules.XpTable[Level - 1];

    public float XpInLevel => Xp - KelvoRules.XpTable[Level - 1];

    /// <summary>The talent names; indices 2k and 2k + 1 form tier k.</summary>
    public IReadOnlyList<string> Talents => Def.Talents;

    /// <summary>The level to which unspent points raise the attribute bonus by themselves.</summary>
    public static int MinAttributeLevel(int heroLevel) =>
        heroLevel is >= FirstAutoAttributeLevel and <= KelvoRules.MaxLevel ? MinAttributeLevels[heroLevel - FirstAutoAttributeLevel] : 0;

    public static IReadOnlyList<int> TalentLevels => KelvoRules.TalentLevels;

    public static int SecondTalentLevel(int tier) => KelvoRules.SecondTalentLevel(tier);

    /// <summary>Adds experience; <paramref name="forced"/> overrides the sandbox switch that turns experience off.</summary>
    public void AddXp(float amount, bool forced = false)
    {
        if (!forced && !HeroDemo.XpGain)
            return;

        int levelBefore = Level;
        Xp += forced ? amount : amount * (1 + XpBonusPct / 100);
        while (Level < KelvoRules.MaxLevel && Xp >= KelvoRules.XpTable[Level])
            GainLevel();

        if (Level > levelBefore)
        {
            SpeechFeed.LevelUp(this);
            PlaySound("General.LevelUp");
            Fx.On(HeroEffects.LevelUp, this);
        }
    }

    public void GrantSkillPoints(int count) => SkillPoints += count;

    public bool CanLearn(AbilitySlot slot)
    {
        if (SkillPoints <= 0 || !slot.Learnable || slot.EffectiveLevel >= slot.MaxLevelNow)
            return false;

        return Level >= LevelNeededFor(slot) && !Any(ModifierTrait.DisallowUpgrading, static m => m.DisallowUpgrading);
    }

    public void Learn(AbilitySlot slot)
    {
        if (!CanLearn(slot))
            return;

        slot.SetLevel(slot.Level + 1);
        RaiseLinkedAbilities(slot);
        SkillPoints--;
    }

    public bool HasTalent(string name) => talents.Contains(name);

    public bool CanLearnTalent(int index)
    {
        if (index < 0 || index >= Talents.Count || TalentPoints <= 0 || HasTalent(Talents[index]))
            return false;

        int tier = index / 2;
        int partner = index ^ 1;
        bool partnerLearned = partner < Talents.Count && HasTalent(Talents[partner]);
        return Level >= (partnerLearned ? SecondTalentLevel(tier) : TalentLevels[Math.Min(tier, TalentLevels.Count - 1)]);
    }

    public void LearnTalent(int index)
    {
        if (!CanLearnTalent(index))
            return;

        talents.Add(Talents[index]);
        TalentPoints--;
        TalentStatModifier.Apply(this, Talents[index]);
        RefreshAbilities();
    }

    /// <summary>The hero level from which the slot's next level can be learned.</summary>
    private static int LevelNeededFor(AbilitySlot slot)
    {
        if (slot.Def.Name == AttributeBonus.Name)
            return KV.Int(slot.Def.Raw, "RequiredLevel", 1) + AttributeBonus.LevelsBetween * slot.Level;

        return slot.Def.IsUltimate ? LevelsPerUltimateLevel * (slot.Level + 1) : 2 * slot.Level + 1;
    }

    private void GainLevel()
    {
        float healthFraction = Health / MaxHealth;
        float manaFraction = MaxMana > 0 ? Mana / MaxMana : 1;
        Level++;
        SkillPoints++;
        RaiseAttributeBonus();
        if (KelvoRules.TalentPointLevels.Contains(Level))
            TalentPoints++;

        Health = healthFraction * MaxHealth;
        Mana = manaFraction * MaxMana;
        SyncFractionBase();
        LeveledUp?.Invoke(Level);
    }

    private void RaiseAttributeBonus()
    {
        if (SkillPoints < 1 || Def.Name == TargetDummyName || Ability(AttributeBonus.Name) is not { } slot)
            return;

        // Who has left no point unspent may still want the new one for an ability.
        if (SkillPoints == 1 && Abilities.Exists(other => other != slot && CanLearn(other)))
            return;

        int minimum = MinAttributeLevel(Level);
        if (slot.Level < minimum && slot.MaxLevelNow >= minimum && Level >= LevelNeededFor(slot))
        {
            slot.SetLevel(slot.Level + 1);
            SkillPoints--;
        }
    }

    private void RaiseLinkedAbilities(AbilitySlot learned)
    {
        var current = learned;
        for (int i = 0; i < MaxLinkedAbilities; i++)
        {
            current = Ability(current.Def.Raw.Str("LinkedAbility", ""));
            if (current is null || current.Def.Name == learned.Def.Name)
                return;

            current.SetLevel(learned.Level);
        }
    }
}
