namespace Vostrane.Game;

/// <summary>
/// Tells a player how he gets back if he has missed a checkpoint, lost a mission's route or hangs on something in a race. A missed checkpoint makes all
/// further driving useless, so it has a large sign of its own, which stays until he turns back. Who drives with the mouse gets
/// a sign for both, with a button that puts him back.
/// </summary>
sealed class MissedHint
{
    /// <summary>Seconds for which a line can be read, and from one line to the next.</summary>
    const float Reading = 3;
    const float Rest = 5;

    readonly InfoLine line;
    readonly GameObject sign;
    readonly Text text;
    readonly GameObject button;
    double quietUntil;

    /// <summary>Whether the player is told how he gets back on the road, so that no other hint has to help him.</summary>
    public bool Helps { get; private set; }

    /// <summary>The line as it was shown last.</summary>
    string told = "";

    public MissedHint(GameObject root, InfoLine line)
    {
        this.line = line;
        // Below the lines of other hints, in the middle of the view.
        Row row = root.AddRow("Missed");
        (row.Gap, row.Padding) = (16, new Vector2(28, 10));
        sign = row.Object;
        sign.Add<Box>().Surface = Surface.Accent;
        sign.Get<RectArea>()!.Pin(0.5f, 0.44f);
        text = sign.AddText("", TextStyle.Title, Tone.OnAccent);
        button = sign.AddPutBack(Labels.T("PutMeBack")).Object;
        sign.Active = false;
    }

    /// <summary>Takes the hint back because the player has just followed it.</summary>
    public void Forget()
    {
        line.TakeBack(told);
        quietUntil = Clock.Time + Rest;
        ShowSign(null);
    }

    /// <summary>Called each time the gauges are refreshed.</summary>
    /// <param name="isHelped">Whether another hint already tells the player how he gets free.</param>
    /// <param name="isUnderWater">Whether that hint is for a drowned engine, for which the route matters less.</param>
    public void Step(bool isHelped, bool isUnderWater)
    {
        Mission? run = MissionController.Current.Living() is { WayBack: not null } missions
            ? missions.activatedMission
            : null;
        string? hint =
            run is { NeedsWayBack: true } && !isUnderWater ? "LostHint"
            : run is { Trouble.Hangs: true } && !isHelped ? "HangsHint"
            : null;
        Helps = hint is not null;
        ShowSign(
            run is { HasMissedCheckpoint: true } ? "MissedHint"
            : KeyGuide.IsForMouse ? hint
            : null
        );
        if (hint is null)
            line.TakeBack(told);
        if (sign.Active || hint is null || Clock.Time < quietUntil)
            return;
        quietUntil = Clock.Time + Rest;
        told = Tell(hint);
        line.ShowInfoText(told, new Color(1, 0.8f, 0.3f, Reading));
    }

    static string Tell(string hint) =>
        Labels.T(hint, KeyGuide.IsForMouse ? "" : KeyGuide.NameOf(Keys.Reset)).TrimEnd();

    /// <summary>Shows the sign with a text, which is given by its id, or hides it if that is null.</summary>
    internal void ShowSign(string? hint)
    {
        if (hint is not null)
            (text.Content, button.Active) = (Tell(hint), KeyGuide.IsForMouse);
        sign.Active = hint is not null;
    }
}
