/*
 * Hangs, welds and hinges boxes together and checks where they settle, what load the joints report
 * and when they let go. A joint is added to the object of one body and tied to another body or, if
 * none is set, to a fixed point in the world. The steps that follow let the motion die down, so
 * that plain statics gives the expected values.
 */
namespace Vostrane.Tests;

public class JointTests : PhysicsTest
{
    [Fact]
    public void A_rope_stretches_by_load_over_stiffness_and_only_pulls()
    {
        RigidBody load = Box(new(0, 10, 0), 1000);
        SpringJoint rope = load.Object.Add<SpringJoint>();
        rope.AnchorA = new(0, 0.5f, 0);
        // The top of the load starts at 10.5, exactly 2 m below this point, so the rope is taut
        // but not yet stretched.
        rope.AnchorB = new(0, 12.5f, 0);
        rope.MaxDistance = 2;
        rope.Tolerance = 0;
        rope.Spring = 50000;
        rope.Damper = 5000;
        Steps(600);
        Assert.Equal(10 - 9810 / 50000f, load.Position.Y, 3);
        Assert.Equal(9810, rope.Force, 10f);
        // Slack, it does nothing.
        load.Position = new(0, 11.5f, 0);
        Steps(1);
        Assert.Equal(-9.81f / 60, load.Velocity.Y, 3);
        // Dampers that would tear an explicit spring apart.
        rope.Damper = 350_000;
        rope.MaxDistance = 1;
        Steps(1200);
        Assert.Equal(11 - 9810 / 50000f, load.Position.Y, 0.02f);
    }

    [Fact]
    public void A_weld_carries_force_and_torque_and_breaks_when_told()
    {
        RigidBody bed = Box(new(0, 5, 0), 1000);
        bed.Kinematic = true;
        RigidBody load = Box(new(0.7f, 5, 0), 100, new(0.5f));
        FixedJoint weld = load.Object.Add<FixedJoint>();
        weld.ConnectedBody = bed;
        // Puts the weld at the bed's centre, 0.7 m from the load's, which gives the torque of 981
        // * 0.7 checked below.
        weld.AnchorA = new(-0.7f, 0, 0);
        float broke = 0;
        weld.Broke += force => broke = force;
        Steps(120);
        Assert.Equal(981, weld.Force, 20f);
        Assert.Equal(981 * 0.7f, weld.Torque, 20f);
        Assert.True(Vector3.Distance(new(0.7f, 5, 0), load.Position) < 0.002f);
        weld.BreakForce = 5000;
        // The push gives 1.5 m/s. Stopping that within one step takes about 9000 N, well above the
        // limit of 5000.
        load.AddForce(new(0, 150, 0), ForceKind.Impulse);
        Steps(1);
        Assert.True(broke > 5000, $"{broke} {weld.Force} {weld.Torque}");
        Assert.True(weld == null);
        Steps(60);
        Assert.True(load.Position.Y < 4.5f || load.Position.Y > 5.5f);
    }

    [Fact]
    public void Joints_hold_their_place_while_the_centre_of_mass_moves()
    {
        RigidBody post = Box(new(0, 5, 0));
        post.Kinematic = true;
        RigidBody arm = Box(new(0, 5, 1), 50, new(0.2f, 0.2f, 1));
        HingeJoint hinge = arm.Object.Add<HingeJoint>();
        hinge.ConnectedBody = post;
        hinge.AnchorA = new(0, 0, -0.5f);
        hinge.MinAngle = -30;
        hinge.MaxAngle = 40;
        for (int i = 0; i < 600; i++)
        {
            // Shifting the centre by up to 20 cm must not drag the anchor along, as it is fixed to
            // the object and not to the mass.
            arm.CentreOfMass = new(0, 0, 0.2f * MathF.Sin(i * 0.1f));
            Steps(1);
            Assert.True(
                Vector3.Distance(new(0, 5, 0.5f), arm.Object.TransformPoint(new(0, 0, -0.5f)))
                    < 0.03f
            );
        }
        // Hanging down is a positive turn about x.
        Assert.Equal(40, hinge.Angle, 3f);
        hinge.Spring = 50;
        hinge.Damper = 5;
        arm.CentreOfMass = default;
        Steps(600);
        // 50 kg half a metre out against 50 Nm a degree.
        Assert.Equal(50 * 9.81f * 0.5f / 50, hinge.Angle, 0.3f);
    }

    [Fact]
    public void A_ball_joint_lets_a_tree_lean_as_far_as_it_may()
    {
        RigidBody tree = Box(new(0, 3, 0), 300, new(0.4f, 6, 0.4f));
        BallJoint root = tree.Object.Add<BallJoint>();
        root.AnchorA = new(0, -3, 0);
        root.Axis = Vector3.UnitY;
        root.Swing = 60;
        (root.MinTwist, root.MaxTwist) = (0, 0);
        // Pushed at its top, the tree topples until the swing limit holds it at 60 degrees, while
        // its foot stays at the anchor.
        tree.AddForceAt(new(600, 0, 0), new(0, 6, 0), ForceKind.Impulse);
        Steps(600);
        Assert.Equal(60, Angles.Between(tree.Object.Up, Vector3.UnitY), 3f);
        Assert.True(tree.Object.TransformPoint(new(0, -3, 0)).Length() < 0.05f);
    }

    [Fact]
    public void A_rope_lets_go_when_its_other_end_is_gone()
    {
        RigidBody hook = Box(new(0, 10, 0));
        hook.Kinematic = true;
        RigidBody load = Box(new(0, 5, 0));
        SpringJoint rope = load.Object.Add<SpringJoint>();
        rope.ConnectedBody = hook;
        rope.AnchorB = default(Vector3);
        rope.MaxDistance = 5;
        rope.Spring = 1e5f;
        rope.Damper = 1e4f;
        Frames(60);
        Assert.Equal(5, load.Position.Y, 0.1f);
        GameObject.Destroy(hook.Object);
        Frames(60);
        // Shows that the rope does not go on holding at the last place of the hook.
        Assert.True(load.Position.Y < 2);
    }
}
