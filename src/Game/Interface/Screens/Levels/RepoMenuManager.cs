using Vostrane.Backend;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// The menu with the levels that players have published: found by a search, the newest, the best, the player's own, and his
/// favourites.
/// </summary>
sealed class RepoMenuManager : Screen
{
    const int PicturesInARow = 4;

    /// <summary>
    /// The page "Trending" shows the best of the newest levels. This is how many of the newest are compared; <see
    /// cref="Trending"/> is how many of them are shown.
    /// </summary>
    const int New = 50;
    const int Trending = 15;

    /// <summary>
    /// Whether the disclaimer was shown already; it appears once each time the game runs, with the first levels that it is
    /// about.
    /// </summary>
    static bool disclaimerShown;

    readonly Tabs views;
    readonly GameObject list;
    readonly Text nothing;

    /// <summary>Number of the latest request for a list; answers to earlier requests are ignored.</summary>
    int asked;

    public RepoMenuManager(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.AddLayer("Dark").Add<Box>().Surface = Surface.Black;
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Panel;
        GameObject page = root.AddPage(T("PlayersLevels"), () => ui.Leave(root));
        page.AddField(T("SearchLevels"), "", Search);
        views = page.AddTabs(
            T("LevelsTrending"),
            T("LevelsNewest"),
            T("LevelsToday"),
            T("LevelsWeek"),
            T("LevelsMonth"),
            T("LevelsBest"),
            T("LevelsMine"),
            T("LevelsKept")
        );
        views.Changed += _ => ShowView();
        nothing = page.AddParagraph("", Tone.Normal);
        list = page.AddScroll(flush: true).AddGrid(Room.Small, PicturesInARow).Object;
        root.AddMenuKeys(steps: "KeyNextPage");
    }

    protected override void Open()
    {
        // Reads the player's favourite levels first, because every list marks them with a heart.
        LevelCatalogue.GetKept(_ => ShowView());
    }

    void Search(string text)
    {
        if (text.Trim() != "")
            Ask(new ItemSearch(LevelCatalogue.Kind) { Text = text });
    }

    void ShowView()
    {
        ItemSearch best = new(LevelCatalogue.Kind);
        ItemSearch newest = best with { Order = ItemSearch.NewestFirst };
        switch (views.Value)
        {
            case 0:
                Ask(newest with { Count = New }, BestOf);
                break;
            case 1:
                Ask(newest);
                break;
            case 2:
                Ask(best with { ChangedSince = DateTime.UtcNow.AddDays(-1) });
                break;
            case 3:
                Ask(best with { ChangedSince = DateTime.UtcNow.AddDays(-7) });
                break;
            case 4:
                Ask(best with { ChangedSince = DateTime.UtcNow.AddDays(-30) });
                break;
            case 5:
                Ask(best);
                break;
            case 6:
                Ask(best with { Creator = BackendLogin.Instance.hello });
                break;
            default:
                Begin();
                int number = asked;
                LevelCatalogue.GetKept(items => Fill(number, items));
                break;
        }
    }

    static IEnumerable<PlayerItem> BestOf(IEnumerable<PlayerItem> items) =>
        items.OrderByDescending(static item => item.Rating).Take(Trending);

    void Ask(ItemSearch wanted, Func<IEnumerable<PlayerItem>, IEnumerable<PlayerItem>>? sort = null)
    {
        Begin();
        int number = asked;
        LevelCatalogue.Find(wanted, items => Fill(number, sort is null ? items : sort(items)));
    }

    void Begin()
    {
        asked++;
        ClearItems();
        nothing.Content = T("Loading");
        nothing.Object.Active = true;
    }

    void ClearItems()
    {
        foreach (GameObject old in list.Children.ToArray())
            GameObject.Destroy(old);
    }

    void Fill(int number, IEnumerable<PlayerItem> items)
    {
        if (number != asked || list == null)
            return;
        ClearItems();
        int count = 0;
        foreach (PlayerItem item in items)
        {
            count++;
            string line = $"{T("by")} {LevelCatalogue.AuthorOf(item)}";
            list.AddSharedLevel(item, line, () => ShowLevel(item.Id));
        }
        nothing.Content = T("NoLevelsFound");
        nothing.Object.Active = count == 0;
        if (count == 0 || disclaimerShown)
            return;
        disclaimerShown = true;
        Ui.ShowSmallInfoModalWithGetText("CM_RepoDisclaimer");
    }

    void ShowLevel(string id)
    {
        Ui.ShowModalEnum(ModalsEnum.CustomLevelInfo);
        Ui.ScreenOf<CustomLevelInfoManager>(ModalsEnum.CustomLevelInfo).StartDownloads(id);
    }

    public override IEnumerable<string> Looks()
    {
        Fill(asked, []);
        yield return "Empty";
        Fill(asked, Samples());
        yield return "";
    }

    /// <summary>Sample levels with long and short names, for test images of the menus.</summary>
    internal static IEnumerable<PlayerItem> Samples() =>
        Enumerable
            .Range(0, 11)
            .Select(static i => new PlayerItem($"{i}", LevelCatalogue.Kind, "")
            {
                Title = "Up the old quarry and round the lake"[(3 * i)..],
                Properties = new Dictionary<string, string>
                {
                    ["AuthorName"] = "MudMaster4000Extra",
                },
                Rating = 5 - 0.4f * i,
                Votes = 1284 / (i + 1),
            });
}
