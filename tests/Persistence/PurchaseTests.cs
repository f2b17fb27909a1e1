/*
 * Plays a purchase or a sale over and over, with the disk failing one step later each time, and
 * checks in a newly started game that money and goods changed hands together or not at all.
 * Prepare makes the player's files once and keeps a copy in stopped; DieAtEachStep restores them
 * for each round. Start and Stop stand for launching and ending the game within one process, so
 * static state has to be reset by hand. The last test covers payments that reached the account
 * without an answer, for each kind of goods in sold.
 */
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

/// <summary>
/// The game dies before each single thing that it does to a file while something is bought or sold. Whenever that is, the
/// next game has either the money or the goods.
/// </summary>
public sealed class PurchaseTests : EngineTest
{
    const int Project = 0;

    /// <summary>
    /// Lies outside the data folder, so no round can change the files that the next one starts
    /// from.
    /// </summary>
    readonly string stopped = Directory.CreateTempSubdirectory("vostrane").FullName;

    /// <summary>
    /// Looked up on each use, because every Start makes a new garage and a kept reference would
    /// show the old game.
    /// </summary>
    static GarageManager Garage => GarageManager.Instance;
    static List<VehiclePreset> Owned => Garage.garageData.ownedVehicles!;

    /// <summary>The vehicle that goods are for: the last one, wherever others are added.</summary>
    static VehiclePreset Truck => Owned[^1];

    /// <summary>What is bought, and how one sees that it is there.</summary>
    static readonly Dictionary<string, (Func<Goods> Goods, Func<bool> IsThere)> sold = new()
    {
        ["part"] = (
            static () => new Goods.Part((int)AttachmentCategories.Mid, 3),
            static () => Truck.Owns((int)AttachmentCategories.Mid, 3)
        ),
        ["level"] = (static () => new Goods.Level(0, 2), static () => Truck.UpgradeLevel(0) == 2),
        ["wheels"] = (
            static () => new Goods.Wheels([new(true, true, new(20, 1, 3, 2))]),
            static () =>
                Truck.OwnsRimVariant(true, 20, 1, true)
                && Truck.OwnsTyre(true, true, 3)
                && Truck.OwnsBeadlock(true, true, 2)
        ),
        ["axles"] = (
            static () =>
                new Goods.Axles(SuspensionTypes.ProIndependent, SuspensionTypes.ProIndependent),
            static () => Truck.ownedRearSuspensions[(int)SuspensionTypes.ProIndependent]
        ),
        ["setup"] = (
            static () =>
                new Goods.Setup(
                    SuspensionBuildStyle.RacerPro,
                    3,
                    SuspensionTypes.ProIndependent,
                    SuspensionTypes.ProIndependent
                ),
            static () =>
                Truck.suspensionUpgradeLevel == 3
                && Truck.ownedPrebuiltSuspensions!.Contains(SuspensionBuildStyle.RacerPro)
        ),
        ["paint"] = (
            static () =>
                new Goods.Paint(
                    new PaintColors(Truck) with
                    {
                        glassColor = new(0.5f, 0, 0.25f, 1),
                    },
                    [new() { text = "7", localScale = new(1, 2, 3) }]
                ),
            static () =>
                Truck is { glassColor: { r: 0.5f, b: 0.25f }, wrapLayers: [{ text: "7" } layer] }
                && layer.localScale.y == 2
        ),
        ["right"] = (
            static () => new Goods.Right(AuxIndex.WrapLayerLimit, 18),
            static () => Truck.auxValues[AuxIndex.WrapLayerLimit] == 18
        ),
        ["stock vehicle"] = (
            static () => new Goods.StockVehicle(11, 4),
            static () =>
                Owned is [{ modelId: 11 } bought, _, _] && bought.auxValues[AuxIndex.Variant] == 4
        ),
        ["ready vehicle"] = (
            static () =>
                new Goods.ReadyVehicle(
                    new VehiclePreset(18) { vehicleName = "COMET", kilometrage = 5 }
                ),
            static () => Owned is [{ vehicleName: "COMET", modelId: 18 }, _, _]
        ),
        ["project"] = (
            static () => new Goods.Project(Project, "Special0FinalUnlock"),
            static () => Owned[0].modelId == 24 && Garage.garageData.ownedProjects!.Count == 0
        ),
        ["account item"] = (
            static () => new Goods.AccountItem("1", "BundleLocatorPrecise"),
            static () =>
                AccountShop.GetConsumable(PremiumConsumable.ConsumableType.LocatorPrecise) == 5
        ),
    };

    /// <summary>
    /// Goes into the order as its price, and is also what the gold must have fallen by in the end.
    /// </summary>
    static int PriceOf(string what) =>
        what switch
        {
            "project" => 400,
            "account item" => 6,
            _ => 30,
        };

    public override void Dispose()
    {
        // Both hooks are static and would outlive the test: the next one would find a failing disk
        // or muted notices.
        FileSet.BeforeStep = null;
        NativeManager.Notice = null;
        Directory.Delete(stopped, true);
        base.Dispose();
    }

    static void Start()
    {
        // Statics survive Stop, so what a fresh process would have is restored here before any
        // object is made: preferences from disk, nothing loaded, an empty garage.
        Preferences.Reload();
        NativeManager.dataLoaded = NativeManager.loadedAllLocalData = false;
        NativeManager.garageData = new();
        // That nothing can be saved is no news here.
        NativeManager.Notice = static _ => true;
        new GameObject("Rooms").Add<MultiplayerManager>();
        new GameObject("Garage").Add<GarageManager>();
        new GameObject("Saves").Add<NativeManager>();
        new GameObject("Prices").Add<VehiclePriceSerializer>();
        new GameObject("Wallet").Add<MoneyManager>();
        new GameObject("Account").Add<BackendLogin>();
        // Loading takes some frames, and neither the garage nor the wallet can be relied on before
        // it is done.
        Until(static () => NativeManager.Instance.IsReady);
        BackendLogin.Instance.Shop.GetCurrencies();
        Frames(3);
    }

    /// <summary>
    /// Gives up after 200 frames and fails, so a condition that never comes true doesn't hang the
    /// run.
    /// </summary>
    static void Until(Func<bool> done)
    {
        for (int i = 0; i < 200 && !done(); i++)
            Frames(1);
        Assert.True(done());
    }

    static void Stop()
    {
        Loop.End();
        DestroyAll();
    }

    /// <summary>A player with two trucks, a project and money of each kind, as his files lie there between two games.</summary>
    void Prepare()
    {
        Start();
        Garage.AddStockVehicleToGarage(1, 0);
        Garage.AddStockVehicleToGarage(0, 0);
        Garage.AddProjectVehicleToGarage(new VehiclePreset(24), "Special0FinalUnlock", Project);
        // Taking away a negative sum adds it. The test for selling builds on these 1000.
        MoneyManager.Instance!.SubtractMoney(-1000);
        GameFixture.Fund(500, 200);
        // Time for everything to be written before the game ends and its files are copied.
        Frames(20);
        Stop();
        Copy(DataFolder.Path, stopped);
    }

    static void Copy(string from, string to)
    {
        // Clears the target first, so files that only the last round wrote don't leak into the
        // next. The folder itself comes back with the first file copied into it.
        Directory.Delete(to, true);
        foreach (string file in Directory.GetFiles(from, "*", SearchOption.AllDirectories))
        {
            string copy = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    /// <summary>Plays from the same files again and again; each time the disk takes one step more before the game dies.</summary>
    /// <param name="isDone">In the next game: whether money and goods have changed hands, each by itself.</param>
    void DieAtEachStep(Action trade, Func<(bool Money, bool Goods)> isDone)
    {
        // Collects whether the goods were there after each round; both answers have to turn up, or
        // the rounds missed the moment of the trade.
        HashSet<bool> seen = [];
        // The first last steps succeed, the rest fail. Failed attempts count in reached too, and
        // the loop goes on while the next allowance is below it: a round that allowed 4 and tried
        // 7 is followed by one that allows 5, while one that tried 5 is the final one.
        for (int last = 0, reached = int.MaxValue; last < reached; last++)
        {
            Copy(stopped, DataFolder.Path);
            Start();
            int steps = 0;
            FileSet.BeforeStep = () =>
            {
                // Counted atomically, so steps from several threads don't get the same number.
                // Once the limit is passed each further step fails as well, as the disk of a dead
                // game would.
                if (Interlocked.Increment(ref steps) > last)
                    throw new IOException("The game is dead.");
            };
            trade();
            Frames(12);
            Stop();
            // Read after Stop, so that what is written while the game ends is among the steps.
            reached = steps;
            // The next game needs a working disk to settle what was left open.
            FileSet.BeforeStep = null;
            Start();
            (bool money, bool goods) = isDone();
            // Both or neither is right, whichever step was the last; one without the other is a
            // loss for somebody.
            Assert.True(money == goods, $"after step {last}: paid {money}, handed over {goods}");
            // The new game must also have closed the order, or it could be settled again at a
            // later start.
            Assert.Empty(NativeManager.Instance.openOrders);
            seen.Add(goods);
            Stop();
            IgnoreErrors("The game is dead.");
        }

        // It went through in the end, and at first it didn't.
        Assert.Equal(2, seen.Count);
    }

    [Theory]
    [InlineData("stock vehicle", Currency.Gold)]
    [InlineData("stock vehicle", Currency.Points)]
    public void WhoeverPaysHasTheGoodsWheneverTheGameDies(string what, Currency currency)
    {
        Prepare();
        int before = 0;
        DieAtEachStep(
            () =>
            {
                // The balance is known only once the round's game runs, so it is taken here and
                // shared with the check through the captured variable.
                before = MoneyManager.Instance!.Balance(currency);
                // The last vehicle is the one that Truck looks at.
                Order order = new(sold[what].Goods(), currency, 30) { Place = Owned.Count - 1 };
                Purchase.Buy(order, static _ => { });
            },
            () => (MoneyManager.Instance!.Balance(currency) == before - 30, sold[what].IsThere())
        );
    }

    [Fact]
    public void WhoeverSellsHasTheMoneyWheneverTheGameDies()
    {
        Prepare();
        // The 1000 from Prepare and the price of 500 make 1500, and of two vehicles one is left.
        DieAtEachStep(
            static () => Purchase.Sell(Owned[0], 500),
            static () => (MoneyManager.Instance!.score == 1500, Owned.Count == 1)
        );
    }

    /// <summary>
    /// Taken from the keys of sold, so a new kind of goods is tested as soon as it is entered
    /// there.
    /// </summary>
    public static TheoryData<string> Everything() => [.. sold.Keys];

    [Theory]
    [MemberData(nameof(Everything))]
    public void WhatWasPaidWithoutAnAnswerComesWithTheNextStart(string what)
    {
        Prepare();
        Start();
        int gold = MoneyManager.Instance!.Gold;
        BackendLogin account = BackendLogin.Instance;
        Purchase.Answer? answer = null;
        Order order = new(sold[what].Goods(), Currency.Gold, PriceOf(what)) { Place = 0 };
        Purchase.Buy(order, given => answer = given);
        // Cut off before a frame has passed since the purchase, so no answer can have come and the
        // buyer is told that it failed.
        account.Client.IsReachable = false;
        Until(() => answer != null);
        Assert.Equal(Purchase.Answer.Failed, answer);
        // In truth it has arrived there, and once more.
        account.Client.IsReachable = true;
        // The same order arrives twice but may be charged only once: at the end the gold is down
        // by a single price.
        account.Shop.Pay(order, static _ => { });
        account.Shop.Pay(order, static _ => { });
        Frames(3);
        // Only what lies in the account doesn't wait for the game.
        Assert.Equal(what == "account item", sold[what].IsThere());
        // The vehicle that it is for gets another place meanwhile.
        Garage.SetVehicleFirst(1);
        // The order was made for place 0, and that vehicle is now the last, where Truck finds it.
        // Goods handed out by the old place would reach the other one. The frames leave time to
        // save the new order before the game ends.
        Frames(10);
        Stop();
        // This start has to fetch the paid order from the account and hand over the goods without
        // the player doing anything.
        Start();
        Assert.Equal(
            (true, gold - order.Price),
            (sold[what].IsThere(), MoneyManager.Instance.Gold)
        );
        Stop();
    }
}
