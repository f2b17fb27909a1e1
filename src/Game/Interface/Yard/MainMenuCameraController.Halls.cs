namespace Vostrane.Game;

/// <summary>The part of the menu's camera that handles rooms, such as the workshop.</summary>
public partial class MainMenuCameraController
{
    public Hall[] halls = [];

    /// <summary>The hall around the camera; null in the open.</summary>
    Hall? hall;

    /// <summary>
    /// Layers that the camera draws. Inside a room the terrain is left out: it can't be seen, and its hills would cast
    /// shadows into the room.
    /// </summary>
    uint UsualMask => hall == null ? stockMask : stockMask & ~(1u << Layers.Terrain);

    Hall? HallAt(Vector3 place) => Array.Find(halls, h => h.Contains(place));

    /// <summary>Limits a camera movement to the room in which it starts, because the camera can't pass through walls.</summary>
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
