/*
 * Shows the levels stored on this machine as cards, with a panel of actions for the chosen one.
 * Refresh reads them from LevelShelf and Show rebuilds the cards, always choosing one if there are
 * any; the actions then work on that choice. Renaming, duplicating and deleting change the shelf
 * and refresh the list. Uploading is a chain of callbacks: compare with the player's online
 * levels, ask about overwriting and rights, edit the listing, then send.
 */
using Vostrane.Backend;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The levels stored on this machine, with their pictures and the actions for the selected one.</summary>
sealed class LocalCustomLevelModalManager : Screen
{
    const int PicturesInARow = 3;

    readonly GameObject list;
    readonly GameObject deeds;
    readonly Text name;
    readonly Text empty;
    /// <summary>
    /// The level that the actions apply to; null when there are no levels, and the actions are
    /// hidden then.
    /// </summary>
    CustomLevelEntryInfo? chosen;

    public LocalCustomLevelModalManager(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.AddLayer("Dark").Add<Box>().Surface = Surface.Black;
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Panel;
        GameObject page = root.AddPage(T("MyLevels"), () => ui.Leave(root));
        Row ways = page.AddRow("Ways");
        ways.Object.AddButton(T("NewLevel"), CreateNewLevel, ButtonKind.Main, "plus").IsFirst =
            true;
        ways.Object.AddButton(
            T("PlayersLevels"),
            () => ui.ShowModalEnum(ModalsEnum.CustomLevelRepository),
            icon: "globe"
        );
        ways.Object.AddButton(
            T("MySharedLevels"),
            () => ui.ShowModalEnum(ModalsEnum.CustomDraftMapsByMe),
            icon: "people"
        );
        Row halves = page.AddRow("Halves").Growing();
        (halves.Gap, halves.Across) = (32, Align.Stretch);
        GameObject left = halves.Object.AddColumn("Left").Growing(2.4f).Object;
        empty = left.AddParagraph(T("NoLevelsYet"), Tone.Normal);
        list = left.AddScroll(flush: true).AddGrid(Room.Small, PicturesInARow).Object;
        deeds = halves.Object.AddColumn("Right").Growing().Object.AddPanel();
        name = deeds.AddText("", TextStyle.Heading);
        Add("PlayLevel", "play", level => ui.LevelOpener.Play(level.Name), ButtonKind.Main);
        Add("EditLevel", "wrench", level => ui.LevelOpener.Edit(level.Name));
        Add("ShareLevel", "globe", UploadThisLevel);
        Add("RenameLevel", "letters", RenameThisLevel);
        Add("DuplicateLevel", "copy", DuplicateThisLevel);
        Add("DeleteThisLevel", "bin", DeleteThisLevel);
        root.AddMenuKeys();
    }

    /// <summary>
    /// Reads the choice at the press, not when the button is made. The "!" holds because Show hides
    /// these buttons when it has nothing to choose.
    /// </summary>
    void Add(
        string id,
        string icon,
        Action<CustomLevelEntryInfo> act,
        ButtonKind kind = ButtonKind.Item
    ) => deeds.AddItem(T(id), icon, () => act(chosen!), kind);

    public override void Refresh() => Show(LevelShelf.GetStoredLevels());

    void Show(IReadOnlyList<CustomLevelEntryInfo> levels)
    {
        foreach (GameObject old in list.Children.ToArray())
            GameObject.Destroy(old);
        // Keeps the choice across a rebuild by name, as the entries are new objects. After a
        // rename or deletion the old name is no longer found, and the first level is chosen.
        string? before = chosen?.Name;
        chosen = null;
        empty.Object.Active = levels.Count == 0;
        deeds.Active = levels.Count > 0;
        foreach (CustomLevelEntryInfo level in levels)
        {
            // A picture that can't be read gives a card without one, and the level stays usable.
            Sprite? picture =
                level.Picture != "" && ImageTexture.ReadStrange(level.Picture, 4096) is { } map
                    ? Sprite.Of(map)
                    : null;
            string line = $"{level.SizeKb}KB | {level.DateModified:MMM dd yyyy H:mm}";
            Button card = list.AddCard(picture, level.Name, line).Fitting();
            card.Clicked += () => Choose(level, card);
            // The first card is chosen at once and gives way if the earlier choice turns up. With
            // B chosen before among A, B and C, A is chosen, then B, and C changes nothing.
            if (chosen is null || level.Name == before)
                Choose(level, card);
        }
    }

    void Choose(CustomLevelEntryInfo level, Button card)
    {
        chosen = level;
        name.Content = level.Name;
        // Goes through all the cards, so that the one chosen before loses its mark.
        foreach (GameObject other in list.Children)
            if (other.Get<Button>() is { } button && button != null)
                button.IsChosen = button == card;
    }

    void CreateNewLevel() => Ui.ShowModalEnum(ModalsEnum.NewLevel);

    void RenameThisLevel(CustomLevelEntryInfo level) =>
        AskName("CreateNewLevelName", name => LevelShelf.Rename(level.Name, name));

    void DuplicateThisLevel(CustomLevelEntryInfo level) =>
        AskName("DuplicateNewLevelName", name => LevelShelf.Duplicate(level.Name, name));

    /// <summary>Asks for a name and passes it to a function, which returns false if the name is taken.</summary>
    void AskName(string question, Func<string, bool> act)
    {
        InputField? field = null;
        Ui.ShowSmallYesNoModalWithTextField(
            T(question),
            out field,
            () =>
            {
                // The list is read again even if the name was taken, after the message has been
                // asked for.
                if (!act(field!.Content))
                    Ui.ShowSmallInfoModalWithGetText("LevelNameAlreadyExists");
                Refresh();
            },
            null,
            "",
            LevelShelf.CheckLetter
        );
    }

    void DeleteThisLevel(CustomLevelEntryInfo level) =>
        Ui.ShowSmallYesNoModal(
            T("DeleteLevel", level.Name),
            () =>
            {
                LevelShelf.Delete(level.Name);
                Refresh();
            },
            null,
            "DeleteThisLevel"
        );

    /// <summary>Uploads a level: as a new draft, or as a new version of the online level with the same name.</summary>
    void UploadThisLevel(CustomLevelEntryInfo level)
    {
        // Stays up until the list arrives or fails; Compare takes it down in both cases.
        ShowInfoBlocker(T("LevelGoes"));
        // The list of the player's uploaded levels shows whether this one is among them. If the list can't be fetched, the
        // level is uploaded as a new one.
        LevelCatalogue.GetMine(Compare, () => Compare([]));

        void Compare(IReadOnlyList<PlayerItem> mine)
        {
            HideInfoBlocker();
            // Levels are matched by file name, not by title, since the title can be edited online.
            // If several match, the last in the list is taken.
            PlayerItem? same = mine.LastOrDefault(item =>
                LevelCatalogue.FileNameOf(item) == level.Name
            );
            // Comes before the check of the limit, because a new version adds no level. With a
            // limit of 10 and 10 levels online, an update still goes through but a new level is
            // refused.
            if (same is not null)
                Ui.ShowSmallYesNoModal(
                    T("levelEditorUploadOverwrite", same.Title),
                    () => AskRights(() => FinishUpload(level, same)),
                    null
                );
            else if (mine.Count < BackendLogin.Instance.TitleData.customMapsMaxUploadedPerUser)
                AskRights(() => FinishUpload(level, null));
            else
                Ui.ShowSmallInfoModalWithGetText("CM_TooManyOnlineMaps");
        }
    }

    void AskRights(Action onYes) =>
        Ui.ShowSmallYesNoModalWithGetText("CM_UploadDisclaimer", onYes, null, "ShareLevel");

    /// <summary>
    /// Opens the listing editor, and uploads once the player saves there. An update starts from the
    /// online title and description, so that earlier edits aren't lost; a new level starts from its
    /// local name.
    /// </summary>
    void FinishUpload(CustomLevelEntryInfo level, PlayerItem? same)
    {
        CustomLevelEditListing listing = Ui.ScreenOf<CustomLevelEditListing>(
            ModalsEnum.CustomLevelEditListing
        );
        // Shown before Init fills it, in the same order as on the level's page.
        Ui.ShowModalEnum(ModalsEnum.CustomLevelEditListing);
        listing.Init(
            same?.Title ?? level.Name,
            same?.Description ?? "",
            level.Picture == "" ? null : ImageTexture.ReadStrange(level.Picture, 4096),
            (title, description) =>
            {
                // Put up again for the upload itself; TellUploaded and TellFailed each take it
                // down.
                ShowInfoBlocker(T("LevelGoes"));
                LevelCatalogue.Upload(
                    level.Name,
                    title,
                    description,
                    same?.Id ?? "",
                    static share => ShowProgress("uploadingPercentage", share),
                    _ => TellUploaded(),
                    TellFailed
                );
            }
        );
    }

    void TellUploaded()
    {
        HideInfoBlocker();
        // The list of shared levels is opened by the message's callback, not together with the
        // message.
        Ui.ShowSmallInfoModalWithGetText(
            "MapUploadComplete",
            () => Ui.ShowModalEnum(ModalsEnum.CustomDraftMapsByMe)
        );
    }

    void TellFailed()
    {
        HideInfoBlocker();
        Ui.ShowSmallInfoModalWithGetText("ErrorUploadingCarShow");
    }

    public override IEnumerable<string> Looks()
    {
        Show([]);
        yield return "Empty";
        // Eight names of 20 down to 13 letters, each cut from the front by one more, fill two rows
        // of three and leave two cards in the third.
        Show([
            .. Enumerable
                .Range(0, 8)
                .Select(static i => new CustomLevelEntryInfo(
                    "TheLongWayOverTheHil"[i..],
                    "",
                    4200,
                    DateTime.UnixEpoch,
                    ""
                )),
        ]);
        yield return "";
    }
}
