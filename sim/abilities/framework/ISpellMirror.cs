namespace Kelvo.Sim;

/// <summary>A modifier that turns a targeted spell back on its caster; see <see cref="AbilityLogic.Reflect"/>.</summary>
public interface ISpellMirror
{
    /// <summary>Whether the spell of <paramref name="source"/> is reflected; plays the reflection's own effects when it is.</summary>
    bool TryReflect(Unit? source);
}
