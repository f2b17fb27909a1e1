namespace Vostrane.Game;

/// <summary>
/// Free camera for developers that flies through a level while the game is paused. F8 switches it on and off; W, A, S, D, E
/// and Q move it, Shift is faster, the mouse turns it.
/// </summary>
public class CameraFreeflight : Component
{
    /// <summary>
    /// Speed of the flying camera in metres per second. The next value, Turn, is the degrees that it turns for each pixel of
    /// mouse movement.
    /// </summary>
    const float Speed = 12;
    const float Turn = 0.15f;

    bool flying;
    float timeScale;
    CarCameras? rig;

    protected override void OnFrame()
    {
        if (Input.Pressed(Key.F8))
            Switch();
        if (flying && Camera.Main is { } camera)
            Fly(camera.Object);
    }

    void Switch()
    {
        flying = !flying;
        if (flying)
        {
            (timeScale, Clock.TimeScale) = (Clock.TimeScale, 0);
            rig = GameObject.FindFirst<CarCameras>();
        }
        else
            Clock.TimeScale = timeScale;
        Notices.Current?.ClearScreen(flying);
        if (rig != null)
            rig!.Enabled = !flying;
    }

    static void Fly(GameObject camera)
    {
        Vector3 angles = camera.EulerAngles;
        float pitch = Angles.Difference(0, angles.X) + Input.MouseDelta.Y * Turn;
        float yaw = angles.Y + Input.MouseDelta.X * Turn;
        Vector3 way =
            camera.Forward * Along(Key.W, Key.S)
            + camera.Right * Along(Key.D, Key.A)
            + new Vector3(0, Along(Key.E, Key.Q), 0);
        float metres = Speed * (Input.Held(Key.LeftShift) ? 5 : 1) * Clock.RealDelta;
        camera.SetPose(
            camera.Position + way * metres,
            Angles.ToRotation(Math.Clamp(pitch, -89, 89), yaw, 0)
        );
    }

    static float Along(Key ahead, Key back) =>
        (Input.Held(ahead) ? 1 : 0) - (Input.Held(back) ? 1 : 0);
}
