namespace Vostrane.Game;

/// <summary>
/// Two levers in the cab, used instead of a steering wheel. In a bend, the lever on the inner side tilts back; when the
/// vehicle brakes, both do.
/// </summary>
public class CabinLevers : Component
{
    // Angle of a lever in degrees: maxHandleAngle when it is released, minHandleAngle when it is fully pulled.
    const float maxHandleAngle = 12;
    const float minHandleAngle = -28;

    // Length of a lever, distance between the levers, and how far below the steering wheel's position they start, in metres.
    const float Length = 0.34f;
    const float Apart = 0.34f;
    const float Below = 0.17f;

    /// <summary>The two levers: left, right.</summary>
    GameObject[] handles = [];
    CarController? driver;

    /// <summary>How far each lever is pulled: 0 is released, 1 fully pulled.</summary>
    float leftFloat;
    float rightFloat;

    /// <summary>Replaces a steering wheel by the levers.</summary>
    public static void Replace(GameObject wheel)
    {
        MeshRenderer rim = wheel.Get<MeshRenderer>()!;
        rim.Visible = false;
        GameObject holder = new("Levers", wheel.Parent) { Layer = wheel.Layer };
        holder.LocalPosition = wheel.LocalPosition - new Vector3(0, Below, 0);
        foreach (int side in (int[])[-1, 1])
        {
            GameObject handle = new(side < 0 ? "LeftHandle" : "RightHandle", holder)
            {
                LocalPosition = new Vector3(side * Apart / 2, 0, 0),
                Layer = wheel.Layer,
            };
            Add(handle, "Rod", new Vector3(0.018f, Length, 0.018f), Length / 2);
            Add(handle, "Grip", new Vector3(0.034f, 0.11f, 0.034f), Length - 0.04f);
        }
        holder.Add<CabinLevers>();

        void Add(GameObject handle, string name, Vector3 size, float height)
        {
            MeshRenderer part = new GameObject(name, handle)
            {
                LocalPosition = new Vector3(0, height, 0),
                Layer = wheel.Layer,
            }.Add<MeshRenderer>();
            (part.Mesh, part.Materials) = (Shapes.Box(size), [rim.Materials[0]]);
        }
    }

    /// <summary>World position of the driver's hand on a lever: side 0 is the left one, 1 the right.</summary>
    public Vector3 GripOf(int side) =>
        handles[side].TransformPoint(new Vector3(0, Length - 0.03f, 0));

    protected override void OnCreated()
    {
        handles = [Object.Find("LeftHandle")!, Object.Find("RightHandle")!];
        driver = GetInParents<CarController>(true);
        Lean();
    }

    protected override void OnAfterFrame() => Lean();

    void Lean()
    {
        (float steering, float brake) = driver == null ? (0, 0) : (driver!.steering, driver.brake);
        rightFloat = Maths.Clamp01(brake + Maths.Clamp01(steering));
        leftFloat = Maths.Clamp01(brake + Maths.Clamp01(-steering));
        Lean(handles[0], leftFloat);
        Lean(handles[1], rightFloat);
    }

    static void Lean(GameObject handle, float pulled) =>
        handle.LocalEulerAngles = new Vector3(
            minHandleAngle + (maxHandleAngle - minHandleAngle) * (1 - pulled),
            0,
            0
        );
}
