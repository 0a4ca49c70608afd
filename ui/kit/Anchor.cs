namespace Kelvo.Ui;

/// <summary>One of nine points of a parent: top, middle or bottom, then left, centre or right.</summary>
public enum Anchor { TL, TC, TR, ML, MC, MR, BL, BC, BR }
