namespace Kelvo.Ui;

// The design tokens. Sizes are units of the design canvas.
public static partial class MobileUi
{
    public const float W = 2340;
    public const float H = 1080;

    public const float SizeComms = 92;
    public const float SizeCorner = 84;
    public const float SizeItemW = 104;
    public const float SizeItemH = 76;
    public const float SizeRoundItem = 76;
    public const float SizeBuff = 56;
    public const float SizeMinimap = 370;
    public const float SizeTouchMin = 84;

    public const float Space4 = 4;
    public const float Space6 = 6;
    public const float Space8 = 8;
    public const float Space10 = 10;
    public const float Space14 = 14;
    public const float Space18 = 18;
    public const float Space22 = 22;

    // Surfaces
    public static readonly Color Glass2 = Color.Hex(0x161c23, 0.92f);
    public static readonly Color GlassSolid = Color.Hex(0x161c23, 0.96f);
    public static readonly Color Well = Color.Hex(0x000000, 0.45f);
    public static readonly Color Slot = Color.Hex(0x06080a, 0.72f);
    public static readonly Color Scrim = Color.Hex(0x040608, 0.6f);

    // Ink
    public static readonly Color Ink = Color.Hex(0xece7dd);
    public static readonly Color Muted = Color.Hex(0x8e98a3);
    public static readonly Color Dim = Color.Hex(0x5d6670);
    public static readonly Color Gold = Color.Hex(0xf2c94c);
    public static readonly Color Gold2 = Color.Hex(0xe7d291);
    public static readonly Color GoldInk = Color.Hex(0x2a1d05);

    // Health and mana
    public static readonly Color Hp = Color.Hex(0x5fb83f);
    public static readonly Color HpBg = Color.Hex(0x17220f);
    public static readonly Color Mp = Color.Hex(0x4f7df0);
    public static readonly Color MpLo = Color.Hex(0x2f55c4);
    public static readonly Color MpBg = Color.Hex(0x101932);
    public static readonly Color HpRegen = Color.Hex(0xa9f08a);
    public static readonly Color MpRegen = Color.Hex(0xa8c4ff);
    public static readonly Color Xp = Color.Hex(0xa685ff);

    // Teams and units
    public static readonly Color Radiant = Color.Hex(0x6fd36f);
    public static readonly Color Dire = Color.Hex(0xff5a46);
    public static readonly Color MinimapAlly = Color.Hex(0x4dd940);
    public static readonly Color MinimapEnemy = Color.Hex(0xe6331f);

    // Levels
    public static readonly Color LvlOn = Gold;
    public static readonly Color LvlOff = Color.Hex(0x0d0f12, 0.9f);

    // Signals
    public static readonly Color ToggleRim = Color.Hex(0xffd14d);
    public static readonly Color Danger = Color.Hex(0xff5d4d);
    public static readonly Color CancelInk = Color.Hex(0xff9a8e);
    public static readonly Color Deny = Color.Hex(0x66bfff);
    public static readonly Color KillGold = Color.Hex(0xffd14d);
    public static readonly Color MagicBlue = Color.Hex(0x5b93d1);
    public static readonly Color DmgPhysical = Color.Hex(0xae2f28);
    public static readonly Color DmgPure = Color.Hex(0xd8ae53);
    public static readonly Color ChatMsg = Color.Hex(0xfaeac9);
    public static readonly Color PingCaution = Color.Hex(0xff9a3c);
    public static readonly Color Deficit = Color.Hex(0xe03e2e);

    // Attributes
    public static readonly Color Str = Color.Hex(0xe0533f);
    public static readonly Color Agi = Color.Hex(0x4ec244);
    public static readonly Color Int = Color.Hex(0x31a5e6);

    // Bosses
    public static readonly Color BossAlive = Color.Hex(0xb9140a);
    public static readonly Color BossMaybe = Color.Hex(0xaf5000);
    public static readonly Color BossDead = Color.Hex(0x643232, 0.78f);

    // Cooldowns and icons
    public static readonly Color CdAbility = new(0.02f, 0.03f, 0.04f, 0.78f);
    public static readonly Color CdItem = Color.Hex(0x000000, 0.72f);
    public static readonly Color NoMana = MpLo.WithAlpha(0.4f);
    public static readonly Color IconOff = new(0.35f, 0.35f, 0.35f);
    public static readonly Color IconDim = new(0.5f, 0.5f, 0.5f);

    // Bars and text
    public static readonly Color BarBack = Color.Hex(0x000000, 0.85f);
    public static readonly Color Track = LvlOff;
    public static readonly Color TextShadow = Color.Hex(0x000000, 0.85f);
    public static readonly Color MinimapTint = new(1.05f, 1.05f, 1.05f, 1);

    /// <summary>The second palette: boss timers, camp hints, chat wheel, and end of the match.</summary>
    public static class Lumaro
    {
        public static readonly Color BossAliveGlow = Color.Hex(0xa5ff84, 0.35f);
        public static readonly Color BossDeadGlow = Color.Hex(0xd4ecff, 0.3f);
        public static readonly Color BossMaybeGlow = Color.Hex(0xffd684, 0.4f);
        public static readonly Color BossDeadRing = Color.Hex(0x9fb0c9);
        public static readonly Color BossMaybeRing = Color.Hex(0xddcb91);
        public static readonly Color CampBox = new(1, 0.85f, 0.25f, 0.55f);
        public static readonly Color CampEmpty = new(0.6f, 0.6f, 0.6f, 0.35f);
        public static readonly Color CampStack = new(0.87f, 0.75f, 0.31f, 0.85f);
        public static readonly Color CampPull = new(0.38f, 0.74f, 0.26f, 0.85f);
        public static readonly Color CampNow = new(1, 0.25f, 0.2f, 0.95f);
        public static readonly Color WheelDark = new(0, 0, 0, 0.78f);
        public static readonly Color WheelDarkEdge = new(0, 0, 0, 0);
        public static readonly Color WheelEven = new(0.2f, 0.2f, 0.2f, 0.78f);
        public static readonly Color WheelEvenEdge = new(0.2f, 0.2f, 0.2f, 0);
        public static readonly Color WheelSel = new(1, 1, 1, 0.42f);
        public static readonly Color WheelSelEdge = new(1, 1, 1, 0.05f);
        public static readonly Color WonInk = Color.Hex(0xffe9a0);
        public static readonly Color WonGlow = Color.Hex(0xe08a14);
        public static readonly Color LostInk = Color.Hex(0xee8472);
        public static readonly Color LostGlow = Color.Hex(0x8e1c18);
        public static readonly Color LostShade = Color.Hex(0x0a0a18, 0.5f);
        public static readonly Color AbilityCost = Color.Hex(0x7d7d7d);
        public static readonly Color Current = Color.Hex(0xe1e1e1);
        public static readonly Color CostToComplete = Color.Hex(0xffcc33);
    }
}
