namespace Vostrane.Game;

/// <summary>Axle: two wheels side by side, with the springs, brakes and tyres that the build has.</summary>
[Serializable]
public class Axle
{
    public Wheel? leftWheel;
    public Wheel? rightWheel;

    /// <summary>Wheels on the axle, left before right.</summary>
    public Wheel[] wheels = [];
    public bool powered;

    /// <summary>Current values of springs, brakes, steering and grip.</summary>
    public AxleSpec Spec { get; private set; } = new();

    public void Fit(AxleSpec spec) => Spec = spec;
}
