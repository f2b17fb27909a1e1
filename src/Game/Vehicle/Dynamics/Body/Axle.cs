namespace Vostrane.Game;

/// <summary>Axle: two wheels side by side with their springs, brakes and tyres.</summary>
[Serializable]
public class Axle
{
    public Wheel? leftWheel;
    public Wheel? rightWheel;

    /// <summary>Wheels on the axle, left before right.</summary>
    public Wheel[] wheels = [];
    public bool powered;
    public float suspensionTravel = 0.2f;
    public float suspensionRate = 20000;
    public float bumpRate = 4000;
    public float reboundRate = 4000;
    public float fastBumpFactor = 0.3f;
    public float fastReboundFactor = 0.3f;

    /// <summary>Newtons per metre.</summary>
    public float antiRollBarRate = 10000;
    public bool arbEnabled = true;
    public float brakeFrictionTorque = 1500;
    public float handbrakeFrictionTorque;

    /// <summary>Degrees at full lock.</summary>
    public float maxSteeringAngle;
    public float forwardGripFactor = 1;
    public float sidewaysGripFactor = 1;
    public float camber;
    public float oldCamber;
    public CarDynamics.Tires tires = CarDynamics.Tires.competition_front;
    public float tiresPressure = 200;
    public float optimalTiresPressure = 200;
    public float fakeTiresPressureMult = 1;
    public bool beadLock;
}
