namespace Vostrane.Game;

/// <summary>
/// The window with complete suspension setups: those offered for the vehicle's model, and those that the player has saved.
/// One list has setups that can be installed at once, the other those that must be bought for gold.
/// </summary>
sealed class PremadeSuspensionModalManager : BaseComponent
{
    static string UnnamedSetup => Labels.T("SuspName");

    /// <summary>
    /// Parent object of the list with suspension setups for sale. <see cref="ownedParent"/> is that of the list with setups
    /// that can be installed.
    /// </summary>
    public GameObject availableParent = null!;
    public GameObject ownedParent = null!;
    List<SuspensionListEntry> BuyEntries = [];
    List<SuspensionListEntry> OwnedEntries = [];

    // The suspension setups in the order in which they are listed: BuyPrebuilts are for sale, OwnedPrebuilts can be
    // installed.
    public List<SuspensionPrebuilt> BuyPrebuilts { get; private set; } = [];
    public List<SuspensionPrebuilt> OwnedPrebuilts { get; private set; } = [];
    public SuspensionMenu suspensionMenu = null!;
    public UIManager uiManager = null!;

    /// <summary>The button that starts and ends the mode in which a click on a saved suspension setup deletes it.</summary>
    public Button DeleteText = null!;
    bool delMode;
    public InputField NameInputField = null!;

    static VehiclePreset Build => GarageManager.Instance.GetActiveVehiclePreset();

    /// <summary>The setups that the player has saved for the vehicle's model.</summary>
    static List<SuspensionPrebuilt> Own =>
        GarageManager.Instance.garageData.OwnSetups(Build.modelId);

    protected override void OnEnabled()
    {
        Rebuild();
        NameInputField.Content = UnnamedSetup;
    }

    void Rebuild()
    {
        InitPrebuilts();
        DestroyEntries();
        CreateEntries();
        SetDeleteMode(false);
    }

    void InitPrebuilts()
    {
        SuspensionManager axles = suspensionMenu.currentSuspensionManager!;
        axles.PopulatePrebuiltsFromContainer();
        ILookup<bool, SuspensionPrebuilt> all = Own.Concat(axles.availablePrebuiltSuspensions)
            .OrderBy(static susp => susp.requiredSuspensionLevel)
            .ToLookup(CanInstallSuspension);
        (OwnedPrebuilts, BuyPrebuilts) = ([.. all[true]], [.. all[false]]);
    }

    /// <summary>
    /// Whether a setup can be installed: the vehicle has the suspension level and axles for it, and owns the setup unless the
    /// player made it himself.
    /// </summary>
    static bool CanInstallSuspension(SuspensionPrebuilt susp)
    {
        VehiclePreset build = Build;
        return build.suspensionUpgradeLevel >= susp.requiredSuspensionLevel
            && build.ownedFrontSuspensions[(int)susp.frontSuspensionType]
            && build.ownedRearSuspensions[(int)susp.rearSuspensionType]
            && (
                susp.BuildStyle == SuspensionBuildStyle.User
                || build.ownedPrebuiltSuspensions?.Contains(susp.BuildStyle) == true
            );
    }

    void DestroyEntries()
    {
        foreach (SuspensionListEntry entry in BuyEntries.Concat(OwnedEntries))
            GameObject.Destroy(entry.Object);
        BuyEntries.Clear();
        OwnedEntries.Clear();
    }

    void CreateEntries()
    {
        Add(BuyPrebuilts, BuyEntries, availableParent, true);
        Add(OwnedPrebuilts, OwnedEntries, ownedParent, false);

        void Add(
            List<SuspensionPrebuilt> setups,
            List<SuspensionListEntry> entries,
            GameObject parent,
            bool buy
        )
        {
            foreach (SuspensionPrebuilt susp in setups)
            {
                SuspensionListEntry entry = SuspensionListEntry.Add(parent);
                entry.Init(
                    Own.Contains(susp),
                    !buy,
                    susp.name ?? "",
                    SuspensionOffer.For(Build, susp).Gold,
                    susp.requiredSuspensionLevel,
                    () => AttemptBuyPrebuilt(susp, buy)
                );
                entries.Add(entry);
            }
        }
    }

    /// <summary>Called when a setup in the list was clicked: buys or installs it or, in delete mode, deletes it.</summary>
    /// <param name="susp">The setup.</param>
    /// <param name="buy">True for a setup that is for sale, false for one that can be installed.</param>
    public void AttemptBuyPrebuilt(SuspensionPrebuilt susp, bool buy)
    {
        bool isUser = Own.Contains(susp);
        string name = isUser ? susp.name ?? "" : TextManager.GetText(susp.name ?? "");
        if (delMode)
        {
            if (isUser)
                Ask(Labels.T("deletePremadeSuspension", name), () => CompleteDeletion(susp));
            return;
        }
        if (!buy)
        {
            Ask(Labels.T("installPremadeSuspension", name), () => FinishSuspensionPurchase(susp));
            return;
        }
        Goods.Setup setup = new(
            susp.BuildStyle,
            susp.requiredSuspensionLevel,
            susp.frontSuspensionType,
            susp.rearSuspensionType
        );
        uiManager.Checkout.Sell(
            Labels.T("buyPremadeSuspension", name),
            Order.ForSelected(setup, Currency.Gold, SuspensionOffer.For(Build, susp).Gold),
            () => FinishSuspensionPurchase(susp)
        );
    }

    void Ask(string question, Action yes) => uiManager.ShowSmallYesNoModal(question, yes, null);

    void FinishSuspensionPurchase(SuspensionPrebuilt susp)
    {
        suspensionMenu.currentSuspensionManager!.ApplyPrebuilt(susp);
        DailyGoals.Current.Count(GoalInfo.GoalTypes.CustomizeSetup);
        NativeManager.SaveData(false, true);
        suspensionMenu.Reload();
        Object.Active = false;
    }

    /// <summary>Saves the vehicle's current suspension under the name that the player typed.</summary>
    public void SaveSetup()
    {
        SuspensionSetupMenuManager values = suspensionMenu.suspensionSetupMenuManager;
        SuspensionPrebuilt made = new(
            new SuspensionPrebuilt(SuspensionBuildStyle.User)
            {
                frontSuspensionType = suspensionMenu.currentFrontSuspension,
                rearSuspensionType = suspensionMenu.currentRearSuspension,
                frontSuspensionValues = values.currentValuesFront,
                rearSuspensionValues = values.currentValuesRear,
                requiredSuspensionLevel = values.carUpgrader!.SuspUpgradeLevel,
            }
        )
        {
            name = NameInputField.Content,
        };
        int same = Own.FindIndex(own => own.name == made.name);
        if (same >= 0)
        {
            Ask(
                Labels.T("overwritePremadeSuspension", made.name),
                () => OverwriteSavedSusp(same, made)
            );
            return;
        }
        Own.Add(made);
        Keep();
    }

    void OverwriteSavedSusp(int i, SuspensionPrebuilt susp)
    {
        Own[i] = susp;
        Keep();
    }

    void Keep()
    {
        NativeManager.SaveData(false, false);
        Rebuild();
        NameInputField.Content = UnnamedSetup;
    }

    void CompleteDeletion(SuspensionPrebuilt susp)
    {
        Own.RemoveAll(own => own.name == susp.name);
        NativeManager.SaveData(false, false);
        Rebuild();
    }

    public void ToggleDeleteMode() => SetDeleteMode(!delMode);

    void SetDeleteMode(bool delM)
    {
        delMode = delM;
        foreach (SuspensionListEntry entry in BuyEntries.Concat(OwnedEntries))
            entry.SetDelMode(delM);
        DeleteText.Label = Labels.T(delM ? "TapToDeleteDone" : "TapToDelete");
    }
}
