namespace Kelvo.Client;

/// <summary>What the prediction makes of a cast command.</summary>
internal enum CastResult : byte
{
    /// <summary>The server will do something that cannot be foreseen.</summary>
    Halt,

    /// <summary>The hero will go on with what it does.</summary>
    Keep,

    Predicted,

    /// <summary>It takes no time, but has an animation for a hero that stands idle.</summary>
    Instant,
}

/// <summary>Foresees from the mirrors and the definitions how the server will carry out a cast or an item's use.</summary>
internal static class CastPlanner
{
    /// <summary>A cooldown with so few seconds left is over when the command arrives.</summary>
    private const float CooldownSlack = 0.05f;

    private static int lastSerial;

    /// <summary>The ability that a cast command names; null when the mirror does not know it.</summary>
    public static AbilityMirror? AbilityOf(in GameCommand command, ClientEntity me) =>
        GameClient.Hero.Id == me.Id ? GameClient.Hero.Abilities.ElementAtOrDefault(command.A) : null;

    public static bool IsReady(AbilityMirror ability) =>
        ability is { Level: > 0, Visible: true, CooldownLeft: <= CooldownSlack } && ability.Owner.Mana >= ability.ManaCost;

    public static CastResult Plan(in GameCommand command, ClientEntity me, bool free, out CastPlan plan)
    {
        plan = default;
        if (AbilityOf(command, me) is not { } ability)
            return CastResult.Halt;
        if (ability is not { Def: { } def, Passive: false } || !IsReady(ability))
            return CastResult.Keep;
        if (def.Is(AbilityBehavior.IgnoreChannel | AbilityBehavior.Toggle))
            return CastResult.Keep;
        if (me.Has(EntityFlags.Hexed) || !free || me.Anim is null)
            return CastResult.Halt;

        // The server refuses it, unless it finds a target that is not seen here.
        if (!Aim(command, ability, def, me, ref plan))
            return CastResult.Keep;

        float castPoint = def.CastPoint(ability.Level, ability.Owner);
        string? activity = AbilityRegistry.StaticCastActivity(def.Name);
        if (!plan.Facing && (castPoint <= 0 || def.Is(AbilityBehavior.Immediate)))
        {
            plan = new CastPlan { Activity = IfAnimated(me, activity), Rate = 1 };
            return plan.Activity is null ? CastResult.Keep : CastResult.Instant;
        }

        plan.Serial = ++lastSerial;
        plan.EndsAttack = def.Is(AbilityBehavior.DontResumeAttack);
        plan.Point = castPoint / SimTime.Dt;
        plan.Hold = AbilityRegistry.StaticHold(def, ability.Level) / SimTime.Dt;
        plan.Activity = IfAnimated(me, activity ?? def.CastAnimation);
        plan.Rate = AbilityRegistry.StaticPlaybackRate(def.Name) / MathF.Sqrt(MathF.Max(0.01f, ScaleOf(me)));
        if (def.Is(AbilityBehavior.Channelled))
        {
            string? channel = AbilityRegistry.StaticChannelActivity(def.Name) ?? KV.Str(def.Raw, "AbilityChannelAnimation");
            plan.Channel = def.Value("AbilityChannelTime", ability.Level, ability.Owner) / SimTime.Dt;
            plan.ChannelActivity = IfAnimated(me, channel ?? def.CastAnimation);
        }

        return CastResult.Predicted;
    }

    /// <summary>Whether the hero goes on with its order when it uses that item.</summary>
    public static bool ItemKeepsOrders(in GameCommand command, ClientEntity me, bool attacking)
    {
        var item = GameClient.Hero.Items.ItemAt(command.A);
        if (item is not { Active: true, CanUse: true, Def: { } def } || def.Is(AbilityBehavior.Immediate))
            return true;
        if (item.NeedsTarget && command.B == 0 && !item.AllowSelfTarget && (command.Flags & GameCommand.FlagTree) == 0)
            return true;

        bool endsOrder = def.Is(AbilityBehavior.Channelled | AbilityBehavior.DontResumeMovement)
            || (attacking && def.Is(AbilityBehavior.DontResumeAttack));
        bool onSelf = item.AllowSelfTarget && (command.B == me.Id || MeansSelf(command));
        return !endsOrder && (onSelf || def.Is(AbilityBehavior.NoTarget));
    }

    private static bool IsAtPoint(in GameCommand command) => (command.Flags & GameCommand.FlagPoint) != 0;

    private static bool IsPlainTap(in GameCommand command) => !IsAtPoint(command) && !AimShape.IsAimed(command.V);

    /// <summary>Whether the command goes to the hero itself, provided that it can.</summary>
    private static bool MeansSelf(in GameCommand command) =>
        (command.Flags & GameCommand.FlagAlt) != 0 || (command.B == 0 && IsPlainTap(command));

    private static string? IfAnimated(ClientEntity me, string? activity) => me.Anim!.Has(activity) ? activity : null;

    private static float ScaleOf(ClientEntity me) => (me.Def?.ModelScale ?? 1) * KelvoRules.HeroModelScale * me.ModelScale;

    /// <summary>False when the server will look for a target itself.</summary>
    private static bool Aim(in GameCommand command, AbilityMirror ability, AbilityDef def, ClientEntity me, ref CastPlan plan)
    {
        if (ability.AllowSelfTarget && MeansSelf(command))
            return true;

        bool takesUnit = def.Is(AbilityBehavior.UnitTarget);
        var target = takesUnit && ClientWorld.Get(command.B) is { Alive: true, Visible: true } named && named != me ? named : null;
        if (target is null && ability.NeedsTarget)
            return ability.AllowSelfTarget;

        if (target is null && IsPlainTap(command) && AbilityRegistry.HasTapRange(def.Name))
            target = TapTarget(me, ability.CastRange);
        if (target is null)
        {
            plan.Face = (IsAtPoint(command) ? command.V - me.ViewPos : command.V).Flat();
            return true;
        }

        plan.Face = (target.ViewPos - me.ViewPos).Flat();
        if (takesUnit)
        {
            plan.Target = target.Id;
            plan.Range = ability.CastRange > 0 ? ability.CastRange + target.HullRadius : 0;
        }

        return true;
    }

    /// <summary>The nearest enemy hero in range, else the nearest enemy creature.</summary>
    private static ClientEntity? TapTarget(ClientEntity me, float range)
    {
        ClientEntity? best = null;
        float bestScore = float.MaxValue;
        foreach (var unit in ClientWorld.All)
        {
            if (!IsTappable(unit) || unit.Team == me.Team)
                continue;

            float distance = KelvoUnits.Flat(me.ViewPos, unit.ViewPos);
            float score = TargetScore.ForCast(distance, unit.LooksLikeHero);
            if (distance <= range + TargetScore.CastTolerance && score < bestScore)
            {
                best = unit;
                bestScore = score;
            }
        }

        return best;
    }

    private static bool IsTappable(ClientEntity unit) =>
        unit is { Visible: true, Alive: true, IsUnit: true, Kind: not (EntityKind.Building or EntityKind.Ward), Team: not Team.None }
        && !unit.Has(EntityFlags.Invulnerable | EntityFlags.Unselectable);
}
