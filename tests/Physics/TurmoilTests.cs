/*
 * Throws random changes at a running world and checks that it stays consistent and can be emptied.
 * Each round makes an object with Make or alters one with Change, casts a sphere and then runs a
 * frame or a step, during which Meddlers change things from inside the callbacks. All of them draw
 * from one seeded generator, so adding or moving a draw changes everything that follows for a
 * seed.
 */
namespace Vostrane.Tests;

public class TurmoilTests : PhysicsTest
{
    class Meddler : Component, IContactBegin, ITriggerEnter
    {
        /// <summary>
        /// Shared with the running test, which must set it before the first Meddler can be called.
        /// </summary>
        public static Random chance = null!;

        // Listeners do whatever they like to the very things that meet.
        public void OnContactBegin(Contact contact) => Meddle(contact.Other);

        public void OnTriggerEnter(Collider other) => Meddle(other);

        void Meddle(Collider other)
        {
            // Four of the twelve numbers do something and the rest leave things alone, so that
            // enough objects survive to meet again.
            switch (chance.Next(12))
            {
                case 0:
                    GameObject.Destroy(other.Object);
                    break;
                case 1:
                    Object.Active = false;
                    break;
                case 2:
                    other.Enabled = false;
                    break;
                case 3:
                    // Removes the listener at once, while its own callback is still running.
                    GameObject.DestroyNow(this);
                    break;
            }
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Any_order_of_changes_leaves_a_sound_world(int seed)
    {
        Random chance = Meddler.chance = new(seed);
        (int, int) empty = Simulation.Size;
        Ground(static (x, z) => MathF.Sin(x * 0.3f) + MathF.Cos(z * 0.2f));
        List<GameObject> all = [];
        for (int step = 0; step < 1500; step++)
        {
            // The list is never given a null, so this relies on destroyed objects comparing equal
            // to null.
            all.RemoveAll(static o => o == null);
            GameObject? one = all.Count > 0 ? all[chance.Next(all.Count)] : null;
            GameObject? two = all.Count > 0 ? all[chance.Next(all.Count)] : null;
            // Below 20 objects a round always makes one, from 20 to 79 in one of four cases, and
            // from 80 on it only changes. The first test also covers the empty list, so two is not
            // null when Change gets it, though it may be the same object as one.
            if (one == null || all.Count < 20 || chance.Next(4) == 0 && all.Count < 80)
                all.Add(Make(chance, chance.Next(3) == 0 ? one : null));
            else
                Change(chance, one, two!);
            Vector3 from = new(chance.Next(20, 60), 10, chance.Next(20, 60));
            if (
                Physics.SphereCast(
                    from,
                    0.4f,
                    new(chance.NextSingle(), -1, 0),
                    30,
                    uint.MaxValue,
                    out Hit hit
                )
            )
                Assert.True(hit.Collider != null && hit.Collider.IsActiveAndEnabled);
            // Two rounds of three run only a step, so changes also meet the simulation without a
            // whole frame between them.
            if (step % 3 == 0)
                Frames(1);
            else
                Steps(1);
        }
        foreach (RigidBody body in RigidBody.All)
            Assert.True(
                float.IsFinite(body.Position.LengthSquared() + body.Object.Position.LengthSquared())
            );
        // Goes through the roots and not the list, since the ground and the copies made by Change
        // are not in it. ToArray gives a fixed set to walk over while objects are being destroyed.
        foreach (GameObject root in Scenes.Active.Roots.ToArray())
            GameObject.Destroy(root);
        Frames(2);
        // Nothing stays behind.
        Assert.Equal(0, RigidBody.All.Length);
        // Shows that everything registered with the simulation was taken out again, however it was
        // destroyed.
        Assert.Equal(empty, Simulation.Size);
    }

    /// <summary>
    /// Two of three objects get a body and one of four is a trigger, so that fixed, moving and
    /// sensing things mix. They start at y = 4, above the ground, whose heights lie between -2 and
    /// 2.
    /// </summary>
    static GameObject Make(Random chance, GameObject? parent)
    {
        GameObject o = new("o", parent)
        {
            Position = new(chance.Next(20, 60), 4, chance.Next(20, 60)),
        };
        if (chance.Next(3) > 0)
            o.Add<RigidBody>().Mass = chance.Next(1, 1000);
        Collider collider = chance.Next(5) switch
        {
            0 => o.Add<SphereCollider>(),
            1 => o.Add<CapsuleCollider>(),
            2 => Hull(o),
            3 => o.Add<MeshCollider>(),
            _ => o.Add<BoxCollider>(),
        };
        if (collider is MeshCollider mesh)
        {
            // Two triangles that share the edge from 0 to 2 form an open, slightly bent sheet.
            mesh.Vertices = [new(-1, 0, -1), new(-1, 0, 1), new(1, 0.5f, 1), new(1, 0, -1)];
            mesh.Indices = [0, 1, 2, 0, 2, 3];
        }
        collider.IsTrigger = chance.Next(4) == 0;
        collider.SensesTriggers = chance.Next(2) == 0;
        if (chance.Next(3) == 0)
            o.Add<Meddler>();
        return o;
    }

    static HullCollider Hull(GameObject o)
    {
        HullCollider hull = o.Add<HullCollider>();
        hull.Points = [new(0, 0, 0), new(1, 0, 0), new(0, 1, 0), new(0, 0, 1), new(1, 1, 1)];
        return hull;
    }

    /// <summary>
    /// Makes one of 18 changes with equal chance. Body and collider may be missing, so the cases
    /// that alter them check first and otherwise do nothing.
    /// </summary>
    static void Change(Random chance, GameObject one, GameObject two)
    {
        RigidBody? body = one.Get<RigidBody>();
        Collider? collider = one.Get<Collider>();
        switch (chance.Next(18))
        {
            case 0:
                GameObject.Destroy(one);
                break;
            case 1:
                GameObject.DestroyNow(one);
                break;
            case 2:
                // A switched-off object stays in the list, so a later round can switch it on
                // again.
                one.Active = !one.Active;
                break;
            case 3:
                // Neither may lie in the tree of the other, or the hierarchy could close into a
                // loop.
                if (!two.Tree().Contains(one) && !one.Tree().Contains(two))
                    one.SetParent(two, chance.Next(2) == 0);
                break;
            case 4:
                one.SetParent(null, true);
                break;
            case 5:
                // The same factor on all axes, from 0.5 to just under 1.5.
                one.LocalScale = new(0.5f + chance.NextSingle());
                break;
            case 6:
                one.Position += new Vector3(chance.NextSingle(), chance.NextSingle(), 0);
                break;
            case 7:
                if (collider != null)
                    collider!.IsTrigger = !collider.IsTrigger;
                break;
            case 8:
                if (collider != null)
                    collider!.Enabled = !collider.Enabled;
                break;
            case 9:
                if (body == null)
                    one.Add<RigidBody>();
                else
                    GameObject.Destroy(body);
                break;
            case 10:
                if (body != null)
                    body!.Kinematic = !body.Kinematic;
                break;
            case 11:
                if (body != null)
                    body!.CentreOfMass = new(chance.NextSingle(), 0, 0);
                break;
            case 12:
                SpringJoint rope = one.Add<SpringJoint>();
                // Null when two has no body, and one may lack a body as well, so joints with
                // missing ends are tried too.
                rope.ConnectedBody = two.Get<RigidBody>();
                rope.Spring = 1000;
                rope.MaxDistance = 2;
                break;
            case 13:
                FixedJoint weld = one.Add<FixedJoint>();
                weld.ConnectedBody = two.Get<RigidBody>();
                weld.BreakForce = chance.Next(100, 100_000);
                break;
            case 14:
                GameObject.Destroy(one.Get<Joint>());
                break;
            case 15:
                // Both draws can pick the same object, and a collider is not paired with itself.
                if (collider != null && two.Get<Collider>() is { } other && other != collider)
                    Physics.IgnorePair(collider!, other, chance.Next(2) == 0);
                break;
            case 16:
                // The copy is not put in the list: later rounds do not pick it, but it lives on in
                // the scene until the roots are destroyed.
                one.Copy();
                break;
            case 17:
                if (body != null)
                    body!.DetectCollisions = !body.DetectCollisions;
                break;
        }
    }
}
