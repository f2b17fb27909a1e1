namespace Vostrane.Game;

/// <summary>Winch ropes on a tree: it bends under the pull, and falls if that is too much for it.</summary>
public sealed partial class PhysicalTree
{
    /// <summary>Newtons that a tree of usual size bears; thicker ones bear more by the square.</summary>
    const float Strength = 60000;

    /// <summary>Friction of a stone on the ground, as a share of its weight.</summary>
    const float StoneFriction = 0.8f;

    /// <summary>Degrees that a trunk bends before it gives way.</summary>
    const float MostBend = 6;

    /// <summary>Seconds that the tree withstands a pull beyond its strength.</summary>
    const float Patience = 0.4f;

    /// <summary>Number of ropes on the tree.</summary>
    int ropes;

    /// <summary>A rope holds on to the standing tree.</summary>
    bool isHeld;
    float overloaded;

    /// <summary>Lean of a pulled tree in degrees, and where its top goes.</summary>
    float bend;
    Vector3 bendTo;
    Quaternion upright;

    /// <summary>Upright tree with a rope on it.</summary>
    public bool Stands => isHeld;

    float Bears => Strength * myTree!.scaleMult * myTree.scaleMult;

    /// <summary>
    /// Holding force in newtons of a tree or stone of a given scale. Stones are dragged along sooner.
    /// </summary>
    public float BearsAt(float scale) =>
        isRock ? StoneFriction * 9.81f * StoneMass(scale * Vector3.One.Length())
        : Object.GetInChildren<DestructibleTree>(true) is { } tree
            ? Strength * tree.scaleMult * tree.scaleMult
        : 0;

    /// <summary>Hands out the body that a rope is tied to. Stones and fallen trees are dragged along.</summary>
    /// <param name="by">Vehicle with the winch.</param>
    public GameObject? TakeRope(IHeavy by)
    {
        bool stood = !hasClone;
        Clone();
        if (!hasClone)
            return null;
        ropes++;
        pusher = by;
        if (!stood || isRock || isSign)
            return treeClone;
        (isHeld, myBody!.Kinematic) = (true, true);
        (upright, bend, overloaded) = (treeClone!.Rotation, 0, 0);
        return treeClone;
    }

    public void DropRope() => ropes = Math.Max(0, ropes - 1);

    /// <summary>Takes the pull of a rope in this step, in newtons.</summary>
    public void Bear(Vector3 pull)
    {
        if (!isHeld)
        {
            // Restarts the time to settle, because a dragged tree can't.
            impactTime = (float)Clock.Time;
            return;
        }
        float load = pull.Length() / Bears;
        overloaded = load > 1 ? overloaded + Clock.FixedStep : 0;
        if (overloaded > Patience)
        {
            LetFall();
            myTree!.Crack();
            return;
        }
        if (load > 0.01f)
            bendTo = Maths.Normal(pull with { Y = 0 });
        Lean(MathF.Min(load, 1) * MostBend, Clock.FixedStep);
    }

    void Lean(float wanted, float seconds)
    {
        bend += (wanted - bend) * Maths.Clamp01(4 * seconds);
        treeClone!.Rotation =
            Angles.AngleAxis(bend, Vector3.Cross(Vector3.UnitY, bendTo)) * upright;
    }

    void LetFall()
    {
        if (!isHeld)
            return;
        isHeld = myBody!.Kinematic = false;
        // Roots that still hold are torn out by the rope's pull.
        if (myJoint != null)
            myJoint!.BreakForce = 1.2f * Bears;
        impactTime = (float)Clock.Time;
        neverTouched = false;
        myBody.WakeUp();
    }

    /// <summary>Springs back once no rope is left, and then stands as if nothing had been there.</summary>
    void StandUp()
    {
        if (ropes > 0)
            return;
        Lean(0, Clock.Delta);
        if (bend < 0.05f)
            Reset();
    }
}
