namespace Vostrane.Game;

/// <summary>What settings of every kind have in common.</summary>
public interface ISetting
{
    /// <summary>The player has chosen another value, which holds from now on.</summary>
    event Action? Changed;

    /// <summary>Stores the default in case there is no value yet.</summary>
    void Fill();
}
