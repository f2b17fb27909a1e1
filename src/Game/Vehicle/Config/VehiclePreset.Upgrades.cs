namespace Vostrane.Game;

public partial class VehiclePreset
{
    /// <summary>Reference to the level of the engine (type 0), suspension (1), wheels (2) or winch (3).</summary>
    public ref int UpgradeLevel(int type)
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
