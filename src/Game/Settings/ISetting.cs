namespace Vostrane.Game;

/// <summary>Common members of settings of every kind.</summary>
public interface ISetting
{
    /// <summary>Raised when the player has chosen another value, which holds from now on.</summary>
    event Action? Changed;

    /// <summary>Stores the setting's default value in the preferences, unless they already have a value for it.</summary>
    void Fill();
}
