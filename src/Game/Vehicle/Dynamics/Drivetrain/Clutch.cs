namespace Vostrane.Game;

/// <summary>Lets engine and gearbox turn at different speeds.</summary>
public class Clutch
{
    /// <summary>Newton metres.</summary>
    public float maxTorque;

    /// <summary>Engine less driveline, radians per second.</summary>
    public float speedDiff;

    /// <summary>0 open, 1 closed.</summary>
    public float clutch_position;

    public void SetClutchPosition(float value) => clutch_position = value;

    public float GetClutchPosition() => clutch_position;
}
