namespace Vostrane.Game;

/// <summary>Base class of panels with setup sliders: receives their changes and applies them to the vehicle at once.</summary>
public abstract class SetupMenuManager : BaseComponent
{
    /// <summary>Applies upgrades and setup values to the vehicle being edited.</summary>
    public CarUpgrader? carUpgrader { get; protected set; }

    public abstract void SetValueById(int id, float val);

    /// <summary>
    /// Changes one of the vehicle's setup values to suit the position of its slider. For sliders that are finer near their
    /// lower end.
    /// </summary>
    /// <param name="id">The number of the setup value, which is also that of its slider.</param>
    /// <param name="val">The slider's position, 0 to 1.</param>
    public abstract void SetQuadraticValueById(int id, float val);
}
