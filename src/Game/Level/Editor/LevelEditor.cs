namespace Vostrane.Game;

/// <summary>
/// Runs the level editor: passes mouse input to the selected tool, records each use as an undo step, and updates the scene.
/// </summary>
public sealed class LevelEditor : Component
{
    /// <summary>Seconds between two automatic backups.</summary>
    const double AutosavePause = 60;

    /// <summary>
    /// Metres up to which the editor shows trees and buildings, even if the quality setting shows fewer, because the camera often looks
    /// down from high up.
    /// </summary>
    const float InSight = 900;

    /// <summary>Greatest distance in metres from the camera at which the mouse can point at the ground.</summary>
    const float Sight = 3000;

    public static LevelEditor? Current
    {
        get => field.Living();
        private set;
    }

    public LevelDraft Draft { get; private set; } = null!;
    public EditedGround Ground { get; private set; } = null!;
    public EditorMarks Marks { get; private set; } = null!;
    public List<ITool> Tools { get; private set; } = [];

    public ITool Tool
    {
        get;
        set
        {
            if (field == value)
                return;
            field?.Leave();
            Marks.Clear();
            field = value;
            Draft.ToolInUse = Tools.IndexOf(value);
            Changed?.Invoke();
        }
    } = null!;

    /// <summary>The level as a map with all changes; null until it is drawn.</summary>
    public ImageTexture? Map => view.Map;

    /// <summary>Whether the mouse points at land beyond the level's border, which only repeats the level.</summary>
    public bool IsBeyond { get; private set; }

    /// <summary>Raised after a change of tool or options, and after each edit, undo or redo.</summary>
    public event Action? Changed;

    EditorView view = null!;
    SelectTool select = null!;
    StartTool starts = null!;

    /// <summary>True while the left mouse button is held, if it was pressed on the terrain.</summary>
    bool isPressed;
    double keptAt;

    public static void Add(LevelDraft draft)
    {
        LevelEditor editor = new GameObject("LevelEditor").Add<LevelEditor>();
        LevelFile shown = LevelInfo.Current!.File;
        TerrainRenderer picture = GameObject.FindFirst<TerrainRenderer>()!;
        editor.Draft = draft;
        editor.Marks = new GameObject("Marks", editor.Object).Add<EditorMarks>();
        editor.Ground = new EditedGround(draft, shown, picture);
        editor.view = new EditorView(draft.Level, LevelInfo.Current, picture);
        editor.view.ShowPlants();
        picture.LightWaits = true;
        picture.Relight();
        (editor.select, editor.starts) = (new SelectTool(editor), new StartTool(editor));
        editor.Tools =
        [
            editor.select,
            new SculptTool(editor),
            new PaintTool(editor),
            new PlaceTool(editor),
            new PlantTool(editor),
            new WaterTool(editor),
            new RoadTool(editor),
            editor.starts,
            new CloneTool(editor),
        ];
        foreach (ITool tool in editor.Tools)
            editor.SetUp(tool);
        editor.Tool = editor.Tools[draft.ToolInUse];
    }

    /// <summary>
    /// Restores the options that the player chose for a tool, because a test drive closes the editor and loads it again.
    /// </summary>
    void SetUp(ITool tool)
    {
        // Some options exist only while another one has a certain value. The second round sets those that the first round has
        // made available.
        for (int i = 0; i < 2; i++)
            foreach (ToolOption option in tool.Options)
                if (Draft.Options.TryGetValue((tool.Name, option.Label), out float value))
                    option.Set(value);
    }

    protected override void OnDestroyed()
    {
        foreach (ITool tool in Tools)
        foreach (ToolOption option in tool.Options)
            if (!option.IsButton)
                Draft.Options[(tool.Name, option.Label)] = option.Get();
    }

    protected override void OnCreated() => (Current, keptAt) = (this, Clock.RealTime);

    protected override void OnFirstFrame()
    {
        Quality quality = Object.Add<Quality>();
        quality.Apply(-1, -1, -1);
        quality.SetFps();
        foreach (int layer in (int[])[Layers.Trees, Layers.Default])
            Renderer.LayerDistances[layer] = MathF.Max(Renderer.LayerDistances[layer], InSight);
    }

    protected override void OnFrame()
    {
        view.Update(isPressed);
        if (Clock.RealTime - keptAt > AutosavePause)
        {
            keptAt = Clock.RealTime;
            Draft.Autosave();
        }
        bool isFree = isPressed || !Engine.Interface.IsAt(Pointer);
        Spot? pointed = isFree && !Input.MouseHeld(1) ? FindSpot() : null;
        IsBeyond = pointed is { } far && !IsInside(far.Ground);
        if (pointed is not { } spot || IsBeyond && !isPressed)
        {
            if (isPressed)
                Release();
            Marks.ShowBrush(default, 0);
            Tool.Leave();
            return;
        }
        if (WheelSteps is not 0 and var steps)
        {
            Tool.Turn(steps);
            Changed?.Invoke();
        }
        if (IsActing && !isPressed)
        {
            isPressed = true;
            Draft.History.Begin(Tool.Name);
            Tool.Press(spot);
        }
        if (isPressed)
            Tool.Drag(spot, Clock.RealDelta);
        else
            Tool.Hover(spot);
        if (isPressed && !IsActing)
            Release();
        Marks.ShowBrush(spot.Ground, Tool.Reach);
    }

    /// <summary>
    /// Screen position that tools work at: the mouse pointer, or with a gamepad the middle of the screen, where the right
    /// trigger acts as the button.
    /// </summary>
    static Vector2 Pointer =>
        Input.PadWasLast
            ? new Vector2(Window.Size.Width, Window.Size.Height) / 2
            : Input.MousePosition;

    static bool IsActing =>
        Input.PadWasLast ? Input.Axis(PadAxis.RightTrigger) > 0.4f : Input.MouseHeld(0);

    /// <summary>Steps of the mouse wheel; on a gamepad a click on the right stick is a step up, on the left one a step down.</summary>
    static float WheelSteps =>
        Input.MouseWheel
        + (Input.Pressed(PadButton.RightStick) ? 1 : 0)
        - (Input.Pressed(PadButton.LeftStick) ? 1 : 0);

    void Release()
    {
        isPressed = false;
        Tool.Release();
        EndStep();
    }

    /// <summary>Runs an action that changes the level, as one step that can be undone.</summary>
    /// <param name="name">Text id of the step's name.</param>
    /// <param name="act">The action.</param>
    /// <param name="joins">Whether to merge the step with the previous one if both have the same name.</param>
    public void Do(string name, Action act, bool joins = false)
    {
        Draft.History.Begin(name, joins);
        act();
        EndStep();
    }

    void EndStep()
    {
        if (Draft.History.End())
            view.Renew();
        Changed?.Invoke();
    }

    /// <summary>Adds plants of one model to the level.</summary>
    public void AddPlants(string model, ScatterPiece[] pieces)
    {
        List<ScatterKind> kinds = Draft.Level.Scatter;
        int known = kinds.FindIndex(kind => kind.Path == model);
        if (known < 0)
            kinds.Add(new ScatterKind(model, pieces));
        else
            kinds[known] = new ScatterKind(model, [.. kinds[known].Pieces, .. pieces]);
    }

    /// <summary>
    /// Shows the level's present objects and water in the scene immediately, for example while the player is still dragging
    /// some of them.
    /// </summary>
    public void ShowThings() => view.ShowThings();

    /// <summary>Shows the plants that a brush has added so far.</summary>
    public void ShowFreshPlants(Dictionary<string, List<ScatterPiece>> plants) =>
        view.ShowFreshPlants(plants);

    /// <summary>Removes all plants at positions for which the given test returns true.</summary>
    public void RemovePlants(Predicate<Vector3> isGone)
    {
        List<ScatterKind> kinds = Draft.Level.Scatter;
        for (int i = kinds.Count - 1; i >= 0; i--)
        {
            ScatterPiece[] left = Array.FindAll(kinds[i].Pieces, piece => !isGone(piece.Position));
            if (left.Length < kinds[i].Pieces.Length)
                kinds[i] = kinds[i] with { Pieces = left };
        }
        view.HidePlants(isGone);
    }

    /// <summary>Raises Changed after an option of the current tool was set.</summary>
    public void TellChanged() => Changed?.Invoke();

    /// <summary>Copies the selected items, so that they can be pasted.</summary>
    public void Copy() => select.Copy();

    public void Duplicate() => select.Duplicate();

    /// <summary>Pastes the copied items under the mouse, or in the middle of the view if the mouse isn't over the terrain.</summary>
    public void Paste()
    {
        Tool = select;
        select.Paste(FindSpot()?.Ground ?? InView().Position);
    }

    /// <summary>
    /// Sets the start of the next test drive to the middle of the view, or to the nearest position without obstacles.
    /// </summary>
    public void StartInView() => Draft.TrialStart = starts.FreePlaceNear(InView());

    /// <summary>Saves the level and its preview image.</summary>
    public void Save()
    {
        Draft.Save();
        TakePicture();
    }

    /// <summary>Width of a level's preview image in pixels. The next value is its height.</summary>
    const int PictureWidth = 640;
    const int PictureHeight = 360;

    void TakePicture()
    {
        if (Camera.Main is not { } main)
            return;
        Marks.Object.Active = false;
        GameObject holder = new("Picture", null, false);
        holder.SetPose(main.Position, main.Object.Rotation);
        Camera camera = holder.Add<Camera>();
        using RenderTexture target = new(PictureWidth, PictureHeight);
        camera.Target = target;
        camera.DrawOnce();
        // Saves the preview image. If the game runs without a window, nothing was drawn, so there is no image.
        if (target.IsCreated)
            target.Read().Save(LevelShelf.PictureOf(Draft.Level.Name));
        GameObject.Destroy(holder);
        Marks.Object.Active = true;
    }

    public void Undo() => Tell(Draft.History.Undo());

    public void Redo() => Tell(Draft.History.Redo());

    void Tell(string? step)
    {
        if (step is null)
            return;
        Tool.Leave();
        view.Renew();
        Changed?.Invoke();
    }

    bool IsInside(Vector3 place) =>
        MathF.Min(place.X, place.Z) >= 0 && MathF.Max(place.X, place.Z) <= Draft.Level.Size;

    /// <summary>The ground that the mouse points at; null if it points at the sky.</summary>
    static Spot? FindSpot()
    {
        if (Camera.Main is not { } camera)
            return null;
        (Vector3 eye, Vector3 way) = camera.ScreenRay(Pointer);
        return GroundOn(eye, way) is { } ground ? new Spot(ground, eye, way) : null;
    }

    /// <summary>Finds the first point at which a ray meets the ground; null if there is none within <see cref="Sight"/>.</summary>
    public static Vector3? GroundOn(Vector3 eye, Vector3 way)
    {
        LevelFile level = LevelInfo.Current!.File;
        float before = 0;
        for (float far = 0; far < Sight; )
        {
            Vector3 at = eye + way * far;
            float above = at.Y - level.HeightAt(at.X, at.Z);
            if (above <= 0)
                return Between(before, far);
            before = far;
            // The higher this point on the ray is above the ground, the farther away the next one can be: ground of normal
            // steepness doesn't rise to the ray in between. Only thin ridges far away may be missed.
            far += MathF.Max(above * 0.6f, 0.25f + far * 0.002f);
        }
        return null;

        Vector3 Between(float near, float far)
        {
            for (int i = 0; i < 12; i++)
            {
                float middle = (near + far) / 2;
                Vector3 at = eye + way * middle;
                if (at.Y > level.HeightAt(at.X, at.Z))
                    near = middle;
                else
                    far = middle;
            }
            Vector3 found = eye + way * far;
            return found with { Y = level.HeightAt(found.X, found.Z) };
        }
    }

    /// <summary>
    /// Ground point in the middle of the view, where things are put that are added without the mouse.
    /// </summary>
    public static LevelPoint InView()
    {
        GameObject camera = Camera.Main!.Object;
        Vector3 ahead = camera.Position + camera.Forward * 30;
        LevelFile level = LevelInfo.Current!.File;
        Vector3 place = GroundOn(camera.Position, camera.Forward) ?? ahead;
        if (Vector3.Distance(place, camera.Position) > 600)
            place = ahead;
        place.X = Math.Clamp(place.X, 5, level.Size - 5);
        place.Z = Math.Clamp(place.Z, 5, level.Size - 5);
        return new LevelPoint(
            place with
            {
                Y = level.HeightAt(place.X, place.Z),
            },
            camera.EulerAngles.Y
        );
    }
}
