namespace Kelvo.Client;

/// <summary>Sits on a thrown hook's effect, which draws hook and chain, and hides the hook in the caster's hand meanwhile.</summary>
public sealed class KelvoMeatHookModel : Component
{
    public const string EffectSuffix = "_meathook.qpcf";

    private const string DefaultPart = "righthook";
    private const string WeaponSlot = "weapon";

    private Renderer? handHook;

    public void Init(ClientEntity? caster)
    {
        Clear();
        if (caster?.View is not { } view)
            return;

        var persona = CosmeticsDef.For(caster.Npc)?.PersonaOf(caster.Appearance);
        string part = persona != null && persona.Defaults.TryGetValue(WeaponSlot, out var weapon)
            ? weapon.Part ?? DefaultPart
            : DefaultPart;
        using var renderers = RentedList<Renderer>.Rent();
        view.GetAllInChildren(renderers, includeInactive: true);
        handHook = renderers.Find(
            renderer => renderer.Object.Name == part || renderer.Object.Name.EndsWith("." + part, StringComparison.Ordinal));
        handHook?.Enabled = false;
    }

    public void Clear()
    {
        if (Exists(handHook))
            handHook.Enabled = true;
        handHook = null;
    }

    protected override void OnDisable() => Clear();
}
