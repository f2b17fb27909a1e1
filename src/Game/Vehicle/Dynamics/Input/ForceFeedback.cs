namespace Vostrane.Game;

/// <summary>Force feedback: turns what the steered tyres feel into the push of a steering wheel.</summary>
public class ForceFeedback : Component
{
    /// <summary>Value of <see cref="force"/> at which a connected steering wheel pushes with its full strength.</summary>
    const float Full = 10_000;

    /// <summary>Function that sends the force to the steering wheel; called in each frame.</summary>
    public Action<int> Device { get; set; } = static force => DrivingWheel.Push(force / Full);

    public int factor = 1000;
    public float multiplier = 0.5f;
    public float smoothingFactor = 0.5f;
    public int clampValue = 20;
    public bool invertForceFeedback;

    /// <summary>Force from the steered tyres, limited to <see cref="clampValue"/>.</summary>
    float forceFeedback;

    /// <summary>Last force sent to the steering wheel.</summary>
    public int force;

    protected override void OnFrame()
    {
        if (
            !DrivingWheel.IsConnected
            || Get<MobileCarController>() is not { isSelectedController: true }
        )
            return;
        if (Clock.TimeScale == 0)
        {
            Device(0);
            return;
        }
        CarDynamics body = Get<CarDynamics>()!;
        // The vehicles' configuration files switch force feedback off, so switch it on if a steering wheel is connected.
        body.MeasureSteering(true);
        Push(body.forceFeedback);
        Device(SettingsDataManager.wheelInverted.Value ? -force : force);
    }

    /// <summary>Ends the force feedback when the vehicle is gone.</summary>
    protected override void OnDisabled()
    {
        if (force != 0 && DrivingWheel.IsConnected)
            Device(force = 0);
    }

    /// <summary>
    /// Works out the force to send to the steering wheel. <c>felt</c> is the force that the road exerts on the steered tyres.
    /// </summary>
    public void Push(float felt)
    {
        forceFeedback = Math.Clamp(felt, -clampValue, clampValue);
        force = factor * (invertForceFeedback ? -1 : 1) * (int)(forceFeedback * multiplier);
    }
}
