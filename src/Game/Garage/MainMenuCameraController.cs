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
    GameObject? targetFixedPosition;
    CameraModes currentMode = CameraModes.Fixed;
    public bool garage;

    /// <summary>Pictures are being laid on the paint: the camera keeps to the point that was picked for them.</summary>
    public bool wrap;
    WrapManager? wrapManager;

    /// <summary>Size of the vehicle in view, 0 to 1.</summary>
    public float scaleFactor;
    float scaleFactorAdd;

    /// <summary>What the picture mode adds: distance, height, place, turn and lens.</summary>
    public float scrDistanceMod;
    public float scrHeightMod;
    public float scrLRMod;
    public float scrPanMod;
    public float scrDistanceMod2;

    /// <summary>Zoom by pinch or wheel.</summary>
    public float scrDistanceMod3;
    public float scrPanVMod;
    public float scrFovMod;
    public float scrRollMod;

    /// <summary>The shop holds the camera while it moves vehicles in and out.</summary>
    public bool forcedPos;
    int forcedPosFrames;
    public bool switchingCams;
    public Vector3 lookAtTarget;
    Vector3 lookTarget;
    float frontToBack = 0.5f;
    Camera myCamera = null!;

    /// <summary>How far the camera looks past the vehicle in the workshop, so that it stands in the middle of what the panel leaves free.</summary>
    const float BesidePanel = 11;

    /// <summary>The same for the dealership's, which stands on the right.</summary>
    const float BesideFacts = 6.5f;
    float aside;

    /// <summary>And how far below it, where tools stand at the lower edge.</summary>
    const float AboveTools = 4.5f;
    float under;

    bool wasOrbiting;

    /// <summary>The lens that the places for menus were chosen with.</summary>
    float stockView;

    /// <summary>Steps that a forced pose lasts at most.</summary>
    const int ForcedSteps = 326;

    protected override void OnFirstFrame()
    {
        lookAtTarget = Position;
        myCamera = Get<Camera>()!;
        stockMask = myCamera.LayerMask;
        stockView = myCamera.FieldOfView;
        AddSun();
    }

    /// <summary>Takes back the shift of the last picture, so that it doesn't add up.</summary>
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
        if (forcedPos)
        {
            HoldStill();
            return;
        }
        forcedPosFrames = 0;
        wasOrbiting = currentMode == CameraModes.Orbit;
        ChooseMode(ui, ui.currentMenu < 0 ? MenusEnum.MainMenu : (MenusEnum)ui.currentMenu);
        if (!wasOrbiting && currentMode == CameraModes.Orbit)
            TakeUpOrbit();
        float dt = Clock.RealDelta;
        if (currentMode == CameraModes.Fixed)
            GlideTo(dt);
        else
            Orbit(ui, dt);
    }

    void ChooseMode(UIManager ui, MenusEnum menu)
    {
        garage = wrap = false;
        scaleFactorAdd = scrDistanceMod3;
        currentMode = CameraModes.Orbit;
        switch (menu)
        {
            case MenusEnum.CarModMenu or MenusEnum.CarVisualModMenu:
                garage = true;
                scaleFactorAdd += 1.5f * scaleFactor;
                break;
            case MenusEnum.DrivingAssistanceMenu
            or MenusEnum.VehicleSetupMenu
            or MenusEnum.ProjectVehicle
            or MenusEnum.FlexTester
            or MenusEnum.Suspension:
                garage = true;
                break;
            case MenusEnum.WheelModMenu:
                garage = true;
                scaleFactorAdd += 1.5f * scaleFactor - 1.2f;
                break;
            case MenusEnum.ColorModal:
                garage = true;
                if (wrapManager == null)
                    wrapManager = GameObject.FindFirst<WrapManager>(true);
                wrap = wrapManager is { wrapMode: true };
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
                scaleFactorAdd =
                    scrDistanceMod3
                    + 0.65f
                    - scrDistanceMod
                    + 5 * (scrDistanceMod2 < 0 ? scrDistanceMod2 / 6 : scrDistanceMod2);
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

    /// <summary>Takes a place at once.</summary>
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
            // The truck that was looked at last had a lens of its own.
            myCamera.FieldOfView = stockView;
        }
        targetFixedPosition = place;
    }

    /// <summary>Puts the pivot where the camera looks, so that turning around the vehicle begins without a jump.</summary>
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

    void HoldStill()
    {
        lookAtTarget = lookTarget = CameraParent.Position;
        Object.LocalPosition = new Vector3(0, 0, -4.5f - 2.4f * Maths.Clamp01(scaleFactor));
        Object.LookAt(lookAtTarget);
        if (++forcedPosFrames >= ForcedSteps)
            (forcedPosFrames, forcedPos) = (0, false);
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
            Object.LocalRotation *= Angles.ToRotation(0, 0, 45 * scrRollMod);
            return;
        }
        float speed =
            ui.instantCam ? 10
            : wrap || ui.currentMenu is (int)MenusEnum.CarModMenu or (int)MenusEnum.ColorModal ? 5
            : 1;
        bool picture = IsPictureMode;
        float lookSpeed = picture ? 5 : speed;
        if (!orthographic)
            TurnAround(ui, dt, lookSpeed, picture);
        // The lessons and the day's event set their own view.
        if (GameStateManager.Instance is { postDailyRace: true } or { ftueActive: true })
            return;
        int model = GarageManager.Instance.GetActiveVehiclePreset().modelId;
        float wanted =
            wrap ? 70
            : model is 3 or 5 or 6 ? 62
            : 47;
        if (picture || ui.currentMenu == (int)MenusEnum.ColorModal)
            wanted += 30 * scrFovMod;
        float part = Maths.Clamp01((orthographic ? speed : lookSpeed) * dt);
        myCamera.FieldOfView += part * (wanted - myCamera.FieldOfView);
    }

    /// <summary>Looks more at the end of the vehicle that the camera faces. The pose is that of the pivot already.</summary>
    public void ForceCamPos(GameObject target)
    {
        if (frontTarget != null)
            frontToBack = 0.5f + 0.25f * Vector3.Dot(CameraParent.Forward, frontTarget!.Forward);
    }

    void TurnAround(UIManager ui, float dt, float speed, bool picture)
    {
        float distance = garage ? -5.5f : -4.5f - 1.5f * Maths.Clamp01(scaleFactor);
        Object.LocalPosition = Vector3.Lerp(
            Object.LocalPosition,
            new Vector3(0, 0, distance - scaleFactorAdd),
            Maths.Clamp01(dt)
        );
        ForceCamPos(Object);
        // Wheels are looked at from near, the rear ones too.
        if (ui.currentMenu == (int)MenusEnum.WheelModMenu)
            frontToBack = ui.rearWheelsSelected ? 0.8f : 0.2f;
        Vector3 below = new(0, garage ? -0.75f : -0.3f, 0);
        float height = picture ? scrHeightMod : 0;
        lookTarget =
            Vector3.Lerp(
                frontTarget!.Position + below,
                rearTarget!.Position + below,
                Maths.Clamp01(frontToBack)
            ) + new Vector3(0, height, 0);
        lookAtTarget = Vector3.Lerp(lookAtTarget, lookTarget, Maths.Clamp01(speed * dt * 5));
        if (wrap && ui.hasWrapHitPos)
            lookAtTarget = lookTarget = ui.wrapHitPos;
        CameraParent.Position = lookAtTarget;
        Object.LookAt(lookAtTarget);
        float wantedAside =
            ui.currentMenu == (int)MenusEnum.VehicleShop ? -BesideFacts
            : !wrap && IsWorkshop((MenusEnum)ui.currentMenu) ? BesidePanel
            : 0;
        aside += Maths.Clamp01(3 * dt) * (wantedAside - aside);
        bool hasTools = ui.currentMenu == (int)MenusEnum.Suspension;
        under += Maths.Clamp01(3 * dt) * ((hasTools ? AboveTools : 0) - under);
        Object.LocalRotation *= Angles.ToRotation(under, -aside, 0);
        if (!picture)
            return;
        Pan(1);
        Object.LocalEulerAngles += new Vector3(-35 * height, 35 * scrLRMod, 0);
        Object.LocalRotation *= Angles.ToRotation(0, 0, 90 * scrRollMod);
    }
}
