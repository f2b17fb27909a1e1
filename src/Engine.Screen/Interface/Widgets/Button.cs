namespace Vostrane.Engine;

/// <summary>Does something when clicked.</summary>
public sealed partial class Button : Selectable
{
    /// <summary>What its screen laid out with it; it stays.</summary>
    public event Action? Clicked;

    /// <summary>What code gives it for the moment, in place of what it gave before.</summary>
    public Action? OnClick { get; set; }

    public event Action? PointerDown;

    public event Action? PointerUp;

    /// <summary>A finger, the mouse or a key holds it down.</summary>
    public bool IsHeld { get; private set; }

    void Hold(bool held)
    {
        IsHeld = held;
        (held ? PointerDown : PointerUp)?.Invoke();
    }

    public void Click()
    {
        Clicked?.Invoke();
        OnClick?.Invoke();
    }
}
