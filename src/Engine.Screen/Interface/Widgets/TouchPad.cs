using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A touch area that reports in each frame how far a finger has moved on it, and whether the touch begins, goes on or ends.
/// </summary>
public sealed class TouchPad : Selectable
{
    public TouchPad() => Reach = false;

    Vector2 last;
    Vector2 now;
    bool began;
    bool released;
    bool ended;

    /// <summary>
    /// Raised in each frame while a finger touches the pad, with the finger's movement to the right and up, and its phase.
    /// After the finger is lifted, it is raised twice more without movement: with the phase Ended, then with None.
    /// </summary>
    public event Action<float, float, TouchPhase>? Moved;

    /// <summary>
    /// The value that is reported when a finger moves as far as the pad is high, in any direction. Higher values make the pad
    /// more sensitive.
    /// </summary>
    public float Sensitivity { get; set; } = 1;

    internal override bool KeepsDrags => true;

    internal override void BeginPress(Vector2 at)
    {
        base.BeginPress(at);
        (last, now, began) = (at, at, true);
    }

    internal override void Drag(Vector2 at) => now = at;

    internal override void EndPress(bool inside) => Cancel();

    internal override void Cancel()
    {
        base.Cancel();
        released = true;
    }

    protected internal override void OnFrame()
    {
        if (IsHeld)
        {
            Vector2 by = (now - last) / MathF.Max(1, Area.Rect.Height) * Sensitivity;
            TouchPhase phase =
                began ? TouchPhase.Began
                : by == Vector2.Zero ? TouchPhase.Stationary
                : TouchPhase.Moved;
            (last, began) = (now, false);
            Moved?.Invoke(by.X, -by.Y, phase);
        }
        else if (released)
        {
            (released, ended) = (false, true);
            Moved?.Invoke(0, 0, TouchPhase.Ended);
        }
        else if (ended)
        {
            ended = false;
            Moved?.Invoke(0, 0, TouchPhase.None);
        }
    }

    internal override void Paint(Painter painter) { }
}
