namespace Vostrane.Game;

/// <summary>Something to be done in a level against time or rivals.</summary>
public partial class Mission : BaseComponent
{
    /// <summary>The last vehicle that still runs wins.</summary>
    public bool derbyMode;
}
