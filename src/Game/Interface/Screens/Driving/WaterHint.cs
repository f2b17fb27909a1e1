namespace Vostrane.Game;

/// <summary>Warns a new player a few times that the water ahead is too deep for his vehicle.</summary>
sealed class WaterHint(InfoLine line)
{
    /// <summary>How often the player has been warned of deep water. After <see cref="Enough"/> warnings there are no more.</summary>
    static readonly Setting<int> warnings = new("deepWaterWarnings", 0);
    const int Enough = 5;

    /// <summary>Fraction of the vehicle's height up to which the water can reach before the engine drowns.</summary>
    const float Deep = 0.6f;

    /// <summary>
    /// Metres ahead of the vehicle that are always checked for a shore. The distance that it drives in <see cref="Soon"/>
    /// seconds is added to them: time to read the warning, and to stop on grass. Behind a shore, <see cref="Shallows"/> metres
    /// more are checked, as the water may get deep slowly. The checked points are <see cref="Spacing"/> metres apart.
    /// </summary>
    const float Near = 10;
    const float Soon = 3.5f;
    const float Shallows = 16;
    const float Spacing = 2;

    /// <summary>Seconds for which the vehicle must head for deep water. Who only swings past it in a bend isn't warned.</summary>
    const float Sure = 0.4f;

    /// <summary>Metres above the vehicle at which the search for a bridge's deck begins, as roads rise to bridges.</summary>
    const float Headroom = 2;

    /// <summary>Metres from the middle of a road within which a place belongs to it.</summary>
    const float RoadSide = 6;

    /// <summary>Speed in metres a second below which the player isn't warned of deep water ahead.</summary>
    const float Slow = 0.7f;

    /// <summary>
    /// Seconds for which the hint is shown. <see cref="Rest"/> is the least time in seconds from one hint to the next.
    /// </summary>
    const float Reading = 4;
    const float Rest = 20;

    double quietUntil;

    /// <summary>Since when the vehicle has been heading for deep water; null if it isn't.</summary>
    double? heading;

    /// <summary>Warns the player if the water ahead is too deep for his vehicle. Called each time the gauges are refreshed.</summary>
    public void Step(VehicleInfo vehicle)
    {
        if (vehicle.drivetrain is { Engine.IsDrowned: true })
            // Too late for a warning: another hint tells how he gets out.
            line.TakeBack(Labels.T("WaterHint"));
        Vector3 way = vehicle.myBody!.Velocity with { Y = 0 };
        if (
            way.Length() < Slow
            || Clock.Time < quietUntil
            || warnings.Value >= Enough
            || vehicle.drivetrain is { floatable: true } or { Engine.IsDrowned: true }
            || LevelInfo.Current.Living()?.File is not { } level
            || !IsDeepAhead(level, vehicle, way)
        )
        {
            heading = null;
            return;
        }
        if (Clock.Time - (heading ??= Clock.Time) < Sure)
            return;
        heading = null;
        warnings.Value++;
        quietUntil = Clock.Time + Rest;
        line.ShowInfoText(Labels.T("WaterHint"), new Color(1, 0.85f, 0.3f, Reading));
    }

    static bool IsDeepAhead(LevelFile level, VehicleInfo vehicle, Vector3 way)
    {
        float deepest = Deep * (vehicle.Size.HeightOnWheels + vehicle.Size.BodyBounds.Max.Y);
        float speed = way.Length();
        float reach = Near + Soon * speed;
        Vector3 at = vehicle.Position;
        // The vehicle goes on turning as it does now: who drives round a pool isn't warned of it.
        Quaternion turn = Quaternion.CreateFromAxisAngle(
            Vector3.UnitY,
            vehicle.myBody!.AngularVelocity.Y * Spacing / speed
        );
        bool isWet = false;
        for (float far = 0; far <= reach + (isWet ? Shallows : 0); far += Spacing)
        {
            float? surface = level.WaterAt(at.X, at.Z);
            float depth = surface - level.HeightAt(at.X, at.Z) ?? 0;
            isWet = depth > 0;
            if (depth > deepest && !IsBridged(at with { Y = surface!.Value }, vehicle))
                // A driver on a road follows it, also where it bends away from the water.
                return IsOnRoad(level, at) || !IsOnRoad(level, vehicle.Position);
            way = Vector3.Transform(way, turn);
            at += way * (Spacing / speed);
        }
        return false;
    }

    /// <summary>Whether there is a bridge or a deck over a place on the water, at most as high as the vehicle is now.</summary>
    static bool IsBridged(Vector3 water, VehicleInfo vehicle)
    {
        float height = MathF.Max(vehicle.Position.Y - water.Y, 0) + Headroom;
        return Physics.RayCast(
            water + height * Vector3.UnitY,
            -Vector3.UnitY,
            height,
            ~(1u << Layers.IgnoreRays),
            out _,
            vehicle.myBody
        );
    }

    static bool IsOnRoad(LevelFile level, Vector3 at)
    {
        foreach ((string name, List<LevelPoint> road) in level.Points)
            if (name.StartsWith("road", StringComparison.Ordinal))
                for (int i = 1; i < road.Count; i++)
                {
                    Vector3 from = road[i - 1].Position with { Y = at.Y };
                    Vector3 part = road[i].Position with { Y = at.Y } - from;
                    float along = Vector3.Dot(at - from, part) / MathF.Max(part.LengthSquared(), 1);
                    if (Vector3.Distance(at, from + Maths.Clamp01(along) * part) < RoadSide)
                        return true;
                }
        return false;
    }
}
