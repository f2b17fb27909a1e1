namespace Vostrane.Game;

/// <summary>Knows the wheel solvers of one vehicle and adds up what they carry.</summary>
[Order(-60)]
public class ContavoManager : Component
{
    /// <summary>Newtons on all wheels in the last step.</summary>
    public float combinedLoad;
    readonly List<WheelInterface> _wheels = [];

    public int _wheelCount => _wheels.Count;

    public void Register(WheelInterface wheel)
    {
        if (!_wheels.Contains(wheel))
            _wheels.Add(wheel);
    }

    public void Deregister(WheelInterface wheel) => _wheels.Remove(wheel);

    protected override void OnPhysicsStep() => UpdateCombinedLoad();

    void UpdateCombinedLoad()
    {
        float sum = 0;
        foreach (WheelInterface wheel in _wheels)
            sum += wheel.Load;
        combinedLoad = sum;
    }
}
