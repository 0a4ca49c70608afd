namespace Kelvo.Sim;

// Taunts and the progress label over the hero.
public sealed partial class HeroUnit
{
    /// <summary>The pause between the end of one taunt and the start of the next.</summary>
    public const float TauntBaseCooldown = 2;

    /// <summary>The time in which one of the two taunt charges comes back.</summary>
    public const float TauntSecondCooldown = 60;

    private float laterTauntReadyAt;
    private string? areaName;
    private float areaProgress;
    private int areaTick = -1;

    public float TauntReadyAt { get; private set; }

    public bool CanTaunt => IsAlive && SimTime.Now >= TauntReadyAt;

    /// <summary>What the hero is capturing or channelling.</summary>
    public string? ProgressName
    {
        get
        {
            if (areaTick == SimTime.Tick)
                return areaName;
            return Orders.IsChanneling ? Orders.ChannelName : null;
        }
    }

    public float ProgressValue => areaTick == SimTime.Tick ? areaProgress : Orders.ChannelProgress;

    /// <summary>Shows a progress bar for the current step only.</summary>
    public void ShowProgress(string label, float value)
    {
        areaName = label;
        areaProgress = Maths.Clamp01(value);
        areaTick = SimTime.Tick;
    }

    /// <summary>Whether the unit is one of this hero's summons.</summary>
    public bool Owns(Unit unit) => unit is Minion minion && minion.Owner == this;

    public bool Taunt(TauntDef? taunt)
    {
        if (taunt is null || !CanTaunt)
            return false;

        float end = SimTime.Now + taunt.Duration;
        TauntReadyAt = Math.Max(laterTauntReadyAt, end + TauntBaseCooldown);
        laterTauntReadyAt = end + TauntSecondCooldown;
        if (taunt.Gesture)
        {
            PlayGesture(Activities.Taunt, taunt.Modifier is { } modifier ? [modifier] : []);
        }
        else
        {
            Orders.Taunt(taunt.Duration, taunt.Modifier);
        }

        TauntWithSummons(taunt);
        SpeechFeed.Taunt(this);
        return true;
    }

    private void TauntWithSummons(TauntDef taunt)
    {
        foreach (var unit in All)
        {
            if (unit.IsAlive && Owns(unit) && taunt.Secondary is not null
                && taunt.Secondary.TryGetValue(unit.Def.Name, out string? modifier))
                unit.PlayGesture(Activities.Taunt, [modifier]);
        }
    }
}
