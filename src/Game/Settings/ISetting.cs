namespace Vostrane.Game;

/// <summary>What settings of every kind have in common.</summary>
public interface ISetting
{
    /// <summary>Tells that the player chose another value; it is stored by then.</summary>
    event Action? Changed;

    /// <summary>Stores the default in case there is no value yet.</summary>
    void Fill();
}
