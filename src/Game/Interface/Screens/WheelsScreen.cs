using System.Collections;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// Menu for the wheels of each axle: rims, tyres and sizes on three pages. Changes are previewed on the vehicle and undone
/// unless they are installed.
/// </summary>
sealed class WheelsScreen : Screen
{
    /// <summary>Shortest time in seconds between two changes of the wheels.</summary>
    const float WheelPause = 0.3f;

    /// <summary>The wheels of the vehicle in view; null until there is one.</summary>
    public WheelManager? CurrentWheelManager { get; private set; }

    /// <summary>Game time in seconds when the wheels were last changed.</summary>
    double lastWheelChangeTime;

    /// <summary>The price of the previewed wheels. Rims, tyres and other parts that the player owns already cost nothing.</summary>
    public WheelOffer Offer { get; private set; } = new(0);

    /// <summary>True while the rear axle is being edited, false for the front axle.</summary>
    bool rearWheelsSelected;

    /// <summary>Whether each change applies to the other axle, too, so that new wheels all round are chosen and paid for at once.</summary>
    bool AreAllSelected
    {
        get;
        set => wheelSetupMenuManager.setsBothAxles = field = value;
    }

    public WheelSetupMenuManager wheelSetupMenuManager { get; private set; } = null!;
    RimLister rimLister = null!;
    TireStatsManager tireStatsManager = null!;
    Text TireIndexText = null!;

    /// <summary>The menu's three pages: rims, tyres and sizes.</summary>
    Tabs pages = null!;

    /// <summary>The buttons that try on a tyre, with the text that says what it costs.</summary>
    readonly List<(Button Card, Text Price)> tyreCards = [];
    Text BeadIndexText = null!;
    Text TireTextureText = null!;
    GameObject TireTextureSelectorParent = null!;
    readonly Tabs WheelAxleTabs;

    /// <summary>Button that copies the settings on the current page from the edited axle to the other one.</summary>
    readonly Button WheelSyncButton;
    UpgradeButton upgrade = null!;
    Button DuallyUnlockButton = null!;
    Button ResetWheelToPresetButton = null!;
    readonly Button BuyWheelsButton;
    readonly Button BuyWheelsGoldButton;
    public Button InstallWheelsButton { get; }

    public WheelsScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddWorkbench(
            ui,
            T("Wheels"),
            BackFromWheelMenuButton,
            "KeyNextPage"
        );
        WheelAxleTabs = panel.AddTabs(T("AllWheels"), T("category_Front"), T("category_Rear"));
        WheelAxleTabs.Changed += SelectAxles;
        // Not beside the tabs: on the way there, the arrow keys would choose the other axle and copy from that.
        WheelSyncButton = panel.AddButton("", SyncFrontRear, ButtonKind.Plain);
        pages = panel.AddTabs();
        Column body = panel.AddColumn("Pages").Growing();
        Add("Rims", AddRims);
        Add("Tyres", AddTyres);
        Add("WheelSizes", AddSizes);
        Column buy = panel.AddColumn("Buy");
        BuyWheelsButton = buy.Object.AddButton(
            "",
            () => AttemptBuyWheels(Currency.Points),
            ButtonKind.Main
        );
        BuyWheelsGoldButton = buy.Object.AddButton(
            "",
            () => AttemptBuyWheels(Currency.Gold),
            ButtonKind.Main
        );
        InstallWheelsButton = panel.AddButton(
            T("KeepChanges"),
            InstallRimAndTire,
            ButtonKind.Main,
            "check"
        );
        // Hides all buttons for buying and fitting until the vehicle's present wheels are known.
        BuyWheelsButton.Object.Active = BuyWheelsGoldButton.Object.Active = false;
        InstallWheelsButton.Object.Active = false;
        InstallWheelsButton.AddKeySign("K", "Y");

        void Add(string id, Action<GameObject> fill)
        {
            GameObject page = body.Object.AddColumn(id).Growing().Object;
            fill(page);
            pages.Add(T(id), page);
        }
    }

    /// <summary>A key of its own fits the wheels, because the button for it lies behind all rims and tyres.</summary>
    protected override void Frame()
    {
        if (
            (Input.Pressed(Key.K) || Input.Pressed(PadButton.North))
            && !Interface.TookKeys
            && Interface.CanReach(InstallWheelsButton)
        )
            InstallWheelsButton.Click();
    }

    void AddRims(GameObject page)
    {
        RimLister rims = rimLister = page.Add<RimLister>();
        rims.Try = PreviewRim;
        rims.CanBuy = () => BuyWheelsButton.Object.Active;
        rims.Buy = () => AttemptBuyWheels(Currency.Points);
        (rims.VariantSelector, rims.VariantSelectorText) = page.AddStepper(rims.CycleVariant);
        rims.PaintImage = page.AddText(T("RimTakesPaint"), TextStyle.Small, Tone.Quiet).Object;
        GameObject list = page.AddScroll();
        rims.View = list.GetInParents<ScrollView>(true)!;
        rims.Spawn(list.AddGrid(Room.Tiny, 4).Object);
    }

    void AddTyres(GameObject page)
    {
        GameObject list = page.AddScroll();
        TireIndexText = list.AddStepper(CycleTire).Name;
        // Above the tyres, as keys can't scroll to what lies below the last one.
        list.AddText(T("Grip"), TextStyle.Strong);
        tireStatsManager = TireStatsManager.Add(list);
        GameObject cards = list.AddGrid(Room.Tiny, 4).Object;
        for (int id = 0; id < WheelCatalogue.TyreNames.Length; id++)
        {
            int tyre = id;
            Button card = cards.AddButton("", () => PreviewTire(tyre), ButtonKind.Card);
            card.Area.Least = new Vector2(0, 80);
            if (Resources.Load<ImageTexture>($"Tyres/Thumbnails/{id}") is { } picture)
            {
                RectArea area = card.Object.AddPicture(Sprite.Of(picture)).Area;
                area.Fill(4);
                (area.Size, area.Offset) = (new Vector2(-8, -26), new Vector2(0, -9));
            }
            Text price = card.Object.AddText("", TextStyle.Caption);
            price.Area.Pin(0.5f, 1, down: -3);
            tyreCards.Add((card, price));
        }
        (TireTextureSelectorParent, TireTextureText) = list.AddStepper(CycleTireTexture);
        BeadIndexText = list.AddStepper(CycleBead).Name;
        ResetWheelToPresetButton = list.AddButton(T("SoldSetup"), ResetWheelsToPreset);
    }

    void AddSizes(GameObject page)
    {
        GameObject list = page.AddScroll();
        wheelSetupMenuManager = list.AddWheelSetup(Ui, Root);
        wheelSetupMenuManager.DuallyChosen = () =>
        {
            if (CurrentWheelManager != null && Ui.currentMenu == (int)MenusEnum.WheelModMenu)
                CalcRimAndTirePrice(false);
        };
        // Button that buys the next wheel upgrade; each upgrade widens the range of the size sliders.
        upgrade = UpgradeButton.Add(list, UpgradeOffer.Wheels, Ui);
        DuallyUnlockButton = list.AddButton("", TryUnlockDually, icon: "lock");
        DuallyUnlockButton.Label =
            $"{T("UnlockDually")}  {Amounts.Amount(WheelOffer.TwinWheels, Currency.Gold)}";
    }

    /// <summary>The wheels of the axle that is being edited.</summary>
    WheelSet EditedWheels =>
        rearWheelsSelected ? CurrentWheelManager!.Rear : CurrentWheelManager!.Front;

    bool WheelsAreBusy =>
        CurrentWheelManager is not { Front.Instantiating: false, Rear.Instantiating: false }
        || PlayerVehicle.Upgrader!.suspensionManager is { isRunning: true };

    public override IEnumerable<string> Looks()
    {
        yield return "";
        pages.Value = 1;
        yield return "Tyres";
        pages.Value = 2;
        yield return "Sizes";
    }

    /// <summary>Shows the wheels that are installed on the player's vehicle.</summary>
    protected override void Open()
    {
        if (PlayerVehicle.Object == null)
            return;
        CurrentWheelManager = PlayerVehicle.Object!.Get<WheelManager>()!;
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        foreach (bool front in (bool[])[true, false])
        {
            build.OwnWheelParts(front, false, WheelManager.defaultTireIndex, 0);
        }
        upgrade.SetUpButton();
        wheelSetupMenuManager.Begin();
        // Only a vehicle with different wheels in front and at the rear keeps them apart.
        bool areAlike = CurrentWheelManager.Front.Selected == CurrentWheelManager.Rear.Selected;
        WheelAxleTabs.Value = areAlike ? 0 : 1;
        SelectAxles(WheelAxleTabs.Value);
        Ui.StartRoutine(WaitForRimInit(0, false));
    }

    public override void Refresh()
    {
        if (CurrentWheelManager == null)
            return;
        upgrade.SetUpButton();
        if (WheelsAreBusy)
            return;
        // An upgrade widens the range of each slider, so update them all.
        wheelSetupMenuManager.SetSlidersToCurrents(!rearWheelsSelected);
        CalcRimAndTirePrice(true);
    }

    /// <summary>Switches to editing all wheels (0), or only those of the front axle (1) or the rear axle (2).</summary>
    void SelectAxles(int tab)
    {
        SetRearSelected(tab == 2);
        if (tab != 0)
            return;
        AreAllSelected = true;
        WheelSyncButton.Object.Active = false;
        CalcRimAndTirePrice(false);
    }

    /// <summary>Switches to editing the rear axle, or the front axle.</summary>
    public void SetRearSelected(bool state)
    {
        AreAllSelected = false;
        WheelSyncButton.Object.Active = true;
        rearWheelsSelected = state;
        Ui.Viewpoint.LookFrom(state ? 118 : 62, 2);
        wheelSetupMenuManager.frontMode = !state;
        wheelSetupMenuManager.SetSlidersToCurrents(!state);
        wheelSetupMenuManager.DefaultSlaveSliders(!state);
        WheelSyncButton.Label =
            T("SyncToFrontRear") + T(state ? "category_Front" : "category_Rear");
        rimLister.Show(EditedWheels.Selected);
        CalcRimAndTirePrice(false);
    }

    /// <summary>Starts a change of the wheels. Returns false if the previous change isn't finished yet.</summary>
    bool BeginWheelChange()
    {
        if (WheelsAreBusy || Clock.Time < lastWheelChangeTime + WheelPause)
            return false;
        lastWheelChangeTime = Clock.Time;
        return true;
    }

    void EndWheelChange(bool forward)
    {
        Ui.UISM.Living()?.PlaySlider(forward);
        Ui.StartRoutine(WaitForRimInit(0, true));
    }

    /// <summary>Shows a rim on the vehicle without buying it. Returns false if the previous change isn't finished yet.</summary>
    public bool PreviewRim(int id, int variant)
    {
        if (!BeginWheelChange())
            return false;
        CurrentWheelManager!.PreviewRim(!rearWheelsSelected, id, variant);
        CopyIfAllSelected();
        EndWheelChange(true);
        return true;
    }

    void CycleTire(bool forward)
    {
        int count = tyreCards.Count;
        PreviewTire((EditedWheels.Selected.Tire + (forward ? 1 : count - 1)) % count, forward);
    }

    void PreviewTire(int id, bool forward = true)
    {
        if (!BeginWheelChange())
            return;
        // Resets the sidewall pattern to the first, because the selected one belongs to the previous tyre.
        SetTireTexture(0);
        CurrentWheelManager!.PreviewTire(id, rearWheelsSelected);
        CopyIfAllSelected();
        EndWheelChange(forward);
    }

    void CycleBead(bool forward)
    {
        if (!BeginWheelChange())
            return;
        CurrentWheelManager!.CyclePreviewBead(forward, rearWheelsSelected);
        CopyIfAllSelected();
        EndWheelChange(forward);
    }

    int TireTexture =>
        rearWheelsSelected
            ? PlayerVehicle.Upgrader!.WheelFitting.tempRearTireMat
            : PlayerVehicle.Upgrader!.WheelFitting.tempFrontTireMat;

    void CycleTireTexture(bool forwards)
    {
        int count = EditedWheels.NumberOfMats;
        SetTireTexture((TireTexture + (forwards ? 1 : count - 1)) % count);
        PlayerVehicle.Upgrader!.WheelFitting.ApplyWheelScales();
        CalcRimAndTirePrice(false);
    }

    void SetTireTexture(int index)
    {
        PlayerVehicle.Upgrader!.WheelFitting.TryTexture(rearWheelsSelected, index);
        if (AreAllSelected)
            PlayerVehicle.Upgrader.WheelFitting.TryTexture(!rearWheelsSelected, index);
    }

    void SyncFrontRear()
    {
        const int sizes = 2;
        if (pages.Value == sizes)
            SyncSetupFrontRear();
        SyncWheelTypeFrontRear();
    }

    /// <summary>Copies the wheel sizes of the edited axle to the other axle.</summary>
    public void SyncSetupFrontRear()
    {
        if (rearWheelsSelected)
            wheelSetupMenuManager.RefreshAllToRear();
        else
            wheelSetupMenuManager.RefreshAllToFront();
        CalcRimAndTirePrice(true);
    }

    /// <summary>Copies rim, tyre and beadlock ring of the edited axle to the other axle.</summary>
    public void SyncWheelTypeFrontRear()
    {
        if (!BeginWheelChange())
            return;
        CopyWheelType();
        EndWheelChange(true);
    }

    void CopyIfAllSelected()
    {
        if (AreAllSelected)
            CopyWheelType();
    }

    void CopyWheelType()
    {
        WheelParts parts = EditedWheels.Selected;
        int texture = TireTexture;
        rearWheelsSelected = !rearWheelsSelected;
        SetTireTexture(texture);
        CurrentWheelManager!.PreviewWheels(
            parts.Rim,
            parts.Variant,
            parts.Tire,
            parts.Bead,
            rearWheelsSelected
        );
        rearWheelsSelected = !rearWheelsSelected;
    }

    /// <summary>
    /// Previews the wheels with which the vehicle was sold to the player. Only for vehicles that were bought ready-built.
    /// </summary>
    public void ResetWheelsToPreset()
    {
        if (!Ui.Workshop.HasDefaultPreset(out VehiclePreset? sold) || !BeginWheelChange())
            return;
        PlayerVehicle.Upgrader!.SuspensionFitting.WorkOutValues(sold!);
        CurrentWheelManager!.ResetWheelsFromPreset(sold!, null);
        wheelSetupMenuManager.SetSliderValuesFromPreset(
            !rearWheelsSelected,
            sold!,
            PlayerVehicle.Upgrader!,
            true
        );
        rimLister.Show(EditedWheels.Selected);
        EndWheelChange(true);
    }

    /// <summary>Waits until the vehicle's new wheels are loaded, and then updates prices and sliders.</summary>
    /// <param name="additionalTime">Seconds to wait before the first check.</param>
    /// <param name="refreshPaint">Whether to paint the rims again once they are loaded.</param>
    IEnumerator WaitForRimInit(float additionalTime, bool refreshPaint)
    {
        yield return Wait.RealSeconds(additionalTime);
        while (
            CurrentWheelManager != null
            && (
                WheelsAreBusy
                || CurrentWheelManager!.Front.WaitingToInit
                || CurrentWheelManager.Rear.WaitingToInit
            )
        )
            yield return null;
        if (CurrentWheelManager == null)
            yield break;
        if (Ui.currentMenu == (int)MenusEnum.WheelModMenu)
            CalcRimAndTirePrice(true);
        if (refreshPaint && PlayerVehicle.Current != null)
            PlayerVehicle.Current!.Paint.RepaintRims();
    }

    /// <summary>Leaves the menu, but first asks what to do with wheels that were selected but not bought or installed.</summary>
    public void BackFromWheelMenuButton()
    {
        if (BuyWheelsButton.Object.ActiveInHierarchy)
            Ui.AskBeforeLoss(T("DidntBuyWheels"), BackFromWheelMenuAction, "Leave");
        else if (InstallWheelsButton.Object.ActiveInHierarchy)
            Ui.ShowSmallYesNoModalWithGetText(
                "ApplyWheels",
                BackFromWheelMenuActionWithInstall,
                BackFromWheelMenuAction
            );
        else
            BackFromWheelMenuAction();
    }

    void BackFromWheelMenuActionWithInstall()
    {
        InstallRimAndTire();
        BackFromWheelMenuAction();
    }

    void BackFromWheelMenuAction()
    {
        Ui.ShowMenuEnum(MenusEnum.CarModMenu);
        Ui.Lesson.EndLessonOfWheels();
    }

    /// <summary>Removes wheels that were only previewed, however the menu was closed.</summary>
    protected override void Closed()
    {
        if (
            CurrentWheelManager.Living() is not { } wheels
            || PlayerVehicle.Upgrader.Living() is null
            || Offer.Points == 0 && !WheelsDiffer
        )
            return;
        wheels.ResetWheels();
        ResetWheels();
    }

    /// <summary>Restores the wheels that are installed on the vehicle.</summary>
    void ResetWheels()
    {
        if (CurrentWheelManager == null)
            return;
        PlayerVehicle.Upgrader!.WheelFitting.LoadWheelValues();
        Ui.StartRoutine(WaitForRimInit(0.75f, true));
    }

    /// <summary>
    /// The wheels chosen for both axles, to calculate their price, and whether each can be painted. An axle with twin wheels
    /// has two entries, because its second pair of wheels is paid for separately.
    /// </summary>
    IEnumerable<(Goods.Wheel Wheel, bool IsPaintable)> ChosenWheels()
    {
        yield return Of(true, false);
        yield return Of(false, false);
        if (wheelSetupMenuManager.HasTwins(true))
            yield return Of(true, true);
        if (wheelSetupMenuManager.HasTwins(false))
            yield return Of(false, true);
    }

    (Goods.Wheel, bool) Of(bool front, bool dually)
    {
        WheelSet wheels = front ? CurrentWheelManager!.Front : CurrentWheelManager!.Rear;
        return (new(front, dually, wheels.Selected), wheels.HasPaintableMat);
    }

    /// <summary>Calculates the price of the previewed wheels, and shows it with their names and grip.</summary>
    /// <param name="setSliders">Whether to set the size sliders to match the wheels.</param>
    public void CalcRimAndTirePrice(bool setSliders)
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        WheelSet edited = EditedWheels;
        if (setSliders)
            wheelSetupMenuManager.SetSlidersToCurrents(!rearWheelsSelected);
        Offer = WheelOffer.For(build, ChosenWheels());
        rimLister.ShowPrices(PriceOfRim);
        rimLister.PaintImage.Active = edited.HasPaintableMat;
        TireIndexText.Content = Place(
            "tyre_" + WheelCatalogue.TyreNames[edited.Selected.Tire],
            edited.Selected.Tire,
            WheelCatalogue.TyreNames.Length
        );
        for (int id = 0; id < tyreCards.Count; id++)
        {
            (Button card, Text price) = tyreCards[id];
            card.IsChosen = id == edited.Selected.Tire;
            int points = EditedAxles.Sum(front => WheelOffer.PriceOfTyre(build, front, false, id));
            price.Content = points == 0 ? "" : Grouped(points);
        }
        BeadIndexText.Content = Place(
            "beadlock_" + WheelCatalogue.BeadlockNames[edited.Selected.Bead],
            edited.Selected.Bead,
            WheelCatalogue.BeadlockNames.Length
        );
        TireTextureSelectorParent.Active = edited.NumberOfMats >= 2;
        TireTextureText.Content = Place("Sidewall", TireTexture, edited.NumberOfMats);
        BuyWheelsButton.Object.Active = Offer.Points > 0;
        BuyWheelsGoldButton.Object.Active = Offer.Points > 0 && AccountNews.HasExplainedGold;
        BuyWheelsButton.Label = T("BuyAt", Amounts.Amount(Offer.Points, Currency.Points));
        BuyWheelsGoldButton.Label = T("BuyAt", Amounts.Amount(Offer.Gold, Currency.Gold));
        BuyWheelsButton.Kind = Amounts.KindFor(Offer.Points, Currency.Points);
        BuyWheelsGoldButton.Kind = Amounts.KindFor(Offer.Gold, Currency.Gold);
        InstallWheelsButton.Object.Active = Offer.Points == 0 && WheelsDiffer;
        int unlocked = rearWheelsSelected
            ? AuxIndex.RearDuallyUnlocked
            : AuxIndex.FrontDuallyUnlocked;
        ResetWheelToPresetButton.Object.Active = Ui.Workshop.HasDefaultPreset(out _);
        // Tracked vehicles can't have twin wheels, so the controls for them are hidden.
        bool tracks = PlayerVehicle.Upgrader is { cDrivetrain.carController: { tankSteer: true } };
        DuallyUnlockButton.Object.Active = !tracks && build.auxValues[unlocked] != 1;
        if (tracks)
            wheelSetupMenuManager.sliders[WheelSetupSliders.Dually].Object.Active = false;
        if (!WheelsAreBusy)
        {
            if (CurrentWheelManager!.Front.Selected.Tire == WheelManager.FittedFront(build).Tire)
                tireStatsManager.NoteFitted(false);
            if (CurrentWheelManager.Rear.Selected.Tire == WheelManager.FittedRear(build).Tire)
                tireStatsManager.NoteFitted(true);
        }
        tireStatsManager.Refresh(rearWheelsSelected);

        static string Place(string id, int index, int count) =>
            $"{T(id)}  {index + 1}/{Math.Max(1, count)}";
    }

    /// <summary>The axles that are being edited: true for the front axle, false for the rear axle.</summary>
    bool[] EditedAxles => AreAllSelected ? [true, false] : [!rearWheelsSelected];

    /// <summary>The price in points of a rim for the axles that are being edited. All rims in the list can be painted.</summary>
    int PriceOfRim(int rim) =>
        EditedAxles.Sum(front =>
            WheelOffer.PriceOfRims(
                GarageManager.Instance.GetActiveVehiclePreset(),
                new Goods.Wheel(front, false, new WheelParts(rim, 0, 0, 0)),
                true
            )
        );

    /// <summary>Whether the previewed wheels differ from the installed ones.</summary>
    bool WheelsDiffer =>
        !IsConfigurationMatching()
        || !IsFrontWheelSetupValid()
        || !IsRearWheelSetupValid()
        || !NotChangedWheelTexture()
        || wheelSetupMenuManager.AnythingChanged();

    bool IsConfigurationMatching()
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        return CurrentWheelManager!.Front.Selected == WheelManager.FittedFront(build)
            && CurrentWheelManager.Rear.Selected == WheelManager.FittedRear(build);
    }

    bool IsFrontWheelSetupValid() => IsSetupValid(true, wheelSetupMenuManager.HasTwins(true));

    public bool IsRearWheelSetupValid() =>
        IsSetupValid(false, wheelSetupMenuManager.HasTwins(false));

    /// <summary>
    /// Whether an axle already has the kind of wheels that is previewed on it: single wheels, or twin wheels that are paid
    /// for.
    /// </summary>
    /// <param name="front">True for the front axle, false for the rear axle.</param>
    /// <param name="dually">Whether twin wheels are being previewed.</param>
    bool IsSetupValid(bool front, bool dually)
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        float[] setup = front ? build.frontWheelSetup : build.rearWheelSetup;
        if (!dually)
            return setup[WheelSetupSliders.Dually] < 0.99f;
        return setup[WheelSetupSliders.Dually] > 0.99f
            && WheelOffer.For(build, [Of(front, true)]).Points == 0;
    }

    bool NotChangedWheelTexture()
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        CarUpgrader upgrader = PlayerVehicle.Upgrader!;
        return upgrader.WheelFitting.tempFrontTireMat == build.frontTireMaterial
            && upgrader.WheelFitting.tempRearTireMat == build.rearTireMaterial;
    }

    public void AttemptBuyWheels(Currency currency)
    {
        CalcRimAndTirePrice(true);
        Goods.Wheels wheels = new([.. ChosenWheels().Select(static chosen => chosen.Wheel)]);
        Ui.Checkout.Sell(
            T("BuyWheelsQ"),
            Order.ForSelected(wheels, currency, Offer.PriceIn(currency)) with
            {
                Offer = Offer,
                Report = ("Cosmetics", $"Vehicle{Workshop.ModelInView}_Wheels"),
            },
            FinishRimAndTirePurchase
        );
    }

    /// <summary>Called when the previewed wheels are paid for: records the purchase and installs them.</summary>
    void FinishRimAndTirePurchase()
    {
        WheelParts shown = CurrentWheelManager!.Front.Selected;
        Analytics.DesignEvent(
            $"Purchase:Wheel:Vehicle{Workshop.ModelInView}:{shown.Rim}:{shown.Tire}"
        );
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MoneySpend,
            $"Whl: Vehicle{Workshop.ModelInView}:{shown.Rim}:{shown.Tire}"
        );
        InstallRimAndTire();
    }

    /// <summary>Saves the previewed wheels as part of the player's vehicle.</summary>
    void InstallRimAndTire()
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        if (!Session.Current.dailyRaceMode)
        {
            build.FitWheels(CurrentWheelManager!.Front.Selected, CurrentWheelManager.Rear.Selected);
            CarUpgrader upgrader = PlayerVehicle.Upgrader!;
            build.ChooseTyreLook(
                upgrader.WheelFitting.tempFrontTireMat,
                upgrader.WheelFitting.tempRearTireMat
            );
        }
        Ui.UISM.Living()?.PlayUpgradeSound();
        wheelSetupMenuManager.Save();
        DailyGoals.Current.Count(GoalInfo.GoalTypes.CustomizeWheels);
        DailyGoals.Current.Count(GoalInfo.GoalTypes.CustomizeSetup);
        Ui.StartRoutine(WaitForRimInit(0, true));
        PlayerVehicle.Current!.SendPresetRefresh();
    }

    /// <summary>Asks the player whether to buy the option of twin wheels for the edited axle.</summary>
    void TryUnlockDually()
    {
        bool rear = rearWheelsSelected;
        int right = rear ? AuxIndex.RearDuallyUnlocked : AuxIndex.FrontDuallyUnlocked;
        Ui.Checkout.Sell(
            T("unlockDualliesModal" + rear),
            Order.ForSelected(new Goods.Right(right, 1), Currency.Gold, WheelOffer.TwinWheels),
            () => UnlockDuallies(rear)
        );
    }

    void UnlockDuallies(bool rear)
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MoneySpend,
            $"unlocking dually, rear = {rear} veh id = {build.modelId} name = {build.vehicleName} "
        );
        // Shows the twin wheels at once if their axle is still the one being edited.
        if (rear == rearWheelsSelected)
            wheelSetupMenuManager.SetValueById(WheelSetupSliders.Dually, 1);
        CalcRimAndTirePrice(true);
    }
}
