using static Vostrane.Game.MenuGarageCarSpawner;
using static Vostrane.Game.UIManager;

namespace Vostrane.Tests;

public sealed class ShopTests : YardFixture
{
    public ShopTests()
        : base(0, 18) { }

    static MoneyManager Wallet => MoneyManager.Instance!;

    static List<VehiclePreset> Owned => GarageManager.Instance.garageData.ownedVehicles!;

    static int Vehicles => GameObject.FindAll<VehicleInfo>(true).Count();

    void Enter(ShopMode list)
    {
        Ui.SetupVehicleShop((int)list);
        Until(() => !Ui.darkening);
        Assert.Equal((int)MenusEnum.VehicleShop, Ui.currentMenu);
    }

    void Answer(ModalsEnum modal)
    {
        Frames(2);
        Hands.Click(MainButtonOf(Ui.Modals[(int)modal]!));
    }

    static Button MainButtonOf(GameObject screen) =>
        screen.GetAllInChildren<Button>(false).First(static b => b.Kind == ButtonKind.Main);

    [Fact]
    public void ABoughtVehicleStandsFirstInTheYardAndGetsItsName()
    {
        Enter(ShopMode.Stock);
        Hands.Click(MainButtonOf(Ui.Menus[(int)MenusEnum.VehicleShop]!));
        // Not a point to spare: nothing is sold.
        Assert.Equal((int)ModalsEnum.NotEnoughMoneyModal, Ui.currentModal);
        Ui.HideModalEnum(ModalsEnum.NotEnoughMoneyModal);
        int price = VehiclePriceSerializer.Instance.GetVehiclePrice(9, 0);
        Banner.Instance.saleMultiplier = 0.5f;
        Wallet.score = price / 2 + 7;
        Ui.AttemptBuyCar();
        Answer(ModalsEnum.CurrencyModal);
        Until(() => !Ui.darkening && yard.initialized);
        Assert.Equal((7, 3, 9, 0), (Wallet.score, Owned.Count, Owned[0].modelId, yard.garageIndex));
        Assert.Equal((int)MenusEnum.CarSelectionMenu, Ui.currentMenu);
        // Three in the yard, and none left in the dealership.
        Assert.Equal(3, Vehicles);
        InputField field = Ui.Modals[
            (int)ModalsEnum.SmallYesNoModalWithInputField
        ]!.GetInChildren<InputField>(true)!;
        field.Content = "RUSTY";
        Answer(ModalsEnum.SmallYesNoModalWithInputField);
        Assert.Equal("RUSTY", Owned[0].vehicleName);
    }

    [Fact]
    public void QuickBrowsingLeavesOneVehicle()
    {
        Enter(ShopMode.Stock);
        Ui.SwitchCarShop(true);
        Ui.SwitchCarShop(true);
        Frames(4);
        Ui.SwitchCarShop(false);
        Until(() => !Ui.darkening);
        Assert.Equal((1, 0, 1), (yard.shopCarIndex, yard.GetModel(), Vehicles));
        Ui.SelectSpecificShopVehicle(8);
        Ui.SwitchVehicleVariantShop(true);
        Until(() => !Ui.darkening);
        // The second body of this one isn't sold.
        Assert.Equal((14, 2, (2, 8)), (yard.GetModel(), yard.shopVariantIndex, Ui.ShownVariant));
        Ui.SwitchVehicleVariantShop(false);
        Ui.SwitchCarShop(false);
        Until(() => !Ui.darkening);
        Assert.Equal((7, 0, 1), (yard.shopCarIndex, yard.shopVariantIndex, Vehicles));
    }

    [Fact]
    public void TheLastButOneSoldInTheShowroomLeadsHome()
    {
        Enter(ShopMode.OwnedShowroom);
        Assert.False(Ui.IsBuyable(Currency.Points) || Ui.IsBuyable(Currency.Gold));
        int worth = VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(Owned[0], null);
        Ui.AttemptSellVehicle();
        Answer(ModalsEnum.SellVehicle);
        Until(() => !Ui.darkening && yard.initialized);
        Assert.Equal(((int)(0.7f * worth), 1, 18), (Wallet.score, Owned.Count, Owned[0].modelId));
        Ui.AttemptSellVehicle();
        Assert.Equal((int)ModalsEnum.SmallInfoModal, Ui.currentModal);
        Assert.Single(Owned);
    }

    [Theory]
    [InlineData(0, 0.7f)]
    [InlineData(20, 0.7f)]
    [InlineData(60, 0.4f)]
    public void AGiftBringsLess(int cut, float part)
    {
        VehiclePreset build = Owned[0];
        build.auxValues[AuxIndex.SaleDiscount] = cut;
        int worth = VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(build, null);
        Assert.InRange(SalePriceOf(build, null), part * worth - 1, part * worth + 1);
    }
}
