namespace Vostrane.Engine;

/// <summary>Fades or blocks an object with all below it.</summary>
public sealed class CanvasGroup : Component
{
    public float Alpha { get; set; } = 1;

    /// <summary>Whether the controls in the group can be used.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Whether the group keeps touches from the controls behind it.</summary>
    public bool BlocksTouches { get; set; } = true;

    /// <summary>The group is fading out: touches go to the controls behind it, once it is gone.</summary>
    public bool IsLeaving { get; set; }

    /// <summary>Caches the group as a picture, for contents that seldom change. Nothing of it may lie far outside its area.</summary>
    public bool KeepsPicture { get; set; }

    [NotCopied]
    internal KeptPicture? kept;

    [NotCopied]
    internal Action<Painter>? painting;

    [NotCopied]
    internal bool wasUsable;

    /// <summary>Keyboard and gamepad can reach the controls below it; the driving screen leaves them to the vehicle.</summary>
    public bool TakesKeys { get; set; } = true;

    protected internal override void OnDestroyed() => kept?.Dispose();
}
