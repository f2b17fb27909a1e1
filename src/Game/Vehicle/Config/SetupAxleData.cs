/*
 * Holds one axle's figures, which start at the defaults below and are then overwritten by Read
 * from four sections of a text. Each number is looked up with the field's present value as its
 * fallback, so the defaults have to be in place before Read runs. The sections are chosen by the
 * argument of Read, not by axleName, which Read leaves alone.
 */
namespace Vostrane.Game;

/// <summary>Springs, brakes and wheels of one axle of a stock vehicle.</summary>
[Serializable]
public class SetupAxleData(string axleName)
{
    public string axleName = axleName;
    public float suspensionTravel = 0.6f;
    public float suspensionRate = 10000;
    public float bumpRate = 2000;
    public float reboundRate = 2000;
    public float antiRollBarRate = 3000;

    /// <summary>Degrees.</summary>
    public float maxSteeringAngle = 35;
    public float brakeFrictionTorque = 12000;
    /// <summary>
    /// Starts at 0, so an axle has handbrake torque only if a value is set, for instance by Read.
    /// </summary>
    public float handbrakeFrictionTorque;
    public CarDynamics.Tires tireType = CarDynamics.Tires.offroad_front;
    public float forwardGripFactor = 1;
    public float sidewaysGripFactor = 1;
    public float wheelMass = 180;
    public float wheelRadius = 0.75f;
    public float rimRadius = 0.25f;
    public float wheelWidth = 0.5f;
    public DefaultAttachmentData.SuspensionTypes defaultSuspension = DefaultAttachmentData
        .SuspensionTypes
        .StockSolidAxleLeaf;

    internal void Read(SectionText text, string axle)
    {
        var springs = text.Section($"suspensions-{axle}");
        suspensionTravel = springs.Number("suspensionTravel", suspensionTravel);
        suspensionRate = springs.Number("suspensionRate", suspensionRate);
        bumpRate = springs.Number("bumpRate", bumpRate);
        reboundRate = springs.Number("reboundRate", reboundRate);
        antiRollBarRate = springs.Number("antiRollBarRate", antiRollBarRate);
        maxSteeringAngle = springs.Number("maxSteeringAngle", maxSteeringAngle);
        var brakes = text.Section($"brakes-{axle}");
        brakeFrictionTorque = brakes.Number("brakeFrictionTorque", brakeFrictionTorque);
        handbrakeFrictionTorque = brakes.Number("handbrakeFrictionTorque", handbrakeFrictionTorque);
        var tyres = text.Section($"tires-{axle}");
        // Enum.TryParse is case-sensitive here, so lower-casing the text lets "Offroad_Front"
        // match offroad_front; a member with capitals in its name couldn't be matched by name. The
        // result goes to a local first because a failed parse sets it to the enum's zero value,
        // which would overwrite the default.
        if (Enum.TryParse(tyres.Text("tireType").ToLowerInvariant(), out CarDynamics.Tires type))
            tireType = type;
        forwardGripFactor = tyres.Number("forwardGripFactor", forwardGripFactor);
        sidewaysGripFactor = tyres.Number("sidewaysGripFactor", sidewaysGripFactor);
        // Only the left wheel's section is read, and its mass and sizes stand for the whole axle.
        var wheel = text.Section($"wheels-{axle}-left");
        wheelMass = wheel.Number("mass", wheelMass);
        wheelRadius = wheel.Number("radius", wheelRadius);
        rimRadius = wheel.Number("rimRadius", rimRadius);
        wheelWidth = wheel.Number("width", wheelWidth);
    }
}
