/*
 * Turns handbrake presses into lasting holds, and passes handbrake, throttle and nitrous input to
 * the driver. RelayHandBrake takes press and release; CountTaps judges by time whether a press is
 * the first, second or third, and sets the flags from which RestoreHolds sets the driver's inputs
 * again. A later first press ends both holds, and nitrous ends a throttle hold.
 */
using static Vostrane.Game.ControlUIManager;
using static Vostrane.Game.Haptics.HapticTypes;

namespace Vostrane.Game;

public sealed partial class Pedals(ControlUIManager hud)
{
    /// <summary>The handbrake stays on after two quick presses, the throttle too after three.</summary>
    public bool queuedHandbrake { get; set; }
    public bool queuedThrottle { get; set; }
    /// <summary>
    /// Starting at -10 makes a press at time 0 a first one, since 0 &gt;= -10 + 0.5.
    /// </summary>
    double lastClick2 = -10;
    double lastClick1 = -10;
    float interval = 0.5f;
    float interval3Tap = 0.5f;
    bool doubleTap;
    public Button[] HandbrakeButtons = [];
    public GameObject[] NitroButtons = [];

    /// <summary>Stand on the winches' buttons while the player holds anchors.</summary>
    public GameObject[] WinchAnchors = [];

    internal void RestoreHolds()
    {
        if (hud.Driver is not { } driver)
            return;
        if (queuedHandbrake)
            driver.uiHandBrakeInput = 1;
        if (queuedThrottle)
            driver.uiThrottleInput = 1;
        ShowHandbrake(queuedHandbrake);
    }

    void ShowHandbrake(bool pressed)
    {
        foreach (Button button in HandbrakeButtons)
            button.IsChosen = pressed;
    }

    /// <summary>
    /// Leaves a hold of the handbrake alone untouched. Pass false to keep a throttle value that the
    /// caller has just set, as RelayNitrous does.
    /// </summary>
    internal void ReleaseThrottleHold(bool releaseThrottle)
    {
        if (!queuedThrottle)
            return;
        queuedHandbrake = queuedThrottle = doubleTap = false;
        if (hud.Driver is { } driver)
        {
            if (releaseThrottle)
                driver.uiThrottleInput = 0;
            driver.uiHandBrakeInput = 0;
        }
        ShowHandbrake(false);
    }

    public void RelayHandBrake(float input)
    {
        double now = Clock.Time;
        // After a second or third press the release returns early, so the driver keeps the 1.
        if (input == 1)
            CountTaps(now);
        else if (doubleTap)
            return;
        if (hud.Driver is { } driver)
        {
            if (
                input <= 0.01f
                && MultiplayerManager.InRoom
                && hud.Drive is { isSlavedToAnotherVehicle: true } towed
            )
                towed.DisconnectJointAndReturnOwnership(false);
            driver.uiHandBrakeInput = input;
        }
        ShowHandbrake(doubleTap || input == 1);
    }

    /// <summary>
    /// A second press leaves lastClick1 unchanged, so the third must also follow the first within
    /// 0.5 s: presses at 10.0, 10.2 and 10.4 hold the throttle, but one at 10.6 starts anew.
    /// </summary>
    void CountTaps(double now)
    {
        if (now < lastClick1 + interval && now < lastClick2 + interval3Tap)
        {
            Log.Info("Tripletap");
            queuedThrottle = true;
            if (hud.Driver is { } driver)
                driver.uiThrottleInput = 1;
        }
        else if (now >= lastClick1 + interval)
        {
            Log.Info("Single tap");
            (lastClick2, lastClick1) = (lastClick1, now);
            doubleTap = queuedHandbrake = false;
            if (queuedThrottle && hud.Driver is { } driver)
                driver.uiThrottleInput = 0;
            queuedThrottle = false;
        }
        else
        {
            Log.Info("Doubletap");
            lastClick2 = lastClick1;
            doubleTap = queuedHandbrake = true;
            Pulse(LightImpact);
        }
    }

    public void RelayNitrous(float input)
    {
        if (hud.Drive is not { } drive || drive.electric)
            return;
        if (!Holds(PremiumConsumable.ConsumableType.Nitrous))
        {
            foreach (GameObject button in NitroButtons)
                button.Active = false;
            // Goes on with 0 instead of returning, so that the driver's nitrous and throttle are
            // cleared.
            input = 0;
        }
        Pulse(HeavyImpact);
        MobileCarController driver = hud.Driver!;
        driver.uiNitrousInput = driver.uiThrottleInput = input;
        // Input 1 gives 3, and 0 gives 1.
        drive.CalcClutchTorque(2 * input + 1);
        ReleaseThrottleHold(false);
    }
}
