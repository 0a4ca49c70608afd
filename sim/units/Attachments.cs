namespace Kelvo.Sim;

/// <summary>The points on a model that effects and projectiles hold on to.</summary>
public static class Attachments
{
    public const string HitLocation = "attach_hitloc";
    public const string Attack1 = "attach_attack1";
    public const string Attack2 = "attach_attack2";
    public const string Attack3 = "attach_attack3";
    public const string Attack4 = "attach_attack4";
}
