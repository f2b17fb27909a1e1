namespace Vostrane.Game;

/// <summary>
/// Shows on the screen where the mission's next checkpoint is, and with a smaller sign the one after it. While the player
/// drives freely, the signs show people who ask for help, and crates nearby. Trees don't hide the signs. While a crate is
/// beside the view or behind it, its sign stands at that side of the screen and points there.
/// </summary>
sealed class ObjectiveSigns : Component
{
    /// <summary>
    /// Height in metres above the ground at which the signs are shown. A sign is hidden when the camera is less than <see
    /// cref="Near"/> metres away, as the player has arrived then. Signs of people and crates stay until <see
    /// cref="Beside"/> metres.
    /// </summary>
    const float Height = 5;
    const float Near = 20;
    const float Beside = 9;

    /// <summary>Distance in metres from the camera up to which people are shown.</summary>
    const float Far = 200;

    /// <summary>Upper limit for the signs, in canvas units from the top: clock and arrow are above it.</summary>
    const float Top = 290;

    /// <summary>
    /// Distance in canvas units from the screen's sides to the sign of a crate that is out of sight, and from one such sign to
    /// the next below it.
    /// </summary>
    const float Side = 130;
    const float Gap = 56;

    readonly SpotSign[] signs = new SpotSign[2];
    readonly Text[] names = new Text[2];
    readonly List<MapSign> way = [];

    public static void Add(GameObject screen)
    {
        GameObject holder = screen.AddLayer("Checkpoints");
        ObjectiveSigns made = holder.Add<ObjectiveSigns>();
        for (int i = 0; i < made.signs.Length; i++)
        {
            GameObject sign = new($"Sign{i}", holder);
            sign.Add<RectArea>().Pin(0, 0, i == 0 ? 40 : 26, i == 0 ? 40 : 26);
            made.signs[i] = sign.Add<SpotSign>();
            made.names[i] = holder.AddText("", TextStyle.Strong);
            made.names[i].StandsOut = true;
        }
        made.OnFrame();
    }

    protected override void OnFrame()
    {
        way.Clear();
        if (MissionController.Current is { } missions)
        {
            if (missions.restrictMissionStarts)
                missions.AddSigns(way);
            else
                missions.AddPeople(way);
        }
        if (
            !Session.Current.missionRuns
            && PlayerVehicle.Object is { } vehicle
            && CrateManager.Current is { } crates
        )
            crates.AddSigns(way, vehicle.Position);
        for (int i = 0; i < signs.Length; i++)
        {
            signs[i].Object.Active = names[i].Object.Active = false;
            // The list "way" ends with the next objective. So the first sign shows the last entry, and the second sign the
            // one before it.
            if (way.Count > i && Camera.Main is { } camera)
                Put(i, way[^(i + 1)], camera);
        }
    }

    void Put(int index, MapSign of, Camera camera)
    {
        (SpotSign sign, Text name) = (signs[index], names[index]);
        Vector3 place = new(of.Place.X, 0, of.Place.Y);
        place.Y = (LevelInfo.Current.Living()?.File.HeightAt(place.X, place.Z) ?? 0) + Height;
        Vector3 at = camera.WorldToScreen(place);
        Vector2 spot = new Vector2(at.X, at.Y) / (sign.Area.Canvas.Living()?.UnitPixels ?? 1);
        Rect screen = Get<RectArea>()!.Rect;
        sign.Side = 0;
        if (of.IsSought && (at.Z < 0 || spot.X < Side || spot.X > screen.Width - Side))
        {
            sign.Side = spot.X < screen.Width / 2 ? -1 : 1;
            spot = new Vector2(
                sign.Side < 0 ? Side : screen.Width - Side,
                screen.Height / 2 + index * Gap
            );
        }
        else if (at.Z < (of.Name == "" ? Near : Beside) || of.Name != "" && at.Z > Far)
            return;
        sign.Sign = of;
        sign.Area.Offset = spot with { Y = MathF.Max(spot.Y, Top) } - sign.Area.Size / 2;
        sign.Object.Active = true;
        if (of.Name == "")
            return;
        name.Content = of.Name;
        // At the right side the name stands before the icon, which points out of the screen.
        if (sign.Side > 0)
            name.Area.Pin(
                1,
                0,
                right: sign.Area.Offset.X - 6 - screen.Width,
                down: sign.Area.Offset.Y
            );
        else
            name.Area.Pin(
                0,
                0,
                right: sign.Area.Offset.X + sign.Area.Size.X + 6,
                down: sign.Area.Offset.Y
            );
        name.Object.Active = true;
    }
}
