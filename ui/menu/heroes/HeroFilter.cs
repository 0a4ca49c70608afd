namespace Kelvo.Ui;

/// <summary>What the player is looking for in the hero gallery. A hero must have all that is asked for.</summary>
internal sealed class HeroFilter
{
    private readonly HashSet<string> roles = [];

    /// <summary>0 for any.</summary>
    public int Complexity { get; private set; }

    /// <summary>Null for either kind of attack.</summary>
    public bool? Melee { get; private set; }

    public string Query { get; set => field = value.Trim(); } = "";

    public bool AsksFor(string role) => roles.Contains(role);

    public void ToggleRole(string role)
    {
        if (!roles.Remove(role))
            roles.Add(role);
    }

    public void ToggleComplexity(int level) => Complexity = Complexity == level ? 0 : level;

    public void ToggleAttack(bool melee) => Melee = Melee == melee ? null : melee;

    public bool Matches(HeroDef hero) =>
        (Complexity == 0 || Complexity == HeroTraits.ComplexityOf(hero))
        && (Melee is null || Melee == hero.IsMelee)
        && roles.IsSubsetOf(HeroTraits.RolesOf(hero))
        && (KelvoText.Mentions(hero.LocalizedName, Query) || KelvoText.Mentions(hero.S("NameAliases") ?? "", Query));
}
