namespace Vostrane.Game;

public partial class SuspensionManager
{
    /// <summary>Complete suspension builds that the workshop offers for this vehicle.</summary>
    public List<SuspensionPrebuilt> availablePrebuiltSuspensions = [];
    public SuspensionBuildStyle prebuiltToApply;
    public SuspensionBuildStyle BuildStyleToSave;

    public void PopulatePrebuiltsFromContainer()
    {
        if (vehicleInfo!.vehicleDataContainer?.setup is not { } setup)
            return;
        List<SuspensionPrebuilt> offered = setup.availablePrebuiltSuspensions ??=
            SuspensionStyles.For(setup);
        availablePrebuiltSuspensions = Copies(offered);
    }

    /// <summary>Those without a name are named after their style.</summary>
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

    public void ApplySelectedPrebuilt()
    {
        foreach (SuspensionPrebuilt prebuilt in availablePrebuiltSuspensions.ToArray())
            if (prebuilt.BuildStyle == prebuiltToApply)
                ApplyPrebuilt(prebuilt);
    }

    /// <summary>Offers the present suspension in a style, in place of the one that was offered in it.</summary>
    public void AddPrebuiltToList()
    {
        SuspensionPrebuilt made = Present(BuildStyleToSave);
        int at = availablePrebuiltSuspensions.FindLastIndex(p => p.BuildStyle == BuildStyleToSave);
        if (at < 0)
            availablePrebuiltSuspensions.Add(made);
        else
        {
            made.name = availablePrebuiltSuspensions[at].name;
            availablePrebuiltSuspensions[at] = made;
        }
    }

    /// <summary>Makes the offered builds those that every vehicle of this model begins with.</summary>
    public void SavePrebuiltSuspension()
    {
        foreach (SuspensionPrebuilt prebuilt in availablePrebuiltSuspensions)
            prebuilt.name = prebuilt.BuildStyle.ToString();
        if (vehicleInfo!.vehicleDataContainer is { } data)
            data.setup.availablePrebuiltSuspensions = Copies(availablePrebuiltSuspensions);
    }

    /// <summary>What vehicles hand on to each other until the next level.</summary>
    static List<SuspensionPrebuilt> sharedPrebuiltSuspensions = [];

    /// <summary>Lays the offered builds out for other vehicles of the level.</summary>
    public void TransferToSharedPrebuilts() =>
        sharedPrebuiltSuspensions = Copies(availablePrebuiltSuspensions);

    /// <summary>Takes over those in styles that this vehicle doesn't offer yet.</summary>
    public void TransferFromSharedPrebuilts() =>
        availablePrebuiltSuspensions.AddRange(
            Copies(
                sharedPrebuiltSuspensions.Where(shared =>
                    !availablePrebuiltSuspensions.Exists(own => own.Equals(shared))
                )
            )
        );

    /// <summary>Keeps the present suspension as one of the player's own.</summary>
    public void SaveCustomPreset(string name)
    {
        SuspensionPrebuilt made = Present(SuspensionBuildStyle.User);
        made.name = name;
        GarageManager.Instance.SaveCustomSuspension(carUpgrader!.selectedPreset!.modelId, made);
    }

    SuspensionPrebuilt Present(SuspensionBuildStyle style) =>
        new(
            new SuspensionPrebuilt(style)
            {
                frontSuspensionType = FrontSuspensionType,
                rearSuspensionType = RearSuspensionType,
                requiredSuspensionLevel = carUpgrader!.SuspUpgradeLevel,
                frontSuspensionValues = carUpgrader.SuspensionFitting.frontSuspensionValues,
                rearSuspensionValues = carUpgrader.SuspensionFitting.rearSuspensionValues,
            }
        );
}
