namespace Kelvo.Ui;

/// <summary>How the action buttons treat a piece of the HUD. None of them is ever placed on it.</summary>
public enum HudRoom
{
    /// <summary>Nothing more than that.</summary>
    Elsewhere,

    /// <summary>The cluster does not grow into it either.</summary>
    Corner,

    /// <summary>It moves aside and shrinks with the dock when the cluster grows.</summary>
    Dock,
}
