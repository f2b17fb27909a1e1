namespace Vostrane.Game;

/// <summary>Map of a level, and how much of it the mini-map shows.</summary>
public sealed class LevelContext : Component
{
    Task<ImageTexture>? drawing;

    /// <summary>Metres from the mini-map's middle to its edge.</summary>
    public float minimapDefaultHeight { get; private set; } = 130;

    /// <summary>Pixels along the map's side.</summary>
    const int Side = 768;

    /// <summary>Shows the whole map of a level that its maker tries out, as it has no settings for its map.</summary>
    protected override void OnFirstFrame()
    {
        if (Object.Scene.Name.Contains("LE_LevelGame"))
            minimapDefaultHeight = Get<LevelInfo>()!.File.Size / 2;
    }

    /// <summary>Brings a view of the map up to date. The map is drawn beside the game, when it is first looked at.</summary>
    public void Load(MapView view)
    {
        LevelFile file = Get<LevelInfo>()!.File;
        drawing ??= Draw(file);
        view.Size = file.Size;
        view.Map = drawing.IsCompletedSuccessfully ? drawing.Result : null;
    }

    /// <summary>
    /// Begins to draw the map. It is a method of its own, since the task's captures would be garbage in each frame.
    /// </summary>
    static Task<ImageTexture> Draw(LevelFile file) => Task.Run(() => LevelMap.Draw(file, Side));
}
