using static Vostrane.Game.Labels;
using static Vostrane.Game.MenuGarageCarSpawner;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Lets the player choose a section of the dealership, such as new vehicles.</summary>
sealed class ShopCategoriesScreen : Screen
{
    /// <summary>Button that opens the dealership's list of new vehicles.</summary>
    readonly GameObject stock;

    public ShopCategoriesScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        GameObject page = root.AddPage(T("Dealership"), () => ui.ShowMenuEnum(MenusEnum.MainMenu));
        page.AddSale(Banner.Instance.VehicleSale, "VehicleSale");
        Row large = page.AddRow("Stock").Growing(1.25f);
        Row classes = page.AddRow("Classes").Growing();
        Add(large, ShopMode.Stock, ShopMode.Premium, ShopMode.OwnedShowroom);
        Add(classes, ShopMode.Crawlers, ShopMode.Allrounders, ShopMode.Racers, ShopMode.Brawlers);
        ui.Lesson.DisableInFtue.Add(page.Parent!.Find("Head")!.GetInChildren<Button>(true)!.Object);
        stock = large.Object.Children[0];
        // A new player can afford nothing in the other sections yet. They stay in view: the first one alone would fill the
        // screen with a single picture, which nobody takes for a menu.
        ui.Lesson.NonInteractableInFtue.AddRange(
            page.GetAllInChildren<Button>(true).Where(card => card.Object != stock)
        );
        root.AddBalances(ui);
        // A new player can't go back before he has a vehicle.
        root.AddMenuKeys(back: false)
            .Add("Esc", "B", T("KeyBack"), "", static () => !Session.Current.ftueActive);

        void Add(Row row, params ReadOnlySpan<ShopMode> modes)
        {
            (row.Gap, row.Across) = (24, Align.Stretch);
            foreach (ShopMode mode in modes)
                if (
                    mode == ShopMode.OwnedShowroom
                        ? GarageManager.Instance.garageData.ownedVehicles is { Count: > 0 }
                        : ui.Yard.Living()?.ListOf(mode) is { Count: > 0 }
                )
                    row.Object.AddCard(
                            Sprites.At($"Interface/Shop{mode}"),
                            T($"Shop{mode}"),
                            T($"Shop{mode}Line"),
                            () => ui.Dealership.SetupVehicleShop((int)mode)
                        )
                        .Growing();
        }
    }

    public override RectArea? NextInLesson(int stage) => stock.Get<RectArea>();
}
