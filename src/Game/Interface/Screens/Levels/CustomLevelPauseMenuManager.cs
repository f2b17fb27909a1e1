using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// The part of the pause menu for a level by another player: its name, the player's star rating, and whether it is a
/// favourite.
/// </summary>
sealed class CustomLevelPauseMenuManager
{
    const int MostStars = 5;

    readonly GameObject panel;
    readonly Text name;
    readonly Button[] stars;
    readonly Button heart;
    string myId = "";

    public CustomLevelPauseMenuManager(GameObject parent, UIManager ui)
    {
        panel = parent.AddPanel();
        name = panel.AddText("", TextStyle.Strong);
        Row row = panel.AddRow("Stars");
        stars =
        [
            .. Enumerable
                .Range(1, MostStars)
                .Select(count =>
                {
                    Button star = row.Object.AddButton("", () => Rate(count), icon: "star");
                    star.Explanation = $"{T("RateLevel")}: {count}";
                    return star;
                }),
        ];
        row.Object.AddSpace();
        heart = row.Object.AddButton("", Fave, icon: "heart");
        heart.Explanation = T("LevelKept");
        row
            .Object.AddButton(
                "",
                () => CustomLevelInfoManager.AskToReport(ui, myId),
                icon: "warning"
            )
            .Explanation = T("ReportLevel");
    }

    /// <summary>
    /// Whether the pause menu needs this part: only in a level that another player has published, as only such levels can be
    /// rated.
    /// </summary>
    public static bool IsNeeded => Driven is not null;

    static LevelId? Driven =>
        GameStateManager.loadedLevelS == LevelList.EditorTrial
        && LevelList.Chosen?.Traits.Id is { Author.Length: > 0 } id
        && id.Author != BackendLogin.Instance.hello
            ? id
            : null;

    public void Refresh()
    {
        panel.Active = IsNeeded;
        if (Driven is not { } level)
            return;
        if (myId != level.Name)
            name.Content = "";
        myId = level.Name;
        ShowStars(LevelRatings.Of(myId));
        heart.IsChosen = LevelCatalogue.IsKept(myId);
        // The player's favourite levels may not be loaded yet, so this loads them and then updates the heart.
        LevelCatalogue.GetKept(_ =>
        {
            if (heart != null)
                heart.IsChosen = LevelCatalogue.IsKept(myId);
        });
        LevelCatalogue.Get(
            myId,
            item =>
            {
                if (name != null && item.Id == myId)
                    name.Content = item.Title;
            }
        );
    }

    void Rate(int count)
    {
        LevelRatings.Rate(myId, count);
        ShowStars(count);
    }

    /// <summary>Adds the level to the favourites, or takes it out.</summary>
    void Fave()
    {
        heart.IsChosen = !heart.IsChosen;
        LevelCatalogue.Keep(myId, heart.IsChosen);
    }

    void ShowStars(int count)
    {
        for (int i = 0; i < stars.Length; i++)
            stars[i].IsChosen = i < count;
    }

    /// <summary>Shows the panel with a long level name, for test images of the menus.</summary>
    public void ShowSample()
    {
        panel.Active = true;
        name.Content = "Up the old quarry and round the lake";
        ShowStars(3);
    }
}
