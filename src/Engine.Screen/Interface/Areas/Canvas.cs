using System.Numerics;

namespace Vostrane.Engine;

/// <summary>The top of an interface tree: everything below it is laid out and painted over the scene.</summary>
public sealed partial class Canvas : Component
{
    /// <summary>The size that layouts are made for; it is scaled to the window.</summary>
    public Vector2 ReferenceSize { get; set; } = new(1920, 1080);

    /// <summary>The player's choice of larger or smaller controls; 1 is usual.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Higher ones lie over lower ones.</summary>
    public int Order { get; set; }
}
