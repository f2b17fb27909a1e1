namespace Vostrane.Game;

/// <summary>A level's crates: a few at a time, at places that are the harder to get to the better the crate.</summary>
public partial class CrateManager : Component
{
    /// <summary>Metres that a restart must have moved the vehicle, and seconds between two such renewals.</summary>
    const float FarRestart = 300;
    const float RenewalPause = 60;

    // Places for crates, by how hard they are to reach.
    public GameObject[] CrateSpawnLocationsEasy { get; private set; } = [];
    public GameObject[] CrateSpawnLocationsMedium { get; private set; } = [];
    public GameObject[] CrateSpawnLocationsHard { get; private set; } = [];

    /// <summary>Crates of a level driven alone. An opened crate leaves a null entry.</summary>
    public List<GameObject?> spawnedCrates { get; private set; } = [];

    // Numbers of crates of each kind.
    public int amountEasy;
    public int amountMed;
    public int amountHard;
    public bool determinedAmts;

    /// <summary>Game time of the last renewal after a restart.</summary>
    double lastCrateResetTime = -RenewalPause;

    /// <summary>The loaded level's manager.</summary>
    public static CrateManager? Current { get; private set; }

    /// <summary>Puts the manager into a level that has places for crates.</summary>
    public static void Add(LevelFile level)
    {
        if (level.Text("crates") is { } text)
            Add(text, level);
    }

    /// <summary>Puts a manager into a level from a text of crate places; without a level all lie at height 0.</summary>
    public static void Add(SectionText text, LevelFile? level)
    {
        GameObject holder = new("CrateManager");
        CrateManager made = holder.Add<CrateManager>();
        made.CrateSpawnLocationsEasy = Places("easy");
        made.CrateSpawnLocationsMedium = Places("medium");
        made.CrateSpawnLocationsHard = Places("hard");
        foreach (string problem in text.Problems)
            Log.Warning(problem);

        GameObject[] Places(string kind)
        {
            GameObject parent = new(kind, holder);
            foreach ((int number, string line) in text.Section(kind).Lines)
            {
                string[] parts = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
                if (
                    parts.Length == 3
                    && TextSection.TryNumber(parts[0], out float x)
                    && TextSection.TryNumber(parts[1], out float z)
                    && TextSection.TryNumber(parts[2], out float heading)
                )
                    _ = new GameObject("Place", parent)
                    {
                        Position = new Vector3(x, level?.HeightAt(x, z) ?? 0, z),
                        EulerAngles = new Vector3(0, heading, 0),
                    };
                else
                    text.Report(number, $"\"{line}\" is no place with a heading");
            }
            return [.. parent.Children];
        }
    }

    protected override void OnCreated()
    {
        Current = this;
        PlayerVehicle.Restarted += RenewAfterRestart;
    }

    protected override void OnDestroyed()
    {
        PlayerVehicle.Restarted -= RenewAfterRestart;
        if (ReferenceEquals(Current, this))
            Current = null;
    }

    protected override void OnFirstFrame()
    {
        if (MultiplayerManager.InRoom)
            StartRoutine(WatchRoom());
        else if (Session.IsFreeRoam())
            SpawnCrates();
    }

    /// <summary>Draws the number of crates: fewer for a player who has opened many today, and only plain ones without an account.</summary>
    public void DetermineCrates()
    {
        Chance luck = Chance.Effects;
        int today = BackendLogin.Instance.PlayerFigures.todayCrates;
        amountEasy = today < 10 ? luck.Range(1, 4) : 1;
        amountMed =
            today < 10 ? luck.Range(1, 3)
            : today < 20 ? 2
            : 1;
        amountHard = 1;
        if (!BackendLogin.Instance.LoggedIn)
            (amountEasy, amountMed, amountHard) = (luck.Range(1, 4), 0, 0);
        determinedAmts = true;
    }

    /// <summary>Draws distinct random numbers from min up to, but not including, max.</summary>
    static int[] GetUniqueRandomArray(int min, int max, int count)
    {
        List<int> pool = [.. Enumerable.Range(min, Math.Max(0, max - min))];
        int[] drawn = new int[Math.Min(count, pool.Count)];
        for (int i = 0; i < drawn.Length; i++)
        {
            int pick = Chance.Effects.Range(0, pool.Count);
            drawn[i] = pool[pick];
            pool.RemoveAt(pick);
        }
        return drawn;
    }

    /// <summary>The template for crates in the hardest places; each holiday has its own.</summary>
    static string HardCrate =>
        BackendLogin.Instance.Season switch
        {
            { isWinterHoliday: true } => "Xmas",
            { isJulyHoliday: true } => "July",
            { isHalloweenHoliday: true } => "Halloween",
            _ => "Hard",
        };

    void SpawnCrates()
    {
        if (!determinedAmts)
            DetermineCrates();
        Put("Easy", CrateSpawnLocationsEasy, amountEasy);
        Put("Medium", CrateSpawnLocationsMedium, amountMed);
        Put(HardCrate, CrateSpawnLocationsHard, amountHard);
    }

    /// <summary>Fills the places of a kind up to a number of crates.</summary>
    void Put(string kind, GameObject[] places, int count)
    {
        GameObject[] free = [.. places.Where(place => !IsTaken(place))];
        int missing = Math.Max(0, count - (places.Length - free.Length));
        GameObject template = ModelTemplates.LoadOrStandIn("Crates/Crate_" + kind);
        foreach (int pick in GetUniqueRandomArray(0, free.Length, missing))
        {
            GameObject made = template.Copy(free[pick].Position, free[pick].Rotation);
            made.SetParent(Object, true);
            made.Get<Crate>()!.myLocation = free[pick];
            spawnedCrates.Add(made);
        }
    }

    bool IsTaken(GameObject place) =>
        spawnedCrates.Exists(crate => crate.Living()?.Get<Crate>()?.myLocation == place);

    /// <summary>Puts all crates away, as while a mission is driven.</summary>
    public void DespawnCrates()
    {
        foreach (GameObject? crate in spawnedCrates)
            if (crate != null)
                crate!.Active = false;
    }

    /// <summary>
    /// Brings the crates back that nobody has opened, at their places, since players pay to have them located, and adds
    /// others for the opened ones. In a room there are only those that all players share.
    /// </summary>
    public void RespawnCrates()
    {
        spawnedCrates.RemoveAll(static crate => crate == null);
        if (MultiplayerManager.InRoom)
            return;
        foreach (GameObject? crate in spawnedCrates)
            crate!.Active = true;
        SpawnCrates();
    }

    /// <summary>
    /// Places new crates for opened ones after the vehicle went back to its start from far away, but not too often.
    /// </summary>
    public void RenewAfterRestart(float metresMoved)
    {
        if (
            metresMoved <= FarRestart
            || Clock.Time - lastCrateResetTime < RenewalPause
            || MultiplayerManager.InRoom
        )
            return;
        lastCrateResetTime = Clock.Time;
        RespawnCrates();
    }

    /// <summary>Adds the crates to the map.</summary>
    internal void AddMarkers(List<(Vector2 Place, float Radius, Color Colour)> finds)
    {
        foreach (GameObject? made in spawnedCrates)
            Mark(made);
        Mark(onlineCrate);
        Mark(onlineCrate2);

        void Mark(GameObject? made)
        {
            if (made != null && made!.Active && made.Get<Crate>() is { } crate)
                finds.Add((crate.MarkerPlace, crate.MarkerRadius, crate.MarkerColour));
        }
    }

    /// <summary>Updates the crates' marks on the map, after the player got or used locators.</summary>
    public void RefreshCrateLocators()
    {
        foreach (GameObject? crate in (GameObject?[])[.. spawnedCrates, onlineCrate, onlineCrate2])
            if (crate != null)
                crate!.Get<Crate>()!.SetupIcon();
    }
}
