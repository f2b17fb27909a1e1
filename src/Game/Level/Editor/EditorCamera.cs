namespace Vostrane.Game;

/// <summary>
/// Flies over the level: the right mouse button looks round, W A S D move, E and Q go up and down, Shift is faster. On a gamepad
/// the sticks and shoulder buttons do the same.
/// </summary>
public sealed class EditorCamera : Component
{
    /// <summary>
    /// Degrees that the camera turns for each pixel of mouse movement. The next value, StickTurn, is the degrees per second
    /// that a gamepad's stick turns it.
    /// </summary>
    const float Turn = 0.16f;
    const float StickTurn = 110;

    /// <summary>
    /// The camera's speed near the ground, in metres per second. It is faster high up, where more land is in view. While
    /// Shift is held, the speed is multiplied by the next value, Faster.
    /// </summary>
    const float Slowest = 14;
    const float Faster = 4;

    /// <summary>Height above the ground in metres up to which the camera gets faster.</summary>
    const float Highest = 200;

    /// <summary>
    /// Least height in metres of the camera above ground and water. The next value, Beyond, is how many metres it can fly
    /// past the level's border.
    /// </summary>
    const float LeastHeight = 1.2f;
    const float Beyond = 150;

    /// <summary>How quickly the camera reaches its target speed: at 10 it takes about a third of a second.</summary>
    const float Ease = 10;

    Vector3 speed;

    protected override void OnFrame()
    {
        LevelFile level = LevelInfo.Current!.File;
        Vector3 angles = Object.EulerAngles;
        float pitch = Angles.Difference(0, angles.X);
        float yaw = angles.Y;
        Window.HoldsMouse = Input.MouseHeld(1);
        if (Input.MouseHeld(1))
        {
            pitch += Input.MouseDelta.Y * Turn;
            yaw += Input.MouseDelta.X * Turn;
        }
        pitch -= Input.Axis(PadAxis.RightY) * StickTurn * Clock.RealDelta;
        yaw += Input.Axis(PadAxis.RightX) * StickTurn * Clock.RealDelta;
        Quaternion rotation = Angles.ToRotation(Math.Clamp(pitch, -89, 89), yaw, 0);

        float above = Object.Position.Y - level.HeightAt(Object.Position.X, Object.Position.Z);
        float most = Slowest + 0.5f * Math.Clamp(above, 0, Highest);
        if (Input.Held(Key.LeftShift))
            most *= Faster;
        // Up and down don't follow the view, so that the camera also rises while it looks at the ground.
        Vector3 way = Way();
        Vector3 wanted =
            (Vector3.Transform(way with { Y = 0 }, rotation) + new Vector3(0, way.Y, 0)) * most;
        speed += (wanted - speed) * (1 - MathF.Exp(-Ease * Clock.RealDelta));
        Vector3 place = Object.Position + speed * Clock.RealDelta;
        place.X = Math.Clamp(place.X, -Beyond, level.Size + Beyond);
        place.Z = Math.Clamp(place.Z, -Beyond, level.Size + Beyond);
        place.Y = Math.Clamp(place.Y, SurfaceAt(level, place) + LeastHeight, 1200);
        Object.SetPose(place, rotation);
        // Stores the view, so that the camera returns to it after a test drive.
        LevelDraft.Current?.View = (place, rotation);
    }

    protected override void OnDisabled() => Window.HoldsMouse = false;

    /// <summary>
    /// When the camera is sent to a place, its horizontal distance from there in metres. The next value, Above, is its height
    /// above the place.
    /// </summary>
    const float Aside = 45;
    const float Above = 28;

    /// <summary>Moves the camera so that it looks at a place, from the side on which it stands now.</summary>
    public void LookAt(float x, float z)
    {
        LevelFile level = LevelInfo.Current!.File;
        Vector3 ahead = Vector3.Transform(
            Vector3.UnitZ,
            Angles.ToRotation(0, Object.EulerAngles.Y, 0)
        );
        Vector3 place = new Vector3(x, 0, z) - Aside * ahead;
        float ground = MathF.Max(level.HeightAt(x, z), SurfaceAt(level, place));
        Object.SetPose(
            place with
            {
                Y = ground + Above,
            },
            Angles.ToRotation(MathF.Atan2(Above, Aside) / Angles.ToRadians, Object.EulerAngles.Y, 0)
        );
        speed = Vector3.Zero;
    }

    /// <summary>Height of the ground below a position, or of the water that covers it.</summary>
    static float SurfaceAt(LevelFile level, Vector3 place)
    {
        float top = level.HeightAt(place.X, place.Z);
        foreach (LevelVolume water in level.Waters)
        {
            Vector2 away = new(place.X - water.Position.X, place.Z - water.Position.Z);
            if (away.Length() < new Vector2(water.Size.X, water.Size.Z).Length() / 2)
                top = MathF.Max(top, water.Position.Y);
        }
        return top;
    }

    /// <summary>Camera movement asked for by the player, as the camera looks: x right, y up, z ahead.</summary>
    static Vector3 Way()
    {
        // Letters don't move the camera while Ctrl is held: then they are commands.
        if (Input.IsTyping || Input.Held(Key.LeftControl) || Input.Held(Key.RightControl))
            return Vector3.Zero;
        Vector3 way = new(
            Along(Key.D, Key.A) + Input.Axis(PadAxis.LeftX),
            Along(Key.E, Key.Q)
                + (Input.Held(PadButton.RightShoulder) ? 1 : 0)
                - (Input.Held(PadButton.LeftShoulder) ? 1 : 0),
            Along(Key.W, Key.S) + Input.Axis(PadAxis.LeftY)
        );
        return way.Length() > 1 ? Vector3.Normalize(way) : way;
    }

    static float Along(Key ahead, Key back) =>
        (Input.Held(ahead) ? 1 : 0) - (Input.Held(back) ? 1 : 0);
}
