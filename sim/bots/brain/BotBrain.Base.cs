namespace Kelvo.Sim;

// What a bot does for its base whatever its mode: the glyph, and buying back.
public sealed partial class BotBrain
{
    private const float GlyphCreepRadius = 900;
    private const float BuybackDelay = 2;

    private float? diedAt;

    private void UseGlyph()
    {
        if (Glyph.CooldownLeft(me.Team) > 0)
            return;

        foreach (var building in BuildingUnit.AllBuildings)
        {
            if (building.Team == me.Team && building.IsAlive && BotLane.StageOf(building) > 0 && !building.Invulnerable
                && building.HealthPct <= BotConst.NearlyDownPct && CreepsNear(building.Position, GlyphCreepRadius, own: false) > 2)
            {
                Glyph.Use(me.Team);
                return;
            }
        }
    }

    private void ConsiderBuyback()
    {
        diedAt ??= SimTime.Now;
        if (SimTime.Now >= diedAt + BuybackDelay && team.LateGame && me.CanBuyback && (!shopper.CoreItemsLeft || BaseIsStormed()))
            me.Buyback();
    }

    private bool BaseIsStormed()
    {
        int attackers = 0;
        foreach (var enemy in team.Enemy.Bots)
        {
            bool storming = enemy.me.IsAlive && enemy.Mode.IsPush();
            attackers += storming && team.LanePushedIn(team.Lane(enemy.Mode.Lane())) ? 1 : 0;
        }

        return attackers > 1 && team.TeamDefendLane is not null;
    }
}
