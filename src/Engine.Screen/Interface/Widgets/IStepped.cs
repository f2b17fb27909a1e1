namespace Vostrane.Engine;

/// <summary>A control that Page Up and Page Down, or a gamepad's shoulder buttons, step through from anywhere on its screen.</summary>
interface IStepped
{
    void Step(int by);
}
