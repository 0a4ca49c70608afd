namespace Kelvo.Sim;

/// <summary>The lines of one requiem. They travel out together and, with the scepter, back; each hits a unit once on each way.</summary>
public sealed class RequiemWave(NevermoreRequiem requiem, int lineCount, bool frightens) : ThinkerLogic
{
    private const string LineFx = "particles/units/heroes/hero_nevermore/nevermore_requiemofsouls_line.qpcf";
    private const float SearchMargin = 100;

    private readonly Vector3 origin = requiem.Owner.Position;
    private readonly bool comesBack = frightens && requiem.Owner.HasScepter;
    private readonly int[] lineEffects = new int[lineCount];
    private readonly HashSet<(int Line, Unit Victim)> struck = [];
    private float distance;
    private bool returning;

    public override float ThinkInterval => EveryStep;

    public override void OnCreated() => ShowLines();

    public override void OnDestroy() => HideLines();

    public override void OnThink()
    {
        float before = distance;
        float radius = requiem.Radius;
        distance = MathF.Min(radius, distance + requiem.Speed * SimTime.Dt * (returning ? -1 : 1));
        bool atRim = !returning && distance >= radius;
        if (distance <= 0 || (atRim && !comesBack))
        {
            Destroy();
            return;
        }
        if (atRim)
        {
            returning = true;
            struck.Clear();
            HideLines();
            ShowLines();
        }
        Sweep(MathF.Min(before, distance), MathF.Max(before, distance), radius);
    }

    private Course Line(int index) => new(origin, Kit.Bearing(index * 360f / lineEffects.Length));

    private void Sweep(float from, float to, float radius)
    {
        float halfWidth = Maths.Lerp(requiem.WidthStart, requiem.WidthEnd, distance / radius) / 2;
        using var near = Foes(origin, radius + SearchMargin);
        near.RemoveAll(static foe => foe.Invulnerable);
        for (int i = 0; i < lineEffects.Length; i++)
        {
            var line = Line(i);
            foreach (var foe in near)
            {
                float along = line.Along(foe.Position);
                float hull = foe.HullRadius;
                bool touched = along >= from - hull && along <= to + hull && line.Across(foe.Position) <= halfWidth + hull;
                if (touched && foe.IsAlive && struck.Add((i, foe)))
                    requiem.Hit(foe, frightens, returning);
            }
        }
    }

    private void ShowLines()
    {
        float radius = MathF.Floor(requiem.Radius);
        float width = requiem.WidthStart;
        float speed = requiem.Speed;
        float start = returning ? radius : width;

        // They set out ahead of the harm, and reach the rim with it.
        float shownSpeed = returning ? speed : speed * (radius - width) / radius;
        for (int i = 0; i < lineEffects.Length; i++)
        {
            var line = Line(i);
            var heading = returning ? -line.Direction : line.Direction;
            lineEffects[i] = Fx.At(LineFx, line.At(start), Maths.LookRotation(heading))
                .Travelling(heading, shownSpeed).Value(2, width, radius / speed);
        }
    }

    private void HideLines()
    {
        foreach (ref int effect in lineEffects.AsSpan())
            Fx.Release(ref effect);
    }
}
