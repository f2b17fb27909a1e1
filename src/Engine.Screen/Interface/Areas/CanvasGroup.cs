namespace Vostrane.Engine;

/// <summary>Fades or blocks an interface object with everything below it in the tree.</summary>
public sealed class CanvasGroup : Component
{
    public float Alpha { get; set; } = 1;

    /// <summary>Whether the controls in the group can be used.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Whether the group keeps touches from the controls behind it.</summary>
    public bool BlocksTouches { get; set; } = true;

    /// <summary>
    /// Whether the group is fading out. Touches on it then wait until it is gone, and act on the controls behind it.
    /// </summary>
    public bool IsLeaving { get; set; }

    /// <summary>
    /// Whether the group is painted once into an image, which is then shown until the contents change. Meant for contents
    /// that seldom change. Anything that reaches far beyond the group's area is cut off.
    /// </summary>
    public bool KeepsPicture { get; set; }

    [NotCopied]
    internal KeptPicture? kept;

    [NotCopied]
    internal Action<Painter>? painting;

    [NotCopied]
    internal bool wasUsable;

    /// <summary>
    /// Whether keyboard and gamepad can reach the controls in the group. The driving screen turns this off, as these keys
    /// control the vehicle.
    /// </summary>
    public bool TakesKeys { get; set; } = true;

    protected internal override void OnDestroyed() => kept?.Dispose();
}
