namespace Vostrane.Game;

/// <summary>Ownership of an object: which player's game controls it, and how that changes.</summary>
public sealed partial class NetworkView
{
    /// <summary>
    /// Gives the object to a player. Its owner may do this, its creator may take it back, and anybody may take a trailer or
    /// the like that belongs to the room, unless it hangs on somebody else's rope.
    /// </summary>
    public void TransferOwnership(int player)
    {
        if (player != owner && MayGive(Membership.Me, player))
            RoomConnection.Current.Living()?.Give(this, player);
    }

    public void RequestOwnership() => TransferOwnership(Membership.Me);

    bool MayGive(int giver, int player) =>
        player == creator ? IsOf(giver) || giver == creator
        // Winches and hooks stay with their player. Others would have to tell of each of them all the time.
        : creator != 0 ? IsOf(giver) && Get<Winch>() is null && Get<WinchMarker>() is null
        : Get<VehicleOptimization>() is { } towable
            && (IsOf(giver) || !towable.IsHeld || towable.IsHeldBy(giver));

    /// <summary>
    /// Whether a player may have the object from now on: he created it, takes it from nearby, or has it on his vehicle's bed.
    /// So nobody has to look after things that others push on to him.
    /// </summary>
    bool MayHave(int giver, int player) =>
        player == creator
        || (
            giver == player
                ? IsNear(player, Object, Reach)
                : known.Values.Any(view =>
                    view != null
                    && view.owner == player
                    && view.Get<VehicleInfo>()?.Size.IsAbove(Position) == true
                    && view.Get<Drivetrain>() is { HasDeck: true }
                )
        );

    /// <summary>Whether a player controls the object, so that his messages about it are accepted.</summary>
    internal bool IsOf(int player) =>
        owner == 0 ? player == RoomConnection.Current.Living()?.Master : player == owner;

    /// <summary>Greatest distance in metres at which a player's vehicle may be from an object that he becomes the owner of.</summary>
    const float Reach = Winch.Farthest;

    /// <summary>
    /// Handles the message that an object has a new owner. It is refused if that player may not have the object.
    /// </summary>
    internal void TakeOwner(RoomConnection room, int giver, int player)
    {
        if (player == owner)
            return;
        // Things given to others before this player came can't be judged any more. He himself can't have got anything then.
        bool isPast = room.IsCatchingUp && player != room.Me;
        if (!MayGive(giver, player) || giver != room.Me && !isPast && !MayHave(giver, player))
            Blame(room.Conduct, giver, $"{Name}, which he gives to {player}");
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
        // Players can remove only what they have created: a vehicle that is carried belongs to the carrier's player for a
        // while. Of the level's own objects, the room's master can remove crates that somebody has opened.
        if (creator == 0 && IsOf(sender))
            Get<Crate>().Living()?.TakeRemoval();
        else if (sender == creator)
            GameObject.Destroy(Object);
    }
}
