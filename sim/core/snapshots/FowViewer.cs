namespace Kelvo.Sim;

/// <summary>Whether a viewer looks over cliffs and trees.</summary>
public enum FowViewerType : byte
{
    Ground = 1,
    Flying = 2,
}

/// <summary>One source of a side's vision. A radius of 0 lights only the cell it stands in.</summary>
public record struct FowViewer(int Id, Vector3 Pos, float Radius, FowViewerType Type);
