using Kelvo.Client.Particles;

namespace Kelvo.Client;

public sealed partial class ClientEntity
{
    public const float CorpseTime = 2.5f;
    public const float SinkTime = 1.5f;
    public const float SinkDepth = 1.5f;

    private float diedAt;
    private bool collapsed;
    private int shownDamage;
    private SceneObject? damageModel;

    /// <summary>A building's entry in the map's data.</summary>
    public MapData.Building? MapBuilding { get; private set; }

    /// <summary>Whether a creep's or summon's body is still lying or sinking.</summary>
    internal bool ShowsCorpse =>
        Kind == EntityKind.Unit && !HasHeroFigure && !Alive && Visible && Time.Now - diedAt < CorpseTime + SinkTime;

    private float CorpseDepth =>
        Kind == EntityKind.Unit && !Alive ? Maths.Lerp(0, SinkDepth, (Time.Now - diedAt - CorpseTime) / SinkTime) : 0;

    /// <summary>Gives a view that belongs to the map back as it was found.</summary>
    internal void ResetMapView()
    {
        if (!belongsToMap)
            return;

        body?.NotDrawn.Restore();
        body?.Overhead.Destroy();
        Repair();
    }

    private void Die(bool animate)
    {
        diedAt = Time.Now;
        BodyAnim?.ConstantLayer = false;
        if (View is null)
            return;

        body!.Ambient.OnDied();
        if (animate && Kind is EntityKind.Unit or EntityKind.Ward)
            KelvoSound.Play(Def?.DeathSound, ViewPos);

        if (animate && Npc?.Contains("_siege") == true)
        {
            BreakApart(View);
        }
        else if (!string.IsNullOrEmpty(MapBuilding?.DestroyFx))
        {
            collapsed = true;
            body.Wrecked.Hide(View);
            var changed = body.Wrecked.Bounds(View.Position);
            if (View.Get<BuildingRuin>() is { } ruin)
            {
                ruin.Fall(animate, damageModel is null ? null : DamageModelOf(shownDamage));
                changed.Encapsulate(ruin.Bounds);
            }

            Scenes.Find<KelvoMapShadows>()?.RebakeAround(changed);
        }
    }

    private void Revive()
    {
        BodyAnim?.ConstantLayer = true;
        Repair();
    }

    private void BreakApart(SceneObject siegeEngine)
    {
        var (sound, effect) = Team == Team.Radiant
            ? ("Creep_Siege_Radiant.Destruction", "particles/siege_fx/siege_good_death_01.qpcf")
            : ("Creep_Siege_Dire.Destruction", "particles/siege_fx/siege_bad_death_01.qpcf");
        KelvoSound.Play(sound, ViewPos);
        KelvoFx.Create(effect, ViewPos, siegeEngine.Rotation);
        body!.Wrecked.Hide(siegeEngine);
    }

    /// <summary>Replaces a building by the model of its damage level, if it has one.</summary>
    /// <param name="animate">False shows the damage as it has settled.</param>
    private void ShowDamage(bool animate)
    {
        shownDamage = State;
        if (View is null || PModelRegistry.Get(DamageModelOf(State))?.Animated is not { } template)
            return;

        damageModel?.Destroy();
        body!.Wrecked.Hide(View);
        damageModel = template.Instantiate(View);
        View.Get<KelvoEntityTint>()?.Apply();

        var model = damageModel.Get<PAnimatedModel>()!;
        int crumbling = model.ByActivity(Activities.Spawn, pick: 0);
        if (animate)
            model.Play(crumbling, loop: false);
        else
            model.SetPose(crumbling, float.MaxValue, loop: false);
    }

    private string? DamageModelOf(int level) =>
        level switch { 1 => MapBuilding?.DamageModel1, 2 => MapBuilding?.DamageModel2, _ => null };

    private void Repair()
    {
        View?.Get<BuildingRuin>()?.Clear();
        damageModel?.Destroy();
        damageModel = null;
        shownDamage = 0;
        body?.Wrecked.Restore();
        if (collapsed)
            Scenes.Find<KelvoMapShadows>()?.MarkDirty();
        collapsed = false;
    }
}
