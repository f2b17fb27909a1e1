using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Offers the next level of the engine, the suspension, the wheels or the winch.</summary>
public sealed class UpgradeButton : BaseComponent
{
    /// <summary>Icons of the upgrades, by id.</summary>
    public static readonly string[] Icons = ["engine", "suspension", "tyre", "winch"];

    /// <summary>Ids of their names.</summary>
    public static readonly string[] Names = ["Eng_Lvl", "Susp_Lvl", "Whl_Lvl", "Winch"];

    /// <summary>How the diary calls them.</summary>
    static readonly string[] shortNames = ["Eng", "Susp", "Whl", "Winch"];

    int upgradeID;
    public int upgradeLevel;
    public int maxUpgradeLevel;

    // What the next level costs; 0 at the highest.
    public int pointPrice;
    public int goldPrice;
    public int rpPrice;

    /// <summary>The next level is sold for gold or rare parts only.</summary>
    public bool rpUpgrade;

    Text upgradeLevelText = null!;
    public Text pointPriceText = null!;
    Slider levelBar = null!;
    public Button thisButton = null!;

    internal static UpgradeButton Add(GameObject list, int id, UIManager ui)
    {
        Button button = list.AddButton(
            "",
            () => ui.Workshop.AttemptBuyUpgrade(id),
            ButtonKind.Card
        );
        button.Object.Name = T(Names[id]);
        button.Area.Least = new Vector2(0, 78);
        UpgradeButton made = button.Object.Add<UpgradeButton>();
        (made.upgradeID, made.thisButton) = (id, button);
        Row line = button.Object.AddRow("Line");
        (line.Padding, line.Gap) = (new Vector2(18, 0), 16);
        line.Get<RectArea>()!.Fill();
        line.Object.AddIcon(Icons[id], Tone.Quiet);
        Column middle = line.Object.AddColumn("Names").Growing();
        middle.Gap = 6;
        Row names = middle.Object.AddRow("Name");
        names.Object.AddText(T(Names[id] + "Buy"), TextStyle.Strong).Growing();
        made.upgradeLevelText = names.Object.AddText("", TextStyle.Small, Tone.Quiet);
        Row below = middle.Object.AddRow("Level");
        made.levelBar = below.Object.AddBar(0).Growing();
        made.pointPriceText = below.Object.AddText("", TextStyle.Small);
        return made;
    }

    /// <summary>Takes level and prices from the build of the vehicle in view.</summary>
    public void SetUpButton()
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        maxUpgradeLevel = VehiclePriceSerializer.Instance.HighestLevel(build.modelId, upgradeID);
        ref int level = ref build.UpgradeLevel(upgradeID);
        upgradeLevel = level = Math.Min(level, maxUpgradeLevel);
        bool isHighest = level == maxUpgradeLevel;
        pointPrice =
            isHighest || Banner.Instance.freeUpgradeMode
                ? 0
                : Banner.SalePrice(
                    VehiclePriceSerializer.Instance.GetUpgradePrice(
                        build.modelId,
                        upgradeID,
                        level + 1
                    )
                );
        goldPrice = MoneyManager.ConvertPtsToGoldForBuy(pointPrice, false);
        rpPrice = MoneyManager.ConvertGoldToRpForBuy(goldPrice);
        rpUpgrade = !isHighest && IsRare(build.modelId, upgradeID, level);
        thisButton.Interactable = !isHighest;
        upgradeLevelText.Content = T("LevelOf", level, maxUpgradeLevel);
        levelBar.Value = maxUpgradeLevel == 0 ? 1 : (float)level / maxUpgradeLevel;
        pointPriceText.Object.Active = !isHighest;
        pointPriceText.Content = rpUpgrade
            ? $"{Amounts.Amount(goldPrice, Currency.Gold)}   {Amounts.Amount(rpPrice, Currency.RareParts)}"
            : $"{Amounts.Amount(pointPrice, Currency.Points)}   {Amounts.Amount(goldPrice, Currency.Gold)}";
    }

    /// <summary>The best levels aren't sold for points.</summary>
    static bool IsRare(int model, int id, int level) =>
        id switch
        {
            0 => level >= 3,
            1 => level >= 4,
            2 => level >= (model == 19 ? 4 : 6),
            _ => false,
        };

    /// <summary>Notes in the diary that a level was bought.</summary>
    public void ReportLevel()
    {
        SetUpButton();
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.UpgBuy,
            $"Cat {shortNames[upgradeID]}, level {upgradeLevel}, veh {GarageManager.Instance.GetActiveVehiclePreset().vehicleName}"
        );
    }
}
