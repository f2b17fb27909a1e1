namespace Vostrane.Game;

/// <summary>Ownership of an object, which can change.</summary>
public sealed partial class NetworkView
{
    /// <summary>Gives the object to a player. Its owner can do so, whoever made it can have it back, and things of the room are free to take.</summary>
    public void TransferOwnership(int player)
    {
        if (player != owner && MayGive(Membership.Me, player))
            RoomConnection.Current.Living()?.Give(this, player);
    }

    public void RequestOwnership() => TransferOwnership(Membership.Me);

    bool MayGive(int giver, int player) =>
        IsOf(giver) || creator == 0 || giver == creator && player == creator;

    /// <summary>Whether a player acts for the object, so that his word on it counts.</summary>
    internal bool IsOf(int player) =>
        owner == 0 ? player == RoomConnection.Current.Living()?.Master : player == owner;

    /// <summary>The greatest distance in metres between an object that changes hands and a vehicle of its new owner.</summary>
    const float Reach = Winch.Farthest;

    /// <summary>Handles the message that another player gives the object away, or takes it. Nobody can be given anything from afar.</summary>
    internal void TakeOwner(RoomConnection room, int giver, int player)
    {
        if (
            !MayGive(giver, player)
            || giver != room.Me
                && player != creator
                && !room.IsCatchingUp
                && !IsNear(player, Object, Reach)
        )
            room.Conduct.Blame(giver, $"{Name}, which he gives to {player}");
        else
            (owner, ownerName) = (player, room.NameOf(player));
    }

    /// <summary>Destroys the object in all games of the room.</summary>
    public void DestroyForRoom()
    {
        if (IsMine)
            RoomConnection.Current.Living()?.Remove(this);
        GameObject.Destroy(Object);
    }

    internal void TakeRemoval(int sender)
    {
        // Objects of the room itself are never removed, but for crates.
        if (
            creator == 0
                ? IsOf(sender) && Get<Crate>() is not null
                : IsOf(sender) || sender == creator
        )
            GameObject.Destroy(Object);
    }
}
