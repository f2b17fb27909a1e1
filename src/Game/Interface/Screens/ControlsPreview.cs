namespace Vostrane.Game;

/// <summary>A small preview of the driving screen with the controls as they are set now.</summary>
sealed class ControlsPreview : Component
{
    const float Height = 240;
    const float Edge = 14;
    const float Side = 50;

    /// <summary>A control in the small preview of the driving screen.</summary>
    /// <param name="Area">The control's rectangle in the preview.</param>
    /// <param name="IsRight">Whether it is on the right in the usual layout, with the pedals on the right.</param>
    /// <param name="Down">Its vertical position: 0 at the upper edge, 1 at the lower edge.</param>
    /// <param name="Away">Distance from the side edge in canvas units, in addition to the usual margin.</param>
    /// <param name="Types">Numbers of the steering methods with which it is shown.</param>
    sealed record Pad(RectArea Area, bool IsRight, float Down, float Away, int[] Types);

    readonly List<Pad> pads = [];
    CanvasGroup group = null!;

    public static ControlsPreview Add(GameObject parent)
    {
        GameObject frame = new("Preview", parent);
        frame.Add<RectArea>().Size = new Vector2(0, Height);
        if (Sprites.At("Interface/LevelForest") is { } level)
        {
            Picture view = frame.AddPicture(level);
            view.Area.Fill();
            view.Covers = view.IsRound = true;
        }
        ControlsPreview made = frame.Add<ControlsPreview>();
        made.Fill(frame.AddLayer("Pads"));
        return made;
    }

    void Fill(GameObject layer)
    {
        group = layer.Add<CanvasGroup>();
        Add("cruise", true, 0, 0, 0, 1, 2, 3);
        Add("gas", true, 1, 0, 0, 1, 2);
        Add("brake", true, 1, Side + 8, 1, 2);
        Add("brake", false, 1, 0, 0);
        Add("steerLeft", false, 1, 0, 1);
        Add("steerRight", false, 1, Side + 8, 1);
        Add("wheel", false, 1, 0, 2);
        OnFrame();

        void Add(string icon, bool isRight, float down, float away, params int[] types)
        {
            GameObject pad = new(icon, layer);
            pad.Add<Box>().Surface = Surface.Shade;
            pad.AddIcon(icon).Area.Fill(Side * 0.2f);
            pads.Add(new Pad(pad.GetOrAdd<RectArea>(), isRight, down, away, types));
        }
    }

    protected override void OnFrame()
    {
        group.Alpha = MathF.Max(0.075f, SettingsDataManager.controlsOpacity.Value);
        foreach ((RectArea area, bool isRight, float down, float away, int[] types) in pads)
        {
            area.Object.Active = types.Contains(SettingsDataManager.controlType.Value);
            bool right = isRight != SettingsDataManager.controlInversion.Value;
            float across = (Edge + away) * (right ? -1 : 1);
            area.Pin(right ? 1 : 0, down, Side, Side, across, Edge * (down > 0 ? -1 : 1));
        }
    }
}
