namespace Kelvo.Ui;

/// <summary>Animates interface values in unscaled time. A new tween replaces the one with the same target, kind and channel.</summary>
public sealed class MenuTween : Component
{
    private static MenuTween? instance;

    private readonly List<Entry> list = new(64);

    public enum Kind : byte { Alpha, Pos, Scale, Color, Float }

    public static void Fade(OpacityGroup? group, float to, float duration, Curve curve, float delay = 0, Action? done = null)
    {
        if (Exists(group))
            Add(group, Kind.Alpha, 0, new Vector4(group.Alpha), new Vector4(to), duration, curve, delay, null, done);
    }

    public static void Move(UiRect? rect, Vector2 to, float duration, Curve curve, float delay = 0, Action? done = null)
    {
        if (Exists(rect))
            Add(rect, Kind.Pos, 0, rect.Position.AsVector4(), to.AsVector4(), duration, curve, delay, null, done);
    }

    public static void Scale(UiRect? rect, float to, float duration, Curve curve, float delay = 0, Action? done = null)
    {
        if (Exists(rect))
            Add(rect, Kind.Scale, 0, new Vector4(rect.Scale.X), new Vector4(to), duration, curve, delay, null, done);
    }

    public static void Tint(Graphic? graphic, Color to, float duration, Curve curve, float delay = 0, Action? done = null)
    {
        if (Exists(graphic))
            Add(graphic, Kind.Color, 0, graphic.Color, to, duration, curve, delay, null, done);
    }

    public static void Float(
        Component? owner, int channel, float from, float to, Action<float>? setter, float duration, Curve curve,
        float delay = 0, Action? done = null)
    {
        if (Exists(owner) && setter is not null)
            Add(owner, Kind.Float, channel, new Vector4(from), new Vector4(to), duration, curve, delay, setter, done);
    }

    /// <summary>Drops every tween of the target without calling their callbacks.</summary>
    public static void Stop(Component target)
    {
        for (int i = Exists(instance) ? instance.list.Count - 1 : -1; i >= 0; i--)
        {
            if (instance!.list[i].Target == target)
                instance.RemoveAt(i);
        }
    }

    public static bool Running(Component target) => Exists(instance) && instance.list.Exists(entry => entry.Target == target);

    public static void Add(
        Component target, Kind kind, int channel, Vector4 from, Vector4 to, float duration, Curve curve,
        float delay, Action<float>? setter, Action? done)
    {
        var runner = Runner();
        for (int i = runner.list.Count - 1; i >= 0; i--)
        {
            if (runner.list[i].Target == target && runner.list[i].Kind == kind && runner.list[i].Channel == channel)
                runner.RemoveAt(i);
        }
        var entry = new Entry(target, kind, channel, from, to, Time.Unscaled + Math.Max(0, delay), duration, curve, setter, done);
        if (duration > 0 || delay > 0)
        {
            runner.list.Add(entry);
            return;
        }
        entry.Apply(1);
        done?.Invoke();
    }

    protected override void OnFrame()
    {
        for (int i = list.Count - 1; i >= 0; i--)
        {
            // A callback may have removed entries.
            if (i < list.Count)
                Advance(i);
        }
    }

    private static MenuTween Runner()
    {
        if (Exists(instance))
            return instance;
        instance = new SceneObject("MenuTween").Add<MenuTween>();
        instance.Object.KeepAcrossScenes();
        return instance;
    }

    private void Advance(int index)
    {
        var entry = list[index];
        if (!Exists(entry.Target))
        {
            RemoveAt(index);
            return;
        }
        float elapsed = Time.Unscaled - entry.Start;
        if (elapsed < 0)
            return;
        bool finished = elapsed >= entry.Duration;
        if (finished)
            RemoveAt(index);
        entry.Apply(finished ? 1 : entry.Curve.Evaluate(elapsed / entry.Duration));
        if (finished)
            entry.Done?.Invoke();
    }

    private void RemoveAt(int index)
    {
        list[index] = list[^1];
        list.RemoveAt(list.Count - 1);
    }

    private readonly record struct Entry(
        Component Target, Kind Kind, int Channel, Vector4 From, Vector4 To, float Start, float Duration, Curve Curve,
        Action<float>? Setter, Action? Done)
    {
        public void Apply(float eased)
        {
            var value = Vector4.Lerp(From, To, eased);
            switch (Kind)
            {
                case Kind.Alpha: ((OpacityGroup)Target).Alpha = value.X; break;
                case Kind.Pos: ((UiRect)Target).Position = value.AsVector2(); break;
                case Kind.Scale: ((UiRect)Target).SetScale(value.X); break;
                case Kind.Color: ((Graphic)Target).Color = (Color)value; break;
                default: Setter?.Invoke(value.X); break;
            }
        }
    }
}
