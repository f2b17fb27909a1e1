using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Names the keys for driving off at the foot of the screen, until a new player has used them, and the mouse's ways when he
/// first drives with it. His first drive starts as soon as he has found the throttle.
/// </summary>
sealed class FirstKeys
{
    /// <summary>
    /// How far, from 0 to 1, the throttle must be pressed to count as used, and how far the wheels must be turned: at speed the
    /// steering gives way only a little.
    /// </summary>
    const float Pressed = Mission.Pressed;
    const float Turned = 0.1f;

    /// <summary>Seconds for which the player has to give gas, and to steer, before the keys disappear.</summary>
    const float Gas = 3;
    const float Steering = 0.7f;

    readonly UIManager ui;
    readonly GameObject all;
    readonly Text go;
    readonly KeyHints keys;
    readonly KeyHints mouse;
    readonly KeyHints extras;
    readonly GameObject pointer;
    readonly GameObject takeMouse;
    float gas;
    float steered;
    bool byMouse;

    /// <summary>Seconds for which a new player must hold the left mouse button before the first drive to drive with the mouse.</summary>
    const float Taking = 0.25f;
    float held;

    public bool IsShown => all.ActiveInHierarchy;

    public FirstKeys(GameObject root, UIManager ui)
    {
        this.ui = ui;
        Column column = root.AddColumn("FirstKeys");
        (column.Across, column.Gap) = (Align.Centre, 16);
        column.Get<RectArea>()!.Pin(0.5f, 1, down: -40);
        all = column.Object;
        go = all.AddText("", TextStyle.Title);
        go.StandsOut = true;
        Text steering = all.AddText(
            $"<size=150%><sprite=\"currencyAtlas\" name=\"mouse\"></size> {T("MouseItself")}",
            TextStyle.Strong
        );
        steering.StandsOut = true;
        pointer = steering.Object;
        mouse = Add()
            .Add(T("MouseLeft"), "", T("KeyGas"))
            .Add(T("MouseRight"), "", T("KeyBrake"))
            .Add(T("MouseMiddle"), "", T("MouseLook"));
        extras = Add()
            .Add(T("MouseWheelUp"), "", T("KeyNitrous"))
            .Add(T("MouseWheelDown"), "", T("KeyHandbrake"))
            .Add(T("MouseSides"), "", T("MouseSidesDo"));
        keys = Add()
            .Add(KeyGuide.CapOf(Keys.Throttle), KeyGuide.PadOf(Keys.Throttle), T("KeyGas"))
            .Add(KeyGuide.CapOf(Keys.Brake), KeyGuide.PadOf(Keys.Brake), T("KeyBrake"))
            .Add(
                $"{KeyGuide.CapOf(Keys.SteerLeft)} {KeyGuide.CapOf(Keys.SteerRight)}",
                KeyGuide.PadOf(Keys.SteerLeft),
                T("KeySteer")
            );
        takeMouse = all.AddButton(T("DriveByMouse"), TakeMouse).Object;
        all.Active = false;

        KeyHints Add()
        {
            KeyHints hints = all.AddKeyHints();
            hints.Object.LocalScale = new Vector3(1.25f);
            return hints;
        }
    }

    /// <summary>Lets the vehicle go where the mouse points, for players whose hand lies on it and not on the keys.</summary>
    void TakeMouse()
    {
        SettingsDataManager.controlType.Value = 0;
        // A mouse's button gives full throttle or none: without help the truck slides out of each bend.
        DrivingAssistanceManager.TcsOn.Value = DrivingAssistanceManager.EspOn.Value = true;
        DrivingAssistanceManager.EspStrength.Value = 4;
        DrivingAssistanceManager.Apply();
        // The player may have turned the view while he tried what the mouse does.
        ui.Viewpoint.ResetCameraRotation();
        ui.controlUIManager?.Pedals.ReadSettings();
        ui.controlUIManager?.ShowControls();
    }

    /// <summary>Shows the keys while they are needed, and starts the first drive when the player gives gas.</summary>
    public void Step(MobileCarController driver)
    {
        // A player who knows the keys still has to learn how the mouse steers.
        bool nowByMouse = SettingsDataManager.DrivesByMouse && !Input.KeysWereLast;
        if (nowByMouse != byMouse)
            (byMouse, gas, steered) = (nowByMouse, 0, 0);
        string done = byMouse ? "mouseDrivingDone" : "controlsModalDone";
        bool waits =
            Session.Current is { ftueActive: true, ftueMissionPause: true }
            || MissionController.Current.Living()?.activatedMission is { AwaitsThrottle: true };
        bool isNeeded = waits || !Preferences.GetBool(done);
        if (all.Active != isNeeded)
            all.Active = isNeeded;
        if (!isNeeded)
            return;
        bool gives = driver.throttleInput > Pressed;
        if (waits && gives)
            ui.Lesson.BeginFirstMission();
        if (gives && !driver.waitToStart)
            gas += Clock.Delta;
        if (MathF.Abs(driver.steerInput) > Turned && !driver.waitToStart)
            steered += Clock.Delta;
        if (gas > Gas && steered > Steering)
            Preferences.SetBool(done, true);
        // A new player who has come through the menus with the mouse is offered its buttons first, and the keys beside them.
        bool mayTakeMouse =
            waits
            && !byMouse
            && !Input.KeysWereLast
            && !Input.HasFinger
            && !Preferences.GetBool("controlsModalDone");
        go.Object.Active = waits;
        string key = KeyGuide.NameOf(Keys.Throttle);
        go.Content = T("HoldToStart", mayTakeMouse ? $"{T("MouseLeft")} / {key}" : key);
        keys.Object.Active = !byMouse;
        mouse.Object.Active = pointer.Active = byMouse || mayTakeMouse;
        extras.Object.Active = byMouse;
        takeMouse.Active =
            !byMouse && !mayTakeMouse && !Input.PadWasLast && (waits || !Input.KeysWereLast);
        held = mayTakeMouse && HoldsMouse ? held + Clock.RealDelta : 0;
        if (held > Taking)
            TakeMouse();
    }

    static bool HoldsMouse =>
        Input.MouseHeld(0) && Engine.Interface.ControlAt(Input.MousePosition) is TouchPad;
}
