using System.Numerics;

namespace Vostrane.Engine;

public sealed partial class ParticleSystem
{
    struct Particle
    {
        public Vector3 Place;
        public float Age;
        public Vector3 Velocity;
        public float Life;
        public Color Colour;
        public float Size;
        public float Angle;
        public float Spin;
    }

    static readonly List<ParticleSystem> all = [];

    static Chance Luck => Chance.Effects;

    [NotCopied]
    Particle[] particles = [];

    [NotCopied]
    float time;

    [NotCopied]
    float owed;

    [NotCopied]
    int burst;

    [NotCopied]
    Vector3? last;

    internal static List<ParticleSystem> All => all;

    static float Between(Vector2 range) => range.X + (range.Y - range.X) * Luck.Value;

    protected internal override void OnEnabled()
    {
        all.Add(this);
        if (PlayAtStart)
            Play();
    }

    protected internal override void OnDisabled()
    {
        all.Remove(this);
        Count = 0;
    }

    protected internal override void OnFrame()
    {
        float delta = Clock.Delta;
        if (delta <= 0)
            return;
        if (IsPlaying)
            EmitByItself(delta);
        last = Position;
        Fly(delta);
    }

    void EmitByItself(float delta)
    {
        time += delta;
        if (time >= Duration)
        {
            if (!Looping)
            {
                IsPlaying = false;
                return;
            }
            time -= Duration;
            burst = 0;
        }
        if (!Emitting)
            return;
        for (; burst < Bursts.Count && time >= Bursts[burst].Time; burst++)
            Emit(
                Luck.Range(
                    Bursts[burst].Least,
                    Math.Max(Bursts[burst].Least, Bursts[burst].Most) + 1
                )
            );
        owed += Rate * RateMultiplier * delta;
        if (RatePerMetre > 0 && last is { } before)
            owed += RatePerMetre * Vector3.Distance(before, Position);
        int now = (int)owed;
        owed -= now;
        int first = Count;
        Emit(now);
        if (!Local && last is { } from)
            SpreadAlong(Position - from, first);
    }

    /// <summary>
    /// Spreads this frame's new particles along the object's way since the last frame. Otherwise a fast vehicle would leave a
    /// string of separate clouds.
    /// </summary>
    /// <param name="way">The object's way in metres.</param>
    /// <param name="first">Index of the first new particle.</param>
    void SpreadAlong(Vector3 way, int first)
    {
        // An object that moves farther than this in a frame, in metres, was put elsewhere.
        const float Jump = 3;
        if (way.LengthSquared() > Jump * Jump)
            return;
        for (int i = first; i < Count; i++)
            particles[i].Place -= way * ((i - first + 0.5f) / (Count - first));
    }

    void Add(in Emission values)
    {
        if (particles.Length <= Count)
            Array.Resize(
                ref particles,
                Math.Min(Math.Max(16, particles.Length * 2), Math.Max(MaxParticles, 16))
            );
        float turn = Luck.Value * MathF.Tau;
        (float sin, float cos) = MathF.SinCos(turn);
        float out_ = MathF.Sqrt(Luck.Value);
        float tilt = out_ * ConeAngle * Angles.ToRadians;
        Vector3 way = new(cos * MathF.Sin(tilt), sin * MathF.Sin(tilt), MathF.Cos(tilt));
        Vector3 place = new(cos * out_ * ShapeRadius, sin * out_ * ShapeRadius, 0);
        if (!Local)
        {
            way = Object.TransformDirection(way);
            place = Object.TransformPoint(place);
        }
        float mix = Luck.Value;
        float share = SizeSkew == 1 ? Luck.Value : MathF.Pow(Luck.Value, SizeSkew);
        float size =
            Maths.Lerp(Size.X, Size.Y, share) * SizeMultiplier * (Local ? 1 : Object.WorldScale.X);
        Vector3 velocity = values.Velocity ?? way * (Between(Speed) * SpeedMultiplier);
        particles[Count++] = new Particle
        {
            Place = (values.Position ?? place) + velocity * values.Age,
            Velocity = velocity,
            Age = values.Age,
            Life = MathF.Max(values.Lifetime ?? Between(Lifetime) * LifetimeMultiplier, 0.02f),
            Colour =
                values.Colour
                ?? (OtherColour is { } other ? Color.Lerp(Colour, other, mix) : Colour),
            Size = values.Size ?? size,
            Angle = Luck.Value * MathF.Tau,
            Spin = Between(Spin) * Angles.ToRadians,
        };
    }

    /// <summary>
    /// Adds copies of all particles beside them, for a still picture, and takes away those that would spoil a body in it: small
    /// ones, such as stones and drops, inside a box, and clouds inside another one. The returned action undoes both, unless the
    /// particles have flown on in the meantime.
    /// </summary>
    /// <param name="toBox">Transformation from the world to the space of the boxes.</param>
    public Action Thicken(int copies, in Matrix4x4 toBox, Bounds withoutSmall, Bounds withoutClouds)
    {
        // Size in metres from which on particles are clouds.
        const float Cloud = 0.2f;
        Particle[] before = particles[..Count];
        Array.Resize(ref particles, Math.Max(particles.Length, Count * (1 + copies)));
        for (int i = Count; i < before.Length * (1 + copies); i++)
        {
            Particle copy = before[i % before.Length];
            Vector3 aside = new(Luck.Value - 0.5f, Luck.Value - 0.2f, Luck.Value - 0.5f);
            copy.Place += 1.5f * copy.Size * aside;
            copy.Angle = Luck.Value * MathF.Tau;
            particles[Count++] = copy;
        }
        for (int i = Count - 1; i >= 0; i--)
        {
            Vector3 place = particles[i].Place;
            if (Local)
                place = Object.TransformPoint(place);
            Bounds clean = particles[i].Size < Cloud ? withoutSmall : withoutClouds;
            if (clean.Contains(Vector3.Transform(place, toBox)))
                particles[i] = particles[--Count];
        }
        int after = Count;
        return () =>
        {
            if (Count != after)
                return;
            before.CopyTo(particles, 0);
            Count = before.Length;
        };
    }

    void Fly(float delta)
    {
        float slow = MathF.Exp(-Drag * delta);
        float pull = 9.81f * Gravity * delta;
        Vector3 air = new Vector3(Sky.Wind.X, 0, Sky.Wind.Y) * Drift;
        float ground = FallLimit > 0 && !Local ? Position.Y - FallLimit : float.NegativeInfinity;
        for (int i = 0; i < Count; i++)
        {
            ref Particle p = ref particles[i];
            p.Age += delta;
            if (p.Age >= p.Life || p.Place.Y < ground)
            {
                particles[i--] = particles[--Count];
                continue;
            }
            p.Velocity = air + (p.Velocity - air) * slow;
            p.Velocity.Y -= pull;
            if (SpeedLimit > 0 && p.Velocity.Length() is var speed && speed > SpeedLimit)
                // Slow down particles that are faster than the limit. Dampen is the fraction of the excess speed that is lost
                // in a sixtieth of a second.
                p.Velocity *=
                    1
                    - (1 - SpeedLimit / speed)
                        * (1 - MathF.Pow(1 - Maths.Clamp01(Dampen), delta * 60));
            p.Place += p.Velocity * delta;
            p.Angle += p.Spin * delta;
        }
    }

    Color ColourAt(float share)
    {
        if (ColourOverLife.Length == 0)
            // Opacity over a particle's life if none is set: it appears quickly and thins out slowly, as smoke does.
            return new Color(1, 1, 1, MathF.Min(share * 10, 1) * (1 - share * share));
        if (ColourOverLife.Length == 1)
            return ColourOverLife[0];
        float at = share * (ColourOverLife.Length - 1);
        int before = Math.Min((int)at, ColourOverLife.Length - 2);
        return Color.Lerp(ColourOverLife[before], ColourOverLife[before + 1], at - before);
    }

    internal void Fill(SpriteBuffer into)
    {
        bool local = Local;
        for (int i = 0; i < Count; i++)
        {
            ref Particle p = ref particles[i];
            float share = p.Age / p.Life;
            Color fade = ColourAt(share);
            into.Add(
                new SpriteBuffer.Sprite
                {
                    Place = local ? Object.TransformPoint(p.Place) : p.Place,
                    Size = p.Size * (SizeOverLife?.Evaluate(share) ?? 1),
                    Colour = new Vector4(
                        p.Colour.R * fade.R,
                        p.Colour.G * fade.G,
                        p.Colour.B * fade.B,
                        p.Colour.A * fade.A
                    ),
                    Way = (local ? Object.TransformDirection(p.Velocity) : p.Velocity) * Stretch,
                    Angle = p.Angle,
                }
            );
        }
    }
}
