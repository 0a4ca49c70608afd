namespace Kelvo.Client;

/// <summary>The orbs that circle the orb hero: one effect per slot, and a flick of the hand for each newly called orb.</summary>
public sealed class InvokerOrbsView(KelvoAnimator anim, int appearance)
{
    private const string Folder = "particles/units/heroes/hero_invoker/";
    private const string GestureLeft = "ACT_KELVO_OVERRIDE_ABILITY_1";
    private const string GestureRight = "ACT_KELVO_OVERRIDE_ABILITY_2";
    private const int PressCounterMask = 15;
    private const int Hands = 2;

    private static readonly string[] attachPoints = ["attach_orb1", "attach_orb2", "attach_orb3"];

    private readonly (char Element, FxHandle Effect)[] slots = new (char, FxHandle)[attachPoints.Length];
    private int? lastPresses;

    public void Sync(int state, bool show)
    {
        if (!show)
        {
            Clear(immediate: false);
            return;
        }

        int presses = InvokerInvoke.OrbPresses(state);
        int called = (presses - (lastPresses ?? presses)) & PressCounterMask;
        int count = InvokerInvoke.OrbCount(state);
        lastPresses = presses;
        Span<(char Element, bool Fresh)> wanted = stackalloc (char, bool)[slots.Length];
        for (int i = 0; i < count; i++)
        {
            int newer = count - 1 - i;
            wanted[InvokerInvoke.OrbAttachSlot(state, i)] = (InvokerInvoke.OrbAt(state, i), newer < called);
            if (newer < Math.Min(called, Hands))
                anim.Gesture(int.IsOddInteger(presses ^ count ^ i) ? GestureRight : GestureLeft, 1);
        }

        for (int slot = 0; slot < slots.Length; slot++)
        {
            if (wanted[slot].Fresh || wanted[slot].Element != slots[slot].Element)
                Replace(slot, wanted[slot].Element);
        }
    }

    /// <summary>The next change is shown without gestures.</summary>
    public void Quiet() => lastPresses = null;

    public void Clear(bool immediate)
    {
        foreach (var slot in slots)
            slot.Effect.Release(immediate);
        Array.Clear(slots);
        Quiet();
    }

    private static string EffectOf(char element) => element switch
    {
        'Q' => Folder + "invoker_quas_orb.qpcf",
        'W' => Folder + "invoker_wex_orb.qpcf",
        _ => Folder + "invoker_exort_orb.qpcf",
    };

    private void Replace(int slot, char element)
    {
        slots[slot].Effect.Release();
        slots[slot] = (element, default);
        if (element == default || anim.Attachment(attachPoints[slot]) is not { } anchor)
            return;

        var orb = KelvoFx.Create(CosmeticsDef.SwapParticle(appearance, EffectOf(element)), anchor.Position, Quaternion.Identity);
        KelvoFx.SetControlPointEnt(orb, 0, anchor, orient: true);
        KelvoFx.SetControlPointEnt(orb, 1, anchor, orient: true);
        KelvoFx.SetControlPointEnt(orb, 2, anim.Object, orient: true);
        slots[slot].Effect = orb;
    }
}
