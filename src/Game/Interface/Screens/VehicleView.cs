namespace Vostrane.Game;

/// <summary>
/// A menu that shows the vehicle says here, once, which part of the screen its panels leave free. The menu's camera keeps
/// the whole vehicle in the middle of that, and a drag turns it.
/// </summary>
sealed class VehicleView : Component
{
    /// <summary>The part of the screen that is free for the vehicle; the layout decides its size.</summary>
    RectArea free = null!;

    /// <summary>The vehicle turns slowly while nobody touches it.</summary>
    public bool TurnsByItself { get; private set; }

    public static void Add(GameObject root, RectArea free, bool turnsByItself = false)
    {
        VehicleView made = root.Add<VehicleView>();
        (made.free, made.TurnsByItself) = (free, turnsByItself);
    }

    /// <summary>The middle of the free part, and half its width and height, in a picture from -1 to 1 each way.</summary>
    public (Vector2 Middle, Vector2 Half) Part
    {
        get
        {
            Rect whole = Get<RectArea>()!.Rect;
            Rect part = free.Rect;
            // Stops before the first layout, when no sizes are known.
            if (whole.Width <= 0 || part.Width < 1 || part.Height < 1)
                return (Vector2.Zero, Vector2.One);
            Vector2 size = new(whole.Width, whole.Height);
            Vector2 middle = 2 * (part.Centre - whole.Centre) / size;
            return (middle with { Y = -middle.Y }, new Vector2(part.Width, part.Height) / size);
        }
    }
}
