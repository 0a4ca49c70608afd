namespace Kelvo.Sim;

/// <summary>The effects that the ribbon and the spirits share.</summary>
public static class WispFx
{
    public const string Hit = "particles/units/heroes/hero_wisp/wisp_tether_hit.qpcf";
    public const string Slow = "particles/units/heroes/hero_wisp/wisp_tether_slow.qpcf";
}
