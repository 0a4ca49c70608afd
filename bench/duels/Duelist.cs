/*
 * Plays one hero by a fixed script. The constructor spawns it at a level, teaches its skills,
 * spends its gold and turns the rest into attributes. The owner then calls Fight before each world
 * step, and at most once a tenth of a second Fight takes the first ready ability that Wants
 * approves and Cast gets accepted, or else orders an attack. Wants holds the rules for single
 * abilities, and Cast picks the kind of order that an ability needs.
 */
using Kelvo.Data;
using Kelvo.Sim;

namespace Kelvo.Bench;

/// <summary>A hero with its usual skills and items, who attacks and casts whatever is ready and would reach.</summary>
internal sealed class Duelist
{
    private const float BuffRange = 450;

    /// <summary>Seconds that the shape changer takes to spend a borrowed kit.</summary>
    private const float TimeInForm = 2.5f;

    private Pulse decision = new(0.1f);

    /// <summary>
    /// The level counts from 1, as level - 1 is the index into the experience table.
    /// </summary>
    public Duelist(string name, Team team, Vector3 place, int level, int gold)
    {
        Hero = ServerMap.SpawnHero(name, team, place);
        // Leaves the choice of targets to Fight alone.
        Hero.Orders.autoAcquire = false;
        Hero.AddXp(KelvoRules.XpTable[level - 1], forced: true);
        var skills = new BotSkills(Hero);
        for (int i = 0; i < 2 * level; i++)
            skills.Learn();
        // Buys in the order of the loadout and passes over what is too dear. With 2000 gold and
        // prices of 1400, 900 and 500 it takes the first and the third and keeps 100. An item that
        // Give refuses costs nothing.
        foreach (var item in BotData.Loadout(name).Select(ItemDef.Get).OfType<ItemDef>())
        {
            if (item.Cost <= gold && Hero.Items.Give(item))
                gold -= item.Cost;
        }
        // Added before RestoreFull, because the extra strength can raise the maximum health.
        Hero.AddModifier(new Change(gold), null, null, -1);
        Hero.RestoreFull();
    }

    public HeroUnit Hero { get; }

    public void Fight(Unit foe)
    {
        if (!decision.IsDue() || Hero.Orders.IsCasting || !Hero.IsAlive)
            return;
        for (int i = 0; i < Hero.Abilities.Count; i++)
        {
            // Cast stands last in the condition, so a refused order lets the loop try the next
            // slot.
            if (Hero.Abilities[i] is { IsReady: true, Visible: true, Logic: not null } slot && Wants(slot, foe) && Cast(slot, foe))
                return;
        }
        // An attack on the same foe is left running and not ordered anew.
        if (Hero.Orders.Target != foe)
            Hero.Orders.Attack(foe);
    }

    private static float Share(Unit unit) => unit.Health / unit.MaxHealth;

    private bool Cast(AbilitySlot slot, Unit foe)
    {
        // A targeted spell that may be cast on oneself goes to the hero, any other to the foe.
        if (slot.Logic!.NeedsTarget)
            return Hero.Controller!.TryCast(slot, default, slot.Logic.AllowSelfTarget ? Hero : foe);
        return slot.Def.Is(AbilityBehavior.Point)
            ? Hero.Controller!.TryCastAt(slot, foe.Position)
            : Hero.Controller!.TryCast(slot, default);
    }

    private bool Wants(AbilitySlot slot, Unit foe)
    {
        float distance = Hero.DistanceTo(foe);
        var aim = slot.Logic!.Aim;
        // Without an aim there is no range to compare, so the larger of 450 and the attack range
        // stands in.
        float reach = aim.Kind == AimKind.None ? MathF.Max(BuffRange, Hero.AttackRange) : MathF.Max(aim.Distance, aim.Radius);
        // Ultimates are not spent on creeps, but for the two named here.
        if (!foe.IsHero && slot.Def.IsUltimate && slot.Logic is not (TinkerRearm or BroodmotherInsatiableHunger))
            return false;
        // For toggles the answer is whether a cast would change the state for the better: PudgeRot
        // is wanted when it is off with the foe inside the radius, or on with the foe outside.
        // Abilities without a rule of their own need only the reach.
        return slot.Logic switch
        {
            WispTether or WispRelocate or TinkerKeenTeleport or TechiesReactiveTazerStop => false,
            MorphlingMorphReplicate => Hero.Find<MorphlingReplicateForm>() is { } form && SimTime.Now > form.StartTime + TimeInForm,
            TechiesMinefieldSign or CrystalMaidenFreezingFieldStop => false,
            AntimageBlink => distance > BuffRange,
            PudgeRot => slot.Toggled != (distance < slot.Value("rot_radius")),
            NevermoreShadowraze => MathF.Abs(distance - slot.Value("shadowraze_range")) < slot.Value("shadowraze_radius"),
            MorphlingAttributeShift => slot.Def.Name == MorphlingAttributeShift.ToStrength && slot.Toggled != (Share(Hero) < 0.4f),
            WispSpiritsToggle => slot.Toggled != SteersSpirits(slot, distance),
            TinkerRearm => Hero.Ability("tinker_laser")!.CooldownLeft > 5 && Hero.Mana > 3 * slot.ManaCost,
            TerrorbladeSunder => distance <= reach && Share(Hero) < 0.3f && Share(foe) > Share(Hero) + 0.1f,
            AxeCullingBlade => foe.Health < slot.Value("damage"),
            AntimageManaVoid => distance <= reach && foe.Mana < 0.3f * foe.MaxMana,
            BroodmotherSpinWeb => Hero.Find<BroodmotherSpinWebBuff>() is null,
            BroodmotherSpawnSpiderlings => distance <= reach && (foe.IsHero || foe.Health < 2 * slot.Value("damage")),
            _ => distance <= reach,
        };
    }

    private bool SteersSpirits(AbilitySlot toggle, float distance)
    {
        // Positive when the foe is beyond the ring of spirits. With a radius of 400, a foe at 500
        // gives 100, which calls for the Out toggle if the hull is smaller than that. Within one
        // hull radius of the ring neither toggle is wanted, so they don't flicker.
        float miss = distance - Hero.Find<WispSpiritsModifier>()!.Radius;
        return (toggle.Def.Name == WispSpirits.Out ? miss : -miss) > Hero.HullRadius;
    }

    /// <summary>The gold that buys no whole item, as attributes at their list price.</summary>
    private sealed class Change(int gold) : KitPassive
    {
        private const float PriceOfAllThree = 280;

        /// <summary>
        /// 560 gold left over gives 2 points of each attribute.
        /// </summary>
        public override float Str => gold / PriceOfAllThree;
        public override float Agi => Str;
        public override float Int => Str;
    }
}
