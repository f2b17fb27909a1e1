/*
 * Tells a DamageThreshold which cause of wear its limit on strain applies to.
 */
namespace Vostrane.Game;

/// <summary>Causes of engine wear.</summary>
public enum DamageType
{
    HeatStress = 0,
    BoostPressure = 1,
    TorqueLoad = 2,
    RPMStress = 3,
    OilStarvation = 4,
    FrictionWear = 5,
    ClutchImpact = 6,
    ValveSpringTension = 7,
}
