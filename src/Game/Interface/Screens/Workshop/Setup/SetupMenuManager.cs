namespace Vostrane.Game;

/// <summary>A panel of set-up rows: it takes what they change and brings it to the vehicle at once.</summary>
public abstract class SetupMenuManager : BaseComponent
{
    /// <summary>The upgrader of the vehicle being set up.</summary>
    public CarUpgrader? carUpgrader { get; protected set; }

    public abstract void SetValueById(int id, float val);

    /// <summary>Sets a value from a slider's position, 0 to 1; the slider is finer near its lower end.</summary>
    public abstract void SetQuadraticValueById(int id, float val);
}
