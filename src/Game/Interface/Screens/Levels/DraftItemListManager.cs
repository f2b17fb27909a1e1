/*
 * Lists the levels that the player has uploaded and opens the page of the one he presses. Refresh
 * asks LevelCatalogue for them and Fill rebuilds the grid from the answer; CustomLevelInfoManager
 * calls Refresh again after a level is published, edited or deleted.
 */
using Vostrane.Backend;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The player's own levels on the service, drafts and published ones.</summary>
sealed class DraftItemListManager : Screen
{
    const int PicturesInARow = 4;

    readonly Text limitText;
    readonly GameObject list;

    public DraftItemListManager(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.AddLayer("Dark").Add<Box>().Surface = Surface.Black;
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Panel;
        GameObject page = root.AddPage(T("MySharedLevels"), () => ui.Leave(root));
        limitText = page.AddParagraph("", Tone.Normal);
        list = page.AddScroll(flush: true).AddGrid(Room.Small, PicturesInARow).Object;
        root.AddMenuKeys();
    }

    public override void Refresh()
    {
        limitText.Content = T(
            "CM_SavedOnlineMaps",
            BackendLogin.Instance.TitleData.customMapsMaxUploadedPerUser
        );
        LevelCatalogue.GetMine(
            Fill,
            () => Ui.ShowSmallInfoModalWithGetText("CM_ErrorDownloadingDrafts")
        );
    }

    void Fill(IReadOnlyList<PlayerItem> items)
    {
        // The answer may come when the grid is gone.
        if (list == null)
            return;
        // Walks a copy, as destroying children can change the collection. Without this step a
        // second Refresh would add the cards again.
        foreach (GameObject old in list.Children.ToArray())
            GameObject.Destroy(old);
        foreach (PlayerItem item in items)
            list.AddSharedLevel(
                item,
                T(item.IsPublished ? "CM_PUBLISHED" : "CM_DRAFT"),
                () => ShowLevel(item)
            );
    }

    void ShowLevel(PlayerItem item)
    {
        // Shown first and filled second, because opening that page blanks it.
        Ui.ShowModalEnum(ModalsEnum.CustomLevelInfo);
        Ui.ScreenOf<CustomLevelInfoManager>(ModalsEnum.CustomLevelInfo).Init(item);
    }

    public override IEnumerable<string> Looks()
    {
        Fill([.. RepoMenuManager.Samples()]);
        yield return "";
    }
}
