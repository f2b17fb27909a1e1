namespace Vostrane.Game;

/// <summary>
/// Shows on the screen where the mission's next checkpoint is, and with a smaller sign the one after it. Trees don't hide the
/// signs.
/// </summary>
sealed class ObjectiveSigns : Component
{
    /// <summary>
    /// Height in metres above the ground at which the signs are shown. A sign is hidden when the camera is less than <see
    /// cref="Near"/> metres away, as the player has arrived then.
    /// </summary>
    const float Height = 5;
    const float Near = 20;

    /// <summary>Upper limit for the signs, in canvas units from the top: clock and arrow are above it.</summary>
    const float Top = 290;

    readonly SpotSign[] signs = new SpotSign[2];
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
        }
        made.OnFrame();
    }

    protected override void OnFrame()
    {
        way.Clear();
        if (MissionController.Current is { restrictMissionStarts: true } missions)
            missions.AddSigns(way);
        for (int i = 0; i < signs.Length; i++)
        {
            signs[i].Object.Active = false;
            // The list "way" ends with the next objective. So the first sign shows the last entry, and the second sign the
            // one before it.
            if (way.Count > i && Camera.Main is { } camera)
                Put(signs[i], way[^(i + 1)], camera);
        }
    }

    static void Put(SpotSign sign, MapSign of, Camera camera)
    {
        Vector3 place = new(of.Place.X, 0, of.Place.Y);
        place.Y = (LevelInfo.Current.Living()?.File.HeightAt(place.X, place.Z) ?? 0) + Height;
        Vector3 at = camera.WorldToScreen(place);
        if (at.Z < Near)
            return;
        sign.Sign = of;
        Vector2 spot = new Vector2(at.X, at.Y) / (sign.Area.Canvas.Living()?.UnitPixels ?? 1);
        sign.Area.Offset = spot with { Y = MathF.Max(spot.Y, Top) } - sign.Area.Size / 2;
        sign.Object.Active = true;
    }
}
