namespace Vostrane.Game;

/// <summary>A level's crates. Only a few are there at a time, and the better ones are in places that are harder to reach.</summary>
public partial class CrateManager : Component
{
    /// <summary>
    /// New crates appear if a restart moves the vehicle at least this many metres, but not more often than every <see
    /// cref="RenewalPause"/> seconds.
    /// </summary>
    const float FarRestart = 300;
    const float RenewalPause = 60;

    // Spawn points for crates, grouped by how hard they are to reach.
    public GameObject[] CrateSpawnLocationsEasy { get; private set; } = [];
    public GameObject[] CrateSpawnLocationsMedium { get; private set; } = [];
    public GameObject[] CrateSpawnLocationsHard { get; private set; } = [];

    /// <summary>
    /// The crates in the level while the player drives alone. An opened crate leaves a null entry until the crates are
    /// renewed.
    /// </summary>
    public List<GameObject?> spawnedCrates { get; private set; } = [];

    // Numbers of crates to place in the level: amountEasy in places that are easy to reach, amountMed in places of medium
    // difficulty, and amountHard in places that are hard to reach.
    public int amountEasy;
    public int amountMed;
    public int amountHard;
    public bool determinedAmts;

    /// <summary>Game time at which opened crates were last replaced because the player had returned to the start.</summary>
    double lastCrateResetTime = -RenewalPause;

    /// <summary>The crate manager of the loaded level.</summary>
    public static CrateManager? Current { get; private set; }

    /// <summary>Adds a crate manager to a level, if the level has a list of spawn points for crates.</summary>
    public static void Add(LevelFile level)
    {
        if (level.Text("crates") is { } text)
            Add(text, level);
    }

    /// <summary>
    /// Adds a crate manager with the spawn points listed in <c>text</c>. If <c>level</c> is null, the ground's height is
    /// taken to be 0.
    /// </summary>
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

    /// <summary>
    /// Chooses at random how many crates the level gets. There are fewer if the player has opened many today, and only common
    /// ones if he isn't logged in.
    /// </summary>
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

    /// <summary>Returns <c>count</c> different random numbers from <c>min</c> up to, but not including, <c>max</c>.</summary>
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

    /// <summary>
    /// Name of the template for crates in places that are hard to reach. On holidays it is that of a holiday crate.
    /// </summary>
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

    /// <summary>Adds crates of one kind until there are <c>count</c> of them.</summary>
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

    /// <summary>Hides the level's crates during a mission. Crates that are shared in a multiplayer room stay.</summary>
    public void DespawnCrates()
    {
        foreach (GameObject? crate in spawnedCrates)
            if (crate != null)
                crate!.Active = false;
    }

    /// <summary>
    /// Shows the unopened crates again in their old positions, because players pay to locate them, and replaces the opened
    /// ones. In a multiplayer room there are only the shared crates.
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
    /// Replaces opened crates when the player has returned to the start, but only if that has moved his vehicle far, and not
    /// too often.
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

    /// <summary>The crates that can be found now.</summary>
    IEnumerable<Crate> Unopened =>
        spawnedCrates
            .Append(onlineCrate)
            .Append(onlineCrate2)
            .Where(static made => made != null && made!.Active)
            .Select(static made => made!.Get<Crate>())
            .OfType<Crate>()
            .Where(static crate => !crate.IsFlying);

    /// <summary>Places of the crates that are easy to reach: they lie beside roads.</summary>
    internal IEnumerable<Vector2> BesideRoads =>
        Unopened.Where(static crate => crate.myRarity == Crate.Rarity.Common).Select(PlaceOf);

    /// <summary>Adds the circles that mark the crates to a map.</summary>
    internal void AddMarkers(List<(Vector2 Place, float Radius, Color Colour)> finds)
    {
        foreach (Crate crate in Unopened)
            finds.Add((crate.MarkerPlace, crate.MarkerRadius, crate.MarkerColour));
    }

    /// <summary>The kinds of crates that a precise locator marks on the map, each in its colour.</summary>
    internal HashSet<Crate.Rarity> Located =>
        [
            .. Unopened
                .Where(static crate => crate.MarkerColour != Crate.vague)
                .Select(static crate => crate.myRarity),
        ];

    /// <summary>
    /// Adds a sign for each crate that is so near to the player that the map no longer helps him to find it.
    /// </summary>
    internal void AddSigns(List<MapSign> signs, Vector3 player)
    {
        foreach (Crate crate in Unopened)
            if (HasSign(crate, player))
                signs.Add(
                    new MapSign(
                        PlaceOf(crate),
                        "supplies",
                        Crate.vague.WithAlpha(1),
                        IsSought: true,
                        Name: Labels.T("ThingCrate")
                    )
                );
    }

    static bool HasSign(Crate crate, Vector3 player) =>
        Vector3.Distance(crate.Position, player) <= Crate.Farthest;

    /// <summary>Whether the crate at a place on the map has a sign on the player's screen.</summary>
    internal bool IsSigned(Vector2 place, Vector3 player) =>
        Unopened.Any(crate => LiesAt(crate, place) && HasSign(crate, player));

    /// <summary>
    /// The name of the crate at a place on the map, with its kind if a precise locator shows that; empty if there is none.
    /// </summary>
    internal string NameAt(Vector2 place)
    {
        Crate? crate = Unopened.FirstOrDefault(crate =>
            LiesAt(crate, place) || crate.MarkerPlace == place
        );
        return crate == null ? ""
            : crate!.MarkerColour == Crate.vague ? Labels.T("ThingCrate")
            : Labels.T("LegendCrateOf", Labels.T($"{crate.myRarity}"));
    }

    /// <summary>Whether a place on the map lies in a crate's circle, or is that of a crate itself.</summary>
    internal bool IsMarked(Vector2 place) => CrateAt(place) is not null;

    /// <summary>The position of the crate in whose circle on the map a place lies; null if it lies in none.</summary>
    internal Vector2? CrateAt(Vector2 place)
    {
        foreach (Crate crate in Unopened)
            if (
                LiesAt(crate, place)
                || Vector2.Distance(crate.MarkerPlace, place) <= crate.MarkerRadius
            )
                return PlaceOf(crate);
        return null;
    }

    /// <summary>Whether a crate lies at a place. It may have been pushed a little since the player was told of it.</summary>
    static bool LiesAt(Crate crate, Vector2 place) => Vector2.Distance(PlaceOf(crate), place) < 4;

    static Vector2 PlaceOf(Crate crate) => new(crate.Position.X, crate.Position.Z);

    /// <summary>
    /// Updates the crates' marks on the map. Call this when the player has got or used a locator, which makes the marks more
    /// exact.
    /// </summary>
    public void RefreshCrateLocators()
    {
        foreach (GameObject? crate in (GameObject?[])[.. spawnedCrates, onlineCrate, onlineCrate2])
            if (crate != null)
                crate!.Get<Crate>()!.SetupIcon();
    }
}
