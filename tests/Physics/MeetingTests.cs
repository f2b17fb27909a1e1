/*
 * Checks what colliders report when bodies meet, rest, part or sleep, and how layers, materials
 * and edited ground act on them. A test builds its scene with Ground, Wall and Box, runs a fixed
 * number of steps and compares the outcome. Where reports matter, an Ear hangs on an object and
 * its callbacks fill a log while Steps runs, so the order of the strings is the order of the
 * events.
 */
namespace Vostrane.Tests;

public class MeetingTests : PhysicsTest
{
    /// <summary>
    /// Logs a sign and the other collider's name: + and - for the begin and end of a contact, &gt;
    /// and &lt; for entering and leaving a trigger. One list for both kinds lets a test compare the
    /// whole sequence, and stays likewise counts both.
    /// </summary>
    class Ear
        : Component,
            IContactBegin,
            IContactStay,
            IContactEnd,
            ITriggerEnter,
            ITriggerStay,
            ITriggerExit
    {
        public readonly List<string> heard = [];
        public Vector3 impulse;
        public Vector3 speed;
        public int stays;

        public void OnContactBegin(Contact contact)
        {
            heard.Add($"+{contact.Other.Name}");
            impulse = contact.Impulse;
            speed = contact.RelativeVelocity;
            Assert.NotEqual(0, contact.Points.Length);
        }

        public void OnContactStay(Contact contact) => stays++;

        public void OnContactEnd(Contact contact) => heard.Add($"-{contact.Other.Name}");

        public void OnTriggerEnter(Collider other) => heard.Add($">{other.Name}");

        public void OnTriggerStay(Collider other) => stays++;

        public void OnTriggerExit(Collider other) => heard.Add($"<{other.Name}");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_crash_tells_the_whole_change_of_momentum_and_the_speed_before_it(bool continuous)
    {
        BoxCollider wall = Wall(new(0, 0, 10), new(10, 10, 1));
        Ear fence = wall.Object.Add<Ear>();
        RigidBody car = Box(new(0, 0, 0), 1500, new(2, 1, 4));
        car.UseGravity = false;
        car.Continuous = continuous;
        Ear ear = car.Object.Add<Ear>();
        car.Velocity = new(0, 0, 15);
        // Stops at the first contact, so that car.Velocity is still the speed just after the hit.
        // The nose starts 7.5 m from the wall's face, about 30 steps at 15 m/s; 120 only bounds
        // the wait.
        for (int i = 0; i < 120 && ear.heard.Count == 0; i++)
            Steps(1);
        Assert.Equal(["+Wall"], ear.heard);
        // A car stopped dead would give -1500 * 15 = -22500. The tolerance of 30 amounts to 0.02
        // m/s of its speed.
        Assert.Equal(-1500 * (15 - car.Velocity.Z), ear.impulse.Z, 1500 * 0.02f);
        // Negative because it is the other's speed seen from the listener: 0 - 15.
        Assert.Equal(-15, ear.speed.Z, 2);
        Assert.Equal(["+Box"], fence.heard);
        Assert.Equal(-ear.impulse.Z, fence.impulse.Z, 1f);
    }

    [Fact]
    public void Resting_things_stay_in_touch_and_part_once()
    {
        TerrainCollider ground = Ground();
        RigidBody box = Box(new(20, 0.6f, 20));
        Ear ear = box.Object.Add<Ear>();
        Steps(300);
        Assert.True(box.IsAsleep);
        Assert.Equal(["+Ground"], ear.heard);
        Assert.True(ear.stays > 20);
        // Setting a speed has to wake the sleeper, which then rises more than half a metre in ten
        // steps and must lose the ground once.
        box.Velocity = new(0, 5, 0);
        Steps(10);
        Assert.Equal(["+Ground", "-Ground"], ear.heard);
        Assert.Equal("Ground", ground.Name);
    }

    [Fact]
    public void Triggers_sense_what_moves_even_asleep_and_each_other_only_if_asked()
    {
        Ground();
        BoxCollider lake = Wall(new(30, 1, 30), new(20, 4, 20));
        lake.Object.Name = "Lake";
        lake.IsTrigger = true;
        Ear ear = lake.Object.Add<Ear>();
        // Rock and the ground overlap the lake as well, but they have no body, so neither may
        // appear in its log.
        Wall(new(30, 1, 30), new(3)).Object.Name = "Rock";
        RigidBody box = Box(new(25, 0.5f, 25));
        GameObject probe = new("Probe", box.Object);
        SphereCollider sphere = probe.Add<SphereCollider>();
        sphere.IsTrigger = true;
        Ear probeEar = probe.Add<Ear>();
        Steps(200);
        Assert.True(box.IsAsleep);
        Assert.Equal([">Box"], ear.heard);
        // The first of the 200 steps reports the entering and the other 199 a stay, including
        // those in which the box sleeps.
        Assert.Equal(199, ear.stays);
        Assert.Empty(probeEar.heard);
        // Set on one of the two triggers only, yet both must report the meeting, although the box
        // was asleep.
        sphere.SensesTriggers = true;
        Steps(2);
        Assert.Equal([">Box", ">Probe"], ear.heard);
        Assert.Equal([">Lake"], probeEar.heard);
        box.Position = new(60, 5, 60);
        Steps(1);
        Assert.Equal([">Box", ">Probe", "<Box", "<Probe"], ear.heard);
        Assert.Equal([">Lake", "<Lake"], probeEar.heard);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_sleeps_notices_triggers_that_come_and_go(bool onVehicle)
    {
        Ground();
        RigidBody box = Box(new(20, 0.5f, 20));
        Ear ear = box.Object.Add<Ear>();
        GameObject passing = new("Passing") { Position = new(60, 1, 60) };
        // The trigger moves once as an object without a body and once on a kinematic one, and both
        // ways must reach the sleeper.
        if (onVehicle)
            passing.Add<RigidBody>().Kinematic = true;
        passing.Add<SphereCollider>().IsTrigger = true;
        Steps(200);
        Assert.True(box.IsAsleep);
        // Forgets the landing on the ground, so that only the passing trigger is left to compare.
        ear.heard.Clear();
        passing.Position = new(20, 1, 20);
        Steps(5);
        Assert.Equal([">Passing"], ear.heard);
        passing.Position = new(60, 1, 60);
        Steps(5);
        Assert.Equal([">Passing", "<Passing"], ear.heard);
        Assert.True(box.IsAsleep);
    }

    [Fact]
    public void Layers_and_ignored_pairs_pass_through_each_other()
    {
        BoxCollider wall = Wall(new(0, 0, 5), new(10, 10, 1), 5);
        Assert.True(Passes());
        Physics.SetLayerCollision(3, 5, true);
        Assert.False(Passes());
        // Layers 3 and 5 still collide here, so only the ignored pair can let this shot through.
        // It starts from where the wall held it.
        Physics.IgnorePair(shot!.Object.Get<Collider>()!, wall, true);
        shot.Velocity = new(0, 0, 10);
        Steps(60);
        Assert.True(shot.Position.Z > 6);

        bool Passes()
        {
            // Only the first call switches the layers off; later ones find a shot and keep what
            // the test has set.
            if (shot == null)
                Physics.SetLayerCollision(3, 5, false);
            shot = Box(default, 10, layer: 3);
            shot.UseGravity = false;
            for (int i = 0; i < 60; i++)
            {
                // Given anew each step, so that a blocked box keeps pushing. Free, it gets about
                // 10 m far; blocked, its centre stays near z = 4, in front of the wall.
                shot.Velocity = new(0, 0, 10);
                Steps(1);
            }
            return shot.Position.Z > 6;
        }
    }

    RigidBody? shot;

    /// <summary>
    /// The wall keeps its default material, and the expected speeds fit a friction of 0.6 there.
    /// The average with 0 is 0.3, which leaves 5 - 0.3 * 9.81 = 2.06 after a second; the minimum of
    /// 0.6 and 0.6 would take 5.9 m/s, more than the box has.
    /// </summary>
    [Theory]
    [InlineData(0, Combine.Minimum, 5)]
    [InlineData(0.6f, Combine.Minimum, 0)]
    [InlineData(0, Combine.Average, 2.06f)]
    public void Friction_follows_both_materials(
        float friction,
        Combine rule,
        float speedAfterASecond
    )
    {
        Wall(new(0, -0.5f, 0), new(100, 1, 100));
        RigidBody box = Box(new(0, 0.5f, 0));
        box.Object.Get<Collider>()!.Material = new()
        {
            DynamicFriction = friction,
            FrictionCombine = rule,
        };
        Steps(10);
        box.Velocity = new(5, 0, 0);
        Steps(60);
        Assert.Equal(speedAfterASecond, box.Velocity.X, 0.15f);
    }

    [Fact]
    public void Things_follow_the_ground_when_it_changes_below_them()
    {
        TerrainCollider ground = Ground();
        RigidBody box = Box(new(20.5f, 0.5f, 20.5f));
        Steps(200);
        Assert.True(box.IsAsleep);
        Press(-0.3f);
        Steps(90);
        Assert.Equal(0.2f, box.Position.Y, 1.5e-2f);
        Press(0.3f);
        float fastest = 0;
        for (int i = 0; i < 120; i++)
        {
            Steps(1);
            fastest = MathF.Max(fastest, box.Velocity.Length());
        }
        Assert.Equal(0.5f, box.Position.Y, 1.5e-2f);
        // Lifting the ground leaves the box 0.3 m deep in it. Pushed out within one step it would
        // reach some 18 m/s, so the limit demands a gentle rise.
        Assert.True(fastest < 3, $"{fastest}");

        void Press(float by)
        {
            // Changes the heights in place, row by row along z, and then names the same rectangle
            // with both ends included. The box sleeps by now, so the notice has to get it moving
            // again.
            for (int z = 15; z <= 26; z++)
            for (int x = 15; x <= 26; x++)
                ground.Heights[z * ground.Heights.Row + x] += by;
            ground.NotifyEdited(15, 15, 26, 26);
        }
    }
}
