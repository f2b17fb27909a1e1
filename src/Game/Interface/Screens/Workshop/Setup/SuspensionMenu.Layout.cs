using static Vostrane.Game.DefaultAttachmentData;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Layout of the suspension menu: the choice of axles with their price, sliders for the suspension's settings, and controls
/// for the plates that raise single wheels to test it.
/// </summary>
sealed partial class SuspensionMenu
{
    /// <summary>Whether a setting's slider should be finer near its lower end, where small differences matter most.</summary>
    static bool IsFiner(SuspensionSetupCategories setting) =>
        setting
            is SuspensionSetupCategories.SpringStiffness
                or SuspensionSetupCategories.ShockBump
                or SuspensionSetupCategories.ShockRebound;

    public SuspensionMenu(GameObject root, UIManager ui)
        : base(root, ui)
    {
        (GameObject panel, GameObject below) = root.AddWorkbenchWithFoot(
            ui,
            T("Suspension"),
            BackButton
        );
        FrontRearText = panel.AddTabs(T("category_Front"), T("category_Rear"));
        // Not beside the tabs: on the way there, the arrow keys would choose the other axle and copy from that.
        SyncText = panel.AddButton("", SyncSetupFrontRear, ButtonKind.Plain);
        FrontRearText.Changed += _ => TurnTo(FrontRearText.Value == 1);
        AddChoice(panel);
        GameObject list = panel.AddScroll();
        Upgrade = UpgradeButton.Add(list, 1, ui);
        AddValues(list);
        Button ready = panel.AddButton(T("ReadySetups"), icon: "wrench");
        SetupSliderManager[] rows = suspensionSetupMenuManager.sliders;
        AddPlates(below.AddSetupHelp(() => rows.Select(static row => row.mySlider)));
        setups = AddSetups(root);
        ready.Clicked += () => setups.Active = true;
        InstallButton = panel.AddButton(T("KeepChanges"), Keep, ButtonKind.Main, "check");
    }

    /// <summary>Adds the selector for suspension types and the buttons that buy or install the type on show.</summary>
    void AddChoice(GameObject panel)
    {
        typeText = panel.AddStepper(CycleSuspension).Name;
        Row prices = panel.AddRow("Prices");
        cashPriceText = Price(Currency.Points);
        goldPriceText = Price(Currency.Gold);
        rpPriceText = Price(Currency.RareParts);
        // Hides all offers until there is a vehicle in view.
        foreach (GameObject offer in prices.Object.Children)
            offer.Active = false;

        Button Price(Currency currency) =>
            prices.Object.AddButton("", () => AttemptBuySuspension(currency)).Growing();
    }

    void AddValues(GameObject list)
    {
        SuspensionSetupMenuManager values = list.Add<SuspensionSetupMenuManager>();
        (suspensionSetupMenuManager, values.suspensionMenu) = (values, this);
        values.sliders = [.. Enum.GetValues<SuspensionSetupCategories>().Select(Add)];

        SetupSliderManager Add(SuspensionSetupCategories setting)
        {
            bool isPortals = setting == SuspensionSetupCategories.Portals;
            SetupSliderManager row = isPortals
                ? list.AddSetupToggle()
                : list.AddSetupSlider(IsFiner(setting));
            row.minUpgradeLevel = isPortals ? 3 : 1;
            if (setting == SuspensionSetupCategories.SpringLength)
                values.EvenLower = SpringLengthUnlocker.Add(row.Object, values);
            if (isPortals)
                row.minUpgradeTier = 1;
            if (setting == SuspensionSetupCategories.SpringProg)
                row.NonApplicableTypes =
                [
                    SuspensionTypes.StockSolidAxleLeaf,
                    SuspensionTypes.ProSolidAxleLeaf,
                    SuspensionTypes.CompSolidAxleLeafHD,
                ];
            return row;
        }
    }

    /// <summary>Adds four sliders, one for each of the plates that raise the vehicle's wheels to test its suspension.</summary>
    void AddPlates(GameObject box)
    {
        Column plates = box.AddColumn("Plates");
        plates.Padding = new Vector2(8);
        Grid corners = plates.Object.AddGrid(columns: 4);
        FlexSliders =
        [
            .. new[] { "PlateFL", "PlateFR", "PlateRL", "PlateRR" }.Select(
                (id, corner) =>
                    corners.Object.AddTallSlider(T(id), 0, 1, null, lift => SetLift(corner, lift))
            ),
        ];
        Row tests = plates.Object.AddRow("Tests");
        Test("FlexTest", "tilt", Flex);
        Test("DropTest", "down", Jump);
        Test("ShakeTest", "damper", Shake);
        tools = plates.Object;

        void Test(string id, string icon, Action act) =>
            tests.Object.AddButton(T(id), act, icon: icon).Growing();
    }

    /// <summary>Adds the window with complete suspension setups.</summary>
    GameObject AddSetups(GameObject root)
    {
        GameObject window = root.AddLayer("Setups");
        window.Active = false;
        PremadeSuspensionModalManager setups = window.Add<PremadeSuspensionModalManager>();
        (setups.suspensionMenu, setups.uiManager) = (this, Ui);
        GameObject panel = window.AddDialog(T("ReadySetups"), "", Room.Huge);
        Row lists = panel.AddRow("Lists");
        (lists.Gap, lists.Across) = (24, Align.Stretch);
        lists.Tall(Room.Large);
        setups.ownedParent = List("SetupsOwned");
        setups.availableParent = List("SetupsToBuy");
        Row own = panel.AddRow("Own");
        setups.NameInputField = own.Object.AddField(T("SetupName"), "").Growing();
        own.Object.AddButton(T("SaveAs"), setups.SaveSetup, icon: "plus");
        setups.DeleteText = own.Object.AddButton("", setups.ToggleDeleteMode);
        Row foot = panel.AddRow("Buttons");
        SuspensionSetupMenuManager values = suspensionSetupMenuManager;
        foot.Object.AddButton(T("StockSetup"), () => Take(values.ResetToStock));
        ResetToPrebuiltButton = foot.Object.AddButton(
            T("SoldSetup"),
            () => Take(values.ResetToPreset)
        );
        foot.Object.AddSpace();
        Button back = foot.Object.AddButton(T("KeyBack"), () => window.Active = false);
        back.Wide(Room.Small).IsBack = true;
        return window;

        void Take(Action setup)
        {
            window.Active = false;
            setup();
        }

        GameObject List(string id)
        {
            GameObject column = lists.Object.AddColumn(id).Growing().Object;
            column.AddText(T(id), TextStyle.Strong, Tone.Quiet).Wrap = true;
            return column.AddScroll();
        }
    }

    /// <summary>Shows the menu with prices, with the window of setups, and in its other states, to check the layout.</summary>
    public override IEnumerable<string> Looks()
    {
        yield return "";
        if (currentSuspensionManager == null)
            yield break;
        CycleSuspension(true);
        yield return "Prices";
        GameObject setups = Root.GetInChildren<PremadeSuspensionModalManager>(true)!.Object;
        setups.Active = true;
        yield return "Setups";
        setups.Active = false;
    }
}
