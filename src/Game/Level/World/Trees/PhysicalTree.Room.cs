namespace Vostrane.Game;

/// <summary>
/// Fallen trees in a multiplayer room. The game of the player who felled a tree decides how it lies. If the tree still stands
/// in his game, it stands up again in the others.
/// </summary>
public sealed partial class PhysicalTree
{
    /// <summary>What the games in the room know about this tree: nothing yet, that it is falling, or that it lies still.</summary>
    enum News
    {
        None,
        Falls,
        Lies,
    }

    /// <summary>
    /// Seconds that a tree felled here by another player's vehicle may lie without a message from that player's game. After
    /// that it is put back, as it probably still stands there.
    /// </summary>
    const float Doubt = 4;

    /// <summary>
    /// A tree counts as falling if the vertical part of its trunk's direction is less than this; an upright trunk has 1. <see
    /// cref="Moved"/> is the distance in metres from which a stone counts as moved.
    /// </summary>
    const float Leaning = 0.7f;
    const float Moved = 0.3f;

    /// <summary>
    /// Greatest distance in metres from a tree's place to where it lies, and radius in metres of the area round this player's
    /// vehicle into which no other game moves a stone. Somebody could bury him under a forest otherwise.
    /// </summary>
    const float LongestFall = 12;
    const float KeptFree = 15;

    /// <summary>Vehicle that touched the tree last.</summary>
    IHeavy? pusher;
    News news;

    /// <summary>Position and rotation in which the tree lies, as sent by another player's game.</summary>
    (Vector3 Place, Quaternion Attitude)? lying;

    /// <summary>Whether the room knows that the tree has fallen or falls now.</summary>
    internal bool HasFallen => news != News.None;

    /// <summary>Whether the fallen tree must stay because another player may see it.</summary>
    bool MustStayForRoom => Membership.InRoom && !neverTouched && IsVehicleNear(Far);

    /// <summary>Remembers which vehicle touched the tree. The player's own vehicle takes precedence over copies of others.</summary>
    void NotePusher(IHeavy vehicle)
    {
        if (pusher is not null && !vehicle.MySim())
            return;
        pusher = vehicle;
        // Stones can be moved again and again, so the next move is sent as well.
        if (isRock && news == News.Lies)
            news = News.None;
    }

    bool IsDown =>
        isRock
            ? Vector3.Distance(treeClone!.Position, Position) > Moved
            : treeClone!.Up.Y < Leaning;

    /// <summary>
    /// Sends a fall caused here to the room, or moves the tree to where another game says it lies. Returns false if the tree
    /// stands up again.
    /// </summary>
    bool AgreeWithRoom()
    {
        if (lying is var (place, attitude))
        {
            float part = Maths.Clamp01(6 * Clock.Delta);
            treeClone!.SetPose(
                Vector3.Lerp(treeClone.Position, place, part),
                Quaternion.Slerp(treeClone.Rotation, attitude, part)
            );
            if (isRock && IsNear(treeClone.Position, place, 0.02f) && !IsTaken(place))
            {
                lying = null;
                (myBody!.Kinematic, myBody.DetectCollisions) = (false, true);
                myBody.Sleep();
            }
            return true;
        }
        if (news == News.Lies || pusher is not Component vehicle || !IsDown)
            return true;
        bool rests = myBody!.IsAsleep || myBody.Kinematic;
        if (pusher.MySim())
        {
            if (rests || news == News.None)
                Tell(vehicle, rests);
            return true;
        }
        // A tree that stood up in a vehicle would hurl it away.
        if (news == News.None && timeSinceImpact > Doubt && !IsTaken(Position))
        {
            Reset();
            return false;
        }
        return true;
    }

    void Tell(Component vehicle, bool rests)
    {
        news = rests ? News.Lies : News.Falls;
        if (vehicle != null)
            vehicle.Get<ITreeFeller>()?.Tell(this);
    }

    /// <summary>
    /// Data of the fall for the room: where the tree stood, its model's present position and rotation, and whether it rests.
    /// Null if this game didn't cause the fall.
    /// </summary>
    internal object?[]? ForRoom() =>
        hasClone && lying is null && news != News.None && pusher?.MySim() == true
            ? [Position, treeClone!.Position, treeClone.Rotation, news == News.Lies]
            : null;

    /// <summary>Lets the tree fall as it did in the game of the player who felled it.</summary>
    internal void FallAs(Vector3 place, Quaternion attitude, bool rests)
    {
        if (isHeld)
            return;
        if (!CanLie(place, attitude))
        {
            // The value stays as it is here.
            if (hasClone)
                news = News.Lies;
            return;
        }
        if (!isRock && !IsNear(place, Position, LongestFall))
            place = Position + LongestFall * Maths.Normal(place - Position);
        bool stood = !hasClone || !IsDown;
        Clone();
        if (!hasClone)
            return;
        news = rests ? News.Lies : News.Falls;
        neverTouched = false;
        impactTime = (float)Clock.Time;
        if (myJoint != null)
            Snap();
        if (rests)
        {
            lying = (place, attitude);
            myBody!.Kinematic = true;
            // It passes through vehicles until it lies still.
            myBody.DetectCollisions = false;
        }
        else if (stood)
        {
            if (!IsTaken(place))
                treeClone!.SetPose(place, attitude);
            myBody!.WakeUp();
        }
    }

    /// <summary>
    /// Puts a fallen tree back that another player has felled. Returns false if that isn't possible, because a vehicle is near
    /// or because this player has touched it, too.
    /// </summary>
    internal bool StandAgain()
    {
        if (ropes > 0 || pusher?.MySim() == true || IsVehicleNear(KeptFree))
            return false;
        Reset();
        return true;
    }

    /// <summary>Whether the tree can have fallen like this, or the stone can have been pushed there.</summary>
    bool CanLie(Vector3 place, Quaternion attitude)
    {
        if (!isRock)
            return Vector3.Transform(Vector3.UnitY, attitude).Y < Leaning;
        // A stone that another player really pushes to here is pushed by the copy of his vehicle, too.
        Vector3 here = hasClone ? treeClone!.Position : Position;
        foreach (RigidBody body in RigidBody.All)
            if (
                IsNear(body.Position, place, KeptFree)
                && body.Get<IHeavy>() is { } vehicle
                && vehicle.MySim()
                && Vector3.Distance(place, body.Position)
                    < Vector3.Distance(here, body.Position) - Moved
            )
                return false;
        return true;
    }

    /// <summary>Whether a vehicle is at a position. A stone that appeared there would hurl it away.</summary>
    static bool IsTaken(Vector3 place)
    {
        foreach (RigidBody body in RigidBody.All)
            if (
                IsNear(body.Position, place, 15)
                && body.Get<IHeavy>() is { } vehicle
                && Approach.Covers(vehicle, place, 1.5f)
            )
                return true;
        return false;
    }

    static bool IsNear(Vector3 one, Vector3 other, float metres) =>
        Vector3.DistanceSquared(one, other) < metres * metres;

    /// <summary>Whether any player's vehicle is near. Vehicles are the same in all games of the room, cameras are not.</summary>
    bool IsVehicleNear(float metres)
    {
        foreach (RigidBody body in RigidBody.All)
            if (IsNear(body.Position, Position, metres) && body.Get<IHeavy>() is not null)
                return true;
        return false;
    }
}
