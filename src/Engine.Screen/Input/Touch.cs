using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A finger on the screen, or the mouse with its left button down. Positions are in pixels from the window's upper left
/// corner.
/// </summary>
public readonly record struct Touch(int Id, TouchPhase Phase, Vector2 Position, Vector2 Delta);
