using System.Diagnostics;

namespace Vostrane.Bench;

/// <summary>
/// A new player's first evening on one saved account: missions, races, derbies and crates in every level, and shopping in
/// between. Fails if the garage wasn't earned.
/// </summary>
static class Evening
{
    /// <summary>Hours of play in an evening, and seconds from one line of figures to the next.</summary>
    const float Hours = 3;
    const float Between = 1800;

    /// <summary>Share of a level's time that a level without missions gets: only crates are found there.</summary>
    const float WithoutMissions = 0.3f;

    /// <summary>Missions that are driven from one look for a crate to the next.</summary>
    const int MissionsForACrate = 2;

    /// <summary>The kinds of missions in the order in which the player chooses them.</summary>
    static readonly MissionKind[] taste =
    [
        MissionKind.Run,
        MissionKind.Race,
        MissionKind.Run,
        MissionKind.Crawl,
        MissionKind.Derby,
    ];

    /// <summary>How often each mission was driven.</summary>
    static readonly Dictionary<string, int> driven = [];

    static Ledger ledger = null!;
    static float nextLine = Between;
    static int turn;

    static UIManager Ui => UIManager.Instance!;

    /// <summary>"HOURS LEVEL...": three hours and all levels, if none are given.</summary>
    public static int Run(string[] words)
    {
        float hours = words.Length > 0 ? float.Parse(words[0]) : Hours;
        string folder = Directory.CreateTempSubdirectory("evening").FullName;
        Stopwatch watch = Stopwatch.StartNew();
        Window.Open(320, 180, "Evening", true);
        OpenGame.WithoutPicture(folder);
        ledger = new GameObject("Ledger").Add<Ledger>();
        ledger.Object.SurviveSceneLoads();
        Shopper shopper = new(ledger);
        GameStateManager.Instance.LoadSceneConservatively(LevelList.Menu);
        shopper.BuyFirstTruck();
        LevelTraits[] levels =
        [
            .. LevelList.Levels.Where(level =>
                words.Length < 2 || words[1..].Contains($"{level.Number}")
            ),
        ];
        float shares = levels.Sum(ShareOf);
        foreach (LevelTraits level in levels)
        {
            float end = ledger.Seconds + 3600 * hours * ShareOf(level) / shares;
            Console.WriteLine($"\n{level.Folder}, in a {shopper.Best.vehicleName}");
            Ui.Travel.LoadLevel(level.Number);
            Frames.Until(static () =>
                !GameStateManager.isMenu && Ui.Opening.firstMenuShown && PlayerVehicle.IsReady
            );
            while (ledger.Seconds < end)
                Play();
            shopper.GoHome();
            shopper.Spend();
        }
        PrintFigures();
        int faults = ledger.Faults + shopper.Judge();
        Console.WriteLine(
            $"{ledger.Seconds / 3600:0.0} hours in {watch.Elapsed.TotalMinutes:0} minutes, {faults} faults"
        );
        Loop.End();
        Window.Close();
        Directory.Delete(folder, true);
        return faults == 0 ? 0 : 1;
    }

    static float ShareOf(LevelTraits level) =>
        File.Exists(Path.Combine(Resources.Folder, "Levels", level.Folder, "missions.txt"))
            ? 1
            : WithoutMissions;

    /// <summary>Drives some missions, and then to a crate.</summary>
    static void Play()
    {
        if (MissionController.Current is { } missions)
            for (int i = 0; i < MissionsForACrate; i++)
                if (Choose(missions) is { } mission)
                    Drive(missions, mission);
        Crates.FetchNearest();
        if (ledger.Seconds < nextLine)
            return;
        nextLine += Between;
        PrintFigures();
    }

    /// <summary>The mission of the kind whose turn it is that was driven least, and of those the first in the list.</summary>
    static Mission? Choose(MissionController missions)
    {
        Mission[] open =
        [
            .. missions.missionslist.Where(static mission =>
                mission is { interactable: true, IsSpent: false } and not SpecialMission
            ),
        ];
        for (int i = 0; i < taste.Length; i++)
        {
            MissionKind kind = taste[turn++ % taste.Length];
            if (
                open.Where(mission => mission.Kind == kind)
                    .OrderBy(static mission => driven.GetValueOrDefault(mission.missionName))
                    .ThenBy(static mission => mission.missionReward)
                    .FirstOrDefault() is
                { } next
            )
                return next;
        }
        return null;
    }

    static void Drive(MissionController missions, Mission mission)
    {
        driven[mission.missionName] = driven.GetValueOrDefault(mission.missionName) + 1;
        if (mission.Kind == MissionKind.Race)
            RaceResults.Race(missions, mission, 60);
        else if (mission.Kind == MissionKind.Derby)
            RaceResults.Derby(missions, mission);
        else
        {
            MissionTrials.Drive(missions, mission, null);
            return;
        }
        MissionTrials.GoOn();
    }

    static void PrintFigures()
    {
        List<VehiclePreset> owned = GarageManager.Instance.garageData.ownedVehicles!;
        MoneyManager wallet = MoneyManager.Instance!;
        Console.WriteLine(
            $"""

            after {ledger.Seconds / 60:0} minutes: {wallet.score} points, {wallet.Gold} gold, {owned.Count} trucks, {owned.Sum(
                static build => build.OwnedParts.Count()
            )} parts
            earned: {ledger.Earned}
            bought: {ledger.TakeBought()}

            """
        );
    }
}
