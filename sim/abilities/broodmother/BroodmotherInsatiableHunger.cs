namespace Kelvo.Sim;

/// <summary>For a while the hero and the spiderlings near her attack faster and feed on what they bite.</summary>
[Ability("broodmother_insatiable_hunger")]
public sealed class BroodmotherInsatiableHunger : KitAbility
{
    private readonly List<int> sounds = [];

    public override AimShape Aim => new(AimKind.Area, 0, V("aura_radius"));

    public override void OnSpellStart() => Apply<BroodmotherHungerAura>(Owner, V("duration"));

    /// <summary>Every hungry one adds its voice to the hero's.</summary>
    public void Growl() => sounds.Add(Owner.PlaySound("Hero_Broodmother.InsatiableHunger"));

    public void Hush()
    {
        foreach (int sound in sounds)
            SimFx.StopSound(sound);
        sounds.Clear();
    }
}

/// <summary>Keeps the hunger on the hero and her spiderlings.</summary>
public sealed class BroodmotherHungerAura : KitModifier
{
    private const float Linger = 0.5f;

    public override bool IsHidden => true;
    public override float ThinkInterval => 0.1f;

    public override bool DispellableBy(bool strong) => false;

    public override void OnCreated() => OnThink();

    public override void OnThink()
    {
        float radius = V("aura_radius");
        foreach (var unit in Unit.All)
        {
            if (unit == Parent || (radius > 0 && BroodmotherFx.OwnSpider(unit, Parent) && unit.WithinRadius(Parent.Position, radius)))
                BroodmotherFx.Keep<BroodmotherHungerBuff>(unit, Parent, Ability, Linger + ThinkInterval);
        }
    }
}

/// <summary>The hunger. Only the hero hits harder, and with the shard ever harder while it lasts.</summary>
public sealed class BroodmotherHungerBuff : KitModifier
{
    private const string HeroFx = "particles/units/heroes/hero_broodmother/broodmother_hunger_buff.qpcf";
    private const string SpiderFx = "particles/units/heroes/hero_broodmother/broodmother_hunger_spiderlings_buff.qpcf";

    private int ticks;

    public override float ThinkInterval => V("shard_damage_tick_interval");
    public override float LifestealPct => V("lifesteal_pct");
    public override float BaseDamagePct => Parent.IsHero ? V("bonus_damage") + V("shard_damage_per_tick") * ticks : 0;
    public override float BaseAttackTimeAdjust => V("bat_bonus");

    public override bool DispellableBy(bool strong) => false;

    public override void OnCreated()
    {
        Effect = Fx.From(Parent.IsHero ? HeroFx : SpiderFx, Parent, "attach_thorax");
        var hunger = Logic<BroodmotherInsatiableHunger>();
        hunger.Growl();
        AtRemoval(hunger.Hush);
    }

    public override void OnThink() => ticks++;
}
