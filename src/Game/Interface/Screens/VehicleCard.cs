namespace Vostrane.Game;

/// <summary>
/// Cards for choosing a vehicle, with its name, its paint and a picture. The player's own vehicles are pictured as they last
/// looked; for all others there are ready-made pictures.
/// </summary>
static class VehicleCard
{
    /// <summary>Adds a card for a vehicle, and returns it as a button.</summary>
    /// <param name="parent">The row or grid that the card is added to.</param>
    /// <param name="build">The vehicle to show.</param>
    /// <param name="ready">
    /// File name of the picture, for a vehicle that the dealership sells with upgrades and parts already fitted; null to use
    /// the picture of its model.
    /// </param>
    public static Button AddVehicle(
        this GameObject parent,
        VehiclePreset build,
        string? ready = null
    )
    {
        Sprite? picture = MenuGarageCarSpawner.LastPortraitOf(build) is { } own
            ? Sprite.Of(own)
            : Sprites.At($"Interface/Vehicles/{ready ?? $"{build.modelId}"}");
        Button card = parent.AddButton("", null, ButtonKind.Card);
        card.Object.Name = VehicleNames.Of(build);
        card.Area.Size = new Vector2(230, 146);
        Picture thumbnail = card.Object.AddPicture(picture ?? Sprite.Icon("truck"), Tone.Quiet);
        thumbnail.Area.Fill(picture is null ? 36 : 3);
        thumbnail.Covers = thumbnail.IsRound = picture is not null;
        GameObject foot = card.Object.AddLayer("Foot");
        foot.Get<RectArea>()!.AnchorMin = new Vector2(0, 0.45f);
        foot.Add<Box>().Surface = Surface.Foot;
        Row names = foot.AddRow("Names");
        names.Get<RectArea>()!.Pin(0, 1, right: 12, down: -8);
        names.Gap = 8;
        names.Object.AddIcon("disc").Colour = FactoryPaint.Of(build).ToColor().WithAlpha(1);
        names.Object.AddText(card.Object.Name, TextStyle.Small, Tone.Normal);
        return card;
    }

    /// <summary>Adds a scrolling list to a window, for more vehicles than fit into it.</summary>
    public static GameObject AddVehicleList(this GameObject panel)
    {
        GameObject list = panel.AddScroll();
        list.GetInParents<ScrollView>(true)!.Tall(Room.Large);
        return list;
    }

    /// <summary>Adds a grid in which vehicle cards stand side by side, four in a row.</summary>
    public static GameObject AddVehicleGrid(this GameObject list) =>
        list.AddGrid(Room.Small, 4).Object;
}
