namespace Vostrane.Game;

/// <summary>The part of the menu's camera with views from each side without perspective, used to paint the vehicle.</summary>
public partial class MainMenuCameraController
{
    public bool orthographic { get; private set; }

    /// <summary>Layers that the camera draws in its normal view. The views without perspective show only the vehicle.</summary>
    uint stockMask = uint.MaxValue;
    const uint WrapMask = 1u << Layers.Vehicle;
    public CameraOrthoMode cameraOrthoMode { get; private set; }
    Vector3 targetOrthoDir = Vector3.UnitZ;
    Vector3 targetOrthoUp = Vector3.UnitY;

    /// <summary>Light that shines from the camera in the side views, so that the side being painted is never in shadow.</summary>
    Light SunLight = null!;

    void AddSun()
    {
        // The light shines slightly from above and from one side, because the vehicle would look flat otherwise.
        SunLight = new GameObject("Sun", Object)
        {
            LocalEulerAngles = new Vector3(24, 18, 0),
        }.Add<Light>();
        (SunLight.Type, SunLight.Enabled) = (Light.Kind.Sun, false);
    }

    public void CycleOrthoMode() =>
        SetOrthoMode(((int)cameraOrthoMode + 1) % Enum.GetValues<CameraOrthoMode>().Length);

    public void SetOrthoMode(int mode)
    {
        cameraOrthoMode = (CameraOrthoMode)mode;
        Log.Info("Setting Ortho mode " + cameraOrthoMode);
        SetOrthographic(cameraOrthoMode != CameraOrthoMode.Perspective);
        if (!orthographic || frontTarget == null || rearTarget == null)
            return;
        GameObject vehicle = frontTarget!.Parent!;
        (Vector3 from, targetOrthoUp) = cameraOrthoMode switch
        {
            CameraOrthoMode.OrthoTop => (vehicle.Up, -vehicle.Right),
            CameraOrthoMode.OrthoFront => (vehicle.Forward, vehicle.Up),
            CameraOrthoMode.OrthoRear => (-vehicle.Forward, vehicle.Up),
            CameraOrthoMode.OrthoLeft => (-vehicle.Right, vehicle.Up),
            CameraOrthoMode.OrthoRight => (vehicle.Right, vehicle.Up),
            _ => throw new ArgumentOutOfRangeException(nameof(mode), mode, "no such view"),
        };
        targetOrthoDir = -from;
        AimStraight();
    }

    void SetOrthographic(bool ortho)
    {
        orthographic = ortho;
        myCamera.Orthographic = ortho;
        myCamera.Background = ortho ? Camera.Clearing.Colour : Camera.Clearing.Sky;
        myCamera.BackgroundColour = new Color(0.5f, 0.5f, 0.5f);
        myCamera.LayerMask = ortho ? WrapMask : UsualMask;
        SunLight.Enabled = ortho;
        if (VehicleSpawner.Current is { } yard)
            foreach (GameObject? car in yard.cars)
                if (car != null && car != PlayerVehicle.Object)
                    car!.Active = !ortho;
    }

    /// <summary>
    /// Places the camera for views without perspective, such as from the side: the whole vehicle is in the middle of the area
    /// that the menu's panels leave free.
    /// </summary>
    void AimStraight()
    {
        if (InView is not { } vehicle || UIManager.GetInstance() is not { } ui)
            return;
        (Vector2 middle, Vector2 half) =
            ui.Viewpoint.View.Living()?.Part ?? (Vector2.Zero, Vector2.One);
        Vector3 size = vehicle.Size.Dimensions;
        (float across, float up) = cameraOrthoMode switch
        {
            CameraOrthoMode.OrthoTop => (size.Z, size.X),
            CameraOrthoMode.OrthoFront or CameraOrthoMode.OrthoRear => (size.X, size.Y),
            _ => (size.Z, size.Y),
        };
        const float margin = 0.55f;
        // While a wrap is edited, the player can zoom in on the selected layer. 1 shows the whole vehicle; smaller values
        // show less, and centre the view on the layer.
        float near = wrap
            ? MathF.Tan((Lens + 30 * scrFovMod) * Angles.ToRadians / 2)
                / MathF.Tan(Lens * Angles.ToRadians / 2)
            : 1;
        float scale = myCamera.OrthographicSize =
            near * margin * MathF.Max(across / (half.X * myCamera.Aspect), up / half.Y);
        Vector3 aim = ui.Viewpoint.hasWrapHitPos
            ? Vector3.Lerp(ui.Viewpoint.wrapHitPos, vehicle.Size.Middle, near)
            : vehicle.Size.Middle;
        // Moves the camera back far enough to have the whole vehicle in front of it, wherever the selected layer is.
        aim += Vector3.Dot(vehicle.Size.Middle - aim, targetOrthoDir) * targetOrthoDir;
        CameraParent.SetPose(aim, Angles.LookRotation(targetOrthoDir, targetOrthoUp));
        Object.SetLocalPose(
            new Vector3(-middle.X * scale * myCamera.Aspect, -middle.Y * scale, -6),
            Quaternion.Identity
        );
    }
}
