namespace Vostrane.Engine;

static partial class Simulation
{
    static readonly List<Joint> joints = [];

    public static void Add(Joint joint) => joints.Add(joint);

    public static void Remove(Joint joint) => joints.Remove(joint);

    /// <summary>Updates all joints of a body after its centre of mass has moved, because anchors are relative to that.</summary>
    public static void Reanchor(RigidBody body)
    {
        foreach (Joint joint in joints)
            if (joint.Holds(body))
                joint.Reanchor();
    }
}
