using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Turns the camera around the vehicle in view by finger, mouse and stick, and takes taps on vehicles.</summary>
public sealed partial class Viewpoint
{
    /// <summary>
    /// Heading in degrees to which the camera turns, in the menu or in the chase view of a level. The next value is its tilt.
    /// </summary>
    public float camXrotation { get; private set; }
    public float camYrotation { get; private set; }
    float camMinX = -7.5f;
    float camMaxX = 30;
    Vector2 dragStart;
    Vector2 dragEnd;
    bool autoRotate;
    int staticFrames;
    float lastXRot;

    /// <summary>True if the camera should jump to its target in the next frame instead of moving smoothly.</summary>
    public bool instantCam;
    float switchTimer;

    /// <summary>The point on a vehicle's paint that was tapped last in the paint menu.</summary>
    public Vector3 wrapHitPos;
    public bool hasWrapHitPos;

    /// <summary>Distance in pixels between two fingers on the screen when they last moved.</summary>
    float initialTouchDistance;

    /// <summary>
    /// Zoom change for each pixel by which two fingers move apart or together; it is greater in menus than in levels.
    /// </summary>
    float zoomFactor => ui.isMenu ? 0.15f : 0.02f;

    internal static MainMenuCameraController? MenuCamera =>
        Camera.Main is { } camera ? camera.Get<MainMenuCameraController>() : null;

    /// <summary>The part of the open menu that shows the vehicle; null if the menu has none.</summary>
    internal VehicleView? View =>
        ui.currentMenu >= 0 && ui.Menus[ui.currentMenu] is { } menu && menu != null
            ? menu.Get<VehicleView>()
            : null;

    /// <summary>Turns the camera so that it shows the vehicle from a given side.</summary>
    /// <param name="around">Where the camera stands, in degrees clockwise from the vehicle's nose.</param>
    /// <param name="pitch">The camera's tilt in degrees; negative values look up.</param>
    internal void LookFrom(float around, float pitch)
    {
        if (PlayerVehicle.Object == null)
            return;
        // In the menu, the camera's heading is absolute, so the vehicle's heading is added. In a level it is relative to the
        // vehicle, but the workshop screen turns the camera by another 130 degrees, which are subtracted here.
        float heading = ui.isMenu ? PlayerVehicle.Object!.EulerAngles.Y : -130;
        // Adds the smaller of the two possible turns, so that the camera doesn't go the long way round the vehicle.
        camXrotation += Angles.Difference(camXrotation, heading + around + 180);
        camYrotation = pitch;
        autoRotate = false;
        staticFrames = 0;
    }

    /// <summary>
    /// Called when the player touches the free area behind a screen's controls: turns the camera for a drag, zooms for a
    /// pinch, and selects what was tapped.
    /// </summary>
    /// <param name="axisX">Degrees by which to turn the camera sideways.</param>
    /// <param name="axisY">Degrees by which to tilt the camera.</param>
    /// <param name="phase">Whether the touch has just begun, moved or ended.</param>
    public void DragProcess(float axisX, float axisY, TouchPhase phase)
    {
        if (Input.Touches.Count == 2 && phase is TouchPhase.Began or TouchPhase.Moved)
        {
            if (Input.Touches.All(static t => IsTouchWithinBounds(t.Position)))
                Pinch();
            return;
        }
        switch (phase)
        {
            case TouchPhase.Began:
                dragStart = Input.MousePosition;
                ui.YardWalk.touched = true;
                break;
            // While the mouse steers, holding or dragging it is driving with the throttle open, not looking round.
            case TouchPhase.Stationary
            or TouchPhase.Moved
                when !ui.isMenu
                    && SettingsDataManager.DrivesByMouse
                    && !Input.MouseHeld(TouchpadUiFinder.LookButton)
                    && ui.currentMenu == (int)MenusEnum.InGameUI:
                break;
            case TouchPhase.Stationary:
                staticFrames = 0;
                break;
            case TouchPhase.Moved:
                autoRotate = false;
                staticFrames = 0;
                ui.YardWalk.touched = true;
                camXrotation += axisX;
                camYrotation += axisY;
                break;
            case TouchPhase.Ended:
                dragEnd = Input.MousePosition;
                if (Vector2.Distance(dragStart, dragEnd) >= 30)
                    break;
                if (ui.isMenu)
                    Tap(dragEnd);
                else
                    ui.controlUIManager?.WinchControls.HookOnAt(dragEnd);
                break;
        }
    }

    /// <summary>Whether a finger is on the screen's free touch area, which turns the camera, and not on a control above it.</summary>
    static bool IsTouchWithinBounds(Vector2 touchPosition) =>
        Engine.Interface.ControlAt(touchPosition) is TouchPad;

    void Pinch()
    {
        (Touch one, Touch other) = (Input.Touches[0], Input.Touches[1]);
        float distance = Vector2.Distance(one.Position, other.Position);
        if (one.Phase != TouchPhase.Began && other.Phase != TouchPhase.Began)
            ZoomCamera((distance - initialTouchDistance) * zoomFactor);
        initialTouchDistance = distance;
        ui.YardWalk.touched = true;
    }

    void Tap(Vector2 at)
    {
        if (Camera.Main is not { } camera)
            return;
        (Vector3 from, Vector3 way) = camera.ScreenRay(at);
        if (ui.currentMenu == (int)MenusEnum.ColorModal)
            PickPaint(from, way);
        else if (
            ui.currentMenu
                is (int)MenusEnum.MainMenu
                    or (int)MenusEnum.CarSelectionMenu
                    or (int)MenusEnum.CarShow
            && Physics.RayCast(from, way, 70, 1u << Layers.Vehicle, out Hit hit)
            && hit.Body is { } body
            && body.Get<VehicleInfo>() is { } vehicle
        )
        {
            if (ui.currentMenu == (int)MenusEnum.CarShow)
                ui.ShowVisit.SelectShowCar(vehicle);
            else
                ui.YardWalk.SelectYardCar(vehicle);
        }
    }

    /// <summary>Casts a ray and stores the nearest point that it hits on a vehicle's paint.</summary>
    void PickPaint(Vector3 from, Vector3 way)
    {
        Span<Hit> hits = new Hit[16];
        int count = Physics.RayCastAll(from, way, 50, ~(1u << Layers.IgnoreRays), hits);
        foreach (Hit hit in hits[..count])
        {
            if (hit.Body is not { } body || body.Get<VehicleInfo>() is not { } vehicle)
                continue;
            GameObject surface = hit.Collider.Object;
            if (
                !surface
                    .GetAllInChildren<MeshRenderer>()
                    .Any(vehicle.Materials.paintableRenderers.Contains)
            )
                continue;
            Log.Detail($"valid raycast, hit object {surface.Name} at coord {hit.Point}");
            (wrapHitPos, hasWrapHitPos) = (hit.Point, true);
            return;
        }
    }

    public void ResetCameraRotation() => Face(0, 0);

    /// <summary>Sets the heading and tilt that the camera turns to, in degrees.</summary>
    public void Face(float heading, float tilt) => (camXrotation, camYrotation) = (heading, tilt);

    /// <summary>Turns the camera to a heading and leaves its tilt.</summary>
    public void Face(float heading) => camXrotation = heading;

    /// <summary>Turns the active camera towards its target; called once a frame.</summary>
    internal void TurnCamera()
    {
        if (ui.currentMenu < 0)
            return;
        MenusEnum menu = (MenusEnum)ui.currentMenu;
        if (ui.isMenu)
        {
            if (
                (View != null || menu == MenusEnum.ScreenshotMenu)
                && ui.Opening.GameCameraParent != null
            )
                TurnPivot(ui.Opening.GameCameraParent!, menu);
        }
        else if (Camera.Main is { } camera && camera.Get<CarCameras>() is { } rig)
            TurnChaseView(rig, menu);
    }

    /// <summary>Metres that the photo mode's camera rises for each degree of tilt.</summary>
    public const float PhotoTilt = 0.03f;

    void TurnChaseView(CarCameras rig, MenusEnum menu)
    {
        rig.pastVehicle = View is { } view && view != null ? PastVehicle(view) : 0;
        if (View != null)
            rig.yawAngle = camXrotation + 130;
        if (menu is not (MenusEnum.InGameUI or MenusEnum.ScreenshotMenu))
            return;
        rig.screenshotMode = menu == MenusEnum.ScreenshotMenu;
        rig.pitchMod = rig.screenshotMode
            ? Math.Clamp(camYrotation * PhotoTilt, -9, 12)
            : Math.Clamp(camYrotation * 0.02f, -4, 8);
        if (SettingsDataManager.DrivesByMouse && Input.MouseHeld(TouchpadUiFinder.LookButton))
            staticFrames = 0;
        else if (
            SettingsDataManager.DrivesByMouse && Input.MouseReleased(TouchpadUiFinder.LookButton)
        )
            staticFrames = LookTime;
        if (!rig.screenshotMode && ++staticFrames > LookTime && rig.targetBody is { } vehicle)
            LookAhead(vehicle.Velocity.Length());
        rig.yawAngle = camXrotation;
        MissionKind? kind = MissionController.Current.Living()
            is { restrictMissionStarts: true, activatedMission.Kind: { } running }
            ? running
            : null;
        rig.overFight = kind is { HasWay: false };
        rig.overview = rig.targetBody.Living()?.Get<VehicleInfo>() is { } seen
            ? Maths.Clamp01((seen.Size.Dimensions.Y - Usual) / (Tall - Usual))
            : 0;
    }

    /// <summary>
    /// Height in metres of vehicles that hide little of the way before them, and from which on they hide so much that the
    /// chase camera stands as high as it can.
    /// </summary>
    const float Usual = 2;
    const float Tall = 2.7f;

    /// <summary>
    /// Degrees by which a level's camera turns aside, so that the vehicle appears in the area that the menu leaves free.
    /// </summary>
    static float PastVehicle(VehicleView view)
    {
        Camera camera = Camera.Main!;
        float slope = MathF.Tan(camera.FieldOfView * Angles.ToRadians / 2) * camera.Aspect;
        return -MathF.Atan(view.Part.Middle.X * slope) * Angles.ToDegrees;
    }

    /// <summary>
    /// If the player hasn't moved the camera for this many frames, the view turns forwards again. It does so only while the
    /// vehicle is faster than <see cref="Driving"/> metres per second.
    /// </summary>
    const int LookTime = 90;
    const float Driving = 3;

    void LookAhead(float speed)
    {
        if (speed < Driving)
            return;
        float rest = 1 - Maths.Clamp01(3 * Clock.Delta);
        camXrotation = rest * Angles.Difference(0, camXrotation);
        camYrotation *= rest;
    }

    void TurnPivot(GameObject pivot, MenusEnum menu)
    {
        float upper =
            menu == MenusEnum.ColorModal ? 89
            : VehicleSpawner.Current is { index: 3 or 5 or 6 } ? 10
            : camMaxX;
        camYrotation = MathF.Max(camMinX, MathF.Min(camYrotation, upper));
        float dt = Clock.RealDelta;
        float pitch = camYrotation;
        if (ui.YardWalk.switchingCamAnim)
        {
            switchTimer += dt;
            float now = Angles.Difference(0, pivot.LocalEulerAngles.X);
            pitch = now + (camYrotation - now) * (1 - MathF.Min(switchTimer * 0.5f, 0.5f));
        }
        else
            switchTimer = 0;
        if (MenuCamera is { orthographic: true })
            return;
        // Changes heading and tilt separately, so that the camera moves around the vehicle and never over or under it.
        Vector3 turn = pivot.LocalEulerAngles;
        float part = instantCam ? 1 : Maths.Clamp01((ui.YardWalk.IsInGarage ? 12 : 6) * dt);
        pivot.LocalRotation = Angles.ToRotation(
            turn.X + part * Angles.Difference(turn.X, pitch),
            turn.Y + part * Angles.Difference(turn.Y, camXrotation),
            0
        );
        instantCam = false;
        bool turnsByItself = View is { TurnsByItself: true };
        if (camXrotation == lastXRot && turnsByItself && ++staticFrames == 141)
            autoRotate = true;
        if (autoRotate && turnsByItself)
        {
            camXrotation += 0.15f;
            if (MathF.Abs(camXrotation - lastXRot) > 1)
                (staticFrames, autoRotate) = (0, false);
        }
        lastXRot = camXrotation;
    }
}
