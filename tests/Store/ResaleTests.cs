/*
 * Plays purchases and sales through to show that reselling never brings a profit in these cases. A
 * test buys with the Buy helper, which runs frames until the answer comes, and then either sells
 * for real through After or just asks Resale for its price. Wallet and garage are shared game
 * state, so After sets the points first and takes the truck from the front of the garage. The
 * expected share is 0.7 of what was paid, with gold counted as 749 points.
 */
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

/// <summary>Whatever is bought and in which order: who sells it again has less than before.</summary>
public sealed class ResaleTests : GameFixture
{
    const int Start = 1_000_000;

    static MoneyManager Wallet => MoneyManager.Instance!;

    static List<VehiclePreset> Owned => GarageManager.Instance.garageData.ownedVehicles!;

    static void Buy(Goods goods, Currency currency, int price)
    {
        Purchase.Answer? answer = null;
        // The answer arrives through the callback some frames later. If none comes within 120
        // frames it stays null, and the assertion below fails instead of the loop running on.
        Purchase.Buy(Order.ForSelected(goods, currency, price), a => answer = a);
        for (int i = 0; i < 120 && answer is null; i++)
            Hands.Frame();
        Assert.Equal(Purchase.Answer.Bought, answer);
    }

    /// <summary>Buys a truck, something for it, and sells both; answers what the points became.</summary>
    static int After(int truckPrice, Action<VehiclePreset> fit)
    {
        // A fixed start makes the result comparable: what is missing from it at the end is the
        // loss of the whole round.
        NativeManager.playerData.score = Start;
        Buy(new Goods.StockVehicle(11, 0), Currency.Points, truckPrice);
        // Relies on a garage that was empty before the purchase, so that the first vehicle is the
        // one just bought.
        VehiclePreset truck = Owned[0];
        fit(truck);
        Purchase.Sell(truck, Resale.PriceOf(truck, null));
        return Wallet.score;
    }

    static int Worth => VehiclePriceSerializer.Instance.GetVehiclePrice(11, 0);

    [Theory]
    [InlineData(1, 0.7)]
    [InlineData(0.5, 0.7)]
    [InlineData(0, 0)]
    public void ATruckBringsAShareOfWhatWasPaid(double paid, double back)
    {
        // Start - price is what is left after buying, so the difference is what the sale brought.
        // Were the truck worth 20,000 and bought at half, 10,000 would be paid and 7,000 come
        // back, not 14,000. The point on either side leaves room for rounding.
        int price = (int)(paid * Worth);
        Assert.InRange(
            After(price, static _ => { }) - (Start - price),
            back * price - 1,
            back * price + 1
        );
    }

    [Fact]
    public void ATruckEarnedWithAStoryIsNoFortune()
    {
        GarageManager garage = GarageManager.Instance;
        garage.AddProjectVehicleToGarage(SpecialMissionManager.ProjectOf(2)!, "", 2);
        garage.CompleteProjectVehicle(2, true);
        VehiclePreset earned = Owned.Single(static build =>
            build.modelId == SpecialMissionManager.vehicleIds[2]
        );
        int worth = VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(earned, null);
        // A truck that cost nothing but the story still sells for something, but for no more than
        // about a tenth of its worth.
        Assert.InRange(Resale.PriceOf(earned, null), 1, 0.11f * worth);
    }

    [Fact]
    public void AStorysTruckFinishedForGoldBringsAShareOfTheGold()
    {
        const string finalizer = "Special2FinalUnlock";
        const int price = 300;
        Fund(price, 0);
        Gold();
        GarageManager.Instance.AddProjectVehicleToGarage(
            SpecialMissionManager.ProjectOf(2)!,
            finalizer,
            2
        );
        Buy(new Goods.Project(2, finalizer), Currency.Gold, price);
        int worth = VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(Owned[0], null);
        // The lower of worth and payment counts: 300 gold are 224,700 points, so the sale brings
        // at most 157,290 however much the truck is worth.
        double share = 0.7 * Math.Min(worth, price * 749);
        Assert.InRange(Resale.PriceOf(Owned[0], null), share - 1, share + 1);
    }

    [Fact]
    public void LevelsPartsAndAxlesBringNoMoreThanTheirShareOnADeepSale()
    {
        const int paid = 100;
        foreach (
            Goods goods in (Goods[])
                [
                    new Goods.Level(0, 3),
                    new Goods.Part((int)AttachmentCategories.Front, 1),
                    new Goods.Axles(
                        SuspensionTypes.ProSolidAxleCoilover,
                        SuspensionTypes.ProSolidAxleCoilover
                    ),
                ]
        )
            Assert.InRange(
                After(Worth, _ => Buy(goods, Currency.Points, paid)),
                Start - 0.3 * Worth - paid,
                Start - 0.3 * Worth - 0.3 * paid + 1
            );
    }

    [Fact]
    public void AWrapIsWorthItsGoldAndTakingItOffAndOnAgainCostsNothing()
    {
        Fund(100, 0);
        Gold();
        List<WrapLayerInfo> layers = [new(0, 0)];
        int bare = 0;
        After(
            Worth,
            truck =>
            {
                // These checks run inside the callback because the truck must still be owned, and
                // After sells it as soon as the callback returns.
                bare = Resale.PriceOf(truck, null);
                Buy(new Goods.Paint(new PaintColors(truck), layers), Currency.Gold, 8);
                int wrapped = Resale.PriceOf(truck, null);
                // Eight gold are 5,992 points, so the wrap adds about 4,194 to the resale price.
                Assert.InRange(wrapped - bare, 0.7 * 8 * 749 - 1, 0.7 * 8 * 749 + 1);
                Buy(new Goods.Paint(new PaintColors(truck), []), Currency.Points, 0);
                Buy(new Goods.Paint(new PaintColors(truck), layers), Currency.Points, 0);
                // The second wrapping was paid with 0 points, yet the price is that of the first:
                // the gold once paid is not forgotten when the layers come off.
                Assert.Equal(wrapped, Resale.PriceOf(truck, null));
            }
        );
    }
}
