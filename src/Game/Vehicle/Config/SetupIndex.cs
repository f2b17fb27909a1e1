namespace Vostrane.Game;

/// <summary>
/// Indices of the entries in <see cref="VehiclePreset.setupValues"/>. Most are slider positions, with 4 in the middle; the
/// others are switches.
/// </summary>
public static class SetupIndex
{
    public const int WheelSize = 0;
    public const int FrontSpring = 1;
    public const int FrontDamper = 2;

    /// <summary>Index of the front anti-roll bar's stiffness. If the value stored there is 1, the bar is disconnected.</summary>
    public const int FrontSwayBar = 3;
    public const int FrontRideHeight = 4;
    public const int FrontTyrePressure = 5;
    public const int BrakeBias = 6;
    public const int Differential = 7;
    public const int FinalDrive = 8;
    public const int LowRange = 9;
    public const int FrontTrackWidth = 10;
    public const int PortalAxles = 20;
    public const int MuffledBackfire = 21;
    public const int MuffledInduction = 22;
}
