namespace Vostrane.Game;

/// <summary>Spectators on their stands: they murmur, and cheer drivers who jump, tip over or flatten cars in front of them.</summary>
public sealed class Spectators : Component
{
    /// <summary>
    /// Distance in metres up to which a crowd of spectators is heard. It cheers only drivers who are less than <see
    /// cref="Watching"/> metres away.
    /// </summary>
    const float Heard = 260;
    const float Watching = 130;

    /// <summary>
    /// Seconds that a vehicle must be in the air for spectators to cheer its jump. From <see cref="LongJump"/> seconds on,
    /// they cheer at full volume.
    /// </summary>
    const float Jump = 0.7f;
    const float LongJump = 2.2f;

    /// <summary>Least number of seconds from one cheer to the next.</summary>
    const float Breath = 3.5f;

    AudioSource murmur = null!;
    float inAir;
    bool upright = true;
    double cheered = -10;

    /// <summary>Adds spectators at each point of the level that is named "crowd".</summary>
    public static void Add(LevelFile level)
    {
        if (!level.Points.TryGetValue("crowd", out List<LevelPoint>? places))
            return;
        foreach (LevelPoint place in places)
            new GameObject("Crowd") { Position = place.Position }.Add<Spectators>();
    }

    protected override void OnFirstFrame()
    {
        murmur = Object.Add<AudioSource>();
        (murmur.Group, murmur.Loop, murmur.SpatialBlend) = ("Ambient", true, 1);
        (murmur.MinDistance, murmur.MaxDistance) = (22, Heard);
        murmur.RollOff = RollOff.Linear;
        murmur.Clip = SoundBank.Load("Ambience/crowd");
        murmur.Play();
        // Murmurs start at different times, so that no two stands sound alike.
        murmur.Time = Chance.Effects.Range(0f, 20f);
    }

    protected override void OnFrame()
    {
        if (
            PlayerVehicle.Current is not { drivetrain: { } drive } vehicle
            || Vector3.DistanceSquared(vehicle.Position, Position) > Watching * Watching
        )
            return;
        bool flies = !drive.AnyOnGround() && vehicle.Object.Up.Y > 0.4f;
        if (!flies && inAir > Jump)
            Cheer(float.Lerp(0.5f, 1, Maths.Clamp01((inAir - Jump) / (LongJump - Jump))));
        inAir = flies ? inAir + Clock.Delta : 0;
        bool stands = vehicle.Object.Up.Y > 0.1f;
        if (upright && !stands)
            Cheer(0.8f);
        upright = stands;
    }

    /// <summary>Lets all spectators cheer who see a place where something breaks.</summary>
    public static void CheerAt(Vector3 place)
    {
        foreach (Spectators crowd in GameObject.FindAll<Spectators>())
            if (Vector3.DistanceSquared(crowd.Position, place) < Watching * Watching)
                crowd.Cheer(0.7f);
    }

    /// <summary>
    /// Plays a cheer at this crowd's position and starts many camera flashes, unless the crowd has cheered just before.
    /// </summary>
    void Cheer(float volume)
    {
        if (Clock.Time - cheered < Breath)
            return;
        cheered = Clock.Time;
        CameraFlashes.Cheer();
        AudioOneShotManager.PlayOneShot(
            SoundBank.Load($"Ambience/cheer{Chance.Effects.Range(0, 2)}"),
            Position,
            volume,
            Chance.Effects.Range(0.94f, 1.06f)
        );
    }
}
