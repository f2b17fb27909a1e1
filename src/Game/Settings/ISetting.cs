namespace Vostrane.Game;

/// <summary>What settings of every kind have in common.</summary>
public interface ISetting
{
    /// <summary>Tells that the player chose another value; it is stored by then.</summary>
    event Action? Changed;

    /// <summary>Goes back to the default. The preferences are not written to disk yet, since others usually follow.</summary>
    void Reset();
}
