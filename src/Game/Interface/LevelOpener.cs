using System.Collections;
using Vostrane.Backend;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Opens levels made by players: reads and checks the file while the player waits, then loads the level.</summary>
public sealed class LevelOpener(UIManager ui)
{
    /// <summary>Starts a drive in one of the levels saved on this machine.</summary>
    public void Play(string name) =>
        Open(LevelShelf.PathOf(name), LevelId.Draft, () => Go(LevelList.PlayersLevelNumber));

    /// <summary>Opens one of the levels saved on this machine in the editor.</summary>
    public void Edit(string name) =>
        Open(
            LevelShelf.PathOf(name),
            LevelId.Draft,
            () =>
            {
                LevelDraft.Open(LevelList.Chosen!.File);
                Go(LevelList.Editor - 1);
            }
        );

    void Go(int level, string mapId = "")
    {
        ui.CloseAllMenus();
        ui.Travel.LoadLevel(level, mapId);
    }

    /// <summary>
    /// Starts a drive in a shared level, downloading it if needed. If it was made with a newer version of the game, the
    /// player is asked first.
    /// </summary>
    public void Play(PlayerItem item)
    {
        if (LevelCatalogue.NewerGameOf(item) is not 0 and var version)
            ui.ShowSmallYesNoModal(
                T("CM_VersionMismatch", BackendLogin.Instance.TitleData.currentBuild, version),
                () => Prepare(item, () => Go(LevelList.PlayersLevelNumber, item.Id)),
                null
            );
        else
            Prepare(item, () => Go(LevelList.PlayersLevelNumber, item.Id));
    }

    /// <summary>Downloads a shared level and chooses it for the next drive.</summary>
    public void Prepare(PlayerItem item, Action ready, Action? failed = null)
    {
        UIManager.ShowInfoBlocker(T("LevelComes"));
        LevelCatalogue.Fetch(
            item,
            static share => UIManager.ShowProgress("downloadingPercentage", share),
            path =>
                Open(path, LevelId.Published(item.Creator, item.Id, item.Version), ready, failed),
            () =>
            {
                UIManager.HideInfoBlocker();
                (failed ?? (() => ui.ShowSmallInfoModalWithGetText("CM_ErrorDownloadingDrafts")))();
            }
        );
    }

    void Open(string path, LevelId id, Action ready, Action? failed = null) =>
        ui.StartRoutine(Read(path, id, ready, failed));

    IEnumerator Read(string path, LevelId id, Action ready, Action? failed)
    {
        UIManager.ShowInfoBlocker(T("LevelComes"));
        yield return null;
        Task<LevelFile> reading = Task.Run(() => LevelShelf.Read(path));
        // Normally the game draws frames while the file is read. With a fixed time step, as in automatic tests, GetResult
        // below stops the game until then, so that every test run loads the level in the same frame.
        while (!reading.IsCompleted && !Clock.IsStepped)
            yield return null;
        UIManager.HideInfoBlocker();
        LevelFile level;
        try
        {
            level = reading.GetAwaiter().GetResult();
        }
        catch (Exception error) when (error is IOException or InvalidDataException)
        {
            Log.Warning($"{path}: {error.Message}");
            (failed ?? (() => ui.ShowSmallInfoModalWithGetText("CM_LevelBroken")))();
            yield break;
        }
        LevelList.Choose(new PlayersLevel(id, level));
        ready();
    }
}
