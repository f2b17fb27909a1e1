namespace Vostrane.Game;

/// <summary>The room that the player is in, if any.</summary>
[Order(-1900)]
public partial class MultiplayerManager : Component
{
    public static MultiplayerManager instance = null!;

    /// <summary>The game runs in a room.</summary>
    public bool isMultiplayer;

    /// <summary>The player is writing a message.</summary>
    public bool enteringMessage;
    public string chatHistory = "";

    protected override void OnCreated() => instance = this;

    /// <summary>In a room; false without a manager too.</summary>
    public static bool InRoom => instance != null && instance.isMultiplayer;
}
