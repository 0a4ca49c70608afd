namespace Kelvo.Sim;

// Gold: reliable gold survives death, unreliable gold is spent and lost first.
public sealed partial class HeroUnit
{
    public const int MaxGold = 99999;

    private const float PassiveGoldPerMinute = 90;
    private const float PassiveGoldGrowth = 0.37f;
    private const int BuybackBaseCost = 200;
    private const int BuybackWorthDivisor = 12;
    private const int DeathWorthDivisor = 40;

    /// <summary>Percent added to gold gains.</summary>
    public float GoldBonusPct;

    /// <summary>Percent added to earned experience.</summary>
    public float XpBonusPct;

    private float passiveGold;

    public int ReliableGold { get; private set; }

    public int UnreliableGold { get; private set; } = GameRules.StartingGold;

    /// <summary>Both pools. A rise counts as an unreliable gain, a fall as spending.</summary>
    public int Gold
    {
        get => ReliableGold + UnreliableGold;
        set
        {
            int change = value - Gold;
            AddGold(change);
            SpendGold(-change);
        }
    }

    public int NetWorth => Items.NetWorth;

    public int BuybackCost => NetWorth / BuybackWorthDivisor + BuybackBaseCost;

    public int DeathGoldCost => NetWorth / DeathWorthDivisor;

    public void AddGold(int amount, bool reliable = false) =>
        Deposit(Maths.RoundEven((1 + GoldBonusPct / 100) * Math.Min(amount, MaxGold)), reliable);

    /// <summary>Pays gold back without the bonus percent.</summary>
    public void RefundGold(int amount) => Deposit(amount, reliable: false);

    public void SpendGold(int amount)
    {
        if (amount > 0)
            ReliableGold = Math.Max(0, ReliableGold - (amount - LoseUnreliableGold(amount)));
    }

    /// <summary>Takes up to that much unreliable gold and gives the amount taken.</summary>
    public int LoseUnreliableGold(int amount)
    {
        int taken = Math.Clamp(amount, 0, UnreliableGold);
        UnreliableGold -= taken;
        return taken;
    }

    private void Deposit(int amount, bool reliable)
    {
        amount = Math.Clamp(amount, 0, MaxGold - Gold);
        if (reliable)
            ReliableGold += amount;
        else
            UnreliableGold += amount;
    }

    private void EarnPassiveGold()
    {
        float minutes = KelvoVision.MatchTime / 60;
        if (minutes < 0)
            return;

        passiveGold += (PassiveGoldGrowth * minutes + PassiveGoldPerMinute) / 60 * SimTime.Dt;
        int whole = (int)passiveGold;
        passiveGold -= whole;
        AddGold(whole, reliable: true);
    }
}
