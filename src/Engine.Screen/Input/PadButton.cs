namespace Vostrane.Engine;

/// <summary>Buttons of a gamepad. The four on the right are named by their position.</summary>
public enum PadButton
{
    South,
    East,
    West,
    North,
    Select,
    Start,
    LeftStick,
    RightStick,
    LeftShoulder,
    RightShoulder,
    Up,
    Down,
    Left,
    Right,
}
