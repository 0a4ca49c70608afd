namespace Kelvo.Client;

/// <summary>
/// Shows heroes a step apart who stand body to body or pass through each other, so that each can be told. Only their figures step aside,
/// so little that the narrowest missile a hero aims at one still hits. The player's own hero yields only where the other can't, and
/// its side's illusions make room for everybody.
/// </summary>
internal sealed class HeroSpacing
{
    private const int RoomForHeroes = 64;

    /// <summary>The share of what two heroes lack that they make up in a second.</summary>
    private const float Yielding = 20;

    /// <summary>In a crowd everybody's step puts somebody else in the way, so each frame goes round more than once.</summary>
    private const int Rounds = 4;

    /// <summary>The share of the way to where it should stand that a figure goes in a second.</summary>
    private const float Following = 6;

    /// <summary>Metres a second on the way back.</summary>
    private const float ReturningSpeed = 0.9f;

    /// <summary>The share of its longest step that another hero takes before the player's own one yields as well.</summary>
    private const float NearlySpent = 0.8f;

    private const float SamePlace = 0.01f;

    private static readonly float LongestStep = KelvoUnits.U(150);

    /// <summary>The camera looks from the south and from above: a hero hides more of one behind it than of one beside it.</summary>
    private static readonly Vector3 Room = new Vector3(240, 1, 340) * KelvoUnits.ToOstra;

    /// <summary>Nor should anybody stand under the large health bar of the player's own hero.</summary>
    private static readonly Vector3 RoomBehindOwn = Room * new Vector3(1, 1, 1.2f);

    private readonly List<ClientEntity> heroes = new(RoomForHeroes);

    public void Arrange(List<ClientEntity> entities, float dt)
    {
        heroes.Clear();
        foreach (var entity in entities)
        {
            if (entity is { LooksLikeHero: true, Visible: true, Alive: true, Lifted: false })
                heroes.Add(entity);
        }

        foreach (var hero in heroes)
            Return(hero, ReturningSpeed * dt);
        float share = 1 - MathF.Exp(-Yielding * dt);
        for (int round = 0; round < Rounds; round++)
        {
            for (int i = 0; i < heroes.Count; i++)
            {
                for (int k = i + 1; k < heroes.Count; k++)
                    Part(heroes[i], heroes[k], share);
            }
        }

        // Somebody wedged between others would tremble.
        float calm = 1 - MathF.Exp(-Following * dt);
        foreach (var hero in heroes)
        {
            bool there = hero.JustAppeared || Vector3.Distance(hero.StepAside, hero.StepGoal) < SamePlace;
            hero.StepAside = there ? hero.StepGoal : Vector3.Lerp(hero.StepAside, hero.StepGoal, calm);
            hero.JustAppeared = false;
        }
    }

    private static void Part(ClientEntity first, ClientEntity second, float share)
    {
        var room = IsBehindOwn(first, second) || IsBehindOwn(second, first) ? RoomBehindOwn : Room;
        var places = (second.ViewPos - first.ViewPos).Flat() / room;
        var apart = places + (second.StepGoal - first.StepGoal) / room;
        float distance = apart.Length();
        if (distance >= 1)
            return;

        // Where they really stand counts as well, or a crowd would push two heroes past each other and one behind the other.
        var direction = (apart + places).Normalized();
        var step = (direction == default ? Vector3.UnitX : direction) * ((1 - distance) * Room.X * share);
        if (Precedence(first) > Precedence(second))
            KeepClear(second, step, first);
        else if (Precedence(second) > Precedence(first))
            KeepClear(first, -step, second);
        else
        {
            TryMove(first, -step / 2);
            TryMove(second, step / 2);
        }
    }

    private static bool IsBehindOwn(ClientEntity hero, ClientEntity other) =>
        hero.IsOwn && other.ViewPos.Z + other.StepGoal.Z > hero.ViewPos.Z + hero.StepGoal.Z;

    private static int Precedence(ClientEntity hero) => hero.IsOwn ? 2 : hero.MarkedAsHero ? 1 : 0;

    /// <summary>Who has precedence yields by what the other can't.</summary>
    private static void KeepClear(ClientEntity yielding, Vector3 step, ClientEntity staying)
    {
        float spent = yielding.StepGoal.Length() / LongestStep;
        bool moved = TryMove(yielding, step);
        TryMove(staying, -step * (moved ? Maths.InverseLerp(NearlySpent, 1, spent) : 1));
    }

    /// <summary>Where something blocks the way, back to its own place or round it.</summary>
    private static bool TryMove(ClientEntity hero, Vector3 step)
    {
        if (TryStep(hero, step))
            return true;

        if (Vector3.Dot(step, hero.StepGoal) < 0)
        {
            Return(hero, step.Length());
            return true;
        }

        var beside = new Vector3(-step.Z, 0, step.X);
        return TryStep(hero, beside) || TryStep(hero, -beside);
    }

    private static void Return(ClientEntity hero, float distance) =>
        hero.StepGoal = hero.StepGoal.ClampLength(MathF.Max(hero.StepGoal.Length() - distance, 0));

    private static bool TryStep(ClientEntity hero, Vector3 step)
    {
        var aside = (hero.StepGoal + step).ClampLength(LongestStep);
        bool free = KelvoNav.Walkable(hero.ViewPos + aside);
        if (free)
            hero.StepGoal = aside;
        return free;
    }
}
