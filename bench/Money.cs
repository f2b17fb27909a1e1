using System.Globalization;
using System.Numerics;
using Vostrane.Backend;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>
/// Buys and sells everything in every combination of two, also in the deepest sales, and fails if any brings a profit. Then
/// prints what ten hours of driving earn.
/// </summary>
static class Money
{
    const int Start = 10_000_000;

    /// <summary>The usual price, new trucks that are cheaper, and both with the deepest sale.</summary>
    static readonly float[] discounts = [1, 0.8f, 0.7f, 0.56f];

    static MoneyManager Wallet => MoneyManager.Instance!;

    static VehiclePriceSerializer Prices => VehiclePriceSerializer.Instance;

    static List<VehiclePreset> Owned => GarageManager.Instance.garageData.ownedVehicles!;

    static int tried;
    static int profits;

    public static int Run()
    {
        NativeManager.isUnsaved = true;
        Managers.CreateWithoutInterface();
        GarageManager.Instance.garageData.ownedVehicles = [];
        for (int model = 0; model < DefaultAttachmentData.names.Length; model++)
        for (int variant = 0; variant < DefaultAttachmentData.amountOfVariants[model]; variant++)
            if (Prices.GetVehiclePrice(model, variant) > 0)
                TryTruck(model, variant);
        Console.WriteLine($"{tried} purchases and sales, {profits} with a profit");
        int uneven = drivers.Count(static driver => !PrintCurve(driver));
        return profits + uneven == 0 ? 0 : 1;
    }

    static void TryTruck(int model, int variant)
    {
        int worth = Prices.GetVehiclePrice(model, variant);
        List<(Goods Goods, int Price)> extras = [.. ExtrasFor(model, variant)];
        foreach (float discount in discounts)
        {
            Goods truck = new Goods.StockVehicle(model, variant);
            Try($"{truck}", truck, (int)(discount * worth), []);
            foreach ((Goods goods, int price) in extras)
                Try(
                    $"{truck} {goods}",
                    truck,
                    (int)(discount * worth),
                    [(goods, (int)(discount * price))]
                );
            // Packages come free with the truck.
            foreach (FullSpecData package in VehicleDataContainer.For(model).specData.fullSpecDatas)
            {
                VehiclePreset build = new(model, true, variant);
                foreach (FullSpecEntry entry in package.FullSpecs)
                foreach (int id in entry.attachments)
                    build.SetOwnedAndInstalled((int)entry.category, id, true);
                Try(
                    $"{truck} with a package",
                    new Goods.ReadyVehicle(build),
                    (int)(discount * worth),
                    []
                );
            }
        }
    }

    /// <summary>Everything that can be bought for a truck, with its usual price in points.</summary>
    static IEnumerable<(Goods, int)> ExtrasFor(int model, int variant)
    {
        for (int upgrade = 0; upgrade < 4; upgrade++)
        for (int level = 1, price = 0; level <= Prices.HighestLevel(model, upgrade); level++)
            yield return (
                new Goods.Level(upgrade, level),
                price += Prices.GetUpgradePrice(model, upgrade, level)
            );
        foreach (
            DefaultAttachmentData.SuspensionTypes type in Enum.GetValues<DefaultAttachmentData.SuspensionTypes>()
        )
            if (VehiclePriceSerializer.EvaluateSuspensionPrice(type) is > 0 and int price)
                yield return (new Goods.Axles(type, type), 2 * price);
        foreach (
            CategoryAttachmentData category in VehicleDataContainer
                .For(model)
                .attachmentDataCollection.attachmentDatas
        )
        foreach (AttachmentDataContainerNonSo part in category.attachments)
            if (
                Prices.GetAttachmentPrice(
                    model,
                    (int)part.attachmentCategory,
                    part.attachmentId,
                    variant,
                    null,
                    false
                )
                is > 0
                    and int price
            )
                yield return (
                    new Goods.Part((int)part.attachmentCategory, part.attachmentId),
                    price
                );
        List<WrapLayerInfo> wrap = [new(0, 0)];
        yield return (
            new Goods.Paint(new PaintColors(new VehiclePreset(model, true, variant)), wrap),
            MoneyManager.InPoints(8, Currency.Gold)
        );
    }

    static void Try(string what, Goods truck, int price, (Goods Goods, int Price)[] extras)
    {
        NativeManager.playerData.score = Start;
        Purchase.Buy(new Order(truck, Currency.Points, price), static _ => { });
        VehiclePreset build = Owned[0];
        foreach ((Goods goods, int extra) in extras)
            Purchase.Buy(Order.ForSelected(goods, Currency.Points, extra), static _ => { });
        Purchase.Sell(build, Resale.PriceOf(build, null));
        tried++;
        if (Wallet.score <= Start)
            return;
        profits++;
        Console.WriteLine($"{what}: {Wallet.score - Start} points");
    }

    /// <summary>Seconds between two runs: the way there, the result, a look at the map.</summary>
    const int Between = 40;

    /// <summary>The least that an hour may earn, as a part of the best hour before it.</summary>
    const float WorstHour = 0.55f;

    /// <summary>The most that a mission may pay for its time, as a multiple of the usual one: more is worth doing a hundred times.</summary>
    const float BestPaid = 2;

    /// <summary>
    /// How people drive, measured in the forest with "bench -- missions keys" and "missions strangers" (races: the same with
    /// the names of races), and how they fight in derbies, with "bench -- results 5 1 0 10".
    /// </summary>
    /// <param name="Run">Part of a run's time limit that the driver takes.</param>
    /// <param name="Crawl">The same for crawls.</param>
    /// <param name="Race">His pace in races, as a part of their par times' one.</param>
    /// <param name="Place">Where he ends against rivals.</param>
    /// <param name="Fight">Seconds that a derby takes.</param>
    /// <param name="Wrecks">Rivals that he wrecks in it.</param>
    sealed record Driver(
        string Name,
        float Run,
        float Crawl,
        float Race,
        int Place,
        float Fight,
        int Wrecks
    );

    static readonly Driver[] drivers =
    [
        new("easy", 0.85f, 0.8f, 0.5f, 3, 200, 1),
        new("practised", 0.62f, 0.45f, 0.62f, 1, 140, 2),
    ];

    /// <summary>
    /// Crates that are found in an hour between missions, by rarity. Levels have about as many of each beside each other, and
    /// the rare ones are hard to reach.
    /// </summary>
    static readonly float[] cratesAnHour = [2, 1.5f, 0.5f];

    /// <summary>The least gold that an hour brings: enough for supplies or for a level of some upgrade.</summary>
    const int LeastGold = 25;

    /// <summary>
    /// Drives all missions from the cheapest on and then goes on with the better paid half, opens crates, and buys the next
    /// truck as soon as there is a third more than its price, which goes into upgrades. Answers whether all hours and missions
    /// keep to the limits.
    /// </summary>
    static bool PrintCurve(Driver driver)
    {
        Console.WriteLine(
            $"\n{driver.Name}: hour, points earned, gold earned, trucks, points left"
        );
        List<Task> missions = [.. ReadMissions().OrderBy(static m => m.Reward)];
        List<int> trucks =
        [
            .. Enumerable
                .Range(0, DefaultAttachmentData.names.Length)
                .Select(static model => Prices.GetVehiclePrice(model, 0))
                .Order(),
        ];
        (int cratePoints, int crateGold) = CratesOfAnHour();
        (int points, int owned, int next, int richest) = (0, 1, 0, 0);
        bool isEven = true;
        for (int hour = 1; hour <= 10; hour++)
        {
            (int earned, int gold) = (cratePoints, crateGold);
            for (float time = 0; time < 3600; next++)
            {
                if (next == missions.Count)
                {
                    missions.RemoveAll(static m => m.IsOnce);
                    next = missions.Count / 2;
                }
                (float seconds, int pay, int more) = Drive(missions[next], driver);
                time += seconds + Between;
                earned += pay;
                gold += more;
            }
            points += earned;
            while (owned < trucks.Count && points > 1.33f * trucks[owned])
                points -= (int)(1.33f * trucks[owned++]);
            Console.WriteLine($"{hour, 4} {earned, 8} {gold, 5} {owned, 4} {points, 8}");
            isEven &= earned >= WorstHour * richest && gold >= LeastGold;
            richest = Math.Max(richest, earned);
        }
        (float Pay, string Name)[] rates = [.. missions.Select(Rate).Order()];
        (float best, string name) = rates[^1];
        float most = best / rates[rates.Length / 2].Pay;
        Console.WriteLine($"the best paid mission, {name}, brings {most:0.0} times the usual pay");
        return isEven && most <= BestPaid;

        (float, string) Rate(Task mission)
        {
            (float seconds, int pay, _) = Drive(mission, driver);
            return (pay / (seconds + Between), mission.Name);
        }
    }

    /// <summary>The points and the gold in the crates of an hour, which are among the day's first.</summary>
    static (int Points, int Gold) CratesOfAnHour()
    {
        ServiceRules rules = ServiceRules.Read(Path.Combine(Resources.Folder, "Backend"));
        (float points, float gold) = (0, 0);
        foreach ((float found, ServiceRules.Crate crate) in cratesAnHour.Zip(rules.Crates))
        {
            points += found * Middle(crate.Points);
            gold += found * AccountRewards.CurrencyMultiplier * Middle(crate.Gold);
        }
        return ((int)points, (int)gold);

        static float Middle((int Least, int Most) range) => (range.Least + range.Most) / 2f;
    }

    /// <summary>What a run takes and brings.</summary>
    static (float Seconds, int Points, int Gold) Drive(Task mission, Driver driver)
    {
        bool hasRivals = mission.Kind is "race" or "derby";
        (int reward, int limit) = (mission.Reward, mission.Limit);
        // People in stories thank with points only, whatever the place and the time.
        if (mission.IsStory)
            return (SecondsOf(mission, driver), reward, 0);
        int wrecks = mission.Kind == "derby" ? driver.Wrecks : 0;
        float seconds = SecondsOf(mission, driver);
        RunKind kind = mission.Kind switch
        {
            "race" => RunKind.Race,
            "derby" => RunKind.Derby,
            "crawl" => RunKind.Crawl,
            _ => RunKind.Run,
        };
        int target = mission.Par > 0 ? mission.Par : (int)(0.65f * limit);
        RunBonus bonus = RunBonus.For(
            new FinishedRun(kind, reward)
            {
                Seconds = (int)seconds,
                Target = target,
                Limit = limit,
                Place = driver.Place,
                Kills = wrecks,
                Rivals = mission.Rivals,
            }
        );
        int points =
            hasRivals
                ? reward / driver.Place
                    + MissionOffer.StartMoneyFor(reward, mission.Rivals)
                    + (int)(500 * Math.Clamp(1 + 0.5f * mission.Skill, 1, 5) * wrecks)
            : seconds <= target ? reward + (int)MathF.Min(0.2f * reward, 50 * (target - seconds))
            : reward;
        return (seconds, points, AccountRewards.CurrencyMultiplier * bonus.Gold);
    }

    static float SecondsOf(Task mission, Driver driver) =>
        mission.Kind == "derby" ? driver.Fight
        : mission.Kind == "race" ? ParOf(mission) / driver.Race
        : mission.Kind == "crawl" ? driver.Crawl * mission.Limit
        : driver.Run * mission.Limit;

    /// <summary>Metres a second of a usual race's par time, for the races of stories that have none written down.</summary>
    const float ParSpeed = 15;

    static float ParOf(Task race) => race.Par > 0 ? race.Par : race.Distance * race.Laps / ParSpeed;

    /// <summary>
    /// What a mission's section says: its kind, points, seconds allowed, target time if it is written there, metres and laps,
    /// number and skill of the rivals, whether somebody in a story asks for it, and whether it can be won only once.
    /// </summary>
    sealed record Task(
        string Kind,
        string Name,
        int Reward,
        int Limit,
        int Par,
        int Distance,
        int Laps,
        int Rivals,
        int Skill,
        bool IsStory,
        bool IsOnce
    );

    /// <summary>All missions of the levels that pay points.</summary>
    static IEnumerable<Task> ReadMissions()
    {
        foreach (
            string file in Directory.EnumerateFiles(
                Path.Combine(Resources.Folder, "Levels"),
                "missions.txt",
                SearchOption.AllDirectories
            )
        )
        foreach (string section in File.ReadAllText(file).Split("\n[")[1..])
        {
            string[] lines = section.Split('\n');
            if (Figure("reward") == 0)
                continue;
            bool isStory = lines[0].StartsWith("story-");
            yield return new(
                lines[0].Split(' ')[0].Replace("story-", ""),
                lines[0].Split(' ')[^1].TrimEnd(']'),
                Figure("reward"),
                Figure("time"),
                Figure("par"),
                Figure("distance") is > 0 and int distance ? distance : LengthOf(lines),
                Math.Max(1, Figure("laps")),
                Figure("rivals"),
                Figure("skill"),
                isStory,
                isStory || lines.Contains("once")
            );

            int Figure(string name) =>
                Array.Find(lines, line => line.StartsWith(name + " ")) is { } line
                && int.TryParse(line[(name.Length + 1)..], out int value)
                    ? value
                    : 0;
        }
    }

    /// <summary>Metres from the start through all checkpoints.</summary>
    static int LengthOf(string[] lines)
    {
        Vector2[] points =
        [
            .. from line in lines
            let words = line.Split(' ')
            where words[0] is "marker" or "check" or "end"
            select new Vector2(
                float.Parse(words[1], CultureInfo.InvariantCulture),
                float.Parse(words[2], CultureInfo.InvariantCulture)
            ),
        ];
        return (int)points.Zip(points.Skip(1), Vector2.Distance).Sum();
    }
}
