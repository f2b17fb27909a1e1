namespace Vostrane.Game;

/// <summary>
/// An arrow that shows the way to the mission's next objective: the direction of the road there, as seen by the player, and
/// its distance. If he has missed a checkpoint or lost the road, the arrow is red and points back there. Without a
/// mission it points to the place that the player has chosen on the map, whose name it tells.
/// </summary>
sealed class ObjectiveArrow : Component
{
    const float FeetInMetre = 3.28084f;

    /// <summary>
    /// How far ahead along the route the arrow points, in metres. If it were farther, players who follow the arrow would cut
    /// the bends.
    /// </summary>
    const float Ahead = 15;

    /// <summary>
    /// Distance in canvas units from the screen's top to the arrow. It is lower where the panel with the mission's figures needs
    /// more room; then the distance stands beside the arrow, so that it doesn't reach the lines of text.
    /// </summary>
    const float Top = 150;
    float top;

    GameObject shown = null!;
    RectArea figures = null!;
    WayArrow arrow = null!;
    Text distance = null!;
    (int Length, string Unit, Vector2? Goal) told;

    /// <summary>Adds the arrow to the driving screen, below the panel with the mission's figures.</summary>
    public static void Add(GameObject screen, GameObject figures)
    {
        GameObject holder = screen.AddLayer("Way");
        ObjectiveArrow made = holder.Add<ObjectiveArrow>();
        made.figures = figures.Get<RectArea>()!;
        made.shown = holder.AddLayer("Shown");
        GameObject pointer = new("Arrow", made.shown);
        pointer.Add<RectArea>();
        made.arrow = pointer.Add<WayArrow>();
        made.distance = made.shown.AddText("", TextStyle.Heading);
        made.distance.StandsOut = true;
        made.OnFrame();
    }

    protected override void OnFrame()
    {
        if (
            PlayerVehicle.Object is not { } vehicle
            || Aim(vehicle) is not var (place, metres, warns)
            || Camera.Main is not { } camera
        )
        {
            shown.Active = false;
            return;
        }
        shown.Active = true;
        KeepBelowFigures();
        arrow.Warns = warns;
        Vector3 way = place - vehicle.Position;
        Vector3 ahead = camera.Object.Forward;
        float turn = MathF.Atan2(way.X, way.Z) - MathF.Atan2(ahead.X, ahead.Z);
        // The arrow's angle is rounded to steps too small to see, so that it is painted anew less often.
        arrow.Turn = 2 * MathF.Round(turn * Angles.ToDegrees / 2);
        (int length, string unit) = SettingsDataManager.imperialUnits.Value
            ? (10 * Maths.Round(metres * FeetInMetre / 10), Labels.T("UnitFeet"))
            : (5 * Maths.Round(metres / 5), Labels.T("UnitMetres"));
        Vector2? goal = UIManager.GetInstance().Living()?.Waypoint.Place;
        if ((length, unit, goal) == told)
            return;
        told = (length, unit, goal);
        string name = goal is { } chosen ? NameOf(chosen) : "";
        distance.Content = name == "" ? $"{length} {unit}" : $"{name}, {length} {unit}";
    }

    static string NameOf(Vector2 goal) =>
        CrateManager.Current.Living()?.IsMarked(goal) is true
            ? Labels.T("ThingCrate")
            : MissionController.Current.Living()?.NameAt(goal) ?? "";

    void KeepBelowFigures()
    {
        float free = MathF.Max(Top, figures.Rect.Bottom + 6);
        if (free == top)
            return;
        top = free;
        arrow.Area.Pin(0.5f, 0, 72, 72, down: top);
        distance.Area.Pin(
            0.5f,
            0,
            right: top > Top ? 90 : 0,
            down: top > Top ? top + 18 : top + 76
        );
    }

    /// <summary>
    /// The place to which the arrow points, the distance in metres that it shows, and whether it warns; null if there is no
    /// such place.
    /// </summary>
    static (Vector3 Place, float Metres, bool Warns)? Aim(GameObject vehicle)
    {
        Vector3 from = vehicle.Position;
        if (
            MissionController.Current
            is not { restrictMissionStarts: true, activatedMission: { tPlayer: not null } run }
        )
            return
                UIManager.GetInstance().Living()?.Waypoint.Lead(vehicle, Ahead) is var (point, left)
                ? (new Vector3(point.X, from.Y, point.Y), left, false)
                : null;
        if (!run.Kind.HasWay || run.nextMissionObjective == null || !run.ShowsWay)
            return null;
        // Right beside the route, the arrow points along it: the nearest point of the road may lie in any direction.
        bool isOff = run.HasMissedCheckpoint || run.NeedsWayBack;
        Vector3? back =
            isOff && run.WayBack is { } road && Vector3.Distance(road, from) > Ahead ? road : null;
        return (back ?? run.Ahead(Ahead), run.ToObjective, back is not null);
    }
}
