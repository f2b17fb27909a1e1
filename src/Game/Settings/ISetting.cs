namespace Vostrane.Game;

/// <summary>
/// What settings of every type have in common: an event that reports changes, and a method that stores the default value.
/// </summary>
public interface ISetting
{
    /// <summary>Raised after the value of the setting has changed. The new value is already stored.</summary>
    event Action? Changed;

    /// <summary>Stores the setting's default value in the preferences, unless they already have a value for it.</summary>
    void Fill();
}
