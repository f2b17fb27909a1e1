/*
 * Builds the workshop's suspension page and wires its controls to a SuspensionMenu component,
 * which keeps the references to them and receives the clicks. Build adds the type and price
 * buttons, the rows of values, the lift plates and the window of set-ups, in that order. The order
 * matters: AddValues stores the SuspensionSetupMenuManager in the menu, and the plates' help and
 * the set-ups window both read it from there. AddSetupEntry makes a blank entry for a list of
 * set-ups, and Looks steps a finished page through its states.
 */
using static Vostrane.Game.DefaultAttachmentData;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The workshop's page for suspensions: the axle's type and what it costs, its values, and the lift plates to try them on.</summary>
static class SuspensionScreen
{
    /// <summary>Values whose small figures matter most.</summary>
    static bool IsFiner(SuspensionSetupCategories setting) =>
        setting
            is SuspensionSetupCategories.SpringStiffness
                or SuspensionSetupCategories.ShockBump
                or SuspensionSetupCategories.ShockRebound;

    public static void Build(GameObject root, UIManager ui)
    {
        SuspensionMenu menu = root.Add<SuspensionMenu>();
        menu.uiManager = ui;
        (GameObject panel, GameObject below) = root.AddWorkbenchWithFoot(
            ui,
            T("Suspension"),
            menu.BackButton
        );
        Row axles = panel.AddRow("Axles");
        menu.FrontRearText = axles.Object.AddTabs(T("category_Front"), T("category_Rear"));
        axles.Object.AddSpace();
        menu.SyncText = axles.Object.AddButton("", menu.SyncSetupFrontRear, ButtonKind.Plain);
        // Tab 0 is the front axle and tab 1 the rear, so TurnTo receives true for the rear.
        menu.FrontRearText.Changed += _ => menu.TurnTo(menu.FrontRearText.Value == 1);
        AddChoice(panel, menu);
        GameObject list = panel.AddScroll();
        menu.Upgrade = UpgradeButton.Add(list, 1, ui);
        AddValues(list, menu);
        Button ready = panel.AddButton(T("ReadySetups"), icon: "wrench");
        root.Add<WhenShown>().Act = menu.Open;
        // Must come after AddValues, which creates the array. The help gets a function instead of
        // the sliders themselves, so each row's mySlider is read only when the help asks for it.
        SetupSliderManager[] rows = menu.suspensionSetupMenuManager.sliders;
        AddPlates(below.AddSetupHelp(() => rows.Select(static row => row.mySlider)), menu, ui);
        GameObject setups = AddSetups(root, menu, ui);
        // Connected last because the window doesn't exist when the button is added, and the button
        // has to be added earlier to take its place in the panel.
        ready.Clicked += () => setups.Active = true;
    }

    /// <summary>Steps through the types, and offers the shown one.</summary>
    static void AddChoice(GameObject panel, SuspensionMenu menu)
    {
        menu.typeText = panel.AddStepper(menu.CycleSuspension).Name;
        Row prices = panel.AddRow("Prices");
        menu.cashPriceText = Price(Currency.Points);
        menu.goldPriceText = Price(Currency.Gold);
        menu.rpPriceText = Price(Currency.RareParts);
        // Shares the row with the three price buttons. The loop below hides all four, so whatever
        // offers a type must switch the fitting ones on again.
        menu.InstallButton = prices
            .Object.AddButton(
                T("InstallSuspension"),
                menu.InstallAndSaveCurrentVehicleSuspension,
                ButtonKind.Main,
                "check"
            )
            .Growing();
        // Until a vehicle is in view there is nothing to offer.
        foreach (GameObject offer in prices.Object.Children)
            offer.Active = false;

        // Each button captures its own currency and passes it on when clicked. Its label starts
        // empty, so the price has to be written through the menu's field.
        Button Price(Currency currency) =>
            prices.Object.AddButton("", () => menu.AttemptBuySuspension(currency)).Growing();
    }

    /// <summary>
    /// Makes one row for each member of the enum, so a new member gets a row without a change here,
    /// though a plain slider unless Add treats it specially.
    /// </summary>
    static void AddValues(GameObject list, SuspensionMenu menu)
    {
        SuspensionSetupMenuManager values = list.Add<SuspensionSetupMenuManager>();
        (menu.suspensionSetupMenuManager, values.suspensionMenu) = (values, menu);
        // Enum.GetValues sorts by the members' numbers, so that order decides both a row's index
        // in the array and its place in the list.
        values.sliders = [.. Enum.GetValues<SuspensionSetupCategories>().Select(Add)];

        SetupSliderManager Add(SuspensionSetupCategories setting)
        {
            bool isPortals = setting == SuspensionSetupCategories.Portals;
            SetupSliderManager row = isPortals
                ? list.AddSetupToggle()
                : list.AddSetupSlider(IsFiner(setting));
            // Portals, for example, become a toggle with level 3 and tier 1, while SpringStiffness
            // becomes a finer slider with level 1 and keeps the tier that its component starts
            // with.
            row.minUpgradeLevel = isPortals ? 3 : 1;
            if (isPortals)
                row.minUpgradeTier = 1;
            // Lists the axle types for which this row has no meaning; the other rows keep their
            // own default.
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

    /// <summary>The lift plates, each with its slider.</summary>
    static void AddPlates(GameObject box, SuspensionMenu menu, UIManager ui)
    {
        Column plates = box.AddColumn("Plates");
        plates.Padding = new Vector2(8);
        Grid corners = plates.Object.AddGrid(columns: 4);
        // The sliders are created while the array is filled, so the order of these lines sets both
        // the index and the grid column: front left is 0, rear right is 3.
        ui.FlexStand.FlexSliders =
        [
            Lift("PlateFL", ui.FlexStand.SetFlexerFL),
            Lift("PlateFR", ui.FlexStand.SetFlexerFR),
            Lift("PlateRL", ui.FlexStand.SetFlexerRL),
            Lift("PlateRR", ui.FlexStand.SetFlexerRR),
        ];
        Row tests = plates.Object.AddRow("Tests");
        menu.FlexButton = Test("FlexTest", "tilt", menu.Flex);
        menu.JumpButton = Test("DropTest", "down", menu.Jump);
        Test("ShakeTest", "damper", menu.Shake);
        // Holds the whole column, so the sliders and the test buttons disappear together.
        menu.ToHideInGame = [plates.Object];

        Slider Lift(string id, Action<float> raise) =>
            corners.Object.AddTallSlider(T(id), 0, 1, null, raise);

        Button Test(string id, string icon, Action act) =>
            tests.Object.AddButton(T(id), act, icon: icon).Growing();
    }

    /// <summary>A window with whole set-ups.</summary>
    static GameObject AddSetups(GameObject root, SuspensionMenu menu, UIManager ui)
    {
        GameObject window = root.AddLayer("Setups");
        window.Active = false;
        PremadeSuspensionModalManager setups = window.Add<PremadeSuspensionModalManager>();
        (setups.suspensionMenu, setups.uiManager) = (menu, ui);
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
        // Read once while building and captured by both reset buttons, so the menu's values must
        // already exist here.
        SuspensionSetupMenuManager values = menu.suspensionSetupMenuManager;
        foot.Object.AddButton(T("StockSetup"), () => Take(values.ResetToStock));
        menu.ResetToPrebuiltButton = foot.Object.AddButton(
            T("SoldSetup"),
            () => Take(values.ResetToPreset)
        );
        foot.Object.AddSpace();
        Button back = foot.Object.AddButton(T("KeyBack"), () => window.Active = false);
        back.Wide(Room.Small).IsBack = true;
        return window;

        // Closes the window before the set-up is applied, so the page is in view again when the
        // values change.
        void Take(Action setup)
        {
            window.Active = false;
            setup();
        }

        // Returns the scrolling part and not the column, so entries added later scroll beneath a
        // heading that stays in place.
        GameObject List(string id)
        {
            GameObject column = lists.Object.AddColumn(id).Growing().Object;
            column.AddText(T(id), TextStyle.Strong, Tone.Quiet);
            return column.AddScroll();
        }
    }

    /// <summary>
    /// The entry comes with empty texts and a button without an action; the caller fills in both
    /// through the returned component.
    /// </summary>
    public static SuspensionListEntry AddSetupEntry(this GameObject list)
    {
        Button button = list.AddButton("", null, ButtonKind.Card);
        button.Object.Name = "Setup";
        Row row = button.Object.Add<Row>();
        (row.Padding, row.Across) = (new Vector2(16, 14), Align.Centre);
        SuspensionListEntry entry = button.Object.Add<SuspensionListEntry>();
        entry.MyButton = button;
        entry.TitleText = button.Object.AddText("", TextStyle.Strong).Growing();
        entry.LevelText = button.Object.AddText("", TextStyle.Small, Tone.Quiet);
        entry.PriceText = button.Object.AddText("", TextStyle.Strong);
        return entry;
    }

    /// <summary>Shows the screen's other states one after the other, for those who check it.</summary>
    public static IEnumerable<string> Looks(UIManager ui)
    {
        yield return "";
        SuspensionMenu menu = ui.GetInChildren<SuspensionMenu>()!;
        // Without a suspension in view there are no types to step through, so only the first state
        // is shown.
        if (menu.currentSuspensionManager == null)
            yield break;
        menu.CycleSuspension(true);
        yield return "Prices";
        // The window is still inactive here, so the search has to include inactive objects.
        GameObject setups = menu.GetInChildren<PremadeSuspensionModalManager>(true)!.Object;
        setups.Active = true;
        yield return "Setups";
        // Runs only when the caller asks for another state after "Setups"; one that stops there
        // leaves the window open.
        setups.Active = false;
    }
}
