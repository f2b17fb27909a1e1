namespace Vostrane.Game;

/// <summary>
/// The level editor while its scene is loaded: hands the mouse to the tool in use, makes each stroke a step of the history, and
/// keeps what is seen in line with the level.
/// </summary>
public sealed class LevelEditor : Component
{
    /// <summary>Seconds from one safety copy to the next.</summary>
    const double AutosavePause = 60;

    /// <summary>Metres up to which the mouse finds ground.</summary>
    const float Sight = 3000;

    public static LevelEditor? Current
    {
        get => field.Living();
        private set;
    }

    public LevelDraft Draft { get; private set; } = null!;
    public EditedGround Ground { get; private set; } = null!;
    public EditorMarks Marks { get; private set; } = null!;
    public IReadOnlyList<ITool> Tools { get; private set; } = [];

    public ITool Tool
    {
        get;
        set
        {
            if (field == value)
                return;
            field?.Leave();
            field = value;
            Changed?.Invoke();
        }
    } = null!;

    /// <summary>Another tool, other options, or a step more or less.</summary>
    public event Action? Changed;

    EditorView view = null!;

    /// <summary>The left button is down, and it went down on the land.</summary>
    bool isPressed;
    double keptAt;

    public static void Add(LevelDraft draft)
    {
        LevelEditor editor = new GameObject("LevelEditor").Add<LevelEditor>();
        LevelFile shown = LevelInfo.Current!.File;
        TerrainRenderer picture = GameObject.FindFirst<TerrainRenderer>()!;
        editor.Draft = draft;
        editor.Marks = editor.Object.Add<EditorMarks>();
        editor.Ground = new EditedGround(draft, shown, picture);
        editor.view = new EditorView(draft.Level, LevelInfo.Current, picture);
        editor.Tools =
        [
            new SelectTool(editor),
            new SculptTool(editor),
            new PaintTool(editor),
            new PlaceTool(editor),
            new PlantTool(editor),
            new WaterTool(editor),
            new RoadTool(editor),
            new StartTool(editor),
        ];
        editor.Tool = editor.Tools[1];
    }

    protected override void OnCreated() => (Current, keptAt) = (this, Clock.RealTime);

    protected override void OnFrame()
    {
        view.Update(isPressed);
        if (Clock.RealTime - keptAt > AutosavePause)
        {
            keptAt = Clock.RealTime;
            Draft.Autosave();
        }
        bool isFree = isPressed || !Engine.Interface.IsAt(Input.MousePosition);
        if (!isFree || Input.MouseHeld(1) || FindSpot() is not { } spot)
        {
            if (isPressed)
                Release();
            Marks.ShowBrush(default, 0);
            Tool.Leave();
            return;
        }
        if (Input.MouseWheel != 0)
        {
            Tool.Turn(Input.MouseWheel);
            Changed?.Invoke();
        }
        if (Input.MousePressed(0) && !isPressed)
        {
            isPressed = true;
            Draft.History.Begin(Tool.Name);
            Tool.Press(spot);
        }
        if (isPressed)
            Tool.Drag(spot, Clock.RealDelta);
        else
            Tool.Hover(spot);
        if (isPressed && !Input.MouseHeld(0))
            Release();
        Marks.ShowBrush(spot.Ground, Tool.Reach);
    }

    void Release()
    {
        isPressed = false;
        Tool.Release();
        EndStep();
    }

    /// <summary>Does something to the level as one step that can be undone.</summary>
    public void Do(string name, Action act)
    {
        Draft.History.Begin(name);
        act();
        EndStep();
    }

    void EndStep()
    {
        if (Draft.History.End())
            view.Renew();
        Changed?.Invoke();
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

    /// <summary>The ground that the mouse points at; null if it points at the sky.</summary>
    static Spot? FindSpot()
    {
        if (Camera.Main is not { } camera)
            return null;
        (Vector3 eye, Vector3 way) = camera.ScreenRay(Input.MousePosition);
        return GroundOn(eye, way) is { } ground ? new Spot(ground, eye, way) : null;
    }

    /// <summary>The first ground on a ray.</summary>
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
            // Land is seldom steeper than this step allows; thin ridges are passed over at a distance only.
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

    /// <summary>Where the camera looks: what is put down without the mouse comes here.</summary>
    public static LevelPoint InView()
    {
        GameObject camera = Camera.Main!.Object;
        Vector3 ahead = camera.Position + camera.Forward * 30;
        LevelFile level = LevelInfo.Current!.File;
        Vector3 place = GroundOn(camera.Position, camera.Forward) ?? ahead;
        if (Vector3.Distance(place, camera.Position) > 150)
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

    protected override void OnDestroyed()
    {
        if (Camera.Main is { } camera)
            Draft.View = (camera.Position, camera.Object.Rotation);
    }
}
