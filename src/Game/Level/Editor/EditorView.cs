namespace Vostrane.Game;

/// <summary>
/// Updates the scene while a level is edited. After each change, the finished level with its roads and plants is calculated
/// in the background, and only the parts that differ are replaced.
/// </summary>
sealed class EditorView(LevelFile level, LevelInfo info, TerrainRenderer picture)
{
    /// <summary>
    /// The newly calculated level with its map, and the areas where its heights and ground layers differ from the displayed
    /// terrain.
    /// </summary>
    sealed record Result(LevelFile Level, GridArea Heights, GridArea Surfaces, ImageTexture Map);

    readonly LevelFile shown = info.File;
    Task<Result>? finishing;

    /// <summary>Width and height in pixels of the editor's map.</summary>
    const int MapSide = 320;

    readonly Task<ImageTexture> firstMap = MapOf(info.File.CopyOnSameGround());

    static Task<ImageTexture> MapOf(LevelFile level) =>
        Task.Run(() => LevelMap.Draw(level, MapSide));

    /// <summary>The level as a map, drawn anew after each change; null until the first one is ready.</summary>
    public ImageTexture? Map
    {
        get => field ?? (firstMap.IsCompletedSuccessfully ? firstMap.Result : null);
        private set;
    }

    bool isStale;

    /// <summary>Requests a new calculation of the level in the background after a change.</summary>
    public void Renew()
    {
        isStale = true;
        // Objects and water need no calculation, so they are updated immediately.
        ShowThings();
    }

    public void ShowThings() => ShowThings(level);

    /// <summary>Plants just added with a brush, shown separately until the calculated level contains them.</summary>
    LevelPart? freshPlants;

    public void ShowFreshPlants(Dictionary<string, List<ScatterPiece>> plants)
    {
        freshPlants?.Clear();
        freshPlants = new LevelPart(() =>
        {
            foreach ((string model, List<ScatterPiece> pieces) in plants)
                LevelPlants.Add(new ScatterKind(model, [.. pieces]), false);
        });
        freshPlants.Build();
    }

    /// <summary>For each plant model, the part of the scene that shows all plants of this model.</summary>
    readonly Dictionary<string, GameObject> plants = [];

    /// <summary>
    /// Kinds of plants that have changed but aren't replaced in the scene yet. Each frame replaces one, so that none takes
    /// long.
    /// </summary>
    readonly Queue<ScatterKind> changed = new();

    public void HidePlants(Predicate<Vector3> isGone)
    {
        foreach (Scatter kind in GameObject.FindAll<Scatter>())
            if (Array.Exists(kind.Pieces, piece => isGone(piece.Position)))
                kind.Pieces = Array.FindAll(kind.Pieces, piece => !isGone(piece.Position));
    }

    /// <summary>
    /// Replaces what has changed in the scene; call this each frame. While a brush is in use (isBusy), nothing is replaced.
    /// </summary>
    public void Update(bool isBusy)
    {
        if (isBusy)
            return;
        if (changed.TryDequeue(out ScatterKind? kind))
        {
            Show(kind);
            if (changed.Count == 0)
                FinishPlants();
            return;
        }
        if (finishing is { IsCompleted: true })
        {
            Result result = finishing.Result;
            finishing = null;
            // Ignores the result if the level has changed again meanwhile; the next calculation includes everything.
            if (!isStale)
                Show(result);
        }
        if (!isStale || finishing is not null)
            return;
        isStale = false;
        // Copying the ground takes long, so this copy still shares it with the level; the task below makes a copy of the
        // ground in the background. If a tool changes the ground meanwhile, the result isn't shown.
        LevelFile copy = level.CopyOnSameGround();
        finishing = Task.Run(() =>
        {
            LevelLand.Finish(copy.WithOwnGround());
            return new Result(
                copy,
                HeightsApart(copy),
                SurfacesApart(copy),
                LevelMap.Draw(copy, MapSide)
            );
        });
    }

    GridArea HeightsApart(LevelFile other)
    {
        GridArea apart = GridArea.Nothing;
        for (int z = 0; z < shown.HeightSide; z++)
        for (int x = 0, i = z * shown.Heights.Row; x < shown.HeightSide; x++, i++)
            if (shown.Heights[i] != other.Heights[i])
                apart = apart.With(new GridArea(x, z, x, z));
        return apart;
    }

    GridArea SurfacesApart(LevelFile other)
    {
        GridArea apart = GridArea.Nothing;
        for (int layer = 0; layer < shown.Surfaces.Length; layer++)
        for (int z = 0, i = 0; z < shown.SurfaceSide; z++)
        for (int x = 0; x < shown.SurfaceSide; x++, i++)
            if (shown.Surfaces[layer][i] != other.Surfaces[layer][i])
                apart = apart.With(new GridArea(x, z, x, z));
        return apart;
    }

    void Show(Result result)
    {
        (LevelFile fresh, GridArea heights, GridArea surfaces, Map) = result;
        for (int z = heights.Z0; z <= heights.Z1; z++)
        for (int x = heights.X0; x <= heights.X1; x++)
        {
            int i = z * shown.Heights.Row + x;
            shown.Heights[i] = fresh.Heights[i];
        }
        for (int layer = 0; layer < shown.Surfaces.Length && !surfaces.IsEmpty; layer++)
        for (int z = surfaces.Z0; z <= surfaces.Z1; z++)
        for (int x = surfaces.X0; x <= surfaces.X1; x++)
        {
            int i = z * shown.SurfaceSide + x;
            shown.Surfaces[layer][i] = fresh.Surfaces[layer][i];
        }
        if (!heights.IsEmpty)
            picture.HeightsChanged(heights.X0, heights.Z0, heights.Width, heights.Length);
        if (!surfaces.IsEmpty)
            picture.WeightsChanged(surfaces.X0, surfaces.Z0, surfaces.Width, surfaces.Length);
        ShowThings(fresh);
        NotePlants(fresh);
    }

    void ShowThings(LevelFile fresh)
    {
        if (Exchange(shown.Places, fresh.Places))
            RebuildThings();
        if (
            Exchange(shown.Waters, fresh.Waters)
            | Exchange(shown.Rivers, fresh.Rivers)
            | Exchange(shown.Muds, fresh.Muds)
        )
            info.Waters.Rebuild();
        if (Exchange(shown.Zones, fresh.Zones))
            info.Zones.Rebuild();
        Exchange(shown.Starts, fresh.Starts);
        if (shown.Day == fresh.Day)
            return;
        shown.Day = fresh.Day;
        info.ShowLight(info.IsNight);
    }

    void RebuildThings()
    {
        info.Things.Rebuild();
        foreach (RigidBody body in GameObject.FindAll<RigidBody>())
            body.Kinematic = true;
    }

    /// <summary>Shows the plants of a calculated level at once, while the editor opens.</summary>
    public void ShowPlants()
    {
        foreach (ScatterKind kind in shown.Scatter)
            Show(kind);
    }

    /// <summary>Notes which kinds of plants differ from those in the scene.</summary>
    void NotePlants(LevelFile fresh)
    {
        Exchange(shown.Scatter, fresh.Scatter);
        IEnumerable<ScatterKind> gone = plants
            .Keys.Except(fresh.Scatter.Select(static kind => kind.Path))
            .Select(static path => new ScatterKind(path, []));
        foreach (ScatterKind kind in fresh.Scatter.Concat(gone))
            if (
                !plants.TryGetValue(kind.Path, out GameObject? old)
                || old.GetAllInChildren<Scatter>()
                    .Exists(scatter => !scatter.Pieces.AsSpan().SequenceEqual(kind.Pieces))
            )
                changed.Enqueue(kind);
        if (changed.Count == 0)
            FinishPlants();
    }

    void Show(ScatterKind kind)
    {
        if (!plants.TryGetValue(kind.Path, out GameObject? holder))
            plants[kind.Path] = LevelPlants.Add(kind, false);
        else
            foreach (Scatter scatter in holder.GetAllInChildren<Scatter>())
                scatter.Pieces = kind.Pieces;
    }

    /// <summary>
    /// Called when the scene shows all changed plants. Removes the separate copies of plants that a brush has just added,
    /// because the level itself contains them now.
    /// </summary>
    void FinishPlants()
    {
        freshPlants?.Clear();
        picture.Relight();
    }

    /// <summary>
    /// Makes a list in the displayed level equal to the newly calculated one. Returns true if that changed anything.
    /// </summary>
    static bool Exchange<T>(List<T> shown, List<T> fresh)
    {
        if (shown.SequenceEqual(fresh))
            return false;
        shown.Clear();
        shown.AddRange(fresh);
        return true;
    }
}
