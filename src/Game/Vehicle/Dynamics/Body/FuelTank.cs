namespace Vostrane.Game;

/// <summary>A fuel tank with its own physics body, fixed to the vehicle. It gets lighter as fuel is used.</summary>
public class FuelTank : Component
{
    RigidBody fuelTank = null!;
    Drivetrain drivetrain = null!;

    /// <summary>
    /// Fuel used but not yet subtracted from the tank. The amount of a single step is too small to change the level of a full
    /// tank.
    /// </summary>
    float sipped;
    float _tankCapacity = 50;
    float _currentFuel = 50;
    float _tankWeight = 10;

    /// <summary>Mass of one litre of fuel in kilograms.</summary>
    float _fuelDensity = 0.73722f;

    /// <summary>
    /// Sets the tank's size and the fuel in it in litres, its empty weight in kilograms, and the weight of a litre of fuel.
    /// </summary>
    public void Fit(float capacity, float fuel, float weight, float density)
    {
        (tankCapacity, currentFuel) = (capacity, fuel);
        (tankWeight, fuelDensity) = (weight, density);
    }

    public void Fill() => currentFuel = tankCapacity;

    public float tankWeight
    {
        get => _tankWeight;
        private set => _tankWeight = value > 0 ? value : 0.001f;
    }

    public float tankCapacity
    {
        get => _tankCapacity;
        private set
        {
            _tankCapacity = MathF.Max(value, 0);
            _currentFuel = MathF.Min(_currentFuel, _tankCapacity);
        }
    }

    public float currentFuel
    {
        get => _currentFuel;
        private set => _currentFuel = Math.Clamp(value, 0, _tankCapacity);
    }

    public float fuelDensity
    {
        get => _fuelDensity;
        private set => _fuelDensity = MathF.Max(value, 0);
    }

    protected override void OnFirstFrame()
    {
        drivetrain = Object.Parent!.GetInParents<Drivetrain>(true)!;
        (tankWeight, tankCapacity) = (_tankWeight, _tankCapacity);
        (currentFuel, fuelDensity) = (_currentFuel, _fuelDensity);
        Object.Layer = drivetrain.Object.Layer;
        if (Get<BoxCollider>() is not { } box)
        {
            box = Object.Add<BoxCollider>();
            box.Size = new Vector3(0.7f, 0.25f, 0.6f);
        }
        fuelTank = Object.GetOrAdd<RigidBody>();
        (fuelTank.Drag, fuelTank.AngularDrag) = (0, 0);
        (fuelTank.UseGravity, fuelTank.Kinematic) = (true, false);
        if (Get<LockedJoint>() == null)
            Object.Add<LockedJoint>().ConnectedBody = drivetrain.Get<RigidBody>();
    }

    protected override void OnPhysicsStep()
    {
        if (_tankCapacity > 0 && _currentFuel >= 0 && drivetrain.Engine.rpm >= 20)
            sipped +=
                drivetrain.Engine.istantConsumption
                * Clock.FixedStep
                / Math.Max(1, drivetrain.Engine.fuelTanks.Length);
        if (sipped > 0.0002f)
            (currentFuel, sipped) = (_currentFuel - sipped, 0);
        fuelTank.Mass = _tankWeight + _fuelDensity * _currentFuel;
        // The tank only collides while its vehicle does: collisions of another player's vehicle may be switched off for a
        // moment.
        fuelTank.DetectCollisions = drivetrain.body!.DetectCollisions;
    }
}
