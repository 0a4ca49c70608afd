using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// The markers of heroes and the dots of other units. Their pools only grow.
public sealed partial class HudMinimap
{
    private const float MinMoveSquared = 0.25f;
    private const float MinTurn = 2;
    private const float CourierScale = 1.75f;
    private const float NoseScale = 1.45f;
    private const int UsualHeroes = 16;
    private const int UsualCreeps = 96;

    private readonly List<Image> creeps = [];
    private readonly List<(Image Ring, Image Nose, Image Icon)> heroes = [];
    private UiRect creepLayer = null!;
    private UiRect heroLayer = null!;

    /// <summary>The colour of a team's marks as the local player sees them.</summary>
    public static Color TeamColor(Team team) => team == ClientWorld.LocalTeam ? MinimapAlly : MinimapEnemy;

    private void ShowUnits()
    {
        while (heroes.Count < UsualHeroes)
            AddHeroMarker();
        while (creeps.Count < UsualCreeps)
            AddCreepDot();

        int heroCount = 0, creepCount = 0;
        for (int i = 0; i < ClientWorld.All.Count; i++)
        {
            var unit = ClientWorld.All[i];
            if (unit is not { Visible: true, Alive: true, IsUnit: true, Kind: not EntityKind.Building, Team: not Team.Neutral })
                continue;
            if (unit.Kind is EntityKind.Hero or EntityKind.Illusion)
                ShowHero(heroCount++, unit);
            else
                ShowCreep(creepCount++, unit);
        }
        for (int i = heroCount; i < heroes.Count; i++)
            heroes[i].Ring.SetActive(false);
        for (int i = creepCount; i < creeps.Count; i++)
            creeps[i].SetActive(false);
    }

    private void ShowHero(int index, ClientEntity hero)
    {
        if (index == heroes.Count)
            AddHeroMarker();
        var (ring, nose, icon) = heroes[index];
        ring.Color = nose.Color = MobileHud.PlayerColor(hero);
        icon.Sprite = HeroIcon(hero.Npc) ?? S("btn_fill");
        if (Math.Abs(Maths.DeltaAngle(nose.Rect.Angle, -hero.Yaw)) > MinTurn)
            nose.Rect.Angle = -hero.Yaw;
        Place(ring.Rect, hero);
    }

    private void AddHeroMarker()
    {
        var ring = Img(heroLayer, "Hero", "circle");
        var nose = Img(ring.Rect, "Nose", "map_nose");
        var icon = Img(ring.Rect, "Icon");
        MaskRound(icon);
        Center(ring.Rect, style.HeroRing, style.HeroRing);
        Center(nose.Rect, style.HeroRing * NoseScale, style.HeroRing * NoseScale);
        Center(icon.Rect, style.HeroIcon, style.HeroIcon);
        heroes.Add((ring, nose, icon));
    }

    private void AddCreepDot()
    {
        creeps.Add(Img(creepLayer, "Creep", "map_dot"));
        Center(creeps[^1].Rect, style.Creep, style.Creep);
    }

    private void ShowCreep(int index, ClientEntity creep)
    {
        if (index == creeps.Count)
            AddCreepDot();
        var dot = creeps[index];
        dot.Color = TeamColor(creep.Team);
        dot.Rect.SetScale(creep.Npc == "npc_kelvo_courier" ? CourierScale : 1);
        Place(dot.Rect, creep);
    }

    private void Place(UiRect marker, ClientEntity unit)
    {
        marker.SetActive(true);
        var position = ToMap(unit.ViewPos);
        if (Vector2.DistanceSquared(marker.Position, position) > MinMoveSquared)
            marker.Position = position;
    }
}
