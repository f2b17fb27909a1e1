namespace Vostrane.Game;

/// <summary>Wheel solvers of one vehicle, with the sum of their loads.</summary>
[Order(-60)]
public class ContavoManager : Component
{
    /// <summary>Load in newtons on all wheels together in the last physics step.</summary>
    public float combinedLoad { get; private set; }

    /// <summary>Fraction of the vehicle's wheels that touch the ground.</summary>
    public float onGroundFraction { get; private set; } = 1;
    readonly List<Contavo> _wheels = [];

    public int _wheelCount => _wheels.Count;

    public void Register(Contavo wheel)
    {
        if (!_wheels.Contains(wheel))
            _wheels.Add(wheel);
    }

    public void Deregister(Contavo wheel) => _wheels.Remove(wheel);

    protected override void OnPhysicsStep() => UpdateCombinedLoad();

    void UpdateCombinedLoad()
    {
        float sum = 0;
        int grounded = 0;
        foreach (Contavo wheel in _wheels)
        {
            sum += wheel.load;
            if (wheel.isGrounded)
                grounded++;
        }
        combinedLoad = sum;
        onGroundFraction = _wheels.Count == 0 ? 1 : (float)grounded / _wheels.Count;
    }
}
