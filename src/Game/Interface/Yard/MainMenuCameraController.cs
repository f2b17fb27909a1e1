using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// The main menu's camera. It either turns around the vehicle in view or stands at a fixed position set for the open menu.
/// </summary>
public partial class MainMenuCameraController : BaseComponent
{
    public enum CameraModes
    {
        Orbit = 0,
        Fixed = 1,
    }

    // Where the camera stands in the main menu. The next four fields are its fixed positions in other menus.
    public GameObject? MainMenuPos;
    public GameObject? MainMenuPosSec;
    public GameObject? MapMenuPos;
    public GameObject? CarShowPos;
    public GameObject? ftueCrawlOrRacePos;

    /// <summary>The object that the camera turns around; the camera is its child.</summary>
    public GameObject CameraParent = null!;

    /// <summary>Marks the front end of the vehicle in view. The next field marks its rear end.</summary>
    public GameObject? frontTarget;
    public GameObject? rearTarget;
    GameObject? targetFixedPosition;
    CameraModes currentMode = CameraModes.Fixed;

    /// <summary>True while the wrap editor is open; the camera then looks at the point selected on the paint.</summary>
    bool wrap;
    WrapManager? wrapManager;

    // The player sets the next seven values in the photo mode: the camera's distance, height, sideways turn, horizontal and
    // vertical shift, field of view and roll.
    public float scrDistanceMod2;
    public float scrHeightMod;
    public float scrLRMod;
    public float scrPanMod;
    public float scrPanVMod;
    public float scrFovMod;
    public float scrRollMod;

    /// <summary>
    /// Metres that the player has added to the camera's distance by pinch or mouse wheel; negative values bring it nearer.
    /// </summary>
    public float scrDistanceMod3;

    public Vector3 lookAtTarget;
    Vector3 lookTarget;
    Camera myCamera = null!;

    /// <summary>
    /// Degrees down and to the right by which the camera turns away from the vehicle, so that menus don't cover it.
    /// </summary>
    Vector2 aside;

    bool wasOrbiting;

    /// <summary>
    /// The camera's original field of view in degrees, which is restored when the camera moves to a menu's fixed position.
    /// </summary>
    float stockView;

    protected override void OnFirstFrame()
    {
        lookAtTarget = Position;
        myCamera = Get<Camera>()!;
        stockMask = myCamera.LayerMask;
        stockView = myCamera.FieldOfView;
        AddSun();
    }

    /// <summary>
    /// At the start of each frame, undoes the photo mode's shift of the camera, so that it doesn't add up. It is applied
    /// again after the frame.
    /// </summary>
    protected override void OnFrame()
    {
        if (currentMode == CameraModes.Orbit && IsPictureMode)
            Pan(-1);
    }

    static bool IsPictureMode =>
        UIManager.GetInstance() is { currentMenu: (int)MenusEnum.ScreenshotMenu };

    void Pan(float way)
    {
        Vector3 shift = CameraParent.Right * scrPanMod + CameraParent.Up * scrPanVMod;
        Object.LocalPosition += 2 * way * shift;
    }

    protected override void OnAfterFrame()
    {
        if (UIManager.GetInstance() is not { } ui)
            return;
        wasOrbiting = currentMode == CameraModes.Orbit;
        ChooseMode(ui, ui.currentMenu < 0 ? MenusEnum.MainMenu : (MenusEnum)ui.currentMenu);
        if (!wasOrbiting && currentMode == CameraModes.Orbit)
            TakeUpOrbit();
        float dt = Clock.RealDelta;
        if (currentMode == CameraModes.Fixed)
            GlideTo(dt);
        else
            Orbit(ui, dt);
        Enter(HallAt(Position));
    }

    void ChooseMode(UIManager ui, MenusEnum menu)
    {
        wrap = false;
        currentMode = CameraModes.Orbit;
        if (ui.Viewpoint.View != null)
        {
            if (menu != MenusEnum.ColorModal)
                return;
            if (wrapManager == null)
                wrapManager = GameObject.FindFirst<WrapManager>(true);
            wrap = wrapManager is { wrapMode: true };
            return;
        }
        switch (menu)
        {
            case MenusEnum.DrivingAssistanceMenu
            or MenusEnum.MainMenuMissionSelect
            or MenusEnum.ScreenshotMenu:
                break;
            case MenusEnum.MainMenu or MenusEnum.VehicleShopCategories:
                bool several = (GarageManager.Instance.garageData.ownedVehicles?.Count ?? 0) > 1;
                StandAt(several ? MainMenuPosSec : MainMenuPos);
                break;
            case MenusEnum.LevelSelectionMenu:
                currentMode = CameraModes.Fixed;
                targetFixedPosition = MapMenuPos;
                break;
            case MenusEnum.CarShowMode:
                StandAt(CarShowPos);
                break;
            case MenusEnum.FtueRaceOrCrawl:
                currentMode = CameraModes.Fixed;
                targetFixedPosition = ftueCrawlOrRacePos;
                break;
            default:
                currentMode = CameraModes.Fixed;
                if (targetFixedPosition == null)
                    StandAt(MainMenuPosSec);
                break;
        }
    }

    /// <summary>Puts the camera at a fixed position immediately, unless it stands there already.</summary>
    void StandAt(GameObject? place)
    {
        bool wasAway = wasOrbiting || targetFixedPosition != place;
        currentMode = CameraModes.Fixed;
        if (place == null)
            return;
        if (wasAway)
        {
            CameraParent.SetPose(place!.Position, place.Rotation);
            Object.SetPose(place.Position, place.Rotation);
            // Restores the normal field of view, which may have been different for the vehicle viewed before.
            myCamera.FieldOfView = stockView;
        }
        targetFixedPosition = place;
    }

    /// <summary>
    /// Prepares the camera for turning around a vehicle: moves the object that it turns around to the point that it looks at,
    /// so that the view doesn't jump.
    /// </summary>
    void TakeUpOrbit()
    {
        if (frontTarget == null)
            return;
        float away = Math.Clamp(Vector3.Distance(Position, frontTarget!.Position), 4, 14);
        (Vector3 place, Quaternion turn) = (Position, Rotation);
        lookAtTarget = place + away * Object.Forward;
        CameraParent.SetPose(lookAtTarget, turn);
        Object.SetPose(place, turn);
    }

    void GlideTo(float dt)
    {
        if (targetFixedPosition == null)
            return;
        float part = Maths.Clamp01(3 * dt);
        Object.SetPose(
            Vector3.Lerp(Position, targetFixedPosition!.Position, part),
            Quaternion.Normalize(Quaternion.Lerp(Rotation, targetFixedPosition.Rotation, part))
        );
        lookTarget = lookAtTarget = Position + 5 * Object.Forward;
    }

    void Orbit(UIManager ui, float dt)
    {
        if (InView is not { } vehicle)
        {
            Object.LookAt(lookAtTarget);
            Object.LocalRotation *= Angles.ToRotation(0, 0, 45 * scrRollMod);
            return;
        }
        if (orthographic)
        {
            AimStraight();
            return;
        }
        bool picture = IsPictureMode;
        // Speed of the camera: slow between the vehicles in the yard, fast in the workshop, almost immediate if a jump is
        // wanted.
        float speed =
            ui.Viewpoint.instantCam ? 10
            : picture || ui.YardWalk.IsInGarage ? 5
            : 1;
        TurnAround(ui, vehicle, dt, speed, picture);
        // In the tutorial and after the daily race, the camera keeps its present field of view.
        if (Session.Current is { postDailyRace: true } or { ftueActive: true })
            return;
        float wanted = Lens + (picture || wrap ? 30 * scrFovMod : 0);
        myCamera.FieldOfView +=
            Maths.Clamp01((wrap ? 8 : speed) * dt) * (wanted - myCamera.FieldOfView);
    }

    /// <summary>Vertical field of view in degrees while a vehicle is shown.</summary>
    const float Lens = 47;

    /// <summary>Metres that the camera glides when a menu opens. To a vehicle farther away it jumps.</summary>
    const float Near = 12;

    VehicleInfo? InView =>
        frontTarget == null || frontTarget!.Parent == null
            ? null
            : frontTarget.Parent!.Get<VehicleInfo>();

    void TurnAround(UIManager ui, VehicleInfo vehicle, float dt, float speed, bool picture)
    {
        (Vector2 middle, Vector2 half) =
            ui.Viewpoint.View.Living()?.Part ?? (Vector2.Zero, Vector2.One);
        float slope = MathF.Tan(Lens * Angles.ToRadians / 2);
        // Perspective stretches angles near the image's edges, so the centre of the free area must be calculated from the
        // angles of its two sides.
        float left = MathF.Atan((middle.X - half.X) * slope * myCamera.Aspect);
        float right = MathF.Atan((middle.X + half.X) * slope * myCamera.Aspect);
        float fitting = DistanceFor(vehicle.Size.Dimensions, (right - left) / 2, half.Y * slope);
        float away = MathF.Max(2, fitting + scrDistanceMod3);
        if (picture)
            away += 5 * (scrDistanceMod2 < 0 ? scrDistanceMod2 / 6 : scrDistanceMod2);
        float part = Maths.Clamp01(3 * speed * dt);
        Object.LocalPosition = Vector3.Lerp(Object.LocalPosition, new Vector3(0, 0, -away), part);
        lookTarget = vehicle.Size.Middle + new Vector3(0, picture ? scrHeightMod : 0, 0);
        if (wrap && ui.Viewpoint.hasWrapHitPos)
            lookAtTarget = lookTarget = ui.Viewpoint.wrapHitPos;
        Hall? around = HallAt(lookTarget);
        bool elsewhere =
            around != HallAt(lookAtTarget)
            || !wasOrbiting && Vector3.Distance(lookAtTarget, lookTarget) > Near;
        lookAtTarget = elsewhere
            ? lookTarget
            : Vector3.Lerp(lookAtTarget, lookTarget, Maths.Clamp01(speed * dt * 5));
        CameraParent.Position = lookAtTarget;
        // The camera jumps into or out of a hall, and to a vehicle in another part of the yard: a smooth way would lead through
        // walls.
        if (elsewhere)
            Object.LocalPosition = new Vector3(0, 0, -away);
        if (around != null)
            Object.Position = around!.Keep(Position);
        Object.LookAt(lookAtTarget);
        // Turn the camera a little aside, so that the vehicle appears in the middle of the area that menus leave free. That
        // area was calculated for the normal field of view, so convert it to the present one.
        float longer = MathF.Tan(myCamera.FieldOfView * Angles.ToRadians / 2) / slope;
        Vector2 wanted = new(
            MathF.Atan(middle.Y * slope * longer) * Angles.ToDegrees,
            -MathF.Atan(MathF.Tan((left + right) / 2) * longer) * Angles.ToDegrees
        );
        aside += Maths.Clamp01(5 * dt) * (wanted - aside);
        if (ui.Viewpoint.instantCam)
            aside = wanted;
        Object.LocalRotation *= Angles.ToRotation(aside.X, aside.Y, 0);
        if (!picture)
            return;
        Pan(1);
        Object.LocalEulerAngles += new Vector3(-35 * scrHeightMod, 35 * scrLRMod, 0);
        Object.LocalRotation *= Angles.ToRotation(0, 0, 90 * scrRollMod);
    }

    /// <summary>
    /// Distance in metres from which the camera sees the whole vehicle, from any side, within one part of the image.
    /// </summary>
    /// <param name="size">The vehicle's size in metres.</param>
    /// <param name="across">Half the width of that part of the image, as an angle in radians.</param>
    /// <param name="high">Half the height of that part, in metres at a distance of one metre.</param>
    static float DistanceFor(Vector3 size, float across, float high)
    {
        float radius = new Vector2(size.X, size.Z).Length() / 2;
        // The distance counts from the vehicle's centre. Its near side is closer to the camera and looks larger, so most of
        // its radius is added.
        return MathF.Max(radius / MathF.Sin(across), 0.55f * size.Y / high + 0.8f * radius);
    }
}
