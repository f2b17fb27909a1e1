using System.Collections;

namespace Vostrane.Game;

/// <summary>A derby's field, and who destroyed whom.</summary>
public partial class AICarCollection
{
    /// <summary>Rivals that are out.</summary>
    public int deadCars;
    int playerKills;
    int prevPlayerKills;

    /// <summary>The player's place in a derby once he is wrecked: vehicles wrecked after him still come before him.</summary>
    int? placeOfWreck;

    public void PlayerIsOut() => placeOfWreck = PlayerPosition;

    /// <summary>Vehicles destroyed by each driver, by place in the field.</summary>
    int[] kills = [];

    /// <summary>The whole field with the player.</summary>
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
        // Vehicles destroyed in an earlier derby are paid already.
        playerKills = prevPlayerKills = 0;
        placeOfWreck = null;
        activeMission = startGoal.Get<Mission>();
        randomPlayerPos = Chance.Game.Range(0, amountCars);
        GameObject player = PlayerVehicle.Object!;
        // Vehicles have their numbers from the beginning, before they are made.
        for (int slot = 0; slot <= amountCars; slot++)
            cars.Add(slot == randomPlayerPos ? player : null);
        kills = new int[cars.Count];
        PutDown(player, spawnLocations[randomPlayerPos].Position);
        Face(player, startGoal);
        player.Get<VehicleInfo>()!.Moved();
        filling = StartRoutine(
            FillField(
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
        driver.derbyMode = true;
        driver.hitPoints = driver.maxHitPoints = 100 + 20 * level;
        driver.Get<VehicleInfo>()!.AiColor = RandomColour(Chance.Game.Range(0f, 0.9f));
        SetLevels(driver, level, level);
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

    /// <summary>The skill from which on a derby's rivals may all go for the player.</summary>
    const int Merciless = 2;

    /// <summary>The derby is one for beginners.</summary>
    public bool SparesPlayer => activeMission is { missionAiLevel: < Merciless };

    /// <summary>Whether another rival already hunts the player: one is enough in an easy derby.</summary>
    public bool IsPlayerHunted(SimpleAICarController by) =>
        SparesPlayer
        && cars.Exists(car =>
            car.Living()?.Get<SimpleAICarController>() is { deadCar: false } other
            && other != by
            && other.currentTarget == PlayerVehicle.Object
        );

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

    /// <summary>Counts a wreck for the vehicle that hit it last.</summary>
    public void AttributeKill(GameObject deadCar)
    {
        if (activeMission is not { Kind.HasWay: false, mControl: { restrictMissionStarts: true } })
            return;
        GameObject? hitter = deadCar.Get<SoundController>()?.Body.LastHitObject;
        int at = hitter == null ? -1 : cars.IndexOf(hitter);
        if (at >= 0)
            kills[at]++;
    }

    /// <summary>Decides whether a wreck counts for the player: in a race only if he hit it last, in a derby unless another rival did.</summary>
    bool IsPlayersKill(SimpleAICarController wreck) =>
        wreck.derbyMode
            ? wreck.Get<VehicleInfo>() is { Health.lastHitByAi: false }
            : wreck.Get<SoundController>() is { Body.LastHitObject: { } hitter }
                && hitter == PlayerVehicle.Object;

    /// <summary>Counts a wreck for the player, and ends a derby with the last rival.</summary>
    public void EvaluateDeadCars()
    {
        if (activeMission is not { mControl: { restrictMissionStarts: true } control } mission)
            return;
        prevPlayerKills = playerKills;
        playerKills = cars.Count(car =>
            car.Living()?.Get<SimpleAICarController>() is { deadCar: true } wreck
            && IsPlayersKill(wreck)
        );
        if (playerKills > prevPlayerKills)
        {
            control.modHp(15);
            UISoundManager.Current.Living()?.PlayTrophy();
        }
        mission.playerKills = playerKills;
        if (!mission.Kind.HasWay && deadCars >= cars.Count - 1)
            mission.EndDerby();
    }

    /// <summary>The player's place: first if he is the last one running, else by vehicles destroyed.</summary>
    public int EvaluatePlayerDerbyPlacing()
    {
        if (activeMission is not { Kind.HasWay: false } || deadCars >= derbyCars - 1)
            return 1;
        return 1 + kills.Count(count => count > kills[randomPlayerPos]);
    }
}
