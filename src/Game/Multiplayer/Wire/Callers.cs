namespace Vostrane.Game;

/// <summary>Which players may run a certain method of an object in the games of others.</summary>
public enum Callers
{
    Owner,

    /// <summary>The object's owner, or the room's master, who acts for players that are gone.</summary>
    OwnerOrMaster,
    Anyone,
}
