namespace Kelvo.Tools;

/// <summary>A quiet spot of a running match where the player's hero has a friend, two foes and some creeps to try its spells on.</summary>
internal sealed class SpellRange
{
    private const int HeroLevel = 24;
    private const int AbilityLevel = 3;
    private const string Creep = "npc_kelvo_creep_badguys_melee";

    /// <summary>On the middle lane, in game units; the foes stand east of it.</summary>
    private static readonly Vector3 Spot = new(-850, 0, -750);

    private static readonly Vector3[] CreepPlaces = [new(330, 0, 190), new(620, 0, -110)];

    private readonly List<(HeroUnit Hero, Vector3 Place)> cast;

    public SpellRange()
    {
        var heroes = MatchServer.Players.Select(player => player.Hero!).ToList();
        Hero = heroes.Single(hero => hero.Object.Get<BotBrain>() is null);
        var foes = heroes.FindAll(Hero.IsEnemy);
        var friend = heroes.First(hero => hero != Hero && hero.Team == Hero.Team);
        cast = [(Hero, default), (friend, new(-330, 0, 150)), (foes[0], new(300, 0, 0)), (foes[1], new(520, 0, 120))];
        BuildingUnit.AllBuildings.ForEach(building => building.AddModifier(new Truce(), null, null, -1));
        foreach (var hero in heroes)
        {
            hero.Object.Get<BotBrain>()?.Enabled = false;
            hero.Orders.autoAcquire = false;
            hero.Orders.Stop();
            hero.AddXp(KelvoRules.XpTable[HeroLevel - 1], forced: true);
            Train(hero);
        }
    }

    public HeroUnit Hero { get; }

    /// <summary>Clears away what the last spell left, and puts everybody back, whole and ready.</summary>
    public void Reset()
    {
        GameWorld.Instance!.BeginMatch(GameWorld.PreGameTime);
        Scenes.FindAll<ModifierThinker>().FindAll(thinker => thinker.Team == Hero.Team).ForEach(thinker => thinker.Kill());
        Unit.All.FindAll(unit => unit is CreepUnit or Summon or IllusionUnit).ForEach(unit => unit.Kill(default));
        foreach (var (hero, place) in cast)
        {
            hero.RespawnNow();
            hero.Orders.InterruptCast();
            hero.Abilities.ForEach(slot => slot.SwitchOff());
            hero.Modifiers.FindAll(modifier => !modifier.PersistsThroughDeath).ForEach(modifier => modifier.Destroy());
            hero.Teleport(At(place));
            hero.Orders.SetYaw(Hero.IsEnemy(hero) ? 180 : 0);
            hero.RestoreFull();
        }
        foreach (var place in CreepPlaces)
            CreepUnit.Spawn(Creep, Hero.Team.Other(), At(place)).Orders.autoAcquire = false;
        EndCooldowns();
    }

    public void EndCooldowns() => Hero.Abilities.ForEach(slot => slot.EndCooldown());

    /// <summary>Gives the scepter and the shard, each with the first of its choices.</summary>
    public void Upgrade()
    {
        Hero.HasScepter = true;
        Hero.HasShard = true;
        Hero.ChooseUpgrade(scepter: true, 1);
        Hero.ChooseUpgrade(scepter: false, 1);
    }

    private static Vector3 At(Vector3 place) => KelvoHeight.Snap((Spot + place) * KelvoUnits.ToOstra);

    private static void Train(HeroUnit hero)
    {
        foreach (var slot in hero.Abilities.FindAll(slot => slot.Learnable))
        {
            while (slot.Level < AbilityLevel && hero.CanLearn(slot))
                hero.Learn(slot);
        }
    }

    private sealed class Truce : Modifier
    {
        public override bool IsHidden => true;
        public override bool Disarmed => true;
    }
}
