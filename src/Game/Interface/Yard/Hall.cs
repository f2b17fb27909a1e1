namespace Vostrane.Game;

/// <summary>A building's inside, in the middle of which a vehicle is shown. One sees it only while the camera is in it.</summary>
public sealed class Hall : Component
{
    /// <summary>Metres from the middle to a wall, and how far the camera keeps from it: tools stand there.</summary>
    const float Wall = 12.5f;
    const float Aisle = 1.3f;

    // How low and how high above the floor the camera may be; the lamps hang over that.
    const float Lowest = 0.25f;
    const float Highest = 5.3f;

    /// <summary>Metres from the floor to the top of the stage on which the dealership shows a vehicle.</summary>
    const float Stage = 0.012f;

    LevelLight light = new();
    GameObject? inside;

    /// <summary>Builds the floor; the rest comes when it is seen.</summary>
    public static Hall Add(string name, GameObject place, LevelFile level, bool hasLift)
    {
        GameObject made = new(name) { Position = place.Position, Rotation = place.Rotation };
        BoxCollider floor = made.Add<BoxCollider>();
        (floor.Size, floor.Centre) = (new(2 * Wall, 0.5f, 2 * Wall), new(0, -0.25f, 0));
        Hall hall = made.Add<Hall>();
        if (level.Rooms.TryGetValue(name, out LevelLight? light))
            hall.light = light;
        if (hasLift)
            hall.Lift = TruckLift.Add(made);
        return hall;
    }

    public bool Contains(Vector3 place)
    {
        Vector3 at = Object.InverseTransformPoint(place);
        return MathF.Abs(at.X) < Wall && MathF.Abs(at.Z) < Wall && at.Y is > -1 and < Highest + 1;
    }

    /// <summary>The nearest place for a camera.</summary>
    public Vector3 Keep(Vector3 camera)
    {
        const float far = Wall - Aisle;
        Vector3 at = Object.InverseTransformPoint(camera);
        return Object.TransformPoint(
            Vector3.Clamp(at, new(-far, Lowest, -far), new(far, Highest, far))
        );
    }

    /// <summary>The lift in the middle of the hall; the dealership has none.</summary>
    public TruckLift? Lift { get; private set; }

    /// <summary>Shows the inside in its own light, or puts it away.</summary>
    public void Show(bool shown)
    {
        if (inside == null)
        {
            inside = Resources.Load<GameObject>("Props/" + Object.Name)!.Copy(Object);
            if (Lift != null)
                Lift!.Build();
        }
        inside!.Active = shown;
        if (!shown)
            return;
        Sky.Show(light);
        Renderer.Floor = Lift != null ? Lift!.Floor : Object.Position.Y + Stage;
    }
}
