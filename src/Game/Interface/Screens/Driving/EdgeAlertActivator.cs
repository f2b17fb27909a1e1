namespace Vostrane.Game;

/// <summary>Warns the driver when he comes too near to a drop, or to the end of the land.</summary>
sealed class EdgeAlertActivator : Component
{
    /// <summary>Seconds in which the warning fades in or out.</summary>
    const float Fade = 0.3f;

    Row box = null!;
    CanvasGroup group = null!;
    Text text = null!;
    string shown = "EdgeAhead";

    public static void Add(GameObject root)
    {
        EdgeAlertActivator made = root.Add<EdgeAlertActivator>();
        made.box = root.AddRow("EdgeAlert");
        made.box.Get<RectArea>()!.Pin(0.5f, 0.2f);
        (made.box.Padding, made.box.Gap) = (new Vector2(18, 10), 10);
        made.box.Object.Add<Box>().Surface = Surface.Panel;
        made.group = made.box.Object.Add<CanvasGroup>();
        (made.group.Alpha, made.group.BlocksTouches) = (0, false);
        made.box.Object.AddIcon("warning", Tone.Bad);
        made.text = made.box.Object.AddText(Labels.T(made.shown), TextStyle.Heading);
        made.box.Object.Active = false;
    }

    protected override void OnFrame()
    {
        string? warning = EdgeDetector.Warning;
        if (warning is not null && warning != shown)
            text.Content = Labels.T(shown = warning);
        float wanted = warning is null ? 0 : 1;
        group.Alpha = Maths.MoveTowards(group.Alpha, wanted, Clock.Delta / Fade);
        box.Object.Active = group.Alpha > 0;
    }
}
