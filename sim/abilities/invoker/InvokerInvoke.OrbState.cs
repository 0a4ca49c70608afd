namespace Kelvo.Sim;

// The recipes, and the reading and predicting of Unit.OrbState. Bits 0 to 5 hold three orbs, oldest first,
// bits 6 to 9 count the presses, bits 10 and 11 name the attachment of the newest orb.
public sealed partial class InvokerInvoke
{
    private const string HeroName = "npc_kelvo_hero_invoker";
    private const string Letters = "\0QWE";
    private const int MaxOrbs = 3;
    private const int PressShift = 6;
    private const int PressMask = 15;
    private const int AttachShift = 10;

    private static readonly Dictionary<string, string> Recipes = new()
    {
        ["invoker_cold_snap"] = "QQQ",
        ["invoker_ghost_walk"] = "QQW",
        ["invoker_ice_wall"] = "QQE",
        ["invoker_emp"] = "WWW",
        ["invoker_tornado"] = "QWW",
        ["invoker_alacrity"] = "WWE",
        ["invoker_sun_strike"] = "EEE",
        ["invoker_forge_spirit"] = "QEE",
        ["invoker_chaos_meteor"] = "WEE",
        ["invoker_deafening_blast"] = "QWE",
    };

    public static string? Recipe(string? spell) => spell is null ? null : Recipes.GetValueOrDefault(spell);

    /// <summary>The spell made of these orbs, in any order.</summary>
    public static string? SpellFor(ReadOnlySpan<char> letters)
    {
        if (letters.Length != MaxOrbs)
            return null;
        Span<char> upper = stackalloc char[MaxOrbs];
        letters.ToUpperInvariant(upper);
        foreach (var (spell, recipe) in Recipes)
        {
            if (SameCount(recipe, upper, 'Q') && SameCount(recipe, upper, 'W') && SameCount(recipe, upper, 'E'))
                return spell;
        }
        return null;

        static bool SameCount(ReadOnlySpan<char> a, ReadOnlySpan<char> b, char letter) => a.Count(letter) == b.Count(letter);
    }

    /// <summary>'Q', 'W' or 'E', or the character 0 where there is no orb.</summary>
    public static char OrbAt(int state, int i) => i is >= 0 and < MaxOrbs ? Letters[(state >> (2 * i)) & 3] : '\0';

    public static int OrbPresses(int state) => (state >> PressShift) & PressMask;

    public static int OrbCount(int state)
    {
        int count = 0;
        while (OrbAt(state, count) != '\0')
            count++;
        return count;
    }

    public static int OrbAttachSlot(int state, int i) => (i + NewestOrbSlot(state) - OrbCount(state) + 1 + MaxOrbs) % MaxOrbs;

    /// <summary>The state after one more press.</summary>
    public static int WithOrb(int state, char letter)
    {
        int count = OrbCount(state);
        int attachment = count > 0 || OrbPresses(state) > 0 ? (NewestOrbSlot(state) + 1) % MaxOrbs : 0;
        int queue = state & 0b11_11_11;
        if (count == MaxOrbs)
        {
            queue >>= 2;
            count--;
        }
        queue |= Math.Max(0, Letters.IndexOf(char.ToUpperInvariant(letter))) << (2 * count);
        return queue | (((OrbPresses(state) + 1) & PressMask) << PressShift) | (attachment << AttachShift);
    }

    /// <summary>Whether the hero is the orb hero in the persona whose attacks take the colour of its orbs.</summary>
    public static bool UsesKidAttack(HeroUnit hero) =>
        hero.Def.Name == HeroName && CosmeticsDef.For(HeroName)?.PersonaOf(hero.Appearance) is not null;

    public static string KidAttackParticle(int state) => Majority(state) switch
    {
        'Q' => "particles/units/heroes/hero_invoker_kid/invoker_kid_base_attack_quas.qpcf",
        'W' => "particles/units/heroes/hero_invoker_kid/invoker_kid_base_attack_wex.qpcf",
        'E' => "particles/units/heroes/hero_invoker_kid/invoker_kid_base_attack_exort.qpcf",
        _ => "particles/units/heroes/hero_invoker_kid/invoker_kid_base_attack_all.qpcf",
    };

    private static int NewestOrbSlot(int state) => (state >> AttachShift) & 3;

    private static char Majority(int state)
    {
        char middle = OrbAt(state, 1);
        if (middle == OrbAt(state, 0) || middle == OrbAt(state, 2))
            return middle;
        return OrbAt(state, 0) == OrbAt(state, 2) ? OrbAt(state, 0) : '\0';
    }
}
