namespace Kelvo.Client;

/// <summary>Shows the numbers and words that float up from units. The effects read what to show from their control points.</summary>
public static class KelvoOverheadAlert
{
    private const string Coins = "particles/generic_gameplay/lasthit_coins.qpcf";
    private const string DenyFx = "particles/msg_fx/msg_deny.qpcf";
    private const string OutgoingFx = "particles/msg_fx/msg_damage_numbers_outgoing.qpcf";
    private const float Above = 96;

    /// <summary>How far the effect lifts a number over its control point.</summary>
    private const float Lift = 100;

    /// <summary>Metres between the own hero's bar and a number, up the screen and at the normal zoom.</summary>
    private const float OverBar = 1.2f;

    /// <summary>The same while he channels: the bar that shows it stands in between.</summary>
    private const float OverChannel = 2.6f;

    /// <summary>At this level of the own hero, gold and experience messages last only half as long.</summary>
    private const int ShortestAtLevel = 25;

    /// <summary>Stands for the event's value among a message's symbols.</summary>
    private const float V = float.NaN;

    private static readonly Dictionary<OverheadAlertType, Message> Messages = new()
    {
        [OverheadAlertType.Gold] = new("msg_gold", new(0, 0, Above), new(0, V, -1), new(198, 164, 4), 2.25f),
        [OverheadAlertType.Critical] = new("msg_crit", new(0, -32, Above), new(0, V, 4), new(255, 0, 0), 2.5f),
        [OverheadAlertType.Xp] = new("msg_xp", new(0, 64, Above), new(0, V, -1), new(0, 255, 255), 1),
        [OverheadAlertType.BonusSpellDamage] = new("msg_spell", new(0, 32, Above), new(0, V, 6), new(163, 38, 228), 1.5f),
        [OverheadAlertType.Miss] = new("msg_miss", new(0, -64, Above), new(395, 0, 0), new(163, 38, 38), 1.5f),
        [OverheadAlertType.Damage] = new("msg_damage", new(0, -32, Above), new(0, V, 3), new(255, 0, 0), 1),
        [OverheadAlertType.Evade] = new("msg_evade", new(0, -64, Above), new(396, 0, 0), new(250, 250, 220), 1),
        [OverheadAlertType.Block] = new("msg_block", new(0, 48, 0), new(1, V, 97), new(175, 117, 37), 1),
        [OverheadAlertType.BonusPoisonDamage] = new("msg_poison", new(0, -64, Above), new(1, V, 5), new(125, 225, 125), 1.5f),
        [OverheadAlertType.Heal] = new("msg_heal", new(0, 0, Above), new(0, V, -1), new(4, 255, 38), 1.5f),
        [OverheadAlertType.ManaAdd] = new("msg_mana_add", new(0, 0, Above), new(0, V, -1), new(53, 172, 255), 1.5f),
        [OverheadAlertType.ManaLoss] = new("msg_mana_loss", new(0, 0, Above), new(1, V, -1), new(0, 96, 255), 1.5f),
        [OverheadAlertType.DisableResist] = new("msg_resist", new(0, -64, 128), new(2, 0, 0), new(250, 250, 220), 2),
        [OverheadAlertType.Blocked] = new("msg_blocked", new(0, -64, Above), new(0, 0, 7), new(250, 250, 220), 1),
        [OverheadAlertType.DeadlyBlow] = new("msg_crit", new(0, -32, Above), new(0, V, 4), new(106, 224, 255), 2),
        [OverheadAlertType.ForceMiss] = new("msg_force_miss", new(0, 0, 0), new(395, 0, 0), new(228, 93, 101), 1),
        [OverheadAlertType.BonusPureDamage] = new("msg_spell", new(0, 32, Above), new(0, V, 4), new(216, 175, 84), 1.5f),
    };

    public static void Show(SimEvent e)
    {
        var type = (OverheadAlertType)e.Index;
        var unit = ClientWorld.Get(e.Entity);
        var position = unit?.View is not null ? unit.ViewPos : e.Pos;
        int value = (int)e.Value;
        bool concernsMe = e.Target == ClientWorld.LocalHero;
        switch (type)
        {
            case OverheadAlertType.OutgoingDamage when concernsMe && value >= 1:
                var head = StartOf(unit, position, Vector3.UnitY * (unit?.BodyHeight ?? 0));
                Describe(Create(OutgoingFx, head), new Vector3(0, value, 0), 0.5f, Digits(value), new Vector3(250, 250, 220));
                break;
            case OverheadAlertType.Deny:
                ShowDeny(unit, position);
                break;
            case OverheadAlertType.Gold when value >= 1:
                ShowCoins(position, concernsMe);
                ShowMessage(type, unit, position, value);
                break;
            case not OverheadAlertType.Gold:
                ShowMessage(type, unit, position, value);
                break;
        }
    }

    /// <summary>The number of decimal digits; 0 below 1.</summary>
    public static int Digits(int value) => value < 1 ? 0 : 1 + Digits(value / 10);

    /// <summary>Numbers are drawn over all bars but the own hero's, which is a part of the HUD; there they start right above it.</summary>
    private static Vector3 StartOf(ClientEntity? unit, Vector3 position, Vector3 offset)
    {
        if (unit is null || unit != ClientWorld.Me || Camera.Main is not { } camera)
            return position + offset;

        var bar = KelvoHealthBars.AnchorOf(unit, camera);
        float zoom = Vector3.Distance(bar, camera.Object.Position) / KelvoUnits.U(KelvoCameraRig.DistanceNormal);
        float clear = GameClient.Hero.Channel is null ? OverBar : OverChannel;
        return bar + camera.Object.Up * (zoom * (clear + MathF.Max(0, offset.Z))) - Vector3.UnitY * KelvoUnits.U(Lift);
    }

    private static FxHandle Create(string path, Vector3 position) => KelvoFx.Create(path, position, Quaternion.Identity);

    private static void ShowCoins(Vector3 position, bool audible)
    {
        KelvoFx.SetControlPoint(Create(Coins, default), 1, position);
        if (audible)
            KelvoSound.Play("General.Coins", position);
    }

    private static void ShowDeny(ClientEntity? unit, Vector3 position)
    {
        var effect = Create(DenyFx, position + Vector3.UnitY * KelvoUnits.U(Above));
        if (unit?.View is { } view)
            KelvoFx.SetControlPointEnt(effect, 1, view, orient: true);
        else
            KelvoFx.SetControlPoint(effect, 1, position);
        KelvoFx.SetControlPointValue(effect, 2, new Vector3(2, 2, 0));
        KelvoFx.SetControlPointValue(effect, 3, new Vector3(0, 255, 0));
        KelvoFx.SetControlPointValue(effect, 4, new Vector3(20, 0, 0));
    }

    private static void ShowMessage(OverheadAlertType type, ClientEntity? unit, Vector3 position, int value)
    {
        if (!Messages.TryGetValue(type, out var message))
            return;

        float life = message.Life;
        if (type is OverheadAlertType.Gold or OverheadAlertType.Xp)
            life *= Maths.Lerp(1, 0.5f, Maths.InverseLerp(1, ShortestAtLevel, GameClient.Hero.Level));

        bool numbered = float.IsNaN(message.Symbols.Y);
        var symbols = numbered ? message.Symbols with { Y = value } : message.Symbols;
        int signs = numbered && value >= 1 ? Digits(value) + 1 : Digits((int)symbols.X) + Digits((int)symbols.Y) + Digits((int)symbols.Z);
        var start = StartOf(unit, position, SimFx.SourceDir(message.Offset) * KelvoUnits.ToOstra);
        Describe(Create(message.Path, start), symbols, life, signs, message.Color);
    }

    private static void Describe(FxHandle effect, Vector3 symbols, float life, int signs, Vector3 color)
    {
        KelvoFx.SetControlPointValue(effect, 1, symbols);
        KelvoFx.SetControlPointValue(effect, 2, new Vector3(life, signs, 0));
        KelvoFx.SetControlPointValue(effect, 3, color);
    }

    /// <summary>The offset is in game units with z up; the symbols are the sign before, the number and the sign after.</summary>
    private sealed record Message(string Name, Vector3 Offset, Vector3 Symbols, Vector3 Color, float Life)
    {
        public string Path { get; } = $"particles/msg_fx/{Name}.qpcf";
    }
}
