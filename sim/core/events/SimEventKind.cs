namespace Kelvo.Sim;

/// <summary>What a simulation event asks the presentation to do.</summary>
public enum SimEventKind : byte
{
    FxCreate,
    FxControlPoint,
    FxMove,
    FxRelease,
    Sound,
    SoundStop,
    ProjectileLaunch,
    ProjectileEnd,
    TreeCut,
    TreeRegrow,
    OverheadAlert,
    Speech,
}
