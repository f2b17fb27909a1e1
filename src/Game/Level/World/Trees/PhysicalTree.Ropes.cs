namespace Vostrane.Game;

/// <summary>Winch ropes on a tree: the tree bends under their pull, and falls if the pull is too strong.</summary>
public sealed partial class PhysicalTree
{
    /// <summary>
    /// Pulling force in newtons that a tree of usual size withstands. It grows with the square of the tree's scale.
    /// </summary>
    const float Strength = 60000;

    /// <summary>Friction between a stone and the ground, as a fraction of the stone's weight.</summary>
    const float StoneFriction = 0.8f;

    /// <summary>Degrees that a trunk bends before it gives way.</summary>
    const float MostBend = 6;

    /// <summary>Seconds that the tree withstands a pull beyond its strength.</summary>
    const float Patience = 0.4f;

    /// <summary>Number of ropes on the tree.</summary>
    int ropes;
    internal bool HoldsRope => ropes > 0;

    /// <summary>Whether a rope is tied to the tree while it still stands.</summary>
    bool isHeld;
    float overloaded;

    /// <summary>Angle in degrees by which a rope's pull bends the tree. The next field is the direction in which it leans.</summary>
    float bend;
    Vector3 bendTo;
    Quaternion upright;

    /// <summary>Whether the tree is still upright while a winch rope is tied to it. False without a rope.</summary>
    public bool Stands => isHeld;

    float Bears => Strength * myTree!.scaleMult * myTree.scaleMult;

    /// <summary>Pulling force in newtons that a tree or stone of this scale withstands. Stones give way sooner than trees.</summary>
    public float BearsAt(float scale) =>
        isRock ? StoneFriction * 9.81f * StoneMass(scale * Vector3.One.Length())
        : Object.GetInChildren<DestructibleTree>(true) is { } tree
            ? Strength * tree.scaleMult * tree.scaleMult
        : 0;

    /// <summary>
    /// Ties a winch rope to the tree or stone, and returns the physics body that it pulls. Stones and fallen trees are
    /// dragged along.
    /// </summary>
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

    /// <summary>Applies the pull of a rope in this physics step, in newtons.</summary>
    public void Bear(Vector3 pull)
    {
        if (!isHeld)
        {
            // While a rope drags a fallen tree, each physics step counts as a new blow. Otherwise the tree would soon be too
            // stiff to move.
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
        // The joint stands for the roots, which the rope's pull now tears out.
        if (myJoint != null)
            myJoint!.BreakForce = 1.2f * Bears;
        impactTime = (float)Clock.Time;
        neverTouched = false;
        myBody.WakeUp();
    }

    /// <summary>
    /// Lets the bent tree spring back once no rope is tied to it. When it is upright, the static tree replaces the physics
    /// model again.
    /// </summary>
    void StandUp()
    {
        if (ropes > 0)
            return;
        Lean(0, Clock.Delta);
        if (bend < 0.05f)
            Reset();
    }
}
