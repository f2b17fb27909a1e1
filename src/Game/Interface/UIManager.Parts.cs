using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>The menu of bolt-on parts: each is tried on when it is chosen, and only stays if it is the player's.</summary>
public partial class UIManager
{
    /// <summary>From where each category is seen best: degrees around the vehicle, clockwise from its nose, and the camera's tilt.</summary>
    static readonly (float Around, float Pitch)[] ModsCameraRotations =
    [
        (28, 4), // front
        (152, 4), // rear
        (40, 22), // top
        (72, 3), // mid
        (18, 4), // fascia
        (22, 3), // headlights
        (26, 18), // hoods
        (162, 6), // tailgate
        (164, 3), // taillights
        (55, 5), // fender flares
        (135, 16), // beds
        (75, 5), // body armour
        (60, 14), // cages
        (65, 6), // window tint
        (140, 3), // exhaust
        (28, 4), // horns
    ];

    /// <summary>Of the vehicle in view.</summary>
    public AttachmentManager? CurrentAttachmentManager;

    /// <summary>The category shown.</summary>
    int currentPartType;
    public PartCategoryManager partCategoryManager = null!;
    public PartsLister partsLister = null!;
    public SpareAndGearSelector spareAndGearSelector = null!;
    public Button CycleLightsButton = null!;

    /// <summary>Buys the part for points; the other one for gold.</summary>
    public Button BuyPartButton = null!;
    public Button BuyPartGoldButton = null!;
    public Button InstallPartButton = null!;
    public Button UninstallPartButton = null!;
    public Text PartIndexText = null!;

    /// <summary>Says that parts were passed over because they can't be worn beside the others.</summary>
    public GameObject skipText = null!;

    /// <summary>Turns the camera to a side of the vehicle: degrees around it, clockwise from its nose.</summary>
    internal void LookFrom(float around, float pitch)
    {
        if (startGame == null || startGame!.selectedCar == null)
            return;
        // In a level the chase camera's heading counts from the vehicle's, and a workshop adds 130 to it.
        float heading = isMenu ? startGame.selectedCar!.EulerAngles.Y : -130;
        // The shorter way round.
        camXrotation += Angles.Difference(camXrotation, heading + around + 180);
        camYrotation = pitch;
        autoRotate = false;
        staticFrames = 0;
    }

    public void ShowPartsMenu() =>
        AskToMend(
            GarageManager.Instance.IsCurrentCarVisuallyDamaged(),
            "VisualRepairNeeded",
            static vehicle => vehicle.RepairVisualsOnly(),
            () =>
            {
                ShowMenuEnum(MenusEnum.CarVisualModMenu);
                PrepareVisualModMenu();
            }
        );

    /// <summary>Begins with the first category that has parts.</summary>
    public void PrepareVisualModMenu()
    {
        CurrentAttachmentManager = startGame!.selectedCar!.Get<VehicleInfo>()!.attachmentManager;
        partCategoryManager.PopulateScrollSnap(CurrentAttachmentManager!);
        SetPartType(0);
        // The frame can only be put over what has been laid out.
        if (GameStateManager.Instance is { ftueActive: true, ftueStage: 5 })
            StartDelayedAction(0.1f, FtueContinueStage3Bumpers);
    }

    /// <summary>Shows the category of a button of the bar.</summary>
    public void SetPartType(int buttonIndex)
    {
        AttachmentManager parts = CurrentAttachmentManager!;
        currentPartType = partCategoryManager.categoryIDs[buttonIndex];
        partCategoryManager.RefreshAllInteractables(buttonIndex);
        (float around, float pitch) = ModsCameraRotations[currentPartType];
        LookFrom(around, pitch);
        parts.PreviewAttachment(
            currentPartType,
            parts.GetFirstInstalledAttachment(currentPartType),
            true
        );
        skipText.Active = false;
        partsLister.Spawn(parts);
        RefreshPartBuyButton();
    }

    public void SelectNextPart(bool forwards)
    {
        AttachmentManager parts = CurrentAttachmentManager!;
        bool skipped = parts.GetNextAttId(forwards);
        SelectAttachmentByIndex(parts.tempAttachmentIndex);
        skipText.Active = skipped;
    }

    /// <summary>Tries a part of the category on.</summary>
    public void SelectAttachmentByIndex(int index)
    {
        CurrentAttachmentManager!.PreviewAttachment(currentPartType, index, true);
        skipText.Active = false;
        RefreshPartBuyButton();
        if (UISM != null)
            UISM!.PlaySlider(true);
    }

    /// <summary>The next light bar on the part that is shown.</summary>
    public void CycleLight() => CurrentAttachmentManager.Living()?.CycleLights();

    /// <summary>Offers what can be done with the part that is shown.</summary>
    void RefreshPartBuyButton()
    {
        AttachmentManager parts = CurrentAttachmentManager!;
        parts.RefreshOwnedAndInstalled();
        int price = parts.currentPrice;
        BuyPartButton.Object.Active = !parts.tempOwned;
        BuyPartButton.Label = Amount(price, Currency.Points);
        BuyPartGoldButton.Object.Active = !parts.tempOwned && price != 0;
        BuyPartGoldButton.Label = Amount(
            MoneyManager.ConvertPtsToGoldForBuy(price, true),
            Currency.Gold
        );
        CycleLightsButton.Object.Active = (AttachmentCategories)currentPartType switch
        {
            AttachmentCategories.Front => parts.FrontLights.Length > 0,
            AttachmentCategories.Top => parts.RoofLights.Length > 0,
            _ => false,
        };
        InstallPartButton.Object.Active = parts.tempOwned && !parts.tempInstalled;
        UninstallPartButton.Object.Active = parts.tempInstalled && parts.tempUninstallable;
        partsLister.Refresh();
        PartIndexText.Content = partsLister.Place;
        spareAndGearSelector.Refresh();
    }

    public void AttemptPurchasePart() => AttemptBuyPart(Currency.Points);

    public void AttemptPurchasePartGold() => AttemptBuyPart(Currency.Gold);

    void AttemptBuyPart(Currency currency)
    {
        AttachmentManager parts = CurrentAttachmentManager!;
        int price =
            currency == Currency.Points
                ? parts.currentPrice
                : MoneyManager.ConvertPtsToGoldForBuy(parts.currentPrice, true);
        if (!CanPay(price, currency))
            return;
        Goods.Part part = new(parts.tempType, parts.tempAttachmentIndex);
        string name = $"Vehicle{ModelInView}_Part{parts.tempName}";
        AskPrice(
            Labels.T("BuyPartQ"),
            Amount(price, currency),
            () =>
                Buy(
                    Order.ForSelected(part, currency, price) with
                    {
                        Report = ("Cosmetics", name),
                    },
                    PurchasePart
                )
        );
    }

    static int ModelInView => GarageManager.Instance.GetActiveVehiclePreset().modelId;

    /// <summary>The part that is shown is the player's now, and he wants to see it.</summary>
    void PurchasePart()
    {
        AttachmentManager parts = CurrentAttachmentManager!;
        parts.PurchaseAndInstallAttachment(true);
        Analytics.DesignEvent($"Purchase:Cosmetic:Vehicle{ModelInView}:{parts.tempName}");
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MoneySpend,
            $"att: Vehicle{ModelInView}_Part{parts.tempName}"
        );
        PartsChanged();
    }

    public void InstallPart()
    {
        CurrentAttachmentManager!.InstallAttachment(true);
        GameStateManager game = GameStateManager.Instance;
        game.sessionPartsInstalled++;
        game.RefreshGoals();
        PartsChanged();
    }

    public void UninstallPart()
    {
        CurrentAttachmentManager!.UninstallAttachment(true);
        HideModalEnum(ModalsEnum.HighlightBlocker);
        PartsChanged();
    }

    void PartsChanged()
    {
        RefreshPartBuyButton();
        SetupStats();
        if (UISM != null)
            UISM!.PlayUpgradeSound();
    }

    /// <summary>Leaves the menu: what was only tried on comes off.</summary>
    public void EndPartPreview()
    {
        if (CurrentAttachmentManager is { } parts && parts != null)
        {
            parts.StopAllFlashing();
            parts.tempType = parts.tempAttachmentIndex = -1;
            parts.LoadInstalledAttachments();
        }
        NativeManager.SaveData(false, false);
        ShowMenuEnum(MenusEnum.CarModMenu);
        GameStateManager game = GameStateManager.Instance;
        if (game is not { ftueActive: true, ftueStage: 5 })
            return;
        game.ftueStage = 6;
        ShowCharMessageLocalized("ftueStage3Title8", "ftueStage3Body8", EndFtue);
    }
}
