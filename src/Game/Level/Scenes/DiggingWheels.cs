namespace Vostrane.Game;

/// <summary>
/// Vehicle that is part of a level's scenery. It stands still while its wheels spin and throw up mud, dust, snow or water.
/// This is only drawn while the camera is near.
/// </summary>
public sealed class DiggingWheels : Component
{
    /// <summary>Distance in metres beyond which the thrown-up mud or dust is too small to see.</summary>
    const float Reach = 130;

    /// <summary>Distance in metres from the camera beyond which nobody can see whether a wheel turns.</summary>
    const float Turning = 45;

    /// <summary>Turning speed of the wheels in degrees a second, faster than they would roll.</summary>
    const float Speed = 700;

    /// <summary>Kinds of ground under the spinning wheels, which decide what the wheels throw up.</summary>
    public enum Grounds
    {
        Dust,
        Mud,
        Water,
        Snow,
    }

    [LevelValue]
    Grounds ground = Grounds.Dust;

    /// <summary>Position in metres of the right front wheel, relative to the vehicle: to the right, up and forward.</summary>
    [LevelValue]
    Vector3 wheel = new(0.8f, 0.15f, 1.65f);

    /// <summary>Factor for the speed at which mud, snow, dust or water is thrown up, and so for how far it flies.</summary>
    [LevelValue]
    float power = 1;

    /// <summary>Tint of thrown-up snow, which reflects more of the blue sky than dust does.</summary>
    static readonly Vector3 skyInSnow = new(0.95f, 1.06f, 1.25f);

    readonly List<ParticleSystem> plumes = [];

    /// <summary>Separate wheel models that turn. They cover the vehicle's own wheels, which are part of its body model.</summary>
    readonly List<GameObject> wheels = [];

    protected override void OnFirstFrame()
    {
        AddWheels();
        foreach (int side in new[] { -1, 1 })
        {
            Vector3 rear = wheel with { X = side * wheel.X, Z = -wheel.Z };
            if (ground is Grounds.Dust or Grounds.Snow)
                AddDust(rear);
            if (ground != Grounds.Dust)
                AddSheet(rear, new Vector3(side * 0.2f, 0.9f, -1));
            if (ground is Grounds.Water or Grounds.Snow)
                AddSheet(rear with { Z = wheel.Z }, new Vector3(side, 0.55f, -0.35f));
        }
    }

    void AddWheels()
    {
        if (Resources.Load<GameObject>($"Props/{Object.Name}Wheels") is not { } template)
            return;
        foreach (GameObject place in template.Copy(Object).Children)
            if (Resources.Load<GameObject>($"Props/{place.Name}") is { } made)
                wheels.Add(made.Copy(place));
    }

    void AddDust(Vector3 place)
    {
        ParticleSystem dust = GroundEffects.Drift(
            Holder(place, new Vector3(0, 0.3f, -1)),
            "dust",
            GroundEffects.ByQuality(16, 34, 44)
        );
        (dust.Lifetime, dust.Speed) = (new Vector2(1, 2.4f), new Vector2(3, 10) * power);
        (dust.Size, dust.ShapeRadius, dust.ConeAngle) = (new Vector2(0.6f, 1.2f), 0.2f, 13);
        (dust.Drag, dust.Gravity, dust.Rate) = (1.5f, -0.012f, dust.MaxParticles / 1.7f);
        dust.SizeOverLife = Curve.Through((0, 0.6f), (0.25f, 2), (1, 3.6f));
        dust.Colour = OfGround(0.7f);
        plumes.Add(dust);
    }

    void AddSheet(Vector3 place, Vector3 way)
    {
        ParticleSystem sheet = GroundEffects.Splash(
            Holder(place, way),
            GroundEffects.ByQuality(30, 80, 110)
        );
        (sheet.Size, sheet.Lifetime) = (new Vector2(0.25f, 0.75f), new Vector2(0.6f, 1.3f));
        (sheet.Speed, sheet.ConeAngle) = (new Vector2(3.5f, 9.5f) * power, 14);
        if (ground == Grounds.Snow)
            sheet.Material = GroundEffects.Look("dust");
        else if (ground == Grounds.Mud)
            sheet.Material = GroundEffects.Look("mud");
        else if (ground == Grounds.Water && place.Z < 0)
        {
            // The rear wheels throw the water up as fine spray.
            sheet.Material = GroundEffects.Look("spray");
            sheet.Size *= 1.7f;
        }
        sheet.Colour = ground switch
        {
            Grounds.Mud => GroundEffects.WetMud,
            Grounds.Snow => OfGround(0.85f),
            _ => GroundEffects.Water,
        };
        (sheet.RateMultiplier, sheet.Rate) = (1, sheet.MaxParticles / 0.85f);
        plumes.Add(sheet);
    }

    Color OfGround(float opacity)
    {
        Vector3 colour = LevelInfo.Current!.File!.LayerAt(Position.X, Position.Z).Dust;
        if (ground == Grounds.Snow)
            colour *= skyInSnow;
        return new Color(colour.X, colour.Y, colour.Z, opacity);
    }

    GameObject Holder(Vector3 place, Vector3 way) =>
        new("Plume", Object)
        {
            LocalPosition = place,
            Forward = Vector3.Transform(Maths.Normal(way), Object.Rotation),
        };

    protected override void OnFrame()
    {
        float away = Camera.Main is { } camera
            ? Vector3.Distance(camera.Position, Position)
            : float.MaxValue;
        foreach (ParticleSystem plume in plumes)
            plume.Emitting = away < Reach;
        foreach (GameObject wheel in wheels)
        {
            wheel.Active = away < Turning;
            // Wheel models on the left and right face opposite ways, so they must turn in opposite directions.
            if (wheel.Active)
                wheel.LocalEulerAngles = new Vector3(
                    (float)(Clock.Time * Speed % 360) * MathF.Sign(wheel.Parent!.LocalPosition.X),
                    0,
                    0
                );
        }
    }
}
