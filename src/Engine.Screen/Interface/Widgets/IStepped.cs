namespace Vostrane.Engine;

/// <summary>
/// A control with options in a row, such as tabs. Page Up and Page Down, or a gamepad's shoulder buttons, step through them
/// even while another control has the focus.
/// </summary>
interface IStepped
{
    void Step(int by);

    /// <summary>Whether those keys act on this control. Otherwise it is only used directly.</summary>
    bool TakesPageKeys => true;
}
