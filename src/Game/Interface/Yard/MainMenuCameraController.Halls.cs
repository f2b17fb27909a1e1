namespace Vostrane.Game;

/// <summary>The rooms that the camera can be in.</summary>
public partial class MainMenuCameraController
{
    public Hall[] halls = [];

    /// <summary>The hall around the camera; null in the open.</summary>
    Hall? hall;

    /// <summary>
    /// Layers that the camera draws: inside a hall not the land, which nobody sees and whose hills would shade the
    /// room.
    /// </summary>
    uint UsualMask => hall == null ? stockMask : stockMask & ~(1u << Layers.Terrain);

    Hall? HallAt(Vector3 place) => Array.Find(halls, h => h.Contains(place));

    /// <summary>The nearest place to one that a camera can fly to from another: there is no way through walls.</summary>
    internal Vector3 Keep(Vector3 from, Vector3 to) =>
        HallAt(from) is { } room ? room.Keep(to) : to;

    void Enter(Hall? now)
    {
        if (now == hall)
            return;
        if (hall != null)
            hall!.Show(false);
        hall = now;
        if (hall != null)
            hall!.Show(true);
        else if (LevelInfo.Current is { } level)
            level.ShowLight(level.IsNight);
        if (!orthographic)
            myCamera.LayerMask = UsualMask;
    }
}
