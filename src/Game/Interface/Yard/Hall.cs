namespace Vostrane.Game;

/// <summary>
/// A large room in which a vehicle is shown, such as the workshop. Its interior is visible only while the camera is inside.
/// </summary>
public sealed class Hall : Component
{
    /// <summary>
    /// Distance in metres from the room's centre to each wall. The camera stays <see cref="Aisle"/> metres away from the
    /// walls, because tools stand there.
    /// </summary>
    const float Wall = 12.5f;
    const float Aisle = 1.3f;

    // The camera's lowest height above the floor, in metres. The next value is its greatest height, just below the lamps.
    const float Lowest = 0.25f;
    const float Highest = 5.3f;

    /// <summary>Height in metres of the platform on which the dealership shows a vehicle.</summary>
    const float Stage = 0.012f;

    LevelLight light = new();
    GameObject? inside;

    /// <summary>Creates the room with only its floor; the interior is loaded when it is first visible.</summary>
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

    /// <summary>Returns the position nearest to the given one that is allowed for the camera in this room.</summary>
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

    /// <summary>Shows the room's interior with its own lighting, or hides it.</summary>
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
