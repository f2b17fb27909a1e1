/*
 * Turns touches, mouse buttons, the gas slider, its pad and the steering wheel on the screen into
 * throttle, brake and steering input for the player's vehicle. FindDiscreteButtons picks the copy
 * of each button that is active in the current layout, and has to run before PollTouches can press
 * any. PollTouches then hands each finger to Press or ReleaseTouches, which pass values on through
 * the Relay methods. Those skip the vehicle if there is none, and for gas and brake also release a
 * held throttle.
 */
namespace Vostrane.Game;

public partial class ControlUIManager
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
    /// <summary>
    /// These flags tell whether the last search found an active copy. Press tests them before it
    /// uses a button, since the button field may be null or left over from an earlier layout.
    /// </summary>
    bool hasDiscreteGas;
    bool hasDiscreteBrake;
    bool hasDiscreteLeft;
    bool hasDiscreteRight;
    /// <summary>
    /// Remember which inputs were set by touch, so that letting go resets only those and leaves
    /// input from mouse or slider alone.
    /// </summary>
    bool touchGas;
    bool touchBrake;
    bool touchLeft;
    bool touchRight;
    /// <summary>
    /// The last analog throttle, shared by slider and pad, so that the pad continues from where the
    /// slider was left.
    /// </summary>
    float throttleVal;

    void FindDiscreteButtons()
    {
        hasDiscreteGas = Find(DiscreteGasButtons, ref ActiveDiscreteGasButton);
        hasDiscreteBrake = Find(DiscreteBrakeButtons, ref ActiveDiscreteBrakeButton);
        hasDiscreteLeft = Find(DiscreteSteerLeftButtons, ref ActiveDiscreteSteerLeftButton);
        hasDiscreteRight = Find(DiscreteSteerRightButtons, ref ActiveDiscreteSteerRightButton);

        // If several copies are active, the last one wins. If none is, the old button stays in its
        // field and only the result tells that it is out of use.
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
    void GasByMouse()
    {
        if (Input.MousePressed(1))
            RelayGas(1);
        else if (Input.MouseReleased(1))
            RelayGas(0);
    }

    /// <summary>A desktop can't be tilted: the mouse leans for it, to the side of the screen where it is.</summary>
    static Vector3 LeanOfMouse()
    {
        bool busy =
            Engine.Interface.Pointed is { } control && control.Get<TouchpadUiFinder>() is null;
        if (Input.KeysWereLast || busy)
            return Vector3.Zero;
        const float most = 0.67f;
        // The left edge gives -0.67, the middle 0 and the right edge 0.67; three quarters of the
        // way across gives 0.335.
        return new Vector3((2 * Input.MousePosition.X / Window.Size.Width - 1) * most, 0, 0);
    }

    /// <summary>
    /// One ended touch releases the input of all fingers. Fingers later in the list press again in
    /// the same pass, earlier ones at the next poll.
    /// </summary>
    void PollTouches()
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

    /// <summary>
    /// Each button is tested on its own, so one finger can press several where they overlap. If
    /// both steering buttons are hit, right wins because it is relayed last.
    /// </summary>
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

        // Tests for visibility again, because the layout may have been hidden since the buttons
        // were looked up.
        bool On(RectArea? button) =>
            button!.Object.ActiveInHierarchy && button.ScreenRect.Contains(at);
    }

    /// <summary>A finger that leaves the screen lets go of everything: a pedal can't stay stuck.</summary>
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
            driver.uiThrottleInput = input;
        ReleaseThrottleHold(false);
    }

    public void RelayBrake(float input)
    {
        if (Driver is { } driver)
            driver.uiBrakeInput = input;
        ReleaseThrottleHold(true);
    }

    void RelaySteering(float steering)
    {
        if (Driver is { } driver)
            driver.uiSteerInput = steering;
    }

    /// <summary>
    /// Works only while steering type 2 is selected. A hidden wheel sends 0, so that its last angle
    /// doesn't keep steering the vehicle.
    /// </summary>
    void SteerByWheel()
    {
        if (selectedSteering != 2 || Driver is not { } driver)
            return;
        GameObject wheel = selectedInversion == 0 ? SteeringWheelL : SteeringWheelR;
        driver.steeringWheelAxis = wheel.Active
            ? wheel.GetInChildren<SteeringWheel>(true)!.Axis
            : 0;
    }

    public void AnalogGasValue(float val)
    {
        throttleVal = val;
        RelayGas(val);
    }

    /// <summary>
    /// Sends the stored value again, so that dragging gives gas even if the value itself hasn't
    /// changed.
    /// </summary>
    public void OnDragThrottle() => RelayGas(throttleVal);

    /// <summary>The pad over the gas slider: moving up adds throttle, letting go ends it.</summary>
    public void ProcessJoystick(float joyX, float joyY, TouchPhase phase)
    {
        if (um != null && um!.isMenu)
            return;
        // The pad's movement is added to the present throttle and kept within 0 and 1: 0.5 and
        // 0.25 give 0.75, while 0.9 and 0.25 give 1.
        throttleVal = phase == TouchPhase.None ? 0 : Maths.Clamp01(throttleVal + joyY);
        RelayGas(throttleVal);
        if (GasSlider != null)
            GasSlider!.SetSilently(throttleVal);
    }
}
