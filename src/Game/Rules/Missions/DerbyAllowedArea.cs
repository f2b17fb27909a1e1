namespace Vostrane.Game;

/// <summary>A derby's arena. It stands only while a derby is driven. Vehicles that leave it are put back, with all their damage.</summary>
public class DerbyAllowedArea : Component, ITriggerExit
{
    /// <summary>Seconds in which rivals may still be on their way in.</summary>
    const float Patience = 10;

    /// <summary>Metres from the arena's edge to the outside of its wall, and seconds that the player may be behind that: blows throw him over it, but hardly back.</summary>
    const float BehindWall = 2;
    const float Longest = 3;

    /// <summary>Metres from the arena's edge to where the player comes back.</summary>
    const float FarInside = 12;

    /// <summary>Game time at which the player was last inside the wall.</summary>
    double lastInside;

    /// <summary>Game time at which the derby began.</summary>
    double startTime;

    protected override void OnCreated() => Object.Active = false;

    protected override void OnEnabled() => startTime = lastInside = Clock.Time;

    protected override void OnFrame()
    {
        if (
            PlayerVehicle.Object is not { } player
            || player.Get<MobileCarController>() is not { waitToStart: false } driver
            || Get<BoxCollider>() is not { } room
            || (player.Position - Position) with { Y = 0 } is var way
                && way.Length() < room.Size.X / 2 - BehindWall
        )
        {
            lastInside = Clock.Time;
            return;
        }
        if (Clock.Time - lastInside < Longest)
            return;
        lastInside = Clock.Time;
        driver.ResetCar(Position + Maths.Normal(way) * (room.Size.X / 2 - FarInside));
    }

    public void OnTriggerExit(Collider other)
    {
        if (
            Clock.Time - startTime < Patience
            || other.Body is not { } body
            || body.Get<VehicleInfo>() is not { aiCar: true }
            || IsInside(body.Position)
        )
            return;
        body.Object.Position = Position;
        body.Velocity = body.AngularVelocity = Vector3.Zero;
        Log.Info($"Ai car {body.Name} out of bounds");
    }

    /// <summary>A vehicle also takes parts of itself out of the arena, such as low ones that it switches off in a jump.</summary>
    bool IsInside(Vector3 place)
    {
        Vector3 from = Object.InverseTransformPoint(place);
        Vector3 half = Get<BoxCollider>() is { } room ? room.Size / 2 : Vector3.Zero;
        return MathF.Abs(from.X) < half.X && MathF.Abs(from.Z) < half.Z;
    }
}
