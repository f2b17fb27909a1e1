namespace Vostrane.Game;

/// <summary>A derby's arena. It stands only while one is driven, and puts back rivals that leave it, as worn as they are.</summary>
public class DerbyAllowedArea : Component, ITriggerExit
{
    /// <summary>Seconds in which rivals may still be on their way in.</summary>
    const float Patience = 10;

    /// <summary>Game time at which the derby began.</summary>
    double startTime;

    protected override void OnCreated() => Object.Active = false;

    protected override void OnEnabled() => startTime = Clock.Time;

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
