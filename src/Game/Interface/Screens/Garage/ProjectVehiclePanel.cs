using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// The menu for vehicles that the player restores. It shows the progress of each, and a button that finishes it for gold or,
/// when its missions are done, takes it into the garage.
/// </summary>
sealed class ProjectVehiclePanel : Screen
{
    /// <summary>Seconds after a purchase in which another press is ignored, so that nothing is bought twice.</summary>
    const float PurchasePause = 3;

    readonly Text NameText;
    readonly Text ProgressText;
    public Slider ProgressBar { get; }
    readonly Text InstructionsText;

    /// <summary>The things that the vehicle still needs, and the ways there.</summary>
    readonly FavourWays ways;
    readonly Button CompleteButton;

    /// <summary>Id of the shop item that completes the restoration of the selected vehicle.</summary>
    string finalizerId = "";

    /// <summary>The price of the offered purchase in gold.</summary>
    public int goldPrice;
    double lastPurchaseTime = double.NegativeInfinity;

    static PlayerGarageData Garage => GarageManager.Instance.garageData;

    public ProjectVehiclePanel(GameObject root, UIManager ui)
        : base(root, ui)
    {
        TouchpadUiFinder.AddTo(root);
        GameObject page = root.AddPage(
            T("Projects"),
            () =>
            {
                PrepToGoBack();
                ui.ShowMenuEnum(MenusEnum.CarSelectionMenu);
            }
        );
        VehicleView.Add(root, page.AddSpace());
        Row foot = page.AddRow("Foot");
        foot.Object.AddSpace();
        GameObject facts = foot.Object.AddPanel();
        facts.Get<RectArea>()!.Size = new Vector2(680, 0);
        Row head = facts.AddRow("Head");
        NameText = head.Object.AddText("LIL TIMMY", TextStyle.Title).Growing();
        head.Object.AddButton("", () => CycleCar(false), icon: "left").PageStep = -1;
        head.Object.AddButton("", () => CycleCar(true), icon: "right").PageStep = 1;
        ProgressText = facts.AddText(T("restorationProgress", 70), TextStyle.Body, Tone.Accent);
        ProgressBar = facts.AddBar(0);
        InstructionsText = facts.AddParagraph(T("completeMoreSpecialMissions"));
        ways = new FavourWays(facts, ui);
        CompleteButton = facts.AddButton(
            T("completeNowGold", 400),
            BuyVehicleForGold,
            ButtonKind.Main,
            "wrench"
        );
        root.AddBalances(ui, takesParts: true);
        root.AddMenuKeys(steps: "KeyNextTruck");
    }

    protected override void Open() => PrepProjectVehicleMenu();

    /// <summary>Shows the progress of the selected restoration project, and turns the camera to its vehicle.</summary>
    public void PrepProjectVehicleMenu()
    {
        if (
            Ui.Yard is not { } yard
            || Garage.ownedProjects?.ElementAtOrDefault(yard.activeProjectCar) is not { } project
        )
            return;
        int track = project.auxValues[AuxIndex.ProjectTrack];
        int done = Math.Min(SpecialMissionManager.StageOf(track), GarageManager.ProjectSteps);
        int left = GarageManager.ProjectSteps - done;
        project.Restore(left);
        NameText.Content = VehicleNames.Of(project);
        int driven = Math.Min(SpecialMissionManager.DrivenOf(track), GarageManager.ProjectSteps);
        ProgressText.Content = Labels.T("restorationProgress", 10 * driven);
        ProgressBar.Value = driven / (float)GarageManager.ProjectSteps;
        string lacking = FavourList.Tell(track, done);
        InstructionsText.Content =
            lacking != ""
                ? lacking
                : Labels.T(left > 0 ? "completeMoreSpecialMissions" : "vehicleReadyForGarage");
        if (AccountNews.PartsForStory(track) is { Length: > 0 } parts)
            InstructionsText.Content += $" {Labels.T("StoryWants", parts)}";
        if (left > 0)
            ways.Show(track, done);
        else
            ways.Hide();
        finalizerId = Garage.projectFinalizerIds?.ElementAtOrDefault(yard.activeProjectCar) ?? "";
        goldPrice = ProjectOffer.GoldFor(project, finalizerId);
        CompleteButton.Label =
            left > 0 ? Labels.T("completeNowGold", goldPrice) : Labels.T("VehicleComplete");
        // To a player without the gold, an offer that stands out would only seem pushy.
        bool canPay = MoneyManager.Instance!.Balance(Currency.Gold) >= goldPrice;
        CompleteButton.Kind = left == 0 || canPay ? ButtonKind.Main : ButtonKind.Plain;
        CompleteButton.Object.Active = left == 0 || BackendLogin.Instance.LoggedIn;
        if (
            yard.projectCars.ElementAtOrDefault(yard.activeProjectCar) is not { } car
            || car == null
        )
            return;
        yard.SetCameraPosition(car);
        // Turns the camera to the vehicle's front. Seen from the side, it would be hidden by the vehicles next to it.
        Ui.Viewpoint.Face(car.EulerAngles.Y + 205, 9);
        car.Get<Axles>()?.SetWheels();
    }

    public void CycleCar(bool forwards)
    {
        if (Ui.Yard is not { projectCars.Count: > 0 } yard)
            return;
        yard.CycleProject(forwards);
        PrepProjectVehicleMenu();
    }

    /// <summary>
    /// Selects the player's own vehicle again and turns the camera to it, when he leaves the menu of restoration projects.
    /// </summary>
    public void PrepToGoBack()
    {
        if (Ui.Yard.Living() is not { } yard)
            return;
        yard.SelectOwnedCar(GarageManager.Instance.activeGarageId, out float yaw);
        Ui.Viewpoint.Face(yaw);
    }

    /// <summary>Takes the vehicle into the garage if its restoration is complete; otherwise offers to complete it for gold.</summary>
    public void BuyVehicleForGold()
    {
        if (
            Ui.Yard is not { } yard
            || Garage.ownedProjects?.ElementAtOrDefault(yard.activeProjectCar) is not { } project
        )
            return;
        int track = project.auxValues[AuxIndex.ProjectTrack];
        if (project.auxValues[AuxIndex.ProjectStepsLeft] == 0)
            Ui.Checkout.Buy(
                new Order(new Goods.Project(track, finalizerId), Currency.Points, 0),
                ShowFinishedProject
            );
        else
            Offer(
                Labels.T("completeNowModal"),
                () =>
                    InitProjectVehiclePurchase(
                        new Goods.Project(track, finalizerId),
                        ShowFinishedProject
                    )
            );
    }

    void Offer(string question, Action buy)
    {
        if (!Ui.Checkout.CanPay(goldPrice, Currency.Gold))
            return;
        Ui.Checkout.AskPrice(question, Amounts.Amount(goldPrice, Currency.Gold), buy);
    }

    void InitProjectVehiclePurchase(Goods.Project project, Action bought)
    {
        if (Clock.Time < lastPurchaseTime + PurchasePause)
            return;
        lastPurchaseTime = Clock.Time;
        Ui.Checkout.Buy(new Order(project, Currency.Gold, goldPrice), bought);
    }

    void ShowFinishedProject()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.CarSelectionMenu);
        Ui.YardWalk.ReinitGarage();
    }
}
