namespace Vostrane.Game;

/// <summary>Keeps a map of the level up to date with where the player's vehicle is and where it looks.</summary>
public sealed class MiniMap : Component
{
    /// <summary>Pixels along the map's side.</summary>
    const int Side = 768;

    static LevelInfo? drawn;
    static Task<ImageTexture>? drawing;

    MapView view = null!;

    /// <summary>The round piece of the driving screen, or the whole map.</summary>
    public static MiniMap Add(GameObject to, bool whole)
    {
        MiniMap made = to.Add<MiniMap>();
        made.view = to.Add<MapView>();
        if (whole)
            made.view.Span = 0;
        return made;
    }

    /// <summary>The map is drawn beside the game, once for each level.</summary>
    protected override void OnEnabled()
    {
        if (LevelInfo.Current is not { } level || level == drawn)
            return;
        drawn = level;
        LevelFile file = level.File;
        drawing = Task.Run(() => LevelMap.Draw(file, Side));
    }

    protected override void OnFrame()
    {
        if (drawn is not { } level || level == null)
            return;
        view.Size = level.File.Size;
        view.Map = drawing is { IsCompletedSuccessfully: true } ? drawing.Result : null;
        if (
            UIManager.GetInstance() is not { startGame: { } game }
            || game == null
            || game.selectedCar == null
        )
            return;
        GameObject vehicle = game.selectedCar!;
        view.Place = new Vector2(vehicle.Position.X, vehicle.Position.Z);
        Vector3 ahead = vehicle.Forward;
        view.Heading = MathF.Atan2(ahead.X, ahead.Z) / Angles.ToRadians;
    }
}
