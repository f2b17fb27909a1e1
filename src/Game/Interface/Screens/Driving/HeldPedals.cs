using static Vostrane.Game.ControlUIManager;
using static Vostrane.Game.Haptics.HapticTypes;

namespace Vostrane.Game;

/// <summary>
/// Buttons for handbrake and nitrous. After two quick presses the handbrake stays on; after three, the throttle too.
/// </summary>
sealed class HeldPedals
{
    /// <summary>Time in seconds within which another press counts as part of the same series.</summary>
    const float Interval = 0.5f;

    readonly List<Button> handbrakes = [];
    readonly List<GameObject> nitrous = [];
    double lastClick2 = -10;
    double lastClick1 = -10;

    public bool queuedHandbrake { get; private set; }
    public bool queuedThrottle { get; private set; }

    /// <summary>
    /// Adds the buttons for handbrake and nitrous beside the pedals. If brake and throttle are at different edges
    /// (<c>apart</c>), the handbrake is beside the brake. <c>pedal</c> is a pedal's width in canvas units.
    /// </summary>
    public void AddTo(GameObject pedals, Edge edge, bool apart, float pedal)
    {
        Button hand = edge.AddPad(pedals, "Handbrake", "handbrake", 2 * pedal + 14, 120, 120);
        if (apart)
            hand.Area.Pin(1 - edge.At, 1, 120, 120, -edge.In(pedal + 14));
        hand.PointerDown += () => RelayHandBrake(1);
        hand.PointerUp += () => RelayHandBrake(0);
        handbrakes.Add(hand.For(Keys.Handbrake, "RB"));
        Button nitro = edge.AddPad(pedals, "Nitrous", "nitro", 2 * pedal + 14, 120, 84);
        nitro.Area.Offset += new Vector2(0, -134);
        Inject(nitro);
    }

    /// <summary>Adds a small button for nitrous, which shows players with keys or a gamepad how to inject it.</summary>
    public void AddSwitchTo(GameObject row, SwitchWatcher watcher)
    {
        Button button = row.AddSwitch("nitro", Keys.Nitrous, "LB", static () => { });
        Inject(button);
        // Before a start the player has time to see the key, and soon a use for it.
        watcher.Add(button, static () => Driver is { waitToStart: true } ? 1 : 0);
    }

    void Inject(Button button)
    {
        button.PointerDown += () => RelayNitrous(1);
        button.PointerUp += () => RelayNitrous(0);
        nitrous.Add(button.Object);
    }

    internal void RestoreHolds()
    {
        if (Driver is not { } driver)
            return;
        if (queuedHandbrake)
            driver.TouchHandbrake(1);
        if (queuedThrottle)
            driver.TouchThrottle(1);
        ShowHandbrake(queuedHandbrake);
    }

    void ShowHandbrake(bool pressed)
    {
        foreach (Button button in handbrakes)
            button.IsChosen = pressed;
    }

    /// <summary>
    /// Shows or hides the nitrous buttons. They are shown while the player owns nitrous, unless the engine is electric.
    /// </summary>
    public void ShowNitrous(bool show)
    {
        foreach (GameObject button in nitrous)
            button.Active = show;
    }

    internal void ReleaseThrottleHold(bool releaseThrottle)
    {
        if (!queuedThrottle)
            return;
        queuedHandbrake = queuedThrottle = false;
        if (Driver is { } driver)
        {
            if (releaseThrottle)
                driver.TouchThrottle(0);
            driver.TouchHandbrake(0);
        }
        ShowHandbrake(false);
    }

    public void RelayHandBrake(float input)
    {
        if (input == 1)
            CountTaps(Clock.Time);
        else if (queuedHandbrake)
            return;
        if (Driver is { } driver)
        {
            driver.TouchHandbrake(input);
        }
        ShowHandbrake(queuedHandbrake || input == 1);
    }

    void CountTaps(double now)
    {
        if (now < lastClick1 + Interval && now < lastClick2 + Interval)
        {
            Log.Info("Tripletap");
            queuedThrottle = true;
            if (Driver is { } driver)
                driver.TouchThrottle(1);
        }
        else if (now >= lastClick1 + Interval)
        {
            Log.Info("Single tap");
            (lastClick2, lastClick1) = (lastClick1, now);
            queuedHandbrake = false;
            if (queuedThrottle && Driver is { } driver)
                driver.TouchThrottle(0);
            queuedThrottle = false;
        }
        else
        {
            Log.Info("Doubletap");
            lastClick2 = lastClick1;
            queuedHandbrake = true;
            Pulse(LightImpact);
        }
    }

    public void RelayNitrous(float input)
    {
        if (Drive is not { Engine.electric: false })
            return;
        Pulse(HeavyImpact);
        MobileCarController driver = Driver!;
        // The button stays until it is let go: the press tells the player that he has no bottle left.
        if (
            input == 0
            && driver.Nitrous.Left <= 0
            && !Holds(PremiumConsumable.ConsumableType.Nitrous)
        )
            ShowNitrous(false);
        driver.TouchNitrous(input);
        ReleaseThrottleHold(false);
    }
}
