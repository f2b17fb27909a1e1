namespace Vostrane.Game;

/// <summary>Warns a driver who comes too near to a drop.</summary>
sealed class EdgeAlertActivator : Component
{
    /// <summary>Seconds to come and to go.</summary>
    const float Fade = 0.3f;

    Row box = null!;
    CanvasGroup group = null!;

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
        made.box.Object.AddText(Labels.T("EdgeAhead"), TextStyle.Heading);
        made.box.Object.Active = false;
    }

    protected override void OnFrame()
    {
        float wanted = EdgeDetector.IsPlayerThere ? 1 : 0;
        group.Alpha = Maths.MoveTowards(group.Alpha, wanted, Clock.Delta / Fade);
        box.Object.Active = group.Alpha > 0;
    }
}
