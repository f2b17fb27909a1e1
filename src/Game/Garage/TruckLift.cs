namespace Vostrane.Game;

/// <summary>Two rails in the workshop's floor that raise the vehicle above them, so that one can look below it.</summary>
public sealed class TruckLift : BaseComponent
{
    /// <summary>Metres above the floor when it is up, and metres a second on the way.</summary>
    const float Top = 1.05f;
    const float Speed = 0.7f;

    /// <summary>At rest the rails lie level with the floor, but for what keeps the two pictures apart.</summary>
    const float Sunk = 0.006f;

    bool isWanted;

    /// <summary>It has come to where it was sent.</summary>
    public bool IsStill => Object.LocalPosition.Y == Goal;

    float Goal => isWanted ? Top : Sunk;

    public static TruckLift Add(GameObject hall)
    {
        GameObject made = new("TruckLift", hall) { LocalPosition = new Vector3(0, Sunk, 0) };
        foreach (int side in new[] { -1, 1 })
        {
            BoxCollider rail = made.Add<BoxCollider>();
            (rail.Centre, rail.Size) = (new(side * 0.87f, -0.07f, 0), new(0.94f, 0.14f, 6.6f));
        }
        return made.Add<TruckLift>();
    }

    public void Raise(bool up) => isWanted = up;

    /// <summary>Down at once: another vehicle comes.</summary>
    public void Reset()
    {
        isWanted = false;
        Object.LocalPosition = new Vector3(0, Sunk, 0);
    }

    protected override void OnPhysicsStep()
    {
        if (IsStill)
            return;
        float at = Object.LocalPosition.Y;
        float step = Speed * Clock.Delta;
        Object.LocalPosition = new Vector3(0, at + Math.Clamp(Goal - at, -step, step), 0);
        Renderer.Floor = Object.Position.Y;
        PlayerVehicle.Object.Living()?.Get<RigidBody>()?.WakeUp();
    }
}
