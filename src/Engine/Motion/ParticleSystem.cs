using System.Runtime.InteropServices;

namespace Quillfen.Engine;

/// <summary>
/// An effect of small flying pictures: dust, clouds, sparks. Its <see cref="Visual.Colour"/> tints them all.
/// An effect may be made of several systems, one below the other: they play and stop together.
/// </summary>
public sealed class ParticleSystem(ParticleSettings settings) : Visual
{
    readonly List<Particle> particles = [];
    Matrix4x4 placeBefore;
    bool isEmitting, isInterrupted;
    float elapsed, due;

    struct Particle
    {
        public Picture Picture;
        public Vector2 Position, Velocity;
        public float Angle, Spin, Size, Age, Lifetime;
    }

    /// <summary>Plays whenever its object is shown.</summary>
    public bool PlayOnEnable { get; set; } = true;

    /// <summary>New particles still come, or some still fly.</summary>
    public bool IsPlaying => isEmitting || particles.Count > 0;

    /// <summary>How long a particle lives at most: the time to wait until the effect has been seen.</summary>
    public float StartLifetime => settings.Lifetime.High;

    public override Box LocalBounds
    {
        get
        {
            var bounds = new Box();
            foreach (ref readonly var particle in CollectionsMarshal.AsSpan(particles))
            {
                var picture = particle.Picture.Bounds;
                var reach = Vector2.Max(picture.Max, -picture.Min).Length() * SizeOf(particle);
                var around = Box.Around(particle.Position, new(2 * reach));
                bounds = bounds == default ? around : bounds.Join(around);
            }
            return bounds;
        }
    }

    /// <summary>Begins from the start; what still flies goes on.</summary>
    public void Play()
    {
        foreach (var system in Owner.GetAllBelow<ParticleSystem>())
            (system.isEmitting, system.elapsed, system.due) = (system.Enabled, 0, 0);
    }

    /// <summary>No new particles; what flies goes on.</summary>
    public void Stop()
    {
        foreach (var system in Owner.GetAllBelow<ParticleSystem>())
            system.isEmitting = false;
    }

    private protected override void OnEntered()
    {
        base.OnEntered();
        placeBefore = Owner.Matrix;
        if (!isInterrupted)
            (isEmitting, elapsed, due) = (isEmitting || PlayOnEnable, 0, 0);
    }

    private protected override void OnLeft()
    {
        base.OnLeft();
        // What is only not drawn for a while goes on afterwards; a burst does not burst again.
        isInterrupted = Owner.IsActiveInScene;
        if (isInterrupted)
            return;
        isEmitting = false;
        particles.Clear();
    }

    private protected override void OnMotion()
    {
        if (settings.StaysBehind)
            StayBehind();
        if (particles.Count > 0)
            Fly(Clock.Delta);
        if (isEmitting)
            Emit(Clock.Delta);
    }

    void StayBehind()
    {
        var place = Owner.Matrix;
        if (place != placeBefore && Matrix4x4.Invert(place, out var inverse))
            foreach (ref var particle in CollectionsMarshal.AsSpan(particles))
                particle.Position = Vector2.Transform(particle.Position, placeBefore * inverse);
        placeBefore = place;
    }

    void Fly(float seconds)
    {
        foreach (ref var particle in CollectionsMarshal.AsSpan(particles))
        {
            particle.Age += seconds;
            particle.Velocity.Y -= settings.Gravity * seconds;
            particle.Position += particle.Velocity * seconds;
            particle.Angle += particle.Spin * seconds;
        }
        particles.RemoveAll(static particle => particle.Age >= particle.Lifetime);
    }

    void Emit(float seconds)
    {
        if (elapsed == 0)
            Add(settings.Burst);
        elapsed += seconds;
        due += settings.Rate * seconds;
        Add((int)due);
        due -= (int)due;

        if (settings.Loops)
            elapsed = elapsed < settings.Duration ? elapsed : 0;
        else
            isEmitting = settings.Rate > 0 && elapsed < settings.Duration;
    }

    void Add(int count)
    {
        for (; count > 0; count--)
        {
            var (y, x) = MathF.SinCos(float.DegreesToRadians(settings.Direction.Draw()));
            particles.Add(new()
            {
                Picture = World.Pictures.Find(settings.Pictures[Chance.Whole(0, settings.Pictures.Count)]),
                Position = settings.Reach * new Vector2(Chance.Between(-1, 1), Chance.Between(-1, 1)),
                Velocity = settings.Speed.Draw() * new Vector2(x, y),
                Angle = float.DegreesToRadians(settings.Angle.Draw()),
                Spin = float.DegreesToRadians(settings.Spin.Draw()),
                Size = settings.Size.Draw(),
                Lifetime = settings.Lifetime.Draw(),
            });
        }
    }

    internal override void Draw(Painter painter)
    {
        var place = Place;
        foreach (ref readonly var particle in CollectionsMarshal.AsSpan(particles))
        {
            var life = particle.Age / particle.Lifetime;
            var colour = Colour * Colour.Mix(settings.Colour, settings.EndColour ?? settings.Colour, life);
            var own = Matrix3x2.CreateScale(SizeOf(particle)) * Matrix3x2.CreateRotation(particle.Angle);
            own.Translation = particle.Position;
            painter.Draw(particle.Picture, own * place, colour.WithAlpha(colour.A * settings.AlphaOverLife.Evaluate(life)));
        }
    }

    internal override void Prepare(Painter painter)
    {
        foreach (var picture in settings.Pictures)
            painter.Draw(World.Pictures.Find(picture), Place, Colour);
    }

    float SizeOf(in Particle particle) => particle.Size * settings.SizeOverLife.Evaluate(particle.Age / particle.Lifetime);
}
