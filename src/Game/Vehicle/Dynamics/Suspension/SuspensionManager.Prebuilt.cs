namespace Vostrane.Game;

public partial class SuspensionManager
{
    /// <summary>Complete suspension builds that the workshop offers for this vehicle.</summary>
    public List<SuspensionPrebuilt> availablePrebuiltSuspensions { get; private set; } = [];

    /// <summary>
    /// Lists the complete suspension set-ups that the workshop offers for this vehicle. One without a name is named after its
    /// purpose (BuildStyle), such as racing or crawling.
    /// </summary>
    public void PopulatePrebuiltsFromContainer()
    {
        availablePrebuiltSuspensions = SuspensionStyles.For(carUpgrader!.Stock);
        foreach (SuspensionPrebuilt made in availablePrebuiltSuspensions)
            if (string.IsNullOrEmpty(made.name))
                made.name = made.BuildStyle.ToString();
    }

    /// <summary>Fits a complete suspension set-up: types, values and the upgrade level that it needs.</summary>
    public void ApplyPrebuilt(SuspensionPrebuilt susp)
    {
        if (carUpgrader!.selectedPreset is not { } build)
            return;
        SuspensionPrebuilt own = new(susp);
        build.RaiseSuspension(susp.requiredSuspensionLevel);
        build.FitAxles(susp.frontSuspensionType, susp.rearSuspensionType);
        build.OwnAxles(susp.frontSuspensionType, susp.rearSuspensionType);
        build.SetSuspension(own.frontSuspensionValues!, own.rearSuspensionValues!);
        carUpgrader.Refresh();
    }
}
