namespace Kelvo.Sim;

/// <summary>The looks of the line that is drawn from the user of an item to its target.</summary>
public enum ItemLine
{
    ForceStaff = 1,
    GlimmerCape = 2,
    LotusOrb = 3,
    Orchid = 4,
    Diffusal = 5,
    Bloodthorn = 6,
    Cyclone = 7,
    Disperser = 8,
    Sheepstick = 9,
    WindWaker = 10,
    Halberd = 12,
    SolarCrest = 13,
    Pavise = 14,
    HurricanePike = 15,
    Tango = 16,
    ObserverWard = 18,
    SentryWard = 19,
    MoonShard = 21,
    Sphere = 22,
    Dominator = 23,
    Overlord = 24,
    ShadowAmulet = 25,
    Mjollnir = 26,
    PolliwogCharm = 27,
}
