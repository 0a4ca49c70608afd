namespace Kelvo.Client;

/// <summary>The simple way of playing clips that props, creatures and falling trees share.</summary>
internal static class PropClips
{
    /// <summary>Plays a clip alone from its start, only while its object is seen. Null when there is no such clip.</summary>
    public static ClipState? Restart(this AnimationPlayer player, string? clip, bool loop)
    {
        if (player[clip] is not { } state)
            return null;
        player.StopAll();
        player.CulledWith ??= player.Object.GetInChildren<Renderer>(includeInactive: true);
        state.Wrap = loop ? WrapMode.Loop : WrapMode.ClampForever;
        state.Time = 0;
        player.CrossFade(state, 0);
        player.Sample();
        return state;
    }
}
