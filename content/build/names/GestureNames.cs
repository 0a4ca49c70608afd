using Kelvo.Sim;

namespace Kelvo.Content;

/// <summary>Every hero's figure has the movements with which the hero casts. It would stand still for one that it lacks.</summary>
public sealed class GestureNames : NameCheck
{
    protected override void Check()
    {
        var movements = Resources.Json(GameData.Folder + "model_sequences")!;
        foreach (var hero in HeroPool.Ported().Select(name => GameData.Hero(name)!))
        {
            var gestures =
                from value in Askers.DataValues
                where value.Keys is [.., _, "AbilityCastAnimation" or "AbilityChannelAnimation"] && hero.Abilities.Contains(value.Keys[^2])
                select value.Value with { Asker = value.Keys[^2] };
            Require(gestures, Definitions.MembersOf(movements, hero.Model!).Select(movement => movement.Key).ToHashSet(), "movement");
        }
    }
}
