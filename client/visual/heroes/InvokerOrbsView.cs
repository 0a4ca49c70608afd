namespace Kelvo.Client;

/// <summary>
/// The orbs that circle the orb hero: one effect per slot, and a flick of the hand for each newly called orb. An orb without a definition
/// is shown as a plain sphere, which flies from that hand to its slot.
/// </summary>
public sealed class InvokerOrbsView(KelvoAnimator anim, int appearance)
{
    public const float TravelTime = 0.4f;

    private const string Folder = "particles/units/heroes/hero_invoker/";
    private const string QuasOrb = Folder + "invoker_quas_orb.qpcf";
    private const string WexOrb = Folder + "invoker_wex_orb.qpcf";
    private const string ExortOrb = Folder + "invoker_exort_orb.qpcf";
    private const string QuasSphere = Folder + "invoker_quas_sphere.qpcf";
    private const string WexSphere = Folder + "invoker_wex_sphere.qpcf";
    private const string ExortSphere = Folder + "invoker_exort_orb_sphere.qpcf";
    private const string OrbSpawn = Folder + "invoker_orb_spawn.qpcf";
    private const string GestureLeft = "ACT_KELVO_OVERRIDE_ABILITY_1";
    private const string GestureRight = "ACT_KELVO_OVERRIDE_ABILITY_2";
    private const int PressCounterMask = 15;
    private const int Hands = 2;
    private const int SphereCp = 3;

    // A flight bends toward a point this share of the way along it, and that share of its length above it.
    private const float MidPoint = 0.25f;
    private const float Bulge = 0.85f;

    private static readonly string[] AttachPoints = ["attach_orb1", "attach_orb2", "attach_orb3"];

    private readonly Slot[] slots = new Slot[AttachPoints.Length];
    private readonly (char Element, bool Fresh, SceneObject? Hand)[] wanted = new (char, bool, SceneObject?)[AttachPoints.Length];
    private int? lastPresses;

    public void Sync(int state, bool show)
    {
        if (!show)
        {
            Clear(immediate: false);
            return;
        }

        ReadWanted(state);
        for (int i = 0; i < slots.Length; i++)
        {
            if (wanted[i].Fresh || wanted[i].Element != slots[i].Element)
            {
                slots[i].Effect.Release();
                slots[i] = Fill(wanted[i].Element, AttachPoints[i], wanted[i].Hand);
            }

            if (slots[i].From is not null)
                Fly(ref slots[i], anim.Attachment(AttachPoints[i]));
        }
    }

    /// <summary>The next change is shown without flights and gestures.</summary>
    public void Quiet() => lastPresses = null;

    public void Clear(bool immediate)
    {
        foreach (var slot in slots)
            slot.Effect.Release(immediate);
        Array.Clear(slots);
        Quiet();
    }

    private static (string Orb, string Sphere) EffectsOf(char element) => element switch
    {
        'Q' => (QuasOrb, QuasSphere),
        'W' => (WexOrb, WexSphere),
        _ => (ExortOrb, ExortSphere),
    };

    private static FxHandle CreateSphere(string path, SceneObject anchor, SceneObject? hand)
    {
        var start = (hand ?? anchor).Position;
        var sphere = KelvoFx.Create(path, start, Quaternion.Identity, hand is null ? anchor : null);
        KelvoFx.SetControlPoint(sphere, SphereCp, start);
        if (hand is not null)
            KelvoFx.Create(OrbSpawn, start, Quaternion.Identity, hand);
        return sphere;
    }

    private static void Fly(ref Slot slot, SceneObject? anchor)
    {
        if (slot.Effect.Object is not { } sphere || anchor is null)
        {
            slot.From = null;
            return;
        }

        float progress = (Time.Now - slot.CalledAt) / TravelTime;
        if (progress < 1 && Exists(slot.From))
        {
            sphere.Position = OnArc(slot.From.Position, anchor.Position, progress);
        }
        else
        {
            slot.From = null;
            sphere.SetParent(anchor);
            sphere.LocalPosition = Vector3.Zero;
        }

        KelvoFx.SetControlPoint(slot.Effect, SphereCp, sphere.Position);
    }

    private static Vector3 OnArc(Vector3 from, Vector3 to, float progress)
    {
        var bend = Vector3.Lerp(from, to, MidPoint) + Vector3.UnitY * (Bulge * Vector3.Distance(from, to));
        return Vector3.Lerp(Vector3.Lerp(from, bend, progress), Vector3.Lerp(bend, to, progress), progress);
    }

    /// <summary>Also plays the gestures for the newest orbs.</summary>
    private void ReadWanted(int state)
    {
        int presses = InvokerInvoke.OrbPresses(state);
        int called = (presses - (lastPresses ?? presses)) & PressCounterMask;
        int count = InvokerInvoke.OrbCount(state);
        lastPresses = presses;
        Array.Clear(wanted);
        for (int i = 0; i < count; i++)
        {
            int newer = count - 1 - i;
            var (hand, gesture) = int.IsOddInteger(presses ^ count ^ i)
                ? (Attachments.Attack2, GestureRight)
                : (Attachments.Attack1, GestureLeft);
            bool fresh = newer < called;
            wanted[InvokerInvoke.OrbAttachSlot(state, i)] = (InvokerInvoke.OrbAt(state, i), fresh, fresh ? anim.Attachment(hand) : null);
            if (fresh && newer < Hands)
                anim.Gesture(gesture, 1);
        }
    }

    private Slot Fill(char element, string attachPoint, SceneObject? hand)
    {
        if (element == default || anim.Attachment(attachPoint) is not { } anchor)
            return new Slot(element);

        var (orbPath, spherePath) = EffectsOf(element);
        if (CosmeticsDef.SwapParticle(appearance, orbPath) is not { } path || !ParticleWorld.Has(path))
            return new Slot(element, CreateSphere(spherePath, anchor, hand), hand, Time.Now);

        var orb = KelvoFx.Create(path, anchor.Position, Quaternion.Identity);
        KelvoFx.SetControlPointEnt(orb, 0, anchor, orient: true);
        KelvoFx.SetControlPointEnt(orb, 1, anchor, orient: true);
        KelvoFx.SetControlPointEnt(orb, 2, anim.Object, orient: true);
        return new Slot(element, orb);
    }

    /// <summary><paramref name="From"/> is the hand that a sphere is flying from; null once it has arrived.</summary>
    private record struct Slot(char Element, FxHandle Effect = default, SceneObject? From = null, float CalledAt = 0);
}
