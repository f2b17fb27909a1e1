namespace Vostrane.Game;

/// <summary>
/// The chase view shows speed: it opens, comes lower and nearer, leans into bends and trembles over bumps, so that one
/// sees how fast the vehicle is.
/// </summary>
public partial class CarCameras
{
    /// <summary>Speeds in metres a second between which the view changes from its usual to its fast one: 25 and 100 km/h.</summary>
    const float Brisk = 7;
    const float Fast = 28;

    /// <summary>Fractions by which the view opens and comes nearer up to <see cref="Fast"/>.</summary>
    const float Wider = 0.36f;
    const float Nearer = 0.22f;

    /// <summary>
    /// Metres by which the view is lower at <see cref="Fast"/>, and its usual height in metres behind a truck so tall that it
    /// would then hide the road.
    /// </summary>
    const float Lower = 0.38f;
    const float BehindTall = 2.9f;

    /// <summary>The most degrees by which the view leans, and those by which it trembles on the roughest ground.</summary>
    const float MostLean = 3;
    const float Trembling = 0.3f;

    /// <summary>How much of the fast view is shown, from 0 to 1.</summary>
    float haste;

    /// <summary>Degrees by which the view leans to the left.</summary>
    float lean;

    /// <summary>How fast the springs move on the present ground, in metres a second: about 0 on a road.</summary>
    float roughness;

    /// <summary>Compression of each wheel's spring in the last physics step, in metres.</summary>
    float[] springs = [];

    void UpdateHaste(float dt)
    {
        float wanted = speedFx ? Maths.Clamp01((carDynamics!.velo - Brisk) / (Fast - Brisk)) : 0;
        haste = dt > 1 ? wanted : haste + Maths.Clamp01(2.5f * dt) * (wanted - haste);
    }

    /// <summary>Metres by which the view is lower at the present speed.</summary>
    float LowerAtSpeed =>
        haste * (1 - overview) * Math.Clamp(BehindTall - height - pitchMod, 0, Lower);

    void FeelGround()
    {
        if (targetDrivetrain!.axles.Living()?.allWheels is not { Length: > 0 } wheels)
            return;
        if (springs.Length != wheels.Length)
            springs = new float[wheels.Length];
        float moved = 0;
        for (int i = 0; i < wheels.Length; i++)
        {
            moved += MathF.Abs(wheels[i].compression - springs[i]);
            springs[i] = wheels[i].compression;
        }
        float speed = moved / (wheels.Length * Clock.FixedStep);
        roughness += Maths.Clamp01(5 * Clock.FixedStep) * (speed - roughness);
    }

    /// <summary>Leans the view into bends and slides, and lets it tremble finely over bumps.</summary>
    void LeanAndTremble(float dt)
    {
        // Degrees for a bend driven with an acceleration of 1 g, and for each metre a second of sideways sliding.
        const float InBends = 1.6f;
        const float InSlides = 0.3f;
        Vector3 way = targetBody!.Velocity;
        float bend = targetBody.AngularVelocity.Y * Vector3.Dot(way, target!.Forward) / 9.8f;
        float slide = Vector3.Dot(way, target.Right);
        float wanted = lookingBack || camRev ? 0 : InSlides * slide - InBends * bend;
        wanted = Math.Clamp(wanted, -MostLean, MostLean) * Maths.Clamp01(way.Length() / Brisk);
        lean = dt > 1 ? 0 : lean + Maths.Clamp01(3 * dt) * (wanted - lean);
        float size = Trembling * Maths.Clamp01(roughness) * MathF.Min(1, way.Length() / Fast);
        // Sums of waves whose lengths don't fit each other never repeat.
        float time = (float)(Clock.Time % 1000);
        float nod = MathF.Sin(61 * time) + MathF.Sin(83 * time + 1);
        float roll = MathF.Sin(47 * time + 2) + MathF.Sin(71 * time);
        Object.Rotate(Vector3.UnitX, 0.5f * size * nod);
        Object.Rotate(Vector3.UnitZ, lean + 0.5f * size * roll);
    }
}
