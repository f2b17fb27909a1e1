namespace Vostrane.Game;

/// <summary>
/// Fallen trees in a room: the game of the player who felled one says how it lies, so that all see the same. What only the copy of a
/// vehicle has felled here stands up again.
/// </summary>
public sealed partial class PhysicalTree
{
    /// <summary>How much of the fall the room knows.</summary>
    enum News
    {
        None,
        Falls,
        Lies,
    }

    /// <summary>Seconds that a fall caused by another player's vehicle may stay without his word.</summary>
    const float Doubt = 4;

    /// <summary>Height of the trunk's axis below which the tree counts as falling, and metres that a stone has been moved.</summary>
    const float Leaning = 0.7f;
    const float Moved = 0.3f;

    /// <summary>Vehicle that touched the tree last.</summary>
    IHeavy? pusher;
    News news;

    /// <summary>Place and attitude in which the tree lies, as another player's game has told.</summary>
    (Vector3 Place, Quaternion Attitude)? lying;

    /// <summary>Whether the fallen tree must stay because another player may see it.</summary>
    bool MustStayForRoom => Membership.InRoom && !neverTouched && IsVehicleNear(Far);

    /// <summary>Remembers who touched the tree: the player's own vehicle counts before copies of others.</summary>
    void NotePusher(IHeavy vehicle)
    {
        if (pusher is not null && !vehicle.MySim())
            return;
        pusher = vehicle;
        // Stones can be pushed again and again.
        if (isRock && news == News.Lies)
            news = News.None;
    }

    bool IsDown =>
        isRock
            ? Vector3.Distance(treeClone!.Position, Position) > Moved
            : treeClone!.Up.Y < Leaning;

    /// <summary>Tells the room of a tree felled here, or follows what it has told; false if the tree stands again.</summary>
    bool AgreeWithRoom()
    {
        if (lying is var (place, attitude))
        {
            float part = Maths.Clamp01(6 * Clock.Delta);
            treeClone!.SetPose(
                Vector3.Lerp(treeClone.Position, place, part),
                Quaternion.Slerp(treeClone.Rotation, attitude, part)
            );
            if (isRock && IsNear(treeClone.Position, place, 0.02f))
            {
                lying = null;
                myBody!.Kinematic = false;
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
        if (news == News.None && timeSinceImpact > Doubt)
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

    /// <summary>The fall as it is sent: where the tree stood, where its model is now and how, and whether it rests. Null if this game didn't cause it.</summary>
    internal object?[]? ForRoom() =>
        hasClone && lying is null && news != News.None && pusher?.MySim() == true
            ? [Position, treeClone!.Position, treeClone.Rotation, news == News.Lies]
            : null;

    /// <summary>Falls as in the game of the player who felled the tree.</summary>
    internal void FallAs(Vector3 place, Quaternion attitude, bool rests)
    {
        if (isHeld)
            return;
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
            myBody.DetectCollisions = isRock;
        }
        else if (stood)
        {
            treeClone!.SetPose(place, attitude);
            myBody!.WakeUp();
        }
    }

    static bool IsNear(Vector3 one, Vector3 other, float metres) =>
        Vector3.DistanceSquared(one, other) < metres * metres;

    /// <summary>Whether any player's vehicle is near: all games agree on that, but not on where their cameras are.</summary>
    bool IsVehicleNear(float metres)
    {
        foreach (RigidBody body in RigidBody.All)
            if (IsNear(body.Position, Position, metres) && body.Get<IHeavy>() is not null)
                return true;
        return false;
    }
}
