namespace Kelvo.Client;

/// <summary>The plain source of particles inside an effect template: flat flakes that rise, spin and shrink. Sizes are metres.</summary>
public sealed class KelvoFxEmitter : Component
{
    private const float LongestWait = 10;

    public bool Looping;
    public float StartDelay;
    public float Duration = 1;
    public float ParticleLifetime = 1;
    public int MaxParticles = 1000;

    /// <summary>Its particles would never die, so a release clears them.</summary>
    public bool Immortal;

    public float PerSecond = 10;
    public float StartSize = 0.2f;
    public float RiseSpeed;

    /// <summary>Radians a second.</summary>
    public float Spin;

    public Color Color = Color.White;

    /// <summary>Particles are born within a ball of this radius, or on an edge of twice this length along the shape's x axis.</summary>
    public float ShapeRadius;

    public bool ShapeIsEdge;
    public Vector3 ShapePosition;
    public Quaternion ShapeRotation = Quaternion.Identity;

    private readonly List<(Vector3 Place, float BornAt, float Size)> particles = [];
    private float startedAt;
    private float owed;

    public bool Emitting { get; private set; }

    /// <summary>How long its particles are waited for once it has stopped.</summary>
    public float FadeTime => MathF.Min(ParticleLifetime, LongestWait);

    public float PlayTime => StartDelay + Duration + FadeTime;

    public void Play()
    {
        Emitting = true;
        startedAt = Time.Now + StartDelay;
        owed = 0;
    }

    public void StopEmitting() => Emitting = false;

    public void Clear() => particles.Clear();

    protected override void OnLateFrame()
    {
        while (!Immortal && particles.Count > 0 && Time.Now - particles[0].BornAt >= ParticleLifetime)
            particles.RemoveAt(0);

        Emitting &= Looping || Time.Now - startedAt <= Duration;
        if (Emitting && Time.Now >= startedAt)
            Emit();
        if (Camera.Main is { } camera)
            Draw(camera.Object.Rotation);
    }

    private void Emit()
    {
        for (owed += PerSecond * Time.Delta; owed >= 1; owed--)
        {
            var inShape = ShapeIsEdge ? Vector3.UnitX * Dice.Range(-1f, 1f) : Dice.InBall;
            var local = ShapePosition + Vector3.Transform(inShape * ShapeRadius, ShapeRotation);
            if (particles.Count < MaxParticles)
                particles.Add((Object.TransformPoint(local), Time.Now, StartSize));
        }
    }

    private void Draw(Quaternion facing)
    {
        foreach (var (place, bornAt, size) in particles)
        {
            float age = Time.Now - bornAt;
            float left = Immortal ? 1 : 1 - age / ParticleLifetime;
            var turned = facing * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 4 + Spin * age);
            FlatQuad.Draw(Maths.Trs(place + Vector3.UnitY * RiseSpeed * age, turned, new Vector3(size * MathF.Sqrt(left))), Color);
        }
    }
}
