namespace Vostrane.Game;

/// <summary>Map of a level, and how much of it the mini-map shows.</summary>
public sealed class LevelContext : Component
{
    Task<ImageTexture>? drawing;

    /// <summary>Half the width in metres of the square area that the mini-map shows. Despite the name, it isn't a height.</summary>
    public float minimapDefaultHeight { get; private set; } = 130;

    /// <summary>Width and height of the map image in pixels.</summary>
    const int Side = 768;

    /// <summary>Shows the whole map when a player's level is driven, as such levels have no map settings of their own.</summary>
    protected override void OnFirstFrame()
    {
        if (Object.Scene.Name.Contains("LE_LevelGame"))
            minimapDefaultHeight = Get<LevelInfo>()!.File.Size / 2;
    }

    /// <summary>
    /// Updates a map view. The map image is drawn on another thread when it is first needed; until then the view stays empty.
    /// </summary>
    public void Load(MapView view)
    {
        LevelFile file = Get<LevelInfo>()!.File;
        drawing ??= Draw(file);
        view.Size = file.Size;
        view.Map = drawing.IsCompletedSuccessfully ? drawing.Result : null;
    }

    /// <summary>
    /// Starts drawing the map on another thread. A separate method, because the lambda's captures would otherwise be
    /// allocated in each frame.
    /// </summary>
    static Task<ImageTexture> Draw(LevelFile file) => Task.Run(() => LevelMap.Draw(file, Side));
}
