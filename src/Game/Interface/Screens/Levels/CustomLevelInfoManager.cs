/*
 * Shows one shared level and runs what the player does with it: play, keep, copy, report or, for
 * its author, publish, describe and delete. Open blanks the page, then Init fills it, either
 * straight from a list or through StartDownloads when just the id is known. The buttons work on
 * myItem, which Init sets. Requests to LevelCatalogue end in callbacks; after publishing or
 * editing, TellDone passes the changed item to Init again, so the page follows the service's
 * answer.
 */
using Vostrane.Backend;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The page of a shared level: its author, its rating, and what can be done with it.</summary>
sealed class CustomLevelInfoManager : Screen
{
    /// <summary>The word that an author types to delete a level that others drive in.</summary>
    const string Confirmation = "delete";

    readonly Text nameText;
    readonly Text authorText;
    readonly Text ratingText;
    readonly Text versionText;
    readonly Text descriptionText;
    readonly Picture thumbnail;
    readonly Toggle favoriteToggle;
    readonly GameObject others;

    /// <summary>Controls for the level's author only.</summary>
    readonly GameObject own;
    /// <summary>
    /// Lies inside the author's row, so it shows when the level is both his own and still a draft.
    /// </summary>
    readonly GameObject publish;

    /// <summary>The level shown; null while it is being fetched.</summary>
    PlayerItem? myItem;
    /// <summary>
    /// The level's picture, kept for the listing editor; null until it arrives, and the editor then
    /// shows none.
    /// </summary>
    ImageTexture? map;

    public CustomLevelInfoManager(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Huge);
        Row halves = panel.AddRow("Halves");
        (halves.Gap, halves.Across) = (32, Align.Start);
        thumbnail = halves.Object.AddPicture(Sprite.Icon("map")).Square(Room.Medium);
        (thumbnail.Covers, thumbnail.IsRound) = (true, true);
        GameObject right = halves.Object.AddColumn("Right").Growing().Object;
        nameText = right.AddText("", TextStyle.Title);
        nameText.Wrap = true;
        authorText = right.AddText("", TextStyle.Body, Tone.Accent);
        ratingText = right.AddFact(T("LevelStars"), "");
        versionText = right.AddFact(T("LevelVersion"), "");
        descriptionText = right.AddParagraph("", Tone.Normal);
        favoriteToggle = right.AddToggle(T("LevelKept"), false, OnFavoriteChanged);
        others = right.AddRow("Others").Object;
        others.AddButton(T("EditCopy"), OnDownloadForEditButton, icon: "wrench");
        others.AddButton(T("ReportLevel"), OnReportButton, icon: "warning");
        own = right.AddRow("Own").Object;
        publish = own.AddButton(T("PublishLevel"), OnPublishButton, icon: "globe").Object;
        own.AddButton(T("EditListing"), OnEditListingButton, icon: "letters");
        own.AddButton("", OnDeleteButton, icon: "bin").Explanation = T("DeleteThisLevel");
        Row foot = panel.AddRow("Buttons");
        foot.Object.AddSpace();
        Button back = foot.Object.AddButton(T("KeyBack"), () => ui.Leave(root)).Wide(Room.Small);
        back.IsBack = true;
        Button play = foot
            .Object.AddButton(T("PlayLevel"), OnPlayButton, ButtonKind.Main, "play")
            .Wide(Room.Small);
        play.IsFirst = true;
    }

    /// <summary>
    /// Clears what the last level left behind. It isn't known yet whose level comes next, so both
    /// rows of buttons and the favourite toggle stay hidden until Init decides. Init has to run
    /// after this, or its work would be wiped.
    /// </summary>
    protected override void Open()
    {
        myItem = null;
        map = null;
        foreach (
            Text text in (Text[])[nameText, authorText, ratingText, versionText, descriptionText]
        )
            text.Content = "...";
        thumbnail.Sprite = Sprite.Icon("map");
        others.Active = own.Active = favoriteToggle.Object.Active = false;
    }

    /// <summary>Fetches a published level's details from the service and shows them.</summary>
    public void StartDownloads(string id) => LevelCatalogue.Get(id, Init);

    public void Init(PlayerItem item)
    {
        // Init also serves as a callback of the service and can run late, when the page's text is
        // gone.
        if (nameText == null)
            return;
        myItem = item;
        nameText.Content = item.Title;
        authorText.Content = $"{T("by")} {LevelCatalogue.AuthorOf(item)}";
        ratingText.Content = item.IsPublished ? SharedLevelCard.StarsOf(item) : T("CM_DRAFT");
        versionText.Content = $"v{item.Version}";
        descriptionText.Content = item.Description;
        bool isOwn = LevelCatalogue.IsOwn(item);
        own.Active = isOwn;
        publish.Active = !item.IsPublished;
        others.Active = favoriteToggle.Object.Active = !isOwn;
        // Set silently because this only shows the stored state; OnFavoriteChanged would take it
        // for the player's choice and pass it to Keep.
        favoriteToggle.SetSilently(LevelCatalogue.IsKept(item.Id));
        LevelCatalogue.FetchPicture(
            item,
            picture =>
            {
                // The picture may come after the page has moved on. If level A's arrives while B
                // is shown, the ids differ and it is dropped; the same happens while myItem is
                // null.
                if (myItem?.Id != item.Id || thumbnail == null)
                    return;
                map = picture;
                thumbnail.Sprite = Sprite.Of(picture);
            }
        );
    }

    void OnPlayButton()
    {
        // The play button stays visible while the level is being fetched, so a press can come
        // before there is an item.
        if (myItem is not null)
            Ui.LevelOpener.Play(myItem);
    }

    void OnFavoriteChanged(bool state)
    {
        if (myItem is not null)
            LevelCatalogue.Keep(myItem.Id, state);
    }

    /// <summary>
    /// Downloads the level to the player's own levels and opens it in the editor. If the name is taken, asks whether to
    /// replace that level or save a copy.
    /// </summary>
    void OnDownloadForEditButton()
    {
        // Holds the item in a local, so that the answer to the question below still concerns this
        // level if myItem changes meanwhile.
        if (myItem is not { } item)
            return;
        string name = LevelCatalogue.FileNameOf(item) is { Length: > 0 } given ? given : "Level";
        // A free name is used at once. If "Quarry" is taken, yes downloads to "Quarry" and no to
        // "Quarry_copy".
        if (LevelShelf.IsFree(name))
            FinishDownloadForEditing(item, name);
        else
            Ui.ShowSmallYesNoModalWithGetText(
                "fileToDownloadExists",
                () => FinishDownloadForEditing(item, name),
                () => FinishDownloadForEditing(item, name + "_copy")
            );
    }

    void FinishDownloadForEditing(PlayerItem item, string name) =>
        LevelCatalogue.Fetch(
            item,
            static share => UIManager.ShowProgress("downloadingPercentage", share),
            path =>
            {
                UIManager.HideInfoBlocker();
                // Comes before Edit, which gets only the name and not the path of the download.
                LevelCatalogue.TakeOver(path, item, name);
                Ui.LevelOpener.Edit(name);
            },
            () =>
            {
                UIManager.HideInfoBlocker();
                Ui.ShowSmallInfoModalWithGetText("CM_ErrorDownloadingDrafts");
            }
        );

    void OnReportButton()
    {
        if (myItem is not null)
            AskToReport(Ui, myItem.Id);
    }

    /// <summary>Asks the player whether he really wants to report a level, and does so.</summary>
    public static void AskToReport(UIManager ui, string id) =>
        ui.ShowSmallYesNoModalWithGetText(
            "CM_ReportMap",
            () =>
            {
                LevelCatalogue.Report(
                    id,
                    _ => ui.ShowSmallInfoModalWithGetText("LevelReported"),
                    () => ui.ShowSmallInfoModalWithGetText("ErrorUploadingCarShow")
                );
                // Logged as soon as the player agrees, whatever the service answers, so failed
                // reports count too.
                GameEventLogger.LogEvent(GameEventLogger.eventType.Data, "PressedReportMap");
            },
            null,
            "ReportLevel"
        );

    void OnEditListingButton()
    {
        if (myItem is not { } item)
            return;
        Ui.ShowModalEnum(ModalsEnum.CustomLevelEditListing);
        Ui.ScreenOf<CustomLevelEditListing>(ModalsEnum.CustomLevelEditListing)
            .Init(
                item.Title,
                item.Description,
                map,
                (title, description) =>
                {
                    // Blocked until the service answers; TellDone lifts it on success and Unblock
                    // on failure, so both have to be passed.
                    BlockScreen();
                    LevelCatalogue.Describe(
                        item,
                        title,
                        description,
                        changed => TellDone("DraftUpdated", changed),
                        Unblock
                    );
                }
            );
    }

    void OnPublishButton() =>
        Ui.ShowSmallYesNoModalWithGetText(
            "publishItem",
            () =>
            {
                // Checked when the player answers, not when he is asked, as the page may have been
                // blanked in between.
                if (myItem is null)
                    return;
                BlockScreen();
                LevelCatalogue.Publish(
                    myItem.Id,
                    item => TellDone("MapPublishSuccess", item),
                    Unblock
                );
            },
            null,
            "PublishLevel"
        );

    /// <summary>
    /// The common end of publishing and editing. Init takes the returned item, so that the draft
    /// label, the version and the publish button match the level's new state.
    /// </summary>
    void TellDone(string textId, PlayerItem item)
    {
        UnblockScreen();
        Init(item);
        Ui.ShowSmallInfoModalWithGetText(textId);
        RefreshDrafts();
    }

    void Unblock()
    {
        UnblockScreen();
        Ui.ShowSmallInfoModalWithGetText("ErrorUploadingCarShow");
    }

    /// <summary>
    /// The list of the player's shared levels may be open too, and would go on showing the old
    /// title or state.
    /// </summary>
    void RefreshDrafts()
    {
        if (Ui.IsModalShown(ModalsEnum.CustomDraftMapsByMe))
            Ui.ScreenOf<DraftItemListManager>(ModalsEnum.CustomDraftMapsByMe).Refresh();
    }

    void OnDeleteButton() =>
        Ui.AskBeforeLoss(T("CM_DeleteOnlineMap"), ConfirmDeleting, "DeleteThisLevel");

    /// <summary>Asks for a typed word before a level is deleted from the service, because other players may lose it too.</summary>
    void ConfirmDeleting()
    {
        // Declared ahead of the call because the callback captures it. The out argument sets it
        // before the player can answer, which is why the callback may use it with "!".
        InputField? field = null;
        Ui.ShowSmallYesNoModalWithTextField(
            T("CM_DeleteOnlineMapConfirm"),
            out field,
            () =>
            {
                // The word has to match exactly: "Delete" with a capital deletes nothing, and no
                // message follows.
                if (field!.Content == Confirmation && myItem is not null)
                    LevelCatalogue.Delete(myItem.Id, TellDeleted, Unblock);
            },
            null,
            "",
            LevelShelf.CheckLetter
        );
    }

    /// <summary>
    /// Ends the same way whether or not the service still had the level; the page closes first, as
    /// its level is gone.
    /// </summary>
    void TellDeleted(bool wasThere)
    {
        Ui.HideModalEnum(ModalsEnum.CustomLevelInfo);
        Ui.ShowSmallInfoModalWithGetText("CM_OnlineMapDeleted");
        RefreshDrafts();
    }

    public override IEnumerable<string> Looks()
    {
        PlayerItem item = RepoMenuManager.Samples().First() with
        {
            Description = "A loop for crawlers with two fords, one of them deep. Bring a winch.",
            IsPublished = true,
            Version = 12,
        };
        Init(item);
        yield return "";
        Init(item with { IsPublished = false });
        // Init shows the rows by the sample's real ownership, so the author's view is forced after
        // it.
        own.Active = true;
        others.Active = false;
        yield return "Own";
    }
}
