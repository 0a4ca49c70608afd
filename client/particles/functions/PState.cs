namespace Kelvo.Client.Particles;

/// <summary>One value that a function keeps per system. It is cleared, not replaced, when a pooled system plays again.</summary>
internal sealed class PState<T> where T : struct
{
    public T Value;

    public static ref T Of(PSystem s, PFunction function) => ref s.State<PState<T>>(function).Value;

    public static bool Clear(object state)
    {
        ((PState<T>)state).Value = default;
        return true;
    }
}

/// <summary>An emitter with a value per system.</summary>
internal abstract class StatefulEmitter<T> : PEmitter where T : struct
{
    public override object CreateState() => new PState<T>();

    public override bool ResetState(object state) => PState<T>.Clear(state);

    protected ref T State(PSystem s) => ref PState<T>.Of(s, this);
}

/// <summary>An initializer with a value per system.</summary>
internal abstract class StatefulInitializer<T> : PInitializer where T : struct
{
    public override object CreateState() => new PState<T>();

    public override bool ResetState(object state) => PState<T>.Clear(state);

    protected ref T State(PSystem s) => ref PState<T>.Of(s, this);
}

/// <summary>An operator with a value per system.</summary>
internal abstract class StatefulOperator<T> : POperator where T : struct
{
    public override object CreateState() => new PState<T>();

    public override bool ResetState(object state) => PState<T>.Clear(state);

    protected ref T State(PSystem s) => ref PState<T>.Of(s, this);
}

/// <summary>A pre-emission operator with a value per system.</summary>
internal abstract class StatefulPreEmission<T> : PPreEmission where T : struct
{
    public override object CreateState() => new PState<T>();

    public override bool ResetState(object state) => PState<T>.Clear(state);

    protected ref T State(PSystem s) => ref PState<T>.Of(s, this);
}
