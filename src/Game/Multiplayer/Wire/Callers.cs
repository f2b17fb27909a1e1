namespace Vostrane.Game;

/// <summary>Players who may send a remote call.</summary>
public enum Callers
{
    Owner,

    /// <summary>The object's owner, or the room's master, who acts for players that are gone.</summary>
    OwnerOrMaster,
    Anyone,
}
