namespace Vostrane.Game;

/// <summary>
/// Marks the part of a menu that its panels leave free for the vehicle. The menu's camera centres the whole vehicle there,
/// and dragging turns it.
/// </summary>
sealed class VehicleView : Component
{
    /// <summary>The part of the screen that is free for the vehicle; the layout decides its size.</summary>
    RectArea free = null!;

    /// <summary>Whether the vehicle turns slowly while the player doesn't drag it.</summary>
    public bool TurnsByItself { get; private set; }

    public static void Add(GameObject root, RectArea free, bool turnsByItself = false)
    {
        VehicleView made = root.Add<VehicleView>();
        (made.free, made.TurnsByItself) = (free, turnsByItself);
    }

    /// <summary>Centre and half size of the free area, in screen coordinates from -1 to 1.</summary>
    public (Vector2 Middle, Vector2 Half) Part
    {
        get
        {
            Rect whole = Get<RectArea>()!.Rect;
            Rect part = free.Rect;
            // Before the first layout no sizes are known; the whole screen then counts as free.
            if (whole.Width <= 0 || part.Width < 1 || part.Height < 1)
                return (Vector2.Zero, Vector2.One);
            Vector2 size = new(whole.Width, whole.Height);
            Vector2 middle = 2 * (part.Centre - whole.Centre) / size;
            return (middle with { Y = -middle.Y }, new Vector2(part.Width, part.Height) / size);
        }
    }
}
