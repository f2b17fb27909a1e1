using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Levels that players share through the account service: uploads, searches, downloads, ratings and favourites.</summary>
public static class LevelCatalogue
{
    /// <summary>Item type under which the online service stores levels.</summary>
    public const string Kind = "CustomMap";

    // Keys under which the online service stores facts about a level. FileName: the name of its file. AuthorId and
    // AuthorName: the player who made it. GameVersion: the version of the game in which he made it.
    const string FileName = "Filename";
    const string AuthorId = "Author";
    const string AuthorName = "AuthorName";
    const string GameVersion = "GameVersion";

    const int LargestDownload = 16 << 20;

    /// <summary>Greatest width and height of a thumbnail in pixels.</summary>
    const int WidestPicture = 2048;

    static readonly HashSet<string> kept = [];

    /// <summary>
    /// Changes of the favourites that the server hasn't confirmed yet: true for an added level, false for a removed one. They
    /// are applied to each list that the server sends, as it may lack them.
    /// </summary>
    static readonly Dictionary<string, bool> unconfirmed = [];

    static BackendLogin Login => BackendLogin.Instance;
    static BackendClient Client => Login.Client;

    static string Folder => Path.Combine(DataFolder.Path, "levels", "repo");

    static void LogError(BackendError error) => Log.Warning("API ERROR: " + error.Report);

    /// <summary>Whether the player has a level among his favourites.</summary>
    public static bool IsKept(string id) => kept.Contains(id);

    /// <summary>File name that the level had on its author's machine; empty if the name isn't safe to use.</summary>
    public static string FileNameOf(PlayerItem item) =>
        item.Properties.GetValueOrDefault(FileName, "") is var name && LevelShelf.IsName(name)
            ? name
            : "";

    public static string AuthorOf(PlayerItem item) =>
        item.Properties.GetValueOrDefault(AuthorName, "") is { Length: > 0 } name
            ? RoomWords.SanitizeString(name)
            : "PlayerName";

    public static bool IsOwn(PlayerItem item) => item.Creator == Login.hello;

    /// <summary>Version of the game that made the level if it is newer than this game, or else 0.</summary>
    public static int NewerGameOf(PlayerItem item) =>
        int.TryParse(item.Properties.GetValueOrDefault(GameVersion, ""), out int version)
        && Login.TitleData.currentBuild != 0
        && version > Login.TitleData.currentBuild
            ? version
            : 0;

    /// <summary>Asks the service for the player's own levels, drafts included.</summary>
    public static void GetMine(Action<IReadOnlyList<PlayerItem>> answer, Action failed) =>
        Client.AskItems(static items => items.Mine(Kind), answer, Failed(failed));

    public static void Find(ItemSearch search, Action<IReadOnlyList<PlayerItem>> answer) =>
        Client.AskItems(items => items.Find(search), answer, LogError);

    public static void Get(string id, Action<PlayerItem> answer, Action? failed = null) =>
        Client.AskItems(
            items => items.Get([id]),
            found =>
            {
                if (found.Count > 0)
                    answer(found[0]);
                else
                    failed?.Invoke();
            },
            Failed(failed)
        );

    /// <summary>Asks the service for the player's favourites, and remembers their ids.</summary>
    public static void GetKept(Action<IReadOnlyList<PlayerItem>> answer) =>
        Client.AskItems(
            static async items =>
            {
                IReadOnlyList<string> ids = await items.Kept();
                return (ids, await items.Get(ids));
            },
            found =>
            {
                kept.Clear();
                kept.UnionWith(found.ids);
                foreach ((string id, bool keep) in unconfirmed)
                    Mark(id, keep);
                answer([.. found.Item2.Where(static item => item.Kind == Kind)]);
            },
            LogError
        );

    /// <summary>
    /// Adds a level to the player's favourites or removes it. The level's heart icon changes at once, without waiting for the
    /// service.
    /// </summary>
    public static void Keep(string id, bool keep)
    {
        Mark(id, keep);
        unconfirmed[id] = keep;
        Client.AskItems(
            items => items.Keep(id, keep),
            _ => Confirm(),
            error =>
            {
                LogError(error);
                Confirm();
            }
        );

        void Confirm()
        {
            // The server has answered, so the change is confirmed, unless the player has changed this favourite again since
            // the request. Then the answer to his later request confirms it.
            if (unconfirmed.TryGetValue(id, out bool last) && last == keep)
                unconfirmed.Remove(id);
        }
    }

    static void Mark(string id, bool keep)
    {
        if (keep)
            kept.Add(id);
        else
            kept.Remove(id);
    }

    /// <summary>
    /// Uploads one of the player's stored levels, as a draft or as the next version of an item. If the upload fails, the
    /// service keeps what it had.
    /// </summary>
    /// <param name="progress">Called in each frame while the files are sent, with the fraction that has arrived.</param>
    public static void Upload(
        string name,
        string title,
        string description,
        string id,
        Action<float> progress,
        Action<PlayerItem> answer,
        Action failed
    )
    {
        Dictionary<string, byte[]> files = [];
        try
        {
            // Read throws an exception if the level is invalid. It then isn't uploaded, because no other game would load it.
            LevelShelf.Read(LevelShelf.PathOf(name));
            files[name] = File.ReadAllBytes(LevelShelf.PathOf(name));
            files[name + "t.jpg"] = File.ReadAllBytes(LevelShelf.PictureOf(name));
        }
        catch (Exception error) when (error is IOException or InvalidDataException)
        {
            Log.Error($"The level {name} can't be uploaded", error);
            failed();
            return;
        }
        ItemDraft draft = new(Kind)
        {
            Id = id,
            Title = title,
            Description = description,
            Tags = [Kind],
            Properties = new Dictionary<string, string>
            {
                [AuthorId] = Login.hello,
                [FileName] = name,
                [AuthorName] = MultiplayerManager.instance.Naming.myName is { Length: > 0 } author
                    ? author
                    : "PlayerName",
                [GameVersion] = $"{Login.TitleData.currentBuild}",
            },
            Files = files,
        };
        Client.AskItems(items => items.Store(draft), answer, Failed(failed), progress);
    }

    /// <summary>Changes the title and description of a level that the player has uploaded.</summary>
    public static void Describe(
        PlayerItem item,
        string title,
        string description,
        Action<PlayerItem> answer,
        Action failed
    )
    {
        ItemDraft draft = new(Kind)
        {
            Id = item.Id,
            Title = title,
            Description = description,
            Tags = item.Tags,
            Properties = item.Properties,
        };
        Client.AskItems(items => items.Store(draft), answer, Failed(failed));
    }

    public static void Publish(string id, Action<PlayerItem> answer, Action failed) =>
        Client.AskItems(items => items.Publish(id), answer, Failed(failed));

    public static void Delete(string id, Action<bool> answer, Action failed) =>
        Client.AskItems(items => items.Delete(id), answer, Failed(failed));

    public static void Rate(string id, int stars) =>
        Client.AskItems(items => items.Rate(id, stars), null, LogError);

    public static void Report(string id, Action<int> answer, Action failed) =>
        Client.AskItems(items => items.Report(id, ""), answer, Failed(failed));

    /// <summary>Downloads a level's file unless this version is stored already, and passes its path to <c>answer</c>.</summary>
    /// <param name="progress">Called in each frame while the file is fetched, with the fraction that has arrived.</param>
    public static void Fetch(
        PlayerItem item,
        Action<float> progress,
        Action<string> answer,
        Action failed
    )
    {
        string name = FileNameOf(item);
        string local = name == "" ? "" : $"{item.Id}_{name}";
        string path = Path.Combine(Folder, $"{item.Id}_{local}_{item.Version}");
        Fetch(
            item,
            item.Files.FirstOrDefault(static file => !IsPicture(file)),
            path,
            answer,
            failed,
            progress
        );
    }

    /// <summary>Downloads a level's thumbnail unless it is stored already. Without a thumbnail <c>answer</c> isn't called.</summary>
    public static void FetchPicture(PlayerItem item, Action<ImageTexture> answer)
    {
        string path = Path.Combine(Folder, $"{item.Id}_{item.Version}t.jpg");
        Fetch(item, item.Files.FirstOrDefault(IsPicture), path, Show, static () => { });

        void Show(string file)
        {
            if (ImageTexture.ReadStrange(file, WidestPicture) is { } picture)
                answer(picture);
        }
    }

    static bool IsPicture(string file) => file.EndsWith(".jpg", StringComparison.OrdinalIgnoreCase);

    static void Fetch(
        PlayerItem item,
        string? file,
        string path,
        Action<string> answer,
        Action failed,
        Action<float>? progress = null
    )
    {
        if (File.Exists(path))
            answer(path);
        else if (file is null || !Guid.TryParse(item.Id, out _))
            failed();
        else
            Client.AskItems(
                items => items.Download(item.Id, file),
                Store,
                Failed(failed),
                progress
            );

        void Store(byte[] content)
        {
            if (content.Length > LargestDownload)
            {
                failed();
                return;
            }
            LevelShelf.Replace(path, content);
            answer(path);
        }
    }

    /// <summary>Copies a downloaded level and its thumbnail to the player's own levels.</summary>
    public static void TakeOver(string path, PlayerItem item, string name)
    {
        File.Copy(path, LevelShelf.PathOf(name), true);
        string picture = Path.Combine(Folder, $"{item.Id}_{item.Version}t.jpg");
        if (File.Exists(picture))
            File.Copy(picture, LevelShelf.PictureOf(name), true);
    }

    static Action<BackendError> Failed(Action? failed) =>
        error =>
        {
            LogError(error);
            failed?.Invoke();
        };
}
