/*
 * Checks how the pose of a body and that of its object keep together while steps and frames run at
 * different rates. Frames advances the whole loop, and Steps only the simulation. Tests compare
 * body.Position, the place in the simulation, with Object.Position, which is smoothed for frames,
 * and cover parents, switching off and bodies that come late or go.
 */
namespace Vostrane.Tests;

public class PoseTests : PhysicsTest
{
    /// <summary>
    /// Notes the same property from both callbacks, since Object.Position must give the physics
    /// pose inside a step and the smoothed one inside a frame.
    /// </summary>
    class Watcher : Component
    {
        public readonly List<Vector3> inSteps = [];
        public readonly List<Vector3> inFrames = [];

        protected internal override void OnPhysicsStep() => inSteps.Add(Object.Position);

        protected internal override void OnFrame() => inFrames.Add(Object.Position);
    }

    [Fact]
    public void Steps_see_the_physics_pose_and_frames_a_smooth_one()
    {
        Physics.Gravity = default;
        RigidBody body = Box(default);
        body.Velocity = new(0, 0, 6);
        Watcher watcher = body.Object.Add<Watcher>();
        Frames(60, 1 / 144f);
        for (int i = 1; i < watcher.inSteps.Count; i++)
            Assert.Equal(0.1f, watcher.inSteps[i].Z - watcher.inSteps[i - 1].Z, 4);
        // A frame covers 6 / 144 = 0.042 m, a step 0.1 m. Unsmoothed, the object would stand still
        // in some frames and jump in others. The first few are left out while the smoothing gets
        // going.
        for (int i = 5; i < watcher.inFrames.Count; i++)
            Assert.Equal(6 / 144f, watcher.inFrames[i].Z - watcher.inFrames[i - 1].Z, 3);
        // 60 frames of 1/144 s make 0.417 s, or 25 steps of 1/60 s, give or take one at the ends.
        Assert.Equal(24, watcher.inSteps.Count, 1f);
    }

    [Fact]
    public void Turning_the_object_in_a_frame_does_not_hold_the_body_back()
    {
        Physics.Gravity = default;
        RigidBody body = Box(default);
        body.Velocity = new(0, 0, 6);
        for (int i = 0; i < 144; i++)
        {
            Frames(1, 1 / 144f);
            // Writing the rotation must not carry the smoothed position back into the body, or it
            // would lose ground in each frame. After one second it may be at most about a step,
            // 0.1 m, short of 6 m.
            body.Object.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * 0.01f);
        }
        Assert.Equal(6, body.Position.Z, 0.11f);
        Assert.Equal(body.Object.Rotation, body.Rotation);
    }

    [Fact]
    public void What_is_posed_in_a_step_keeps_its_place_on_the_body_in_frames()
    {
        Physics.Gravity = default;
        RigidBody body = Box(default);
        body.Velocity = new(3, 0, 6);
        GameObject wheel = new("Wheel", body.Object);
        for (int i = 0; i < 30; i++)
        {
            wheel.Position = body.Position + Vector3.UnitX;
            Frames(1, 1 / 100f);
            // The wheel was placed by the body's pose, not the object's smoothed one; at 3 m/s
            // these differ by up to 0.05 m along x in a step.
            Assert.Equal(1, wheel.LocalPosition.X, 0.11f);
        }
        Loop.RunStep();
        wheel.Position = body.Position + Vector3.UnitX;
        Frames(1, 1 / 200f);
        // Body and object may stand at different places now, yet the offset that was set against
        // the body must hold against the object as drawn.
        Assert.True(Vector3.Distance(Vector3.UnitX, wheel.Position - body.Object.Position) < 1e-4f);
    }

    [Fact]
    public void A_body_below_another_goes_its_own_way()
    {
        RigidBody car = Box(new(0, 50, 0));
        car.UseGravity = false;
        car.Velocity = new(0, 0, 10);
        GameObject door = new("Door", car.Object) { Position = new(20, 50, 0) };
        RigidBody loose = door.Add<RigidBody>();
        door.Add<BoxCollider>();
        Frames(60);
        // The car has moved 10 m along z by now; a door that hung on it like an ordinary child
        // would have gone along.
        Assert.Equal(0, loose.Position.Z, 4);
        Assert.Equal(0, door.Position.Z, 4);
        Assert.Equal(10, car.Position.Z, 0.2f);
        // A second of free fall takes the door about 4.9 m down from 50.
        Assert.True(door.Position.Y < 46);
        // Carried along when game code moves the whole.
        float height = loose.Position.Y;
        car.Object.Position += new Vector3(100, 0, 0);
        Frames(1);
        Assert.Equal(120, loose.Position.X, 0.01f);
        Assert.True(loose.Position.Y < height);
    }

    [Fact]
    public void Switching_an_object_off_takes_its_body_out_and_on_again_puts_it_back()
    {
        Ground();
        RigidBody below = Box(new(20, 0.5f, 20));
        RigidBody above = Box(new(20, 1.5f, 20));
        Steps(120);
        below.Object.Active = false;
        Steps(90);
        Assert.Equal(0.5f, above.Position.Y, 0.02f);
        // Moved while switched off: the body must come back at this new place and fall onto the
        // other box, whose top is at 1.
        below.Object.Position = new(20, 3, 20);
        below.Object.Active = true;
        Steps(200);
        Assert.Equal(1.5f, below.Position.Y, 0.03f);
    }

    [Fact]
    public void A_body_added_later_takes_over_the_colliders_below_it_and_gives_them_back()
    {
        GameObject rock = new("Rock") { Position = new(0, 10, 0) };
        BoxCollider box = new GameObject("Shape", rock).Add<BoxCollider>();
        Steps(10);
        Assert.True(box.Body == null);
        RigidBody body = rock.Add<RigidBody>();
        // The collider sits on a child, and it must belong to the new body at once, before any
        // step.
        Assert.Equal(body, box.Body);
        Steps(30);
        Assert.True(Physics.RayCast(new(0, 20, 0), -Vector3.UnitY, 50, uint.MaxValue, out Hit hit));
        Assert.Equal(body.Position.Y + 0.5f, hit.Point.Y, 3);
        GameObject.Destroy(body);
        // Destroying takes effect in the course of a frame, so the height is read only after one
        // has run.
        Frames(1);
        float height = rock.Position.Y;
        Frames(30);
        Assert.Equal(height, rock.Position.Y);
        Assert.True(Physics.RayCast(new(0, 20, 0), -Vector3.UnitY, 50, uint.MaxValue, out hit));
        Assert.Null(hit.Body);
    }
}
