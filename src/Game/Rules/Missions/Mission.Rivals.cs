namespace Vostrane.Game;

/// <summary>The mission's rivals, in races and derbies.</summary>
public partial class Mission
{
    /// <summary>Creates and controls the rivals' vehicles while this mission runs.</summary>
    public AICarCollection? aiCarCol { get; private set; }

    /// <summary>
    /// Kind of the ready-made vehicles in content/Rivals that all rivals drive, if the mission's text says who they are.
    /// </summary>
    internal string? RivalBuilds { get; set; }

    void SpawnRivals()
    {
        if (
            !Kind.HasRivals
            || GameObject.FindByName("AiCarCollection")?.Get<AICarCollection>() is not { } rivals
        )
            return;
        aiCarCol = rivals;
        rivals.currentRace = this;
        Kind.AddRivals(this, rivals);
        Notices.Current?.Cover(false);
    }

    /// <summary>How the player fights in the present derby, or has fought in the last one.</summary>
    internal DerbyTally Tally { get; private set; } = new();

    internal void SpawnDerby(AICarCollection rivals)
    {
        Tally = new DerbyTally();
        rivals.InstantiateRandomDerby(
            aiOpponents,
            missionAiLevel,
            [.. Checkpoints.Select(static place => place.Object)],
            Object
        );
    }

    internal void SpawnRace(AICarCollection rivals)
    {
        if (aiWP is not { Waypoints.Length: > 1 } course)
            return;
        Notices.Current?.Cover(true);
        rivals.InstantiateRandomRace(aiOpponents, AiLevel, Object, course.Waypoints[1]);
        RaceManager race = rivals.raceManager!;
        race.Run = this;
        race.strictPlayerCheckpoints = strictPlayerCheckpoints;
    }

    /// <summary>
    /// The distance in metres that decides the player's place in the race: up to his next checkpoint, less the way that he
    /// still has to it. Away from the route only the checkpoints that he has passed count.
    /// </summary>
    /// <param name="gone">Metres along the rivals' course at which he is.</param>
    /// <param name="lap">His lap, from 1.</param>
    internal float DistanceThatCounts(float gone, int lap)
    {
        if (nextMissionObjective == null || Way.Length == 0)
            return gone;
        if (IsLost)
            return MathF.Min(gone, OnCourse(checkNo - 1));
        float next = OnCourse(checkNo);
        float straight = Flat(nextMissionObjective!.Position - tPlayer!.Position).Length();
        return next - MathF.Max(next - gone, straight);

        float OnCourse(int stop)
        {
            float way = Way.ToStop(stop);
            return aiWP!.Follow(Way.At(way), (lap - 1) * aiWP.Length + way, IsCircuit);
        }
    }

    /// <summary>
    /// Skill of the mission's rivals. If the mission sets none (-1), it is the number of the level, so that later levels have
    /// better rivals.
    /// </summary>
    int AiLevel => missionAiLevel == -1 ? LevelsOwn : missionAiLevel;

    static int LevelsOwn => LevelList.Current.Number;

    bool RivalsAreComing => aiCarCol.Living() is { IsFilling: true };

    void ReleaseRivals() => aiCarCol.Living()?.ForceStartCars();

    /// <summary>Removes the level's rivals, even if another mission has left them there.</summary>
    static void RemoveRivals() => AICarCollection.Current.Living()?.DestroyCars(false);

    /// <summary>Records that a rival has crossed the finish line.</summary>
    void LetArrive(GameObject rival)
    {
        if (rival.Get<CarTracker>() is { place: 0, manager: { } race, IsAtTheEnd: true } way)
            race.Arrive(way);
    }

    /// <summary>Records that the player has crossed the finish line. Vehicles that arrive later don't change his place.</summary>
    void LetPlayerArrive()
    {
        if (tPlayer.Living()?.Get<CarTracker>() is not { place: 0, manager: { } race } way)
            return;
        race.Arrive(way);
        // On a straight the engine decides, so it tells nothing of how somebody drives.
        if (!aiWP!.IsStraight)
            UsualPace.Learn(
                way.ParTime / (way.Seconds - Trouble.LostByMishap),
                tPlayer!.Get<VehicleInfo>()?.vehiclePreset?.OverallLevel() ?? 0
            );
    }

    /// <summary>The drivers of the race with their times, the quickest first; empty without a race.</summary>
    internal RaceTime[] Times() =>
        aiCarCol.Living()?.raceManager.Living() is { } race ? race.Times() : [];

    /// <summary>Starts the player's next lap. Returns false if he has driven all of them.</summary>
    bool BeginLap()
    {
        if (
            aiCarCol is not { raceManager: { } race }
            || race == null
            || race.playerLap >= circuitLapCount
        )
            return false;
        tPlayer!.Get<CarTracker>()?.NewLap();
        return true;
    }
}
