using System.Collections;

namespace Vostrane.Game;

/// <summary>The rivals in a derby, and who has destroyed whom.</summary>
public partial class AICarCollection
{
    /// <summary>Number of rivals that are wrecked.</summary>
    public int deadCars { get; private set; }
    int playerKills;

    /// <summary>
    /// The player's final place in a derby, set when he is wrecked. Vehicles that still run at that moment are placed before
    /// him, even if they are wrecked later.
    /// </summary>
    int? placeOfWreck;

    public void PlayerIsOut() => placeOfWreck = Running;

    /// <summary>Number of vehicles in the derby that aren't wrecked yet, including the player's.</summary>
    public int Running => derbyCars - deadCars;

    /// <summary>Number of vehicles that each driver has destroyed, by the driver's index in <see cref="cars"/>.</summary>
    int[] kills = [];

    /// <summary>
    /// Name of the rival that was wrecked last in a derby, and of the rival who hit it last. There is no second name if the wreck
    /// counts for the player.
    /// </summary>
    public (string? Wreck, string? Hitter) LastOut { get; private set; }

    /// <summary>Number of all vehicles in the derby, including the player's.</summary>
    public int derbyCars { get; private set; }

    public void InstantiateRandomDerby(
        int amountCars,
        int desiredLevel,
        GameObject[] spawnLocations,
        GameObject startGoal
    )
    {
        amountCars = Limit(amountCars, Math.Min(spawnLocations.Length, gridOffsets.Length));
        (deadCars, derbyCars) = (0, amountCars + 1);
        // Resets the number of vehicles that the player has destroyed. Those of an earlier derby have already been rewarded.
        playerKills = 0;
        placeOfWreck = null;
        LastOut = default;
        activeMission = startGoal.Get<Mission>();
        randomPlayerPos = Chance.Game.Range(0, amountCars);
        GameObject player = PlayerVehicle.Object!;
        // Fill the list of cars now, so that every vehicle has its final index. The entries of rivals stay null until their
        // vehicles are created.
        for (int slot = 0; slot <= amountCars; slot++)
            cars.Add(slot == randomPlayerPos ? player : null);
        kills = new int[cars.Count];
        PutDown(player, spawnLocations[randomPlayerPos].Position);
        Face(player, startGoal);
        player.Get<VehicleInfo>()!.Moved();
        filling = StartRoutine(
            FillField(
                Now,
                amountCars,
                desiredLevel,
                true,
                (build, slot) =>
                    cars[slot] = AddFighter(
                        build,
                        slot,
                        desiredLevel,
                        spawnLocations[slot],
                        startGoal
                    ),
                () =>
                {
                    foreach (GameObject? car in cars)
                        if (car.Living()?.Get<SimpleAICarController>() is { } driver)
                            ChooseTargets(driver, player, spawnLocations);
                }
            )
        );
    }

    GameObject? AddFighter(
        VehiclePreset build,
        int slot,
        int level,
        GameObject place,
        GameObject goal
    )
    {
        if (Spawn(build, place, goal) is not { } driver)
            return null;
        PutDown(driver.Object, place.Position + gridOffsets[slot]);
        driver.Fight(100 + 20 * level);
        driver.Get<VehicleInfo>()!.AiColor = RandomColour(Chance.Game.Range(0f, 0.9f));
        SetLevels(driver, level);
        StartRoutine(Evaluate(driver));
        return driver.Object;
    }

    void ChooseTargets(SimpleAICarController driver, GameObject player, GameObject[] places)
    {
        foreach (GameObject? other in cars)
            if (other != null && other != driver.Object)
                driver.chaseTargets.Add(other!);
        driver.fleeTargets.AddRange(places);
        driver.PickRandomTarget();
        driver.chaseTargets.Add(player);
    }

    /// <summary>
    /// In derbies whose rivals have at least this skill, they back off for new runs instead of shoving, and nobody's blows count less.
    /// </summary>
    const int Merciless = 2;

    /// <summary>Whether the derby is for beginners, who are rammed more gently.</summary>
    public bool SparesPlayer => activeMission is { missionAiLevel: < Merciless };

    /// <summary>
    /// Whether the derby is one of those that newcomers choose first. The player's blows count more there, and only one or two rivals at
    /// a time attack him, and go for somebody else after they have rammed him.
    /// </summary>
    public bool IsForNewcomers => activeMission is { missionAiLevel: < AnyWeight };

    /// <summary>
    /// Whether enough others are already attacking the player: one in easy derbies, two in medium ones. In hard ones only one that is
    /// nearer to him counts.
    /// </summary>
    public bool IsPlayerHunted(SimpleAICarController by)
    {
        GameObject player = PlayerVehicle.Object!;
        float metres = Vector3.Distance(by.Position, player.Position);
        int hunters = RunningRivals.Count(other =>
            other != by
            && other.currentTarget == player
            && (IsForNewcomers || Vector3.Distance(other.Position, player.Position) < metres)
        );
        return hunters >= (IsForNewcomers && !SparesPlayer ? 2 : 1);
    }

    /// <summary>Metres from the player within which a rival keeps him company.</summary>
    const float Company = 18;

    /// <summary>Seconds without a blow between the player and a rival after which the nearest one takes over from whoever hunts him.</summary>
    const float Dull = 7;

    /// <summary>
    /// The rival that should come to the player; null while one is near him or on the way to him, and blows fall.
    /// </summary>
    public GameObject? NearestToLonelyPlayer
    {
        get
        {
            if (PlayerVehicle.Object is not { } player)
                return null;
            SimpleAICarController[] running = [.. RunningRivals];
            // A rival that is stuck would keep the player waiting.
            SimpleAICarController? nearest = running
                .OrderBy(static rival => rival.crashed)
                .ThenBy(rival => Vector3.Distance(rival.Position, player.Position))
                .FirstOrDefault();
            if (nearest == null || nearest.currentTarget == player)
                return null;
            bool isLonely =
                Vector3.Distance(nearest.Position, player.Position) >= Company
                && !Array.Exists(running, rival => rival.currentTarget == player);
            return isLonely || activeMission is { Tally.Quiet: > Dull } ? nearest.Object : null;
        }
    }

    IEnumerable<SimpleAICarController> RunningRivals =>
        cars.Select(static car => car.Living()?.Get<SimpleAICarController>())
            .OfType<SimpleAICarController>()
            .Where(static rival => !rival.deadCar);

    /// <summary>Lets a rival take over the hunt for the player: except in hard derbies, whoever was after him goes for somebody else.</summary>
    public void TakeOver(SimpleAICarController hunter)
    {
        activeMission.Living()?.Tally.WaitAnew();
        if (!IsForNewcomers || IsPlayerEasyTarget || PlayerVehicle.Object is not { } player)
            return;
        foreach (SimpleAICarController other in RunningRivals.ToArray())
            if (other != hunter && other.currentTarget == player)
            {
                other.EndTurn(player);
                other.PickRandomTarget();
            }
    }

    /// <summary>Counts a blow of the player's that has cost a rival <c>harm</c> hit points.</summary>
    public void CountLanded(float harm, GameObject rival) =>
        activeMission.Living()?.Tally.CountLanded(harm, rival);

    /// <summary>
    /// Whether the player is an easy target, because he just waits: all rivals go for him, and hit him harder. So nobody gets a good
    /// place by standing there until the others have wrecked each other. Beginners are left in peace.
    /// </summary>
    public bool IsPlayerEasyTarget => !SparesPlayer && activeMission is { Tally.IsIdle: true };

    static IEnumerator Evaluate(SimpleAICarController driver)
    {
        Wait pause = Wait.Seconds(0.5f);
        while (driver != null)
        {
            yield return pause;
            if (driver != null)
                driver.EvaluateDistanceToTarget();
        }
    }

    /// <summary>
    /// Counts a rival that has just been wrecked, which may end a derby. Whose wreck it is stays as it is now, whoever pushes it about
    /// later.
    /// </summary>
    public void CountWreck(GameObject wreck)
    {
        deadCars++;
        bool isPlayers = IsPlayersKill(wreck.Get<SimpleAICarController>()!);
        LastOut = (
            NameOf(wreck),
            isPlayers ? null : NameOf(wreck.Get<SoundController>()?.Body.LastHitObject)
        );
        AttributeKill(wreck);
        if (activeMission is not { mControl: { restrictMissionStarts: true } control } mission)
            return;
        if (isPlayers)
        {
            mission.CountKills(++playerKills);
            control.modHp(15);
            UISoundManager.Current.Living()?.PlayTrophy();
        }
        if (!mission.Kind.HasWay && deadCars >= cars.Count - 1)
            mission.EndDerby();
    }

    /// <summary>
    /// A rival's name as on its number plate. The names of ready-made builds start with "AI_", which is not shown.
    /// </summary>
    internal static string? NameOf(GameObject? car) =>
        car.Living()?.Get<VehicleInfo>()?.vehiclePreset?.vehicleName.Replace("AI_", "");

    /// <summary>Credits a wrecked vehicle to the driver who hit it last.</summary>
    public void AttributeKill(GameObject deadCar)
    {
        if (activeMission is not { Kind.HasWay: false, mControl: { restrictMissionStarts: true } })
            return;
        GameObject? hitter = deadCar.Get<SoundController>()?.Body.LastHitObject;
        int at = hitter == null ? -1 : cars.IndexOf(hitter);
        if (at >= 0)
            kills[at]++;
    }

    /// <summary>
    /// Whether a wrecked rival counts for the player. In a race he must have hit it last; in a derby it counts unless another
    /// rival hit it last.
    /// </summary>
    bool IsPlayersKill(SimpleAICarController wreck) =>
        wreck.derbyMode
            ? wreck.Get<VehicleInfo>() is { Health.lastHitByAi: false }
            : wreck.Get<SoundController>() is { Body.LastHitObject: { } hitter }
                && hitter == PlayerVehicle.Object;

    /// <summary>
    /// Returns the place in a derby of a player whose vehicle still runs. Only rivals that run, too, and have destroyed more
    /// vehicles are before him; wrecks come after him.
    /// </summary>
    public int EvaluatePlayerDerbyPlacing() =>
        activeMission is { Kind.HasWay: false }
            ? 1 + KillsOfRunning.Count(wrecked => wrecked > playerKills)
            : 1;

    /// <summary>The most vehicles that one of the rivals that still run has destroyed.</summary>
    public int BestRivalKills => KillsOfRunning.DefaultIfEmpty().Max();

    /// <summary>For each rival that still runs: how many vehicles it has destroyed.</summary>
    IEnumerable<int> KillsOfRunning =>
        kills.Where((_, i) => cars[i].Living()?.Get<SimpleAICarController>() is { deadCar: false });
}
