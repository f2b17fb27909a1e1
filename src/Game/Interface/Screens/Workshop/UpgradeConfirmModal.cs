using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Sells the next level of an upgrade in each currency it can be had for, or all levels at once for gold.</summary>
public sealed class UpgradeConfirmModal : Component
{
    Picture TypeImage = null!;
    Text TitleText = null!;
    Text LevelText = null!;
    Text BodyText = null!;

    /// <summary>For points, gold and rare parts.</summary>
    public Button[] BuyButtons = [];
    Button MaxButton = null!;

    int tempType;
    int tempMaxLvl;
    int maxOutPrice;

    internal static void Build(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Large);
        UpgradeConfirmModal made = root.Add<UpgradeConfirmModal>();
        Row head = panel.AddRow("Head");
        head.Gap = 18;
        made.TypeImage = head.Object.AddIcon(UpgradeButton.Icons[0], Tone.Accent);
        made.TitleText = head.Object.AddText("", TextStyle.Heading).Growing();
        made.LevelText = head.Object.AddText("", TextStyle.Strong, Tone.Quiet);
        made.BodyText = panel.AddParagraph("", Tone.Normal);
        Row prices = panel.AddRow("Prices");
        made.BuyButtons =
        [
            .. Enum.GetValues<Currency>()
                .Select(currency =>
                    prices
                        .Object.AddButton(
                            "",
                            () => ui.StartUpgradePurchase(currency),
                            ButtonKind.Main
                        )
                        .Growing()
                ),
        ];
        made.BuyButtons[0].IsFirst = true;
        Row foot = panel.AddRow("Buttons");
        foot.Along = Align.End;
        made.MaxButton = foot.Object.AddButton("", made.BuyMax).Growing();
        Button back = foot.Object.AddButton(T("KeyBack"), () => ui.Leave(root)).Wide(Room.Small);
        back.IsBack = true;
    }

    /// <summary>Shows a price of 0 only to newcomers, whose first upgrade is free. The last price is that of all remaining levels, in points.</summary>
    public void PrepUpgradeConfirmModal(
        int upgradeType,
        int pointPrice,
        int goldPrice,
        int rpPrice,
        int maxPrice,
        int maxLevel
    )
    {
        bool isTaught = GameStateManager.Instance.ftueActive;
        int[] prices = isTaught ? [0, 0, 0] : [pointPrice, goldPrice, rpPrice];
        for (int i = 0; i < BuyButtons.Length; i++)
        {
            BuyButtons[i].Object.Active = isTaught ? i == 0 : prices[i] != 0;
            BuyButtons[i].Label = Amount(prices[i], (Currency)i);
        }
        TypeImage.Sprite = Sprite.Icon(UpgradeButton.Icons[upgradeType]);
        string name = UpgradeButton.Names[upgradeType];
        (TitleText.Content, BodyText.Content) = (T(name), T(name + "Help"));
        (tempType, tempMaxLvl) = (upgradeType, maxLevel);
        int level = GarageManager.Instance.GetActiveVehiclePreset().UpgradeLevel(upgradeType);
        LevelText.Content = T("LevelOf", Math.Min(level + 1, maxLevel), maxLevel);
        maxOutPrice = MoneyManager.ConvertPtsToGoldForBuy(maxPrice, false);
        MaxButton.Object.Active = !isTaught && level < maxLevel;
        MaxButton.Label = $"{T("AllLevels")}  {Amount(maxOutPrice, Currency.Gold)}";
    }

    public void BuyMax()
    {
        UIManager ui = UIManager.Instance!;
        if (ui.CanPay(maxOutPrice, Currency.Gold))
            ui.ShowSmallYesNoModal(
                T($"maxUpgrade{tempType}", Amount(maxOutPrice, Currency.Gold)),
                () =>
                {
                    int type = tempType;
                    ui.Buy(
                        Order.ForSelected(
                            new Goods.Level(type, tempMaxLvl),
                            Currency.Gold,
                            maxOutPrice
                        ),
                        () => ui.ShowUpgrade(type)
                    );
                },
                null
            );
    }
}
