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
    /// Metres ahead of the vehicle that are always checked for deep water. The distance that it drives in <see cref="Soon"/>
    /// seconds is added to them. The checked points are <see cref="Spacing"/> metres apart.
    /// </summary>
    const float Near = 10;
    const float Soon = 2.5f;
    const float Spacing = 2;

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

    /// <summary>Warns the player if the water ahead is too deep for his vehicle. Called each time the gauges are refreshed.</summary>
    public void Step(VehicleInfo vehicle)
    {
        Vector3 way = vehicle.myBody!.Velocity with { Y = 0 };
        if (
            way.Length() < Slow
            || Clock.Time < quietUntil
            || warnings.Value >= Enough
            || vehicle.drivetrain is { floatable: true }
            || LevelInfo.Current.Living()?.File is not { } level
            || !IsDeepAhead(level, vehicle, way)
        )
            return;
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
        for (float far = 0; far <= reach; far += Spacing)
        {
            // Deep water only counts if the vehicle is near its surface, so there is no warning on a high bridge.
            if (
                level.WaterAt(at.X, at.Z) is { } surface
                && surface - level.HeightAt(at.X, at.Z) > deepest
                && vehicle.Position.Y - surface < Near / 2
            )
                // A driver on a road follows it, also where it bends away from the water.
                return IsOnRoad(level, at) || !IsOnRoad(level, vehicle.Position);
            way = Vector3.Transform(way, turn);
            at += way * (Spacing / speed);
        }
        return false;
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
