namespace Vostrane.Game;

/// <summary>A vehicle to choose from among others: the player's own as it stands in his yard, or its model's picture, with its paint and its name.</summary>
static class VehicleCard
{
    /// <param name="parent">A row or grid.</param>
    /// <param name="build">The vehicle.</param>
    /// <param name="ready">The ready build that it is, which has a picture of its own.</param>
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
        names.Object.AddIcon("disc").Colour = build.mainColor.ToColor().WithAlpha(1);
        names.Object.AddText(card.Object.Name, TextStyle.Small, Tone.Normal);
        return card;
    }

    /// <summary>The part of a window that holds more vehicles than it has room for.</summary>
    public static GameObject AddVehicleList(this GameObject panel)
    {
        GameObject list = panel.AddScroll();
        list.GetInParents<ScrollView>(true)!.Tall(Room.Large);
        return list;
    }

    /// <summary>Cards side by side, as many as fit across a window.</summary>
    public static GameObject AddVehicleGrid(this GameObject list) =>
        list.AddGrid(Room.Small, 4).Object;
}
