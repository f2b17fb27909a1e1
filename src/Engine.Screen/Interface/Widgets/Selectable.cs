namespace Vostrane.Engine;

/// <summary>A control that the mouse, a finger, the keyboard or a gamepad can reach.</summary>
public abstract partial class Selectable : Widget
{
    /// <summary>Greyed out and dead if false.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Keys and gamepad act on it.</summary>
    public bool HasFocus { get; private set; }

    public void Focus() => HasFocus = true;
}
