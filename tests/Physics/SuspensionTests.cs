/*
 * Checks the simulation under a vehicle carried by four springs, and joints between copied bodies.
 * Car puts Springs on a box, and in each step Springs casts a sphere per wheel and pushes the body
 * up at the mount. The tests let this run and compare the height with the one at which spring
 * force and weight balance.
 */
namespace Vostrane.Tests;

public class SuspensionTests : PhysicsTest
{
    const float Rate = 50_000;
    const float Damping = 4_500;
    const float Travel = 0.35f;
    const float Radius = 0.38f;

    /// <summary>Four springs on swept spheres: the least that a vehicle asks of the simulation.</summary>
    class Springs : Component
    {
        /// <summary>
        /// Spring lengths of the step before, from which the speed of compression is taken. They
        /// start at full travel, as for wheels hanging free.
        /// </summary>
        readonly float[] lengths = [Travel, Travel, Travel, Travel];
        RigidBody body = null!;

        protected internal override void OnCreated() => body = Get<RigidBody>()!;

        protected internal override void OnPhysicsStep()
        {
            Vector3 up = Object.Up;
            for (int i = 0; i < 4; i++)
            {
                // The low bit of i picks the side and the next one the axle: i = 2 gives x = -0.8,
                // z = 1.35.
                Vector3 mount = Object.TransformPoint(
                    new((i & 1) * 1.6f - 0.8f, 0, (i >> 1) * 2.7f - 1.35f)
                );
                // From above the tyre's highest place, so that it never starts inside the ground.
                if (
                    !Physics.SphereCast(
                        mount + up * Radius,
                        Radius,
                        -up,
                        Travel + Radius,
                        uint.MaxValue,
                        out Hit hit,
                        body
                    )
                )
                {
                    // A wheel in the air hangs at full length, so that landing is measured from
                    // there.
                    lengths[i] = Travel;
                    continue;
                }
                // The cast starts one radius above the mount, which is taken off again. A wheel
                // pressed above its mount counts as length 0.
                float length = MathF.Max(hit.Distance - Radius, 0);
                float speed = (lengths[i] - length) / Clock.Delta;
                lengths[i] = length;
                body.AddForceAt(
                    hit.Normal * MathF.Max(Rate * (Travel - length) + Damping * speed, 0),
                    mount
                );
            }
        }
    }

    static RigidBody Car(Vector3 at)
    {
        RigidBody car = Box(at, 1500, new(1.7f, 0.5f, 4.2f));
        car.Object.Add<Springs>();
        return car;
    }

    [Theory]
    [InlineData(1 / 60f)]
    [InlineData(1 / 100f)]
    public void A_vehicle_stands_at_its_height_without_a_tremble(float step)
    {
        Clock.FixedStep = step;
        Ground();
        RigidBody car = Car(new(60.3f, 1.3f, 60.2f));
        Steps((int)(10 / step));
        float lowest = float.MaxValue;
        float highest = float.MinValue;
        for (int i = 0; i < 600; i++)
        {
            Steps(1);
            lowest = MathF.Min(lowest, car.Position.Y);
            highest = MathF.Max(highest, car.Position.Y);
        }
        // Each spring bears 1500 * 9.81 / 4 = 3679 N and gives way by 0.074 m, so the centre
        // stands at 0.38 + 0.35 - 0.074 = 0.656 m.
        Assert.Equal(Radius + Travel - 1500 * 9.81f / 4 / Rate, car.Position.Y, 3);
        Assert.True(highest - lowest < 1e-4f, $"{highest - lowest}");
        // Sleep would make the check for a tremble worthless, so the car must still be awake.
        Assert.False(car.IsAsleep);
    }

    [Fact]
    public void It_lands_on_its_wheels_after_a_ledge_and_settles()
    {
        Ground(static (_, z) => z < 40 ? 2 : 0);
        RigidBody car = Car(new(60, 2.65f, 10));
        Steps(60);
        car.Velocity = new(0, 0, 15);
        // Six seconds at 15 m/s lead over the ledge at z = 40 and to about z = 100, still on the
        // 128 m of ground.
        Steps(360);
        Assert.True(car.Position.Z > 60);
        Assert.True(car.Object.Up.Y > 0.999f);
        Assert.Equal(Radius + Travel - 1500 * 9.81f / 4 / Rate, car.Position.Y, 2);
    }

    [Fact]
    public void Copies_of_jointed_bodies_hold_on_to_each_other_not_to_the_original()
    {
        GameObject train = new("Train", null, false);
        RigidBody truck = new GameObject("Truck", train)
        {
            Position = new(0, 5, 0),
        }.Add<RigidBody>();
        truck.Object.Add<BoxCollider>();
        truck.Kinematic = true;
        RigidBody trailer = new GameObject("Trailer", train)
        {
            Position = new(0, 5, 3),
        }.Add<RigidBody>();
        trailer.Object.Add<BoxCollider>();
        FixedJoint hitch = trailer.Object.Add<FixedJoint>();
        hitch.ConnectedBody = truck;
        train.MakeTemplate();
        train.Active = true;
        GameObject one = train.Copy(new Vector3(0, 0, 0), Quaternion.Identity);
        GameObject two = train.Copy(new Vector3(20, 0, 0), Quaternion.Identity);
        Steps(60);
        GameObject three = two.Copy(new Vector3(40, 0, 0), Quaternion.Identity);
        Steps(120);
        // The truck is kinematic and the trailer hangs on the joint alone. Tied to the truck of
        // another train, it would be drawn away from its own x; untied, it would fall from y = 5.
        foreach ((GameObject copy, float x) in new[] { (one, 0f), (two, 20f), (three, 40f) })
            Assert.True(Vector3.Distance(new(x, 5, 3), copy.Find("Trailer")!.Position) < 0.01f);
    }
}
