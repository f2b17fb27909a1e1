namespace Vostrane.Game;

/// <summary>
/// Tells a player how he gets back if he has missed a checkpoint or lost a mission's route. A missed checkpoint makes all
/// further driving useless, so it has a large sign of its own, which stays until he turns back.
/// </summary>
sealed class MissedHint
{
    /// <summary>Seconds for which a line can be read, and from one line to the next.</summary>
    const float Reading = 3;
    const float Rest = 5;

    readonly InfoLine line;
    readonly GameObject sign;
    readonly Text text;
    double quietUntil;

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
        sign.Active = false;
    }

    /// <summary>Takes the hint back because the player has just followed it.</summary>
    public void Forget()
    {
        line.TakeBack(told);
        quietUntil = Clock.Time + Rest;
        ShowSign(false);
    }

    /// <summary>Called each time the gauges are refreshed.</summary>
    public void Step()
    {
        Mission? run = MissionController.Current.Living() is { WayBack: not null } missions
            ? missions.activatedMission
            : null;
        bool hasMissed = run is { HasMissedCheckpoint: true };
        ShowSign(hasMissed);
        bool isOff = run is { NeedsWayBack: true };
        if (!isOff)
            line.TakeBack(told);
        if (hasMissed || !isOff || Clock.Time < quietUntil)
            return;
        quietUntil = Clock.Time + Rest;
        told = Tell("LostHint");
        line.ShowInfoText(told, new Color(1, 0.8f, 0.3f, Reading));
    }

    static string Tell(string hint) => Labels.T(hint, KeyGuide.NameOf(Keys.Reset));

    internal void ShowSign(bool shows)
    {
        if (shows)
            text.Content = Tell("MissedHint");
        sign.Active = shows;
    }
}
