namespace Kelvo.Ui;

/// <summary>Whom the orders to move and to attack go to.</summary>
public enum ControlTarget { Hero, Squad, All }
