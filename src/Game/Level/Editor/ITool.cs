namespace Vostrane.Game;

/// <summary>
/// Editor tool, used with the left mouse button. Everything from a press to the release is one step that can be undone.
/// </summary>
public interface ITool
{
    /// <summary>Text id of the tool's name. The same id followed by "Hint" is the text that explains its use.</summary>
    string Name { get; }

    string Icon { get; }

    /// <summary>Options of the tool, in the order in which they are shown.</summary>
    IReadOnlyList<ToolOption> Options { get; }

    /// <summary>Radius in metres of the circle that is marked around the mouse; 0 for none.</summary>
    float Reach => 0;

    /// <summary>Called when the left mouse button, or the gamepad's right trigger, is pressed over the terrain.</summary>
    void Press(Spot spot) { }

    /// <summary>Called in each frame in which the button is held, the first one included.</summary>
    void Drag(Spot spot, float seconds) { }

    /// <summary>Called when the left mouse button, or the gamepad's right trigger, is released.</summary>
    void Release() { }

    /// <summary>Called in each frame in which the mouse is over the terrain and its left button isn't pressed.</summary>
    void Hover(Spot spot) { }

    /// <summary>Called when the mouse wheel was turned. The number of steps is positive for up and negative for down.</summary>
    void Turn(float steps) { }

    /// <summary>Called for the Delete key. Tools with a selection then remove the selected items.</summary>
    void Delete() { }

    /// <summary>Called when another tool is selected, or when the mouse leaves the terrain.</summary>
    void Leave() { }
}
