namespace Vostrane.Game;

/// <summary>Common members of settings of every kind.</summary>
public interface ISetting
{
    /// <summary>Raised after the value of the setting has changed. The new value is already stored.</summary>
    event Action? Changed;

    /// <summary>Stores the setting's default value in the preferences, unless they already have a value for it.</summary>
    void Fill();
}
