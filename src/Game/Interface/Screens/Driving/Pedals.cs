using static Vostrane.Game.ControlUIManager;

namespace Vostrane.Game;

/// <summary>
/// Pedals and steering for fingers and mouse, at both edges. The player chooses how to steer and on which side the pedals
/// are; the controls for other choices are hidden.
/// </summary>
sealed class Pedals
{
    const float Width = 170;

    /// <summary>
    /// The pedals and steering controls at the left or right edge of the screen, of which only those that the player has
    /// chosen are shown.
    /// </summary>
    sealed record Controls(
        PedalGroup Side,
        PedalGroup Bottom,
        GameObject SteeringButtons,
        SteeringWheel SteeringWheel
    );

    /// <summary>Pedals for one layout. The throttle can be a button or a slider.</summary>
    sealed record PedalGroup(
        GameObject Object,
        GameObject GasButton,
        GameObject GasSliderObject,
        Slider GasSlider
    );

    readonly HeldPedals holds;
    readonly Controls right;
    readonly Controls left;

    // Touch buttons for throttle, brake and steering. Each list has one button for each layout of the controls; only those of
    // the layout that the player has chosen react.
    readonly List<Button> gasButtons = [];
    readonly List<Button> brakeButtons = [];
    readonly List<Button> steerLeftButtons = [];
    readonly List<Button> steerRightButtons = [];
    RectArea? activeGas;
    RectArea? activeBrake;
    RectArea? activeLeft;
    RectArea? activeRight;
    bool touchGas;
    bool touchBrake;
    bool touchLeft;
    bool touchRight;
    bool mouseGas;
    bool mouseBrake;

    /// <summary>Whether a button of the mouse holds the throttle or the brake down.</summary>
    public bool AreHeldByMouse => mouseGas || mouseBrake;

    /// <summary>The pedals for the layout that the player has chosen; null until a layout with pedals was shown.</summary>
    PedalGroup? shown;
    bool isLowRange;
    float throttleVal;

    /// <summary>
    /// The steering method: 0 tilting the device, 1 buttons, 2 a wheel on the screen, 3 no controls on the screen, only
    /// gauges.
    /// </summary>
    public int selectedSteering { get; private set; }

    /// <summary>Whether the pedals are on the left.</summary>
    public bool IsMirrored { get; private set; }

    /// <summary>The kind of throttle pedal: 0 button, 1 slider in low range only, 2 always a slider.</summary>
    int analogGasType;

    public Pedals(GameObject hands, HeldPedals holds)
    {
        this.holds = holds;
        right = Add(new Edge(true));
        left = Add(new Edge(false));

        Controls Add(Edge edge) =>
            new(
                AddPedals(hands, edge, false),
                AddPedals(hands, edge, true),
                AddSteering(hands, edge),
                edge.Place(hands, "SteeringWheel", 340, 340).Add<SteeringWheel>()
            );
    }

    /// <summary>
    /// Adds the pedals: throttle in the corner, and the brake beside it. With <c>apart</c>, the brake is in the other corner,
    /// for players who hold and tilt the device with both hands.
    /// </summary>
    PedalGroup AddPedals(GameObject hands, Edge edge, bool apart)
    {
        const float height = 330;
        GameObject group = apart
            ? edge.PlaceAcross(hands, "PedalsBottom", height)
            : edge.Place(hands, "PedalsSide", 3 * Width, height);
        Button gas = edge.AddPad(group, "GasButton", "gas", 0, Width - 14, 220);
        (GameObject holder, Slider slider) = AddGasSlider(group, edge);
        Button brake = edge.AddPad(group, "BrakeButton", "brake", Width, Width, 160);
        gas.For(Keys.Throttle, "RT");
        brake.For(Keys.Brake, "LT");
        if (apart)
            brake.Area.Pin(1 - edge.At, 1, Width, 160);
        holds.AddTo(group, edge, apart, Width);
        gasButtons.Add(gas);
        brakeButtons.Add(brake);
        return new PedalGroup(group, gas.Object, holder, slider);
    }

    (GameObject, Slider) AddGasSlider(GameObject group, Edge edge)
    {
        GameObject holder = new("GasSlider", group);
        holder.Add<RectArea>().Pin(edge.At, 1, Width - 14, 220);
        holder.Add<Box>().Surface = Surface.Shade;
        Slider slider = holder.AddSlider("", 0, 1, 0);
        (slider.IsUpright, slider.Reach) = (true, false);
        slider.Area.Fill(10);
        holder.AddLayer("Pad").Add<TouchPad>().Moved += ProcessJoystick;
        return (holder, slider);
    }

    GameObject AddSteering(GameObject hands, Edge edge)
    {
        GameObject group = edge.Place(hands, "SteeringButtons", 2 * Width + 20, 190);
        Add("steerLeft", 0, Keys.SteerLeft, steerLeftButtons);
        Add("steerRight", 1, Keys.SteerRight, steerRightButtons);
        return group;

        void Add(string icon, float x, InputAction key, List<Button> all)
        {
            Button button = group.AddButton("", null, ButtonKind.Pad, icon);
            button.Area.Pin(x, 1, Width, Width);
            all.Add(button.For(key));
        }
    }

    /// <summary>Reads the player's settings for steering and pedals.</summary>
    public void ReadSettings() =>
        Choose(
            SettingsDataManager.controlType.Value,
            SettingsDataManager.controlInversion.Value,
            SettingsDataManager.analogThrottle.Value
        );

    public void Choose(int steering, bool mirrored, int gas) =>
        (selectedSteering, IsMirrored, analogGasType) = (steering, mirrored, gas);

    /// <summary>Shows the controls that the player has chosen, and hides all others.</summary>
    public void ShowChosen()
    {
        if (Driver is { } driver)
            driver.wheelEnabled = selectedSteering == 2;
        foreach (Controls side in (ReadOnlySpan<Controls>)[right, left])
            side.Side.Object.Active =
                side.Bottom.Object.Active =
                side.SteeringButtons.Active =
                side.SteeringWheel.Object.Active =
                    false;
        (Controls near, Controls far) = IsMirrored ? (left, right) : (right, left);
        far.SteeringButtons.Active = selectedSteering == 1;
        far.SteeringWheel.Object.Active = selectedSteering == 2;
        PedalGroup? pedals = selectedSteering switch
        {
            0 => near.Bottom,
            1 or 2 => near.Side,
            _ => null,
        };
        if (pedals is not null)
        {
            pedals.Object.Active = true;
            shown = pedals;
        }
        ShowGas();
    }

    /// <summary>Shows the throttle as a slider in low range and as a button in high range, if the player has chosen this.</summary>
    /// <param name="isLow">Whether the vehicle is in low range.</param>
    public void ShowGasOfRange(bool isLow)
    {
        isLowRange = isLow;
        if (analogGasType == 1)
            ShowGas();
    }

    void ShowGas()
    {
        if (shown is null)
            return;
        bool analog = analogGasType == 2 || analogGasType == 1 && isLowRange;
        shown.GasButton.Active = !analog;
        shown.GasSliderObject.Active = analog;
        if (Driver is { } driver)
            driver.analogThrottle = analog;
    }

    /// <summary>Releases all pedals; called when the screen closes.</summary>
    public void LetGo()
    {
        if (shown is not null)
            shown.GasButton.Active = shown.GasSliderObject.Active = true;
        ReleaseTouches();
    }

    internal void FindDiscreteButtons()
    {
        activeGas = Find(gasButtons);
        activeBrake = Find(brakeButtons);
        activeLeft = Find(steerLeftButtons);
        activeRight = Find(steerRightButtons);

        static RectArea? Find(List<Button> buttons) =>
            buttons.FindLast(static button => button.Object.ActiveInHierarchy).Living()?.Area;
    }

    /// <summary>
    /// If the player has chosen to drive with the mouse, its left button works as the throttle and the right one as the brake.
    /// </summary>
    /// <param name="isTaken">Whether clicks into the level do something else now, such as choosing what a winch hooks on to.</param>
    internal void WorkByMouse(bool isTaken)
    {
        // The buttons are asked whether they are held, not whether they were released: that may have happened while the game
        // was paused and nobody looked.
        bool drives = SettingsDataManager.DrivesByMouse;
        bool gas =
            drives
            && Input.MouseHeld(0)
            && (
                mouseGas
                || !isTaken
                    // Before the start signal it also counts if it was pressed earlier, as while the level was loading.
                    && (Input.MousePressed(0) || Driver is { waitToStart: true })
                    // A notice that appears below the pointer takes no clicks, unless they hit one of its buttons.
                    && Engine.Interface.ControlAt(Input.MousePosition) is null or TouchPad
            );
        bool brake = drives && Input.MouseHeld(1);
        if (gas != mouseGas)
            RelayGas(gas ? 1 : 0);
        if (brake != mouseBrake)
            RelayBrake(brake ? 1 : 0);
        (mouseGas, mouseBrake) = (gas, brake);
    }

    internal void PollTouches()
    {
        // While the mouse's buttons are the pedals, those on the screen are hidden, and a click where they lie isn't meant for
        // them.
        if (SettingsDataManager.DrivesByMouse && !Input.HasFinger)
            return;
        for (int i = 0; i < Input.Touches.Count; i++)
        {
            Touch touch = Input.Touches[i];
            if (touch.Phase is TouchPhase.Began or TouchPhase.Moved or TouchPhase.Stationary)
                Press(touch.Position);
            else
                ReleaseTouches();
        }
    }

    void Press(Vector2 at)
    {
        if (On(activeGas))
        {
            RelayGas(1);
            touchGas = true;
        }
        if (On(activeBrake))
        {
            RelayBrake(1);
            touchBrake = true;
        }
        if (On(activeLeft))
        {
            RelaySteering(-1);
            touchLeft = true;
        }
        if (On(activeRight))
        {
            RelaySteering(1);
            touchRight = true;
        }

        bool On(RectArea? button) =>
            button != null && button!.Object.ActiveInHierarchy && button.ScreenRect.Contains(at);
    }

    /// <summary>Releases all pedals when a finger leaves the screen, so that none stays stuck.</summary>
    void ReleaseTouches()
    {
        if (touchGas)
            RelayGas(0);
        if (touchBrake)
            RelayBrake(0);
        if (touchLeft || touchRight)
            RelaySteering(0);
        touchGas = touchBrake = touchLeft = touchRight = false;
    }

    void RelayGas(float input)
    {
        if (Driver is { } driver)
            driver.TouchThrottle(input);
        holds.ReleaseThrottleHold(false);
    }

    public void RelayBrake(float input)
    {
        if (Driver is { } driver)
            driver.TouchBrake(input);
        holds.ReleaseThrottleHold(true);
    }

    static void RelaySteering(float steering)
    {
        if (Driver is { } driver)
            driver.TouchSteering(steering);
    }

    internal void SteerByWheel()
    {
        if (selectedSteering != 2 || Driver is not { } driver)
            return;
        SteeringWheel wheel = (IsMirrored ? right : left).SteeringWheel;
        driver.steeringWheelAxis = wheel.Object.Active ? wheel.Axis : 0;
    }

    /// <summary>Handles the touch area over the throttle slider: moving up opens the throttle, letting go closes it.</summary>
    void ProcessJoystick(float joyX, float joyY, TouchPhase phase)
    {
        if (GameStateManager.isMenu)
            return;
        throttleVal = phase == TouchPhase.None ? 0 : Maths.Clamp01(throttleVal + joyY);
        RelayGas(throttleVal);
        shown?.GasSlider.SetSilently(throttleVal);
    }
}
