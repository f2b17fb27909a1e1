namespace Vostrane.Game;

/// <summary>Turns what the steered tyres feel into the push of a steering wheel that can push back. Vehicles have it while such a wheel is connected.</summary>
public class ForceFeedback : Component
{
    /// <summary>Takes the force along x and y in each frame; null while no such wheel is connected.</summary>
    public static Action<int, int>? Device { get; set; }

    public int factor = 1000;
    public float multiplier = 0.5f;
    public float smoothingFactor = 0.5f;
    public int clampValue = 20;
    public bool invertForceFeedback;

    /// <summary>What the tyres feel, within the limit.</summary>
    float forceFeedback;

    /// <summary>What the wheel was last told.</summary>
    public int force;

    protected override void OnFrame()
    {
        Push(Get<CarDynamics>()!.forceFeedback);
        Device?.Invoke(force, 0);
    }

    /// <summary>Works out the force for what the tyres feel.</summary>
    public void Push(float felt)
    {
        forceFeedback = Math.Clamp(felt, -clampValue, clampValue);
        force = factor * (invertForceFeedback ? -1 : 1) * (int)(forceFeedback * multiplier);
    }
}
