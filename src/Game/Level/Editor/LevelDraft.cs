namespace Vostrane.Game;

/// <summary>
/// The level being edited, with its unsaved changes. It stays in memory during a test drive, so that view and undo history
/// are kept.
/// </summary>
public sealed class LevelDraft
{
    /// <summary>Path of a level's autosave, in a folder beside the level's own file.</summary>
    static string AutosaveOf(string name) =>
        Path.Combine(Path.GetDirectoryName(LevelShelf.PathOf(name))!, "autosave", name);

    /// <summary>The level in the editor, or null.</summary>
    public static LevelDraft? Current { get; private set; }

    /// <summary>
    /// The level as stored in its file. Roads and planted areas are only descriptions there; the terrain and plants that
    /// result are calculated when it is shown.
    /// </summary>
    public LevelFile Level { get; }

    public History History { get; }

    /// <summary>Position and rotation of the editor's camera when it was last used; null before that.</summary>
    public (Vector3 Position, Quaternion Rotation)? View { get; set; }

    /// <summary>Index of the tool used last; at first the one that shapes the terrain.</summary>
    public int ToolInUse { get; set; } = 1;

    /// <summary>Values that the player has set, by the names of tool and option.</summary>
    public Dictionary<(string Tool, string Option), float> Options { get; } = [];

    /// <summary>Starting position of the next test drive; null for the level's own.</summary>
    public LevelPoint? TrialStart { get; set; }

    LevelDraft(LevelFile level) => (Level, History) = (level, new History(level));

    /// <summary>
    /// Opens a level for editing: it becomes the current draft, and appears when the editor's scene is loaded next.
    /// </summary>
    public static LevelDraft Open(LevelFile level)
    {
        Current = new LevelDraft(level);
        Current.Choose();
        return Current;
    }

    /// <summary>
    /// Selects this level as the one that is shown when the editor's scene, or that of a test drive, is loaded next.
    /// </summary>
    public void Choose() => LevelList.Choose(new PlayersLevel(LevelId.Draft, Level));

    /// <summary>Closes the level, and discards its undo history and its autosave.</summary>
    public void Close()
    {
        DropAutosave();
        if (Current == this)
            Current = null;
    }

    /// <summary>Writes the level into its file.</summary>
    public void Save()
    {
        LevelShelf.Save(Level);
        History.MarkSaved();
        DropAutosave();
    }

    void DropAutosave()
    {
        // A running autosave must finish first, or it would write the file again after the deletion.
        autosave.Wait();
        string file = AutosaveOf(Level.Name);
        if (File.Exists(file))
            File.Delete(file);
    }

    Task autosave = Task.CompletedTask;

    /// <summary>Writes unsaved work beside the level's file, while the player goes on.</summary>
    public void Autosave()
    {
        if (History.IsSaved || !autosave.IsCompleted)
            return;
        // Copying the ground takes long, so this copy still shares it with the level; the task below makes a copy of the
        // ground in the background.
        LevelFile copy = Level.CopyOnSameGround();
        autosave = Task.Run(() =>
        {
            try
            {
                LevelShelf.Replace(AutosaveOf(copy.Name), LevelWriter.Write(copy.WithOwnGround()));
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"The level could not be kept: {error.Message}");
            }
        });
    }

    /// <summary>Unsaved work from a game that ended unexpectedly; null if there is none.</summary>
    public static LevelFile? ReadAutosave(string name)
    {
        string file = AutosaveOf(name);
        try
        {
            return File.Exists(file) ? LevelShelf.Read(file) : null;
        }
        catch (Exception error) when (error is IOException or InvalidDataException)
        {
            Log.Warning($"The kept level {name} can't be read: {error.Message}");
            return null;
        }
    }
}
