namespace Vostrane.Game;

public partial class SuspensionManager
{
    /// <summary>Complete suspension builds that the workshop offers for this vehicle.</summary>
    public List<SuspensionPrebuilt> availablePrebuiltSuspensions { get; private set; } = [];

    public void PopulatePrebuiltsFromContainer()
    {
        if (vehicleInfo!.vehicleDataContainer?.setup is not { } setup)
            return;
        List<SuspensionPrebuilt> offered = setup.availablePrebuiltSuspensions ??=
            SuspensionStyles.For(setup);
        availablePrebuiltSuspensions = Copies(offered);
    }

    /// <summary>Copies prebuilt suspensions; those without a name are named after their style.</summary>
    static List<SuspensionPrebuilt> Copies(IEnumerable<SuspensionPrebuilt> from) =>
        [
            .. from.Select(prebuilt => new SuspensionPrebuilt(prebuilt)
            {
                name = string.IsNullOrEmpty(prebuilt.name)
                    ? prebuilt.BuildStyle.ToString()
                    : prebuilt.name,
            }),
        ];

    /// <summary>Fits a complete suspension build: types, values and the level that it needs.</summary>
    public void ApplyPrebuilt(SuspensionPrebuilt susp)
    {
        if (carUpgrader!.selectedPreset is not { } build)
            return;
        SuspensionPrebuilt own = new(susp);
        build.suspensionUpgradeLevel = Math.Max(
            build.suspensionUpgradeLevel,
            susp.requiredSuspensionLevel
        );
        (build.frontSuspensionType, build.rearSuspensionType) = (
            susp.frontSuspensionType,
            susp.rearSuspensionType
        );
        build.ownedFrontSuspensions[(int)susp.frontSuspensionType] = true;
        build.ownedRearSuspensions[(int)susp.rearSuspensionType] = true;
        (build.frontSuspensionSetup, build.rearSuspensionSetup) = (
            own.frontSuspensionValues!,
            own.rearSuspensionValues!
        );
        build.hasNewSuspensionValues = true;
        carUpgrader.Refresh();
    }
}
