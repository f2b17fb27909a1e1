namespace Vostrane.Game;

/// <summary>
/// The dust that a wheel raises from dry ground, as graphics cards draw it: a dense fan right behind the tyre, a tall cloud
/// that hangs in the air for seconds and drifts with the wind, and loose stones or clods. On snow there is only powder.
/// </summary>
sealed class DustTrail(
    Wheel wheel,
    WheelEffects ground,
    ParticleSystem clouds,
    ParticleSystem debris
)
{
    /// <summary>Particles a second from a fast rear wheel.</summary>
    const float FanRate = 60;
    const float CloudRate = 38;
    const float DebrisRate = 50;

    /// <summary>
    /// The share of dust from front wheels. The vehicle drives on into it, and what rises behind it hides the vehicle less.
    /// </summary>
    const float FromFront = 0.4f;

    /// <summary>The share of dust from rivals and other players, through which one still sees the road.</summary>
    const float FromOthers = 0.6f;

    /// <summary>Speed in metres a second at which a tyre hits the ground after a jump, from which on this throws up dust.</summary>
    const float HardLanding = 2.5f;

    float owedFan;
    float owedClouds;
    float owedDebris;
    Color colour;

    static Chance Luck => Chance.Effects;

    /// <summary>Emits what has risen during a frame of this length.</summary>
    public void Raise(float seconds)
    {
        Vector3 ahead = wheel.newContavo.hitForwardDirection;
        float along = Vector3.Dot(wheel.wheelVelo, ahead);
        // How fast the tyre's surface slips over the ground: backwards if it spins, forwards if it brakes, and sideways in a drift.
        Vector3 slip =
            (wheel.wheelVelo - along * ahead) with
            {
                Y = 0,
            }
            + ahead * (along - wheel.angularVelocity * wheel.radius);
        float pace = MathF.Max(wheel.absRoadVelo, MathF.Abs(wheel.angularVelocity * wheel.radius));
        if (pace < 1)
            return;
        float scour = Maths.Clamp01((slip.Length() - 0.5f) / 7);
        bool isFront = wheel.wheelPos is WheelPos.FRONT_LEFT or WheelPos.FRONT_RIGHT;
        float share =
            (isFront ? Maths.Lerp(FromFront, 1, scour) : 1) * (wheel.notMyCar ? FromOthers : 1);
        float amount = Maths.Clamp01(pace / 11) * share * (1 + 0.8f * scour);
        float thickness = ground.Dustiness;
        Color wanted = ground.CloudColour();
        colour = Color.Lerp(wanted, colour, colour.A * MathF.Exp(-6 * seconds)).WithAlpha(1);
        if (thickness > 0)
        {
            owedFan += FanRate * amount * seconds;
            for (; owedFan >= 1; owedFan--)
                Puff(false);
            owedClouds += CloudRate * amount * seconds;
            for (; owedClouds >= 1; owedClouds--)
                Puff(true);
        }
        if (ground.IsPowder)
            return;
        owedDebris += DebrisRate * Maths.Clamp01((pace - 3) / 12) * share * (1 + scour) * seconds;
        for (; owedDebris >= 1; owedDebris--)
            Throw();

        void Puff(bool isCloud)
        {
            float ago = Luck.Value * seconds;
            if (ground.IsThickAroundPlayer())
                return;
            // Dust rises in gusts, which give the cloud its towers.
            float gust =
                0.65f
                + 0.35f * MathF.Sin((float)(Clock.Time - ago) * 5.3f + (wheel.isLeft ? 2 : 0));
            float rise =
                (isCloud ? 1.1f + 0.25f * pace : 0.7f + 0.12f * pace)
                * gust
                * Luck.Range(0.25f, 1.2f);
            Emit(
                ago,
                wheel.wheelVelo * Luck.Range(0.08f, isCloud ? 0.35f : 0.5f)
                    + slip * Luck.Range(0.1f, 0.45f)
                    + new Vector3(0, MathF.Min(rise, 5), 0)
                    + Outwards * (Luck.Range(-0.4f, 1) * (0.4f + 0.07f * pace)),
                isCloud,
                thickness
            );
        }

        void Throw()
        {
            float up = 1 + pace * 0.2f;
            debris.Emit(
                new ParticleSystem.Emission(
                    Foot
                        + wheel.drivetrain!.Object.Right
                            * (wheel.tireWidth * Luck.Range(-0.5f, 0.5f)),
                    wheel.wheelVelo * Luck.Range(0.3f, 0.85f)
                        + slip * Luck.Range(0.2f, 0.7f)
                        + new Vector3(0, up * Luck.Range(0.3f, 1), 0)
                        + Outwards * Luck.Range(-0.5f, 1.1f),
                    ground.HandfulSize * Luck.Range(0.6f, 1.2f),
                    ground.CrumbColour(),
                    Age: Luck.Value * seconds
                )
            );
        }
    }

    /// <summary>Throws a ring of dust outwards when the wheel hits the ground after a jump.</summary>
    public void Land()
    {
        float speed = -wheel.wheelVelo.Y;
        if (speed < HardLanding || ground.Dustiness <= 0)
            return;
        colour = ground.CloudColour();
        const int Puffs = 16;
        for (int i = 0; i < Puffs; i++)
        {
            (float sin, float cos) = MathF.SinCos((i + Luck.Value) * MathF.Tau / Puffs);
            Emit(
                0,
                (wheel.wheelVelo with { Y = 0 }) * 0.3f
                    + new Vector3(sin, Luck.Range(0.1f, 0.35f), cos)
                        * (MathF.Min(speed, 5) * Luck.Range(0.6f, 1.1f)),
                i % 2 == 0,
                ground.Dustiness
            );
        }
    }

    Vector3 Foot => wheel.newContavo.wheelHit.point;

    /// <summary>Away from the vehicle's middle.</summary>
    Vector3 Outwards => wheel.drivetrain!.Object.Right * (wheel.isLeft ? -1 : 1);

    void Emit(float ago, Vector3 velocity, bool isCloud, float thickness)
    {
        Vector3 behind =
            wheel.newContavo.hitForwardDirection
            * (MathF.Sign(wheel.angularVelocity) * MathF.Min(wheel.radius, 0.5f));
        clouds.Emit(
            new ParticleSystem.Emission(
                Foot
                    - behind
                    - wheel.wheelVelo * ago
                    + Outwards * (wheel.tireWidth * Luck.Range(-0.4f, 0.6f)),
                velocity,
                (isCloud ? Luck.Range(1.2f, 2.3f) : Luck.Range(0.5f, 0.95f))
                    * (0.7f + 0.6f * MathF.Min(wheel.radius, 0.6f)),
                (colour * Luck.Range(0.94f, 1.06f)).WithAlpha(
                    MathF.Min(thickness * (isCloud ? 1.1f : 1.4f), 0.95f) * Luck.Range(0.7f, 1)
                ),
                (isCloud ? Luck.Range(3, 7f) : Luck.Range(0.6f, 1.3f))
                    * (wheel.notMyCar ? FromOthers : 1),
                ago
            )
        );
    }
}
