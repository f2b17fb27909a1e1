using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;
using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>
/// Menu for bolt-on parts: categories at the bottom, their parts in the panel. A selected part is shown on the vehicle, but
/// stays only if the player owns it.
/// </summary>
sealed class PartsScreen : Screen
{
    /// <summary>
    /// Camera angles for each category of parts: degrees around the vehicle, clockwise from its nose, and the tilt.
    /// </summary>
    static readonly (float Around, float Pitch)[] ModsCameraRotations =
    [
        (28, 4), // camera angles for parts at the front
        (152, 4), // camera angles for parts at the rear
        (40, 22), // camera angles for parts on the roof
        (72, 3), // camera angles for parts on the sides
        (18, 4), // camera angles for grilles
        (22, 3), // camera angles for headlights
        (26, 18), // camera angles for hoods
        (162, 6), // camera angles for tailgates
        (164, 3), // camera angles for taillights
        (55, 5), // camera angles for fender flares
        (135, 16), // camera angles for beds
        (75, 5), // camera angles for body armour
        (60, 14), // camera angles for cages
        (65, 6), // camera angles for window tint
        (140, 3), // camera angles for exhausts
        (28, 4), // camera angles for horns
    ];

    readonly PartCategoryManager partCategoryManager;
    readonly PartsLister partsLister;
    readonly SpareAndGearSelector spareAndGearSelector;
    readonly Button CycleLightsButton;

    /// <summary>Button that buys the shown part for points. <see cref="BuyPartGoldButton"/> buys it for gold.</summary>
    readonly Button BuyPartButton;
    readonly Button BuyPartGoldButton;
    readonly Button InstallPartButton;
    readonly Button UninstallPartButton;
    readonly GameObject buttonsToBuy;
    readonly Text PartIndexText;

    /// <summary>Text that says how the shown part changes the vehicle's strength and weight.</summary>
    readonly Text effect;

    /// <summary>Parts that come off with the shown one, or the reason why it can't be fitted.</summary>
    readonly Text notice;

    /// <summary>
    /// Button that jumps to the next part belonging to one of the model's equipment packages; hidden if there is none.
    /// </summary>
    readonly Button SkipToSpecButton;

    /// <summary>Text that says that parts were skipped because they don't fit together with those already on the vehicle.</summary>
    readonly GameObject skipText;

    /// <summary>Manages the bolt-on parts of the vehicle in view; null until a vehicle is loaded.</summary>
    public AttachmentManager? CurrentAttachmentManager { get; private set; }

    /// <summary>Number of the category whose parts are shown.</summary>
    int currentPartType;

    public PartsScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        (GameObject panel, GameObject free) = root.AddWorkbenchWithFoot(
            ui,
            T("Parts"),
            EndPartPreview
        );
        PartIndexText = panel.AddStepper(SelectNextPart).Name;
        effect = panel.AddText("", TextStyle.Small, Tone.Quiet);
        effect.Wrap = true;
        Text skipped = panel.AddText(T("PartSkipped"), TextStyle.Small, Tone.Quiet);
        skipped.Wrap = true;
        skipText = skipped.Object;
        GameObject list = panel.AddScroll();
        partsLister = list.Add<PartsLister>();
        (partsLister.entryParent, partsLister.Chosen) = (list, SelectAttachmentByIndex);
        spareAndGearSelector = root.Add<SpareAndGearSelector>();
        SpareAndGearSelector carried = spareAndGearSelector;
        carried.SpareToggle = panel.AddToggle(T("SpareWheel"), false, carried.OnSpareToggle);
        carried.GearToggle = panel.AddToggle(T("Gear"), false, carried.OnGearToggle);
        carried.SpareToggle.Object.Active = carried.GearToggle.Object.Active = false;
        CycleLightsButton = panel.AddButton(
            T("LightBar"),
            () => CurrentAttachmentManager.Living()?.CycleLights(),
            icon: "lights"
        );
        SkipToSpecButton = panel.AddButton(T("ToPackagePart"), SelectNextSpecIndex, icon: "star");
        notice = panel.AddText("", TextStyle.Small, Tone.Accent);
        notice.Wrap = true;
        Column buy = panel.AddColumn("Buy");
        buttonsToBuy = buy.Object;
        BuyPartButton = Price(Currency.Points);
        BuyPartGoldButton = Price(Currency.Gold);
        InstallPartButton = panel.AddButton(T("Install"), InstallPart, ButtonKind.Main);
        UninstallPartButton = panel.AddButton(T("TakeOff"), UninstallPart);
        partCategoryManager = root.Add<PartCategoryManager>();
        GameObject bar = free.AddGrid(columns: PartCategoryManager.Columns).Object;
        (partCategoryManager.contentParent, partCategoryManager.Chosen) = (bar, SetPartType);

        Button Price(Currency currency) =>
            buy.Object.AddButton("", () => AttemptBuyPart(currency), ButtonKind.Main);
    }

    /// <summary>Begins with the first category that has parts.</summary>
    protected override void Open()
    {
        if (PlayerVehicle.Object == null)
            return;
        CurrentAttachmentManager = PlayerVehicle.Current!.attachmentManager;
        partCategoryManager.PopulateScrollSnap(CurrentAttachmentManager!);
        if (partCategoryManager.categoryIDs.Count > 0)
            SetPartType(0);
    }

    /// <summary>
    /// Shows the parts of another category. <c>buttonIndex</c> is the index of the category's button in the bar at the bottom
    /// of the screen.
    /// </summary>
    void SetPartType(int buttonIndex)
    {
        AttachmentManager parts = CurrentAttachmentManager!;
        currentPartType = partCategoryManager.categoryIDs[buttonIndex];
        partCategoryManager.RefreshAllInteractables(buttonIndex);
        parts.PreviewAttachment(
            currentPartType,
            parts.GetFirstInstalledAttachment(currentPartType),
            true
        );
        LookAtPart();
        skipText.Active = false;
        partsLister.Spawn(parts, FirstOptions);
        RefreshPartBuyButton();
    }

    public void SelectNextPart(bool forwards)
    {
        AttachmentManager parts = CurrentAttachmentManager!;
        bool skipped = parts.GetNextAttId(forwards);
        SelectAttachmentByIndex(parts.tempAttachmentIndex);
        skipText.Active = skipped;
    }

    /// <summary>Fits a part of the current category for preview.</summary>
    public void SelectAttachmentByIndex(int index)
    {
        CurrentAttachmentManager!.PreviewAttachment(currentPartType, index, true);
        LookAtPart();
        skipText.Active = false;
        RefreshPartBuyButton();
        Ui.UISM.Living()?.PlaySlider(true);
    }

    /// <summary>
    /// Turns the camera to where the part sits: most sit where their category does, but a snorkel is on one side only, and
    /// a crane stands at the rear.
    /// </summary>
    void LookAtPart()
    {
        (float around, float pitch) = ModsCameraRotations[currentPartType];
        if (CurrentAttachmentManager!.MiddleOfPreviewed is { } middle)
        {
            bool isBehind = middle.Z < -0.7f;
            if (MathF.Abs(middle.X) > 0.25f)
                around = MathF.Sign(middle.X) * (isBehind ? 128 : 52);
            else if (MathF.Abs(middle.Z) > 0.7f && isBehind != around > 90)
                around = 180 - around;
        }
        Ui.Viewpoint.LookFrom(around, pitch);
    }

    /// <summary>
    /// Ids of the parts in the current category that belong to one of the model's equipment packages. The list marks them
    /// with a star, and a button jumps from one to the next.
    /// </summary>
    int[] FirstOptions =>
        CurrentAttachmentManager!
            .vehicleInfo!.vehicleDataContainer!.specData.partialSpecDatas.FirstOrDefault()
            ?.PartialSpecs.LastOrDefault(entry => (int)entry.category == currentPartType)
            ?.firstOptions
        ?? [];

    public void SelectNextSpecIndex()
    {
        int[] options = FirstOptions;
        if (options.Length == 0)
            return;
        int shown = CurrentAttachmentManager!.tempAttachmentIndex;
        int next = Array.Find(options, id => id > shown);
        SelectAttachmentByIndex(next > shown ? next : options[0]);
    }

    /// <summary>Describes a part's effect, compared with the stock vehicle.</summary>
    static string EffectOf(AttachmentInfo part) =>
        EffectOf(part.weight, part.affectHealth) is { Length: > 0 } effect
            ? effect
            : T("PartLooks");

    /// <summary>Describes a change in weight (kilograms) and strength (as a share); empty if there is none.</summary>
    internal static string EffectOf(float kilograms, float strength)
    {
        List<string> changes = [];
        Add("Strength", strength * 100, "%");
        (float weight, string unit) = Weight(kilograms);
        Add("Weight", weight, unit);
        return string.Join("   ", changes);

        // A line may end between two changes, but not within one.
        void Add(string id, float change, string of)
        {
            if (MathF.Abs(change) >= 0.5f)
                changes.Add($"{T(id)} {change:+0;-0} {of}".Replace(' ', '\u00a0'));
        }
    }

    /// <summary>Names the other parts that come off when the shown part is fitted or removed; empty if none do.</summary>
    static string SideEffect(AttachmentManager parts) =>
        string.Join(", ", parts.ComesOffToo().Select(static name => T("part_" + name)))
            is { Length: > 0 } names
            ? T("PartTakesOff", names)
            : "";

    /// <summary>Shows the buttons that apply to the current part: buy, fit or remove.</summary>
    void RefreshPartBuyButton()
    {
        AttachmentManager parts = CurrentAttachmentManager!;
        PartOffer offer = Offer;
        bool fits = parts.CanBeFitted(parts.tempType, parts.tempAttachmentIndex);
        string sideEffect = fits
            ? SideEffect(parts)
            : PartEntry.Hindrance(parts, parts.tempAttachmentIndex);
        (notice.Content, notice.Object.Active) = (sideEffect, sideEffect != "");
        BuyPartButton.Object.Active = fits && !parts.tempOwned;
        BuyPartButton.Label = T("BuyAt", Amounts.Amount(offer.Points, Currency.Points));
        BuyPartGoldButton.Object.Active =
            fits && !parts.tempOwned && offer.Points != 0 && AccountNews.HasExplainedGold;
        BuyPartGoldButton.Label = T("BuyAt", Amounts.Amount(offer.Gold, Currency.Gold));
        BuyPartButton.Kind = Amounts.KindFor(offer.Points, Currency.Points);
        BuyPartGoldButton.Kind = Amounts.KindFor(offer.Gold, Currency.Gold);
        effect.Content = parts.QuickGetAttInfo(parts.tempType, parts.tempAttachmentIndex)
            is { } info
            ? EffectOf(info)
            : "";
        SkipToSpecButton.Object.Active = FirstOptions.Length > 0;
        CycleLightsButton.Object.Active = (AttachmentCategories)currentPartType switch
        {
            AttachmentCategories.Front => parts.FrontLights.Length > 0,
            AttachmentCategories.Top => parts.RoofLights.Length > 0,
            _ => false,
        };
        InstallPartButton.Object.Active = fits && parts.tempOwned && !parts.tempInstalled;
        UninstallPartButton.Object.Active = parts.tempInstalled && parts.tempUninstallable;
        partsLister.Refresh();
        // The left key leads back from the categories to the price of the part that is tried on, or else to the list of parts.
        partCategoryManager.LeadLeft(
            BuyPartButton.Object.Active ? buttonsToBuy : partsLister.Selected
        );
        PartIndexText.Content = partsLister.Place;
        spareAndGearSelector.Refresh(parts);
    }

    /// <summary>The price of the shown part.</summary>
    PartOffer Offer =>
        PartOffer.For(
            CurrentAttachmentManager!.vehicleInfo!,
            CurrentAttachmentManager.tempType,
            CurrentAttachmentManager.tempAttachmentIndex
        );

    public void AttemptBuyPart(Currency currency)
    {
        AttachmentManager parts = CurrentAttachmentManager!;
        Goods.Part part = new(parts.tempType, parts.tempAttachmentIndex);
        PartOffer offer = Offer;
        Ui.Checkout.Sell(
            $"{T("BuyPartQ")} {SideEffect(parts)}".TrimEnd(),
            Order.ForSelected(part, currency, offer.PriceIn(currency)) with
            {
                Offer = offer,
                Report = ("Cosmetics", $"Vehicle{Workshop.ModelInView}_Part{parts.tempName}"),
            },
            PurchasePart,
            T("part_" + parts.tempName)
        );
    }

    /// <summary>Buys the shown part and fits it, so that the player sees it.</summary>
    void PurchasePart()
    {
        AttachmentManager parts = CurrentAttachmentManager!;
        parts.PurchaseAndInstallAttachment(true);
        Analytics.DesignEvent($"Purchase:Cosmetic:Vehicle{Workshop.ModelInView}:{parts.tempName}");
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MoneySpend,
            $"att: Vehicle{Workshop.ModelInView}_Part{parts.tempName}"
        );
        PartFitted();
    }

    public void InstallPart()
    {
        CurrentAttachmentManager!.InstallAttachment(true);
        PartFitted();
    }

    void PartFitted()
    {
        DailyGoals.Current.Count(GoalInfo.GoalTypes.InstallNewPart);
        PartsChanged();
    }

    public void UninstallPart()
    {
        CurrentAttachmentManager!.UninstallAttachment(true);
        PartsChanged();
    }

    void PartsChanged()
    {
        RefreshPartBuyButton();
        Ui.UISM.Living()?.PlayUpgradeSound();
    }

    /// <summary>Removes parts that were only previewed, however the menu was closed.</summary>
    protected override void Closed()
    {
        if (CurrentAttachmentManager.Living() is not { } parts)
            return;
        parts.StopAllFlashing();
        parts.Choose(-1, -1);
        parts.LoadInstalledAttachments();
    }

    public void EndPartPreview()
    {
        NativeManager.SaveData(false, false);
        Ui.ShowMenuEnum(MenusEnum.CarModMenu);
        Ui.Lesson.EndLessonOfParts();
    }
}
