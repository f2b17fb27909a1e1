namespace Vostrane.Engine;

static partial class Simulation
{
    static readonly List<Collider> staleColliders = [];
    static readonly List<RigidBody> staleBodies = [];

    /// <summary>Marks the collider, so that its position and shape are updated before the next step or cast.</summary>
    public static void Refresh(Collider collider)
    {
        if (collider.isStale)
            return;
        collider.isStale = true;
        staleColliders.Add(collider);
    }

    /// <summary>Marks the body, so that its mass distribution is recalculated from its colliders before the next step.</summary>
    public static void Refresh(RigidBody body)
    {
        if (body.isStale)
            return;
        body.isStale = true;
        staleBodies.Add(body);
    }

    /// <summary>
    /// Applies all changes that game code has made to objects since the last call. Without changes this takes no time.
    /// </summary>
    public static void Sync()
    {
        List<GameObject> written = GameObject.written;
        for (int i = 0; i < written.Count; i++)
        {
            written[i].isWritten = false;
            Follow(written[i]);
        }
        written.Clear();
        for (int i = 0; i < staleColliders.Count; i++)
        {
            staleColliders[i].isStale = false;
            Collider collider = staleColliders[i];
            try
            {
                collider.Place();
            }
            catch (Exception e) when (e is ArgumentException or InvalidOperationException)
            {
                collider.Lift();
                Log.Error(
                    $"The {collider.GetType().Name} on '{collider.Name}' has no usable form",
                    e
                );
            }
        }
        staleColliders.Clear();
        for (int i = 0; i < staleBodies.Count; i++)
        {
            staleBodies[i].isStale = false;
            staleBodies[i].SpreadMass();
        }
        staleBodies.Clear();
    }

    static void Follow(GameObject o)
    {
        if (o.followers == 0)
            return;
        o.following ??= [];
        if (o.following.Count == 0)
            GatherFollowers(o, o.following);
        foreach (Component c in o.following)
            c.FollowObject();
    }

    static void GatherFollowers(GameObject o, List<Component> found)
    {
        if (o.ownFollowers > 0)
            foreach (Component c in o.components)
                if (c is RigidBody or Collider)
                    found.Add(c);
        foreach (GameObject child in o.children)
            if (child.followers > 0)
                GatherFollowers(child, found);
    }

    /// <summary>Sorts the bodies so that a body whose object is a child of another body's object comes after that one.</summary>
    static void Sort()
    {
        orderIsStale = false;
        for (int i = 0; i < bodies.Count; i++)
        {
            RigidBody body = bodies[i];
            int depth = body.FindAbove();
            int at = i;
            for (; at > 0 && bodies[at - 1].depth > depth; at--)
                bodies[at] = bodies[at - 1];
            bodies[at] = body;
        }
        for (int i = 0; i < bodies.Count; i++)
            bodies[i].place = i;
        for (int i = 1; i < busy.Count; i++)
            PutInOrder(i);
    }

    /// <summary>Marks the order of bodies as out of date, after one has moved in the object tree.</summary>
    public static void OrderChanged() => orderIsStale = true;

    static void ShowPhysicsPoses()
    {
        Sync();
        if (orderIsStale)
            Sort();
        GatherBusy();
        foreach (RigidBody body in busy)
            body.ShowPhysicsPose();
    }

    static void ShowBlendedPoses(float fraction)
    {
        Sync();
        if (orderIsStale)
            Sort();
        GatherBusy();
        foreach (RigidBody body in busy)
            body.ShowBlendedPose(fraction);
        MakeGroundsReady();
        MakePairsReady();
    }
}
