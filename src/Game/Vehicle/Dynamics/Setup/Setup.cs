namespace Vostrane.Game;

/// <summary>Copies a vehicle's set-up text into its parts, and writes it back.</summary>
public partial class Setup : Component
{
    /// <summary>Others wait while this is true.</summary>
    public bool loadingSetup;
}
