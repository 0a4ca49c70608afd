namespace Kelvo.Sim;

// The errands that a courier runs.
public sealed partial class CourierUnit
{
    public const float TransferRange = 400;

    private const float ArriveRange = 50;
    private const float RepathInterval = 0.25f;
    private const float RepathDistance = 100;
    private const int IdleCheckTicks = 8;

    /// <summary>Seconds that automatic delivery leaves for shopping, after the arrival in a secret shop and after each purchase.</summary>
    private const float ShoppingTime = 10;

    public bool AutoDeliver;

    private Errand errand;
    private Vector3 secretShop;
    private Vector3 pathTo;
    private float repathAt;
    private float shoppingUntil;
    private bool wasInHomeShop;

    private enum Errand
    {
        None,
        TakeStash,
        TakeStashAndDeliver,
        ReturnStash,
        Deliver,
        SecretShop,
        Base,
    }

    private bool OwnerCanReceive => Owner.IsAlive || Owner.Reincarnating;

    private bool IsShopping => State == CourierState.AtSecretShop
        && (SimTime.Now < shoppingUntil || Array.Exists(Items, IsFresh) || Array.Exists(Owner.Items.Stash, IsFresh));

    /// <summary>Executes a player's courier command; the alternative sends it to the farther secret shop.</summary>
    public CommandResult Cast(CourierAbility ability, bool alternative = false) => !IsAlive ? CommandResult.Dead : ability switch
    {
        CourierAbility.TakeStash => Begin(Errand.TakeStash),
        CourierAbility.TakeStashAndDeliver => Begin(Errand.TakeStashAndDeliver),
        CourierAbility.ReturnStash => Begin(Errand.ReturnStash),
        CourierAbility.Deliver => Begin(HasItemsOf(Owner) ? Errand.Deliver : Errand.Base),
        CourierAbility.GoToSecretShop when ShopZones.SecretTarget(BasePos, alternative, out secretShop) => Begin(Errand.SecretShop),
        CourierAbility.Burst => UseBoost(new CourierBurst(), CourierBurst.Name, BurstUnlocked, ref burstReadyAt),
        CourierAbility.Shield => UseBoost(new CourierShield(), CourierShield.Name, ShieldUnlocked, ref shieldReadyAt),
        CourierAbility.AutoDeliver => SwitchAutoDeliver(),
        _ => CommandResult.Failed,
    };

    private static bool IsFresh(Item? item) => SimTime.Now - item?.BoughtAt < ShoppingTime;

    private CommandResult SwitchAutoDeliver()
    {
        AutoDeliver = !AutoDeliver;
        return CommandResult.Ok;
    }

    private CommandResult Begin(Errand next)
    {
        errand = next;
        repathAt = 0;
        State = next switch
        {
            Errand.Deliver => CourierState.Delivering,
            Errand.SecretShop => CourierState.GoingToSecretShop,
            _ => CourierState.Returning,
        };
        Orders.Stop();
        return CommandResult.Ok;
    }

    private void Idle(CourierState state)
    {
        errand = Errand.None;
        State = state;
        Orders.Stop();
    }

    private void RunTask()
    {
        // One purchase seldom comes alone. What follows it goes along, but stays in the stash until then: there it can be returned.
        if (AutoDeliver && OwnerCanReceive && wasInHomeShop && !InHomeShop)
            TakeStash();
        wasInHomeShop = InHomeShop;

        switch (errand)
        {
            case Errand.None:
                CheckWhileIdle();
                break;
            case Errand.Deliver:
                RunDelivery();
                break;
            case Errand.SecretShop when InSecretShop:
                shoppingUntil = SimTime.Now + ShoppingTime;
                Idle(CourierState.AtSecretShop);
                break;
            case Errand.SecretShop:
                MoveTowards(secretShop);
                break;
            case Errand.Base when KelvoUnits.Flat(Position, BasePos) <= ArriveRange:
                Idle(InHomeShop ? CourierState.AtBase : CourierState.Idle);
                break;
            case Errand.TakeStash or Errand.TakeStashAndDeliver or Errand.ReturnStash when InHomeShop:
                VisitStash();
                break;
            default:
                MoveTowards(BasePos);
                break;
        }
    }

    private void CheckWhileIdle()
    {
        if (SimTime.Tick % IdleCheckTicks != Id % IdleCheckTicks)
            return;

        if ((State == CourierState.AtSecretShop && !InSecretShop) || (State == CourierState.AtBase && !InHomeShop))
            State = CourierState.Idle;

        bool stashWaits = !Owner.Items.StashEmpty;
        if (AutoDeliver && !IsShopping && OwnerCanReceive && (stashWaits || HasItemsOf(Owner)))
        {
            // At once, so that nobody is told of a delivery that a full bag ends as soon as it begins.
            Begin(stashWaits ? Errand.TakeStashAndDeliver : Errand.Deliver);
            RunTask();
        }
    }

    private void VisitStash()
    {
        if (errand == Errand.ReturnStash)
        {
            ReturnStash();
        }
        else
        {
            TakeStash();
        }

        if (errand == Errand.TakeStashAndDeliver && HasItemsOf(Owner))
        {
            Begin(Errand.Deliver);
        }
        else
        {
            Idle(CourierState.AtBase);
        }
    }

    private void RunDelivery()
    {
        if (!OwnerCanReceive)
        {
            if (HasItemsOf(Owner))
            {
                Begin(Errand.ReturnStash);
            }
            else
            {
                Orders.Stop();
            }
        }
        else if (DistanceTo(Owner) >= TransferRange)
        {
            MoveTowards(Owner.Position);
        }
        else if (Transfer(Owner) && !HasItemsOf(Owner))
        {
            Begin(Errand.Base);
        }
        else
        {
            Idle(CourierState.Idle);
        }
    }

    private void MoveTowards(Vector3 point)
    {
        if (Orders.Current != UnitOrders.Order.Move || (SimTime.Now >= repathAt && KelvoUnits.Flat(point, pathTo) > RepathDistance))
        {
            pathTo = point;
            repathAt = SimTime.Now + RepathInterval;
            Orders.MoveTo(point);
        }
    }
}
