using System.Collections;

namespace Vostrane.Game;

/// <summary>A derby's field, and who destroyed whom.</summary>
public partial class AICarCollection
{
    /// <summary>Rivals that are out.</summary>
    public int deadCars;
    int playerKills;
    int prevPlayerKills;

    /// <summary>By place in the field.</summary>
    int[] kills = [];

    /// <summary>The whole field with the player.</summary>
    public int derbyCars;

    public void InstantiateRandomDerby(
        int amountCars,
        int desiredLevel,
        GameObject[] spawnLocations,
        GameObject startGoal
    )
    {
        amountCars = Limit(amountCars, Math.Min(spawnLocations.Length, gridOffsets.Length));
        (deadCars, derbyCars) = (0, amountCars + 1);
        // What was won in an earlier derby is paid.
        playerKills = prevPlayerKills = 0;
        activeMission = startGoal.Get<Mission>();
        randomPlayerPos = Chance.Game.Range(0, amountCars);
        VehiclePreset?[] builds = ChooseBuilds(amountCars, desiredLevel, true);
        GameObject player = startGame!.selectedCar!;
        for (int slot = 0; slot <= amountCars; slot++)
            cars.Add(
                builds[slot] is { } build
                    ? AddFighter(build, desiredLevel, spawnLocations[slot], startGoal)
                    : player
            );
        for (int i = 0; i < cars.Count; i++)
            if (cars[i].Living()?.Get<SimpleAICarController>() is { } driver)
                ChooseTargets(driver, player, spawnLocations);
        player.Get<MobileCarController>()!.ResetPositions = [.. spawnLocations];
        PutDown(player, spawnLocations[randomPlayerPos].Position);
        Face(player, startGoal);
        kills = new int[cars.Count];
    }

    GameObject? AddFighter(VehiclePreset build, int level, GameObject place, GameObject goal)
    {
        if (Spawn(build, place, goal) is not { } driver)
            return null;
        PutDown(driver.Object, place.Position);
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
        if (activeMission is not { derbyMode: true, mControl: { restrictMissionStarts: true } })
            return;
        GameObject? hitter = deadCar.Get<SoundController>()?.LastHitObject;
        int at = hitter == null ? -1 : cars.IndexOf(hitter);
        if (at >= 0)
            kills[at]++;
    }

    /// <summary>After a vehicle is out: pays the player, and ends the derby with the last rival.</summary>
    public void EvaluateDeadCars()
    {
        if (activeMission is not { derbyMode: true } derby)
            return;
        UIManager? ui = UIManager.GetInstance();
        prevPlayerKills = playerKills;
        playerKills = 0;
        for (int i = 0; i < cars.Count; i++)
            if (
                i != randomPlayerPos
                && cars[i].Living()?.Get<SimpleAICarController>() is { deadCar: true } wreck
                && wreck.Get<VehicleInfo>() is { lastHitByAi: false }
            )
            {
                playerKills++;
                if (ui != null)
                    ui!.UISM.Living()?.PlayTrophy();
            }
        if (playerKills > prevPlayerKills)
        {
            derby.mControl!.modHp(15);
            if (ui != null)
                ui!.ShowInfo($"<color=#00FF00FF>{TextManager.GetText("Kill")}</color>");
        }
        derby.playerKills = playerKills;
        if (deadCars >= cars.Count - 1)
            derby.EndDerby();
    }

    /// <summary>1 for who destroyed most.</summary>
    public int EvaluatePlayerDerbyPlacing()
    {
        if (activeMission is not { derbyMode: true } || randomPlayerPos >= kills.Length)
            return 1;
        return 1 + kills.Count(count => count > kills[randomPlayerPos]);
    }
}
