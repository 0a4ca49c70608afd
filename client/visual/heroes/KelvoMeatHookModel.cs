namespace Kelvo.Client;

/// <summary>Sits on a thrown hook's effect, which draws hook and chain, and hides the hook in the caster's hand meanwhile.</summary>
public sealed class KelvoMeatHookModel : Component
{
    public const string EffectSuffix = "_meathook.qpcf";

    private const string DefaultPart = "righthook";
    private const string WeaponSlot = "weapon";

    // Hidden as an object: the switch of its renderer belongs to the hex and the other states that hide the whole body.
    private SceneObject? handHook;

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
            renderer => renderer.Object.Name == part || renderer.Object.Name.EndsWith("." + part, StringComparison.Ordinal))?.Object;
        handHook?.SetActive(false);
    }

    public void Clear()
    {
        if (Exists(handHook))
            handHook.SetActive(true);
        handHook = null;
    }

    protected override void OnDisable() => Clear();
}
