namespace Kelvo.Sim;

/// <summary>Lets an ally fade from sight at the price of speed.</summary>
[ItemBehaviour("item_shadow_amulet")]
public sealed class ShadowAmuletLogic : ItemLogic
{
    private SoundThrottle sound;

    public override void OnSpellStart()
    {
        var unit = ChosenUnit;
        bool timed = V("fade_duration") > 0;
        Apply(unit, new ShadowAmuletFade(timed ? V("fade_time") : 0), timed ? V("fade_duration") : -1);
        sound.Play("KELVO_Item.ShadowAmulet.Activate", unit);
        ItemFx.Line(Owner, unit, ItemLine.ShadowAmulet);
    }
}

/// <summary>The amulet's slow invisibility.</summary>
public sealed class ShadowAmuletFade(float fadeTime) : FadeInvisibility(fadeTime)
{
    public override string EffectName => "particles/items2_fx/shadow_amulet.qpcf";
    public override float MoveSpeedPct => -V("movement_speed_reduction");
}
