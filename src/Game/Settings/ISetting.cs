namespace Vostrane.Game;

/// <summary>Common members of settings of every kind.</summary>
public interface ISetting
{
    /// <summary>Raised when the player has chosen another value, which holds from now on.</summary>
    event Action? Changed;

    /// <summary>Stores the default in case there is no value yet.</summary>
    void Fill();
}
