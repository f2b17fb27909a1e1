namespace Vostrane.Game;

/// <summary>A build's upgrade levels and its way of shifting. All changes to them go through these methods.</summary>
public partial class VehiclePreset
{
    public void ShiftBy(GarageManager.ShiftingType type) => gearShiftingType = type;

    /// <summary>Level of the engine (type 0), suspension (1), wheels (2) or winch (3).</summary>
    public int UpgradeLevel(int type) => LevelOf(type);

    public void Upgrade(int type, int level) => LevelOf(type) = level;

    /// <summary>
    /// Raises the engine, suspension and wheels to one level below those of another build. Higher ones stay; the last step is left to
    /// the workshop.
    /// </summary>
    public void FollowUpgrades(VehiclePreset other)
    {
        for (int type = 0; type < 3; type++)
            Upgrade(type, Math.Max(UpgradeLevel(type), other.UpgradeLevel(type) - 1));
    }

    /// <summary>The overall level: half from the engine, half from the average of the others.</summary>
    public float OverallLevel() =>
        Overall(
            engineUpgradeLevel,
            suspensionUpgradeLevel,
            wheelUpgradeLevel,
            auxValues[AuxIndex.WinchLevel]
        );

    internal static float Overall(float engine, float suspension, float wheels, float winch) =>
        engine + ((suspension + wheels + winch) / 3 - engine) * 0.5f;

    /// <summary>
    /// Raises the suspension's upgrade level to the one that newly bought parts need. A level that is already higher stays.
    /// </summary>
    public void RaiseSuspension(int needed) =>
        suspensionUpgradeLevel = Math.Max(suspensionUpgradeLevel, needed);

    /// <summary>Sets a control of the tuning screen.</summary>
    /// <param name="isAux">Whether the value is in <see cref="auxValues"/> instead of <see cref="setupValues"/>.</param>
    public void Tune(bool isAux, int index, int value) =>
        (isAux ? auxValues : setupValues)[index] = value;

    /// <summary>Gives the usual fuel mixture to a build from before it could be chosen.</summary>
    internal void FillFuelMixture()
    {
        if (auxValues is not { Length: > AuxIndex.FuelMixture })
            Array.Resize(ref auxValues, 40);
        ref int mixture = ref auxValues[AuxIndex.FuelMixture];
        if (mixture <= 0)
            mixture = 2;
    }

    ref int LevelOf(int type)
    {
        switch (type)
        {
            case 0:
                return ref engineUpgradeLevel;
            case 1:
                return ref suspensionUpgradeLevel;
            case 2:
                return ref wheelUpgradeLevel;
            case 3:
                return ref auxValues[AuxIndex.WinchLevel];
            default:
                throw new ArgumentOutOfRangeException(nameof(type), type, "no such upgrade");
        }
    }
}
