namespace Vostrane.Game;

/// <summary>Position of a wheel on the vehicle.</summary>
public enum WheelPos
{
    FRONT_LEFT = 0,
    FRONT_RIGHT = 1,
    REAR_LEFT = 2,
    REAR_RIGHT = 3,
    FRONT_MID_LEFT = 4,
    FRONT_MID_RIGHT = 5,
    REAR_MID_LEFT = 6,
    REAR_MID_RIGHT = 7,
}
