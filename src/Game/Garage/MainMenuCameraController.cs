using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The menu scene's camera: turns around the vehicle in view, or stands at a place that a menu has for it.</summary>
public partial class MainMenuCameraController : BaseComponent
{
    public enum CameraModes
    {
        Orbit = 0,
        Fixed = 1,
    }

    // Places for menus.
    public GameObject? MainMenuPos;
    public GameObject? MainMenuPosSec;
    public GameObject? MapMenuPos;
    public GameObject? CarShowPos;
    public GameObject? defaultCamParentPos;
    public GameObject? ftueCrawlOrRacePos;

    /// <summary>The pivot; the camera hangs below it and looks along its own z.</summary>
    public GameObject CameraParent = null!;

    /// <summary>Front and rear end of the vehicle in view.</summary>
    public GameObject? frontTarget;
    public GameObject? rearTarget;
    public GameObject? targetFixedPosition;
    public CameraModes currentMode = CameraModes.Fixed;
    public bool garage;

    /// <summary>Size of the vehicle in view, 0 to 1.</summary>
    public float scaleFactor;
    public float scaleFactorAdd;

    /// <summary>Zoom by pinch or wheel.</summary>
    public float scrDistanceMod3;
    public bool orthographic;
    public bool switchingCams;
    public Vector3 lookAtTarget;
    public Vector3 lookTarget;
    public float frontToBack = 0.5f;
    public Camera myCamera = null!;

    protected override void OnFirstFrame()
    {
        lookAtTarget = Position;
        myCamera = Get<Camera>()!;
    }

    protected override void OnAfterFrame()
    {
        if (UIManager.GetInstance() is not { } ui)
            return;
        ChooseMode(ui, ui.currentMenu < 0 ? MenusEnum.MainMenu : (MenusEnum)ui.currentMenu);
        float dt = Clock.RealDelta;
        if (currentMode == CameraModes.Fixed)
            GlideTo(dt);
        else
            Orbit(ui, dt);
    }

    void ChooseMode(UIManager ui, MenusEnum menu)
    {
        garage = false;
        scaleFactorAdd = scrDistanceMod3;
        currentMode = CameraModes.Orbit;
        switch (menu)
        {
            case MenusEnum.DrivingAssistanceMenu
            or MenusEnum.VehicleSetupMenu
            or MenusEnum.CarModMenu
            or MenusEnum.CarVisualModMenu
            or MenusEnum.WheelModMenu
            or MenusEnum.ProjectVehicle
            or MenusEnum.FlexTester
            or MenusEnum.Suspension
            or MenusEnum.ColorModal:
                garage = true;
                break;
            case MenusEnum.CarSelectionMenu
            or MenusEnum.MainMenuMissionSelect
            or MenusEnum.GameModeSelection
            or MenusEnum.CarShow:
                break;
            case MenusEnum.DailyRace or MenusEnum.VehicleShop:
                scaleFactorAdd = scrDistanceMod3 + 1;
                break;
            case MenusEnum.ScreenshotMenu:
                scaleFactorAdd = scrDistanceMod3 + 0.65f;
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
                    targetFixedPosition = MainMenuPosSec;
                break;
        }
    }

    /// <summary>Takes a place at once.</summary>
    void StandAt(GameObject? place)
    {
        currentMode = CameraModes.Fixed;
        if (place == null)
            return;
        if (targetFixedPosition != place)
            Object.SetPose(place!.Position, place.Rotation);
        targetFixedPosition = place;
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
        if (frontTarget == null || rearTarget == null)
        {
            Object.LookAt(lookAtTarget);
            return;
        }
        float speed =
            ui.instantCam ? 10
            : ui.currentMenu is (int)MenusEnum.CarModMenu or (int)MenusEnum.ColorModal ? 5
            : 1;
        float distance = garage ? -5.5f : -4.5f - 1.5f * Maths.Clamp01(scaleFactor);
        Vector3 local = Object.LocalPosition;
        Object.LocalPosition = Vector3.Lerp(
            local,
            new Vector3(0, 0, distance - scaleFactorAdd),
            Maths.Clamp01(dt)
        );
        frontToBack = 0.5f + 0.25f * Vector3.Dot(CameraParent.Forward, frontTarget!.Forward);
        Vector3 below = new(0, garage ? -0.75f : -0.3f, 0);
        lookTarget = Vector3.Lerp(
            frontTarget.Position + below,
            rearTarget!.Position + below,
            Maths.Clamp01(frontToBack)
        );
        lookAtTarget = Vector3.Lerp(lookAtTarget, lookTarget, Maths.Clamp01(speed * dt * 5));
        CameraParent.Position = lookAtTarget;
        Object.LookAt(lookAtTarget);
        int model = GarageManager.Instance.GetActiveVehiclePreset().modelId;
        float wanted = model is 3 or 5 or 6 ? 62 : 47;
        myCamera.FieldOfView += Maths.Clamp01(speed * dt) * (wanted - myCamera.FieldOfView);
    }

    protected override void OnDestroyed() { }
}
