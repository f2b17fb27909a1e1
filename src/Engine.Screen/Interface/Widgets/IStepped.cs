namespace Vostrane.Engine;

/// <summary>
/// A control whose options the player can step through with Page Up and Page Down, or a gamepad's shoulder buttons, even
/// while another control has the focus.
/// </summary>
interface IStepped
{
    void Step(int by);
}
