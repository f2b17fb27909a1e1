namespace Vostrane.Engine;

static partial class Simulation
{
    static readonly List<Joint> joints = [];

    public static void Add(Joint joint) => joints.Add(joint);

    public static void Remove(Joint joint) => joints.Remove(joint);

    /// <summary>Anchors count from the centre of mass, which has moved.</summary>
    public static void Reanchor(RigidBody body)
    {
        foreach (Joint joint in joints)
            if (joint.Holds(body))
                joint.Reanchor();
    }
}
