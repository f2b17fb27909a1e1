namespace Vostrane.Game;

/// <summary>Pedals and steering under fingers and mouse.</summary>
public sealed partial class Pedals
{
    // One copy of each pedal and steering button stands in every layout; the active one is asked about all touches.
    public Button[] DiscreteGasButtons = [];
    public Button[] DiscreteBrakeButtons = [];
    public Button[] DiscreteSteerLeftButtons = [];
    public Button[] DiscreteSteerRightButtons = [];
    RectArea? ActiveDiscreteGasButton;
    RectArea? ActiveDiscreteBrakeButton;
    RectArea? ActiveDiscreteSteerLeftButton;
    RectArea? ActiveDiscreteSteerRightButton;
    bool hasDiscreteGas;
    bool hasDiscreteBrake;
    bool hasDiscreteLeft;
    bool hasDiscreteRight;
    bool touchGas;
    bool touchBrake;
    bool touchLeft;
    bool touchRight;
    float throttleVal;

    internal void FindDiscreteButtons()
    {
        hasDiscreteGas = Find(DiscreteGasButtons, ref ActiveDiscreteGasButton);
        hasDiscreteBrake = Find(DiscreteBrakeButtons, ref ActiveDiscreteBrakeButton);
        hasDiscreteLeft = Find(DiscreteSteerLeftButtons, ref ActiveDiscreteSteerLeftButton);
        hasDiscreteRight = Find(DiscreteSteerRightButtons, ref ActiveDiscreteSteerRightButton);

        static bool Find(Button[] buttons, ref RectArea? active)
        {
            bool found = false;
            foreach (Button button in buttons)
                if (button.Object.ActiveInHierarchy)
                    (active, found) = (button.Area, true);
            return found;
        }
    }

    /// <summary>A mouse is one finger: while it steers, its right button gives gas.</summary>
    internal void GasByMouse()
    {
        if (Input.MousePressed(1))
            RelayGas(1);
        else if (Input.MouseReleased(1))
            RelayGas(0);
    }

    internal void PollTouches()
    {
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
        if (hasDiscreteGas && On(ActiveDiscreteGasButton))
        {
            RelayGas(1);
            touchGas = true;
        }
        if (hasDiscreteBrake && On(ActiveDiscreteBrakeButton))
        {
            RelayBrake(1);
            touchBrake = true;
        }
        if (hasDiscreteLeft && On(ActiveDiscreteSteerLeftButton))
        {
            RelaySteering(-1);
            touchLeft = true;
        }
        if (hasDiscreteRight && On(ActiveDiscreteSteerRightButton))
        {
            RelaySteering(1);
            touchRight = true;
        }

        bool On(RectArea? button) =>
            button!.Object.ActiveInHierarchy && button.ScreenRect.Contains(at);
    }

    /// <summary>A finger that leaves the screen lets go of everything: a pedal can't stay stuck.</summary>
    internal void ReleaseTouches()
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
        if (hud.Driver is { } driver)
            driver.uiThrottleInput = input;
        ReleaseThrottleHold(false);
    }

    public void RelayBrake(float input)
    {
        if (hud.Driver is { } driver)
            driver.uiBrakeInput = input;
        ReleaseThrottleHold(true);
    }

    void RelaySteering(float steering)
    {
        if (hud.Driver is { } driver)
            driver.uiSteerInput = steering;
    }

    internal void SteerByWheel()
    {
        if (hud.selectedSteering != 2 || hud.Driver is not { } driver)
            return;
        GameObject wheel = hud.selectedInversion == 0 ? hud.SteeringWheelL : hud.SteeringWheelR;
        driver.steeringWheelAxis = wheel.Active
            ? wheel.GetInChildren<SteeringWheel>(true)!.Axis
            : 0;
    }

    public void AnalogGasValue(float val)
    {
        throttleVal = val;
        RelayGas(val);
    }

    public void OnDragThrottle() => RelayGas(throttleVal);

    /// <summary>The pad over the gas slider: moving up adds throttle, letting go ends it.</summary>
    public void ProcessJoystick(float joyX, float joyY, TouchPhase phase)
    {
        if (hud.um != null && hud.um!.isMenu)
            return;
        throttleVal = phase == TouchPhase.None ? 0 : Maths.Clamp01(throttleVal + joyY);
        RelayGas(throttleVal);
        if (hud.GasSlider != null)
            hud.GasSlider!.SetSilently(throttleVal);
    }
}
