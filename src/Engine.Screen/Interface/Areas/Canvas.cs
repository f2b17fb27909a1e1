using System.Numerics;

namespace Vostrane.Engine;

/// <summary>The root of an interface tree: everything below it is laid out and painted over the scene.</summary>
public sealed class Canvas : Component
{
    static readonly List<Canvas> all = [];

    Vector2 referenceSize = new(1920, 1080);
    int order;

    /// <summary>
    /// The canvas size that layouts are designed for; it is scaled to the window. A smaller size makes everything larger.
    /// </summary>
    public Vector2 ReferenceSize
    {
        get => referenceSize;
        set
        {
            IsStale |= referenceSize != value;
            referenceSize = value;
        }
    }

    /// <summary>
    /// The window's aspect ratio (width by height) above which its height determines the canvas's scale; below it, the width
    /// does.
    /// </summary>
    public float WideAspect { get; set; } = 1.8f;

    /// <summary>Canvases with a higher order cover those with a lower one.</summary>
    public int Order
    {
        get => order;
        set
        {
            order = value;
            if (all.Remove(this))
                Insert();
        }
    }

    /// <summary>The number of pixels in a canvas unit.</summary>
    public float UnitPixels { get; private set; } = 1;

    internal static List<Canvas> All => all;

    internal bool IsStale { get; set; } = true;

    /// <summary>
    /// Counter that grows with each new layout of this canvas. Each area notes it when it measures its size: if the counter
    /// has grown since, the area must measure again.
    /// </summary>
    internal int Pass { get; private set; }

    internal RectArea Area => area ??= Object.GetOrAdd<RectArea>();

    [NotCopied]
    RectArea? area;

    [NotCopied]
    (int, int) window;

    void Insert()
    {
        int at = all.Count;
        while (at > 0 && all[at - 1].order > order)
            at--;
        all.Insert(at, this);
    }

    /// <summary>Updates the layout if anything has changed.</summary>
    internal void Arrange(int width, int height)
    {
        if (window != (width, height))
            (window, IsStale) = ((width, height), true);
        if (!Area.Follow(this) && !IsStale)
            return;
        IsStale = false;
        Pass++;
        UnitPixels =
            (float)width / height > WideAspect ? height / referenceSize.Y : width / referenceSize.X;
        Area.Place(new Rect(0, 0, width / UnitPixels, height / UnitPixels));
    }

    internal static void ForgetAll() => all.Clear();

    protected internal override void OnEnabled()
    {
        Interface.Start();
        Insert();
    }

    protected internal override void OnDisabled() => all.Remove(this);
}
