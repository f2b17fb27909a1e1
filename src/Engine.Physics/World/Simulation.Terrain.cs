using System.Runtime.InteropServices;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>
    /// Number of physics steps between updates of the bodies on changed ground. An update removes their contacts, which makes
    /// them slightly unsteady.
    /// </summary>
    const int StepsBetweenEdits = 4;

    static readonly List<TerrainCollider> terrains = [];
    static readonly List<JBoundingBox> changedGround = [];

    /// <summary>
    /// Changes of the ground that are less than this many metres apart are merged into one. About a vehicle's wheelbase.
    /// </summary>
    const float Together = 4;
    static readonly List<JBoundingBox> ruts = [];

    /// <summary>
    /// The ground areas that changed last, used to skip repeated ones: a wheel that sinks in changes the same few heights in
    /// each step. An area's position decides on its place in this array.
    /// </summary>
    static readonly JBoundingBox[] lastChanged = new JBoundingBox[256];

    public static void Add(TerrainCollider terrain) => terrains.Add(terrain);

    public static void Remove(TerrainCollider terrain) => terrains.Remove(terrain);

    public static void Touch(TerrainCollider terrain, IDynamicTreeProxy proxy)
    {
        if (proxy is not Bundle bundle)
            return;
        ref RigidBodyData data = ref bundle.RigidBody.Data;
        if (data.MotionType == MotionType.Dynamic && data.IsActive)
            terrain.MakeContacts(bundle);
    }

    /// <summary>
    /// Notes an area of changed ground. Bodies there must then be woken and lose their old contacts, or they would float
    /// above lowered ground.
    /// </summary>
    public static void GroundChanged(JBoundingBox box)
    {
        ref JBoundingBox last = ref lastChanged[
            ((int)box.Min.X * 16 + (int)box.Min.Z) & (lastChanged.Length - 1)
        ];
        if (last == box)
            return;
        last = box;
        changedGround.Add(box);
    }

    static void SettleOnChangedGround()
    {
        if (changedGround.Count == 0 || Clock.Step % StepsBetweenEdits != 0)
            return;
        foreach (JBoundingBox box in changedGround)
            Join(box);
        foreach (JBoundingBox rut in ruts)
        {
            near.Clear();
            World.DynamicTree.Query(near, rut);
            foreach (IDynamicTreeProxy proxy in near)
                if (
                    proxy is Bundle { Body: { Kinematic: false } body }
                    && IsOnChangedGround(proxy.WorldBoundingBox)
                )
                {
                    body.ForgetContacts();
                    body.WakeUp();
                }
        }
        ruts.Clear();
        ForgetChangedGround();
    }

    /// <summary>Merges changes that lie close together, so that the bodies around them are searched only once.</summary>
    static void Join(in JBoundingBox box)
    {
        foreach (ref JBoundingBox rut in CollectionsMarshal.AsSpan(ruts))
            if (
                MathF.Abs(rut.Min.X - box.Min.X) < Together
                && MathF.Abs(rut.Min.Z - box.Min.Z) < Together
            )
            {
                JBoundingBox.CreateMerged(rut, box, out rut);
                return;
            }
        ruts.Add(box);
    }

    static bool IsOnChangedGround(in JBoundingBox place)
    {
        foreach (ref readonly JBoundingBox box in CollectionsMarshal.AsSpan(changedGround))
            if (!JBoundingBox.Disjoint(box, place))
                return true;
        return false;
    }

    static void ForgetChangedGround()
    {
        changedGround.Clear();
        Array.Clear(lastChanged);
    }
}
