/*
 * Runs small scenes through the physics step and checks how rigid bodies answer to pushes,
 * contacts, sleep, bad input and changes from game code. Helpers inherited from the base class put
 * boxes, ground and walls into the world, and Steps then advances it; changes made between steps
 * are judged by the state after the next ones. The expected numbers rest on a step of 1/60 second,
 * so changing the step length breaks them.
 */
namespace Vostrane.Tests;

public class BodyTests : PhysicsTest
{
    [Fact]
    public void Pushes_act_in_the_step_they_are_made_in_and_only_there()
    {
        Physics.Gravity = default;
        RigidBody body = Box(new(10, 5, 10), 10);
        body.AddForce(new(600, 0, 0));
        // A push is only gathered here. The velocity changes in the next step, by 600 N / 10 kg /
        // 60 = 1 m/s.
        Assert.Equal(0, body.Velocity.X);
        Steps(1);
        Assert.Equal(1, body.Velocity.X, 5);
        // Three more steps without a push must add nothing. A force that was not cleared after its
        // step would bring the speed to 4.
        Steps(3);
        Assert.Equal(1, body.Velocity.X, 5);
    }

    /// <summary>
    /// All four cases reach 0.2 m/s with 10 kg: 120 / 10 / 60 for a force, 12 / 60 for an
    /// acceleration, 2 / 10 for an impulse, and 0.2 taken as it is.
    /// </summary>
    [Theory]
    [InlineData(ForceKind.Force, 120, 1 / 5f)]
    [InlineData(ForceKind.Acceleration, 12, 1 / 5f)]
    [InlineData(ForceKind.Impulse, 2, 1 / 5f)]
    [InlineData(ForceKind.VelocityChange, 0.2f, 1 / 5f)]
    public void Kinds_of_push_differ_by_mass_and_time(ForceKind kind, float push, float expected)
    {
        Physics.Gravity = default;
        RigidBody body = Box(new(10, 5, 10), 10);
        body.AddForce(new(0, 0, push), kind);
        Steps(1);
        Assert.Equal(expected, body.Velocity.Z, 4);
    }

    [Fact]
    public void A_push_beside_the_centre_turns_the_body_by_its_inertia()
    {
        Physics.Gravity = default;
        RigidBody body = Box(new(10, 5, 10), 12, new(1, 2, 3));
        // Box of 12 kg: 12/12 * (1 + 9) about y.
        Assert.Equal(new Vector3(13, 10, 5), Round(body.InertiaTensor));
        // The push along z acts one metre beside the centre on x, so the torque about y is -60 Nm
        // against an inertia of 10. The centre still gains the full 60 / 12 / 60, as if pushed in
        // the middle.
        body.AddForceAt(new(0, 0, 60), new(11, 5, 10));
        Steps(1);
        Assert.Equal(-60f / 10 / 60, body.AngularVelocity.Y, 4);
        Assert.Equal(60f / 12 / 60, body.Velocity.Z, 4);
    }

    /// <summary>
    /// Vector3 equality is exact, so tiny rounding errors have to be removed before comparing.
    /// </summary>
    static Vector3 Round(Vector3 v) =>
        new(MathF.Round(v.X, 3), MathF.Round(v.Y, 3), MathF.Round(v.Z, 3));

    [Fact]
    public void Boxes_come_to_rest_on_bumpy_ground_without_sinking_and_fall_asleep()
    {
        TerrainCollider ground = Ground(
            (x, z) => MathF.Sin(x * 0.8f) * 0.4f + MathF.Cos(z * 0.7f) * 0.4f
        );
        List<RigidBody> boxes = [];
        for (int i = 0; i < 25; i++)
            boxes.Add(Box(new(20 + i % 5 * 8, 3, 20 + i / 5 * 8), 50 + i * 10));
        Steps(900);
        foreach (RigidBody box in boxes)
        {
            Assert.True(box.IsAsleep);
            // The three bits of the number pick the side on x, y and z: corner 5 is binary 101 and
            // gives (0.5, -0.5, 0.5).
            for (int corner = 0; corner < 8; corner++)
            {
                Vector3 c = box.Object.TransformPoint(
                    new((corner & 1) - 0.5f, (corner >> 1 & 1) - 0.5f, (corner >> 2) - 0.5f)
                );
                // The difference is the depth of the corner below the ground, negative when it is
                // above. Up to 3 cm is allowed.
                Assert.True(ground.HeightAt(c.X, c.Z) - c.Y < 0.03f);
            }
        }
    }

    [Fact]
    public void A_moved_centre_of_mass_moves_neither_the_object_nor_what_rests()
    {
        Ground();
        RigidBody body = Box(new(20, 0.5f, 20), 1000, new(2, 1, 4));
        Steps(60);
        Vector3 before = body.Position;
        float fastest = 0;
        for (int i = 0; i < 300; i++)
        {
            // The centre shifts by up to 10 cm along z while the box rests. Position has to stay
            // that of the object, so neither it nor the velocity may show the shift.
            if (i % 3 == 0)
                body.CentreOfMass = new(0, 0, 0.1f * MathF.Sin(i * 0.05f));
            Steps(1);
            fastest = MathF.Max(fastest, body.Velocity.Length());
        }
        Assert.True(Vector3.Distance(before, body.Position) < 2e-3f, $"{before} {body.Position}");
        Assert.True(fastest < 0.05f, $"{fastest}");
        // The centre of mass is given in the body's own space, so it is turned and then added to
        // the position.
        Vector3 centre = body.Position + Vector3.Transform(body.CentreOfMass, body.Rotation);
        Assert.Equal(0, Vector3.Distance(centre, body.WorldCentreOfMass), 5);
    }

    [Fact]
    public void Fast_bodies_stop_at_thin_walls_if_they_are_continuous()
    {
        // At 80 m/s a shot covers 1.33 m in a step, far more than the 0.2 m of the wall, so
        // testing only the end positions could miss it. The staggered starts let the shots reach
        // the wall at different points within a step.
        Wall(new(70, 5, 20), new(0.2f, 10, 20));
        List<RigidBody> shots = [];
        for (int i = 0; i < 10; i++)
        {
            RigidBody shot = Box(new(40 + i * 0.37f, 5, 12 + i * 1.5f), 20, new(0.5f));
            shot.UseGravity = false;
            shot.Continuous = true;
            shot.Velocity = new(80, 0, 0);
            shots.Add(shot);
        }
        Steps(60);
        Assert.All(shots, static shot => Assert.True(shot.Position.X < 70));
    }

    [Fact]
    public void A_frozen_body_stays_and_goes_on_calmly_when_released()
    {
        Ground();
        RigidBody body = Box(new(20, 0.5f, 20));
        Steps(30);
        Vector3 before = body.Position;
        body.Kinematic = true;
        // The push comes while the body is frozen. If it were kept, it would throw the body away
        // on release and fail the last check.
        body.AddForce(new(1e6f, 0, 0));
        Steps(30);
        Assert.Equal(before, body.Position);
        body.Kinematic = false;
        Steps(30);
        Assert.True(Vector3.Distance(before, body.Position) < 1e-3f);
    }

    [Fact]
    public void A_body_moved_by_game_code_takes_along_what_stands_on_it_and_pushes_what_stands_in_its_way()
    {
        // Little friction on the floor lets the obstacle be pushed along without much resistance.
        Wall(new(0, -0.5f, 0), new(100, 1, 100)).Material = new() { DynamicFriction = 0.1f };
        RigidBody bed = Box(new(0, 0.5f, 0), 1000, new(4, 1, 8));
        bed.Kinematic = true;
        RigidBody load = Box(new(0, 1.5f, 0));
        RigidBody obstacle = Box(new(0, 0.5f, 8));
        Steps(60);
        for (int i = 1; i <= 240; i++)
        {
            // The bed is moved through its object and not by a velocity. The way per step grows by
            // 1 mm up to 5 cm, that is 3 m/s, so the load is sped up gently enough to ride along.
            // In all the bed goes 10.775 m and meets the obstacle on the way.
            bed.Object.Position += new Vector3(0, 0, MathF.Min(i * 0.001f, 0.05f));
            Steps(1);
        }
        Assert.Equal(bed.Position.Z, load.Position.Z, 0.1f);
        // Half the bed and half the obstacle make 4.5 m between their centres when they touch; 0.1
        // m is left for overlap.
        Assert.True(obstacle.Position.Z > bed.Position.Z + 4.4f);
        Assert.Equal(default, bed.Velocity);
    }

    /// <summary>
    /// Ways to disturb a sleeping box, found by name. The theory passes only the key, so a new
    /// entry here becomes a test case without further changes.
    /// </summary>
    static readonly Dictionary<string, Action<RigidBody, TerrainCollider>> stirs = new()
    {
        ["a push"] = static (box, _) => box.AddForce(new(300, 0, 0), ForceKind.Impulse),
        ["a blow"] = static (_, _) => Box(new(18, 0.5f, 20), 400).Velocity = new(10, 0, 0),
        ["game code"] = static (box, _) => box.Object.Position += new Vector3(3, 0, 0),
        ["ground that goes"] = static (_, ground) => ground.Object.Active = false,
    };

    public static TheoryData<string> Stirs => [.. stirs.Keys];

    [Theory]
    [MemberData(nameof(Stirs))]
    public void Whatever_stirs_a_sleeper_moves_it_and_what_it_shows(string by)
    {
        TerrainCollider ground = Ground();
        RigidBody box = Box(new(20, 0.5f, 20));
        Steps(200);
        Assert.True(box.IsAsleep);
        Vector3 before = box.Position;
        stirs[by](box, ground);
        Steps(20);
        // Twenty steps are a third of a second. A box whose ground has gone falls about 0.55 m in
        // that time, so 0.3 m tells moving from sleeping.
        Assert.True(Vector3.Distance(before, box.Position) > 0.3f);
        Assert.Equal(box.Position, box.Object.Position);
    }

    /// <summary>
    /// 981 N just carry 100 kg, so the body hardly moves although nothing lies beneath it. If it
    /// fell asleep for being slow, it would hang in the air once the push ends; the last step
    /// checks that it falls.
    /// </summary>
    [Fact]
    public void What_stands_on_pushed_springs_stays_awake()
    {
        RigidBody body = Box(new(0, 5, 0), 100);
        for (int i = 0; i < 200; i++)
        {
            body.AddForce(new(0, 981, 0));
            Steps(1);
            Assert.False(body.IsAsleep);
        }
        Steps(1);
        Assert.True(body.Velocity.Y < 0);
    }

    [Fact]
    public void Nonsense_is_refused_before_it_spreads()
    {
        RigidBody body = Box(new(20, 5, 20));
        body.AddForce(new(float.NaN, 0, 0));
        Steps(1);
        ExpectError("no number");
        // The same bad number now comes in through the object instead of a force, which is another
        // way into the body.
        body.Object.Position = new(float.NaN, 0, 0);
        Steps(1);
        ExpectError("no number");
        Assert.True(float.IsFinite(body.Position.LengthSquared()));
        Assert.True(float.IsFinite(body.Object.Position.LengthSquared()));
    }

    /// <summary>
    /// The flag tells whether the points can be used. Flat, repeated and even no points count as
    /// usable and must raise no error; only the set holding NaN is refused.
    /// </summary>
    public static TheoryData<Vector3[], bool> Hulls =>
        new()
        {
            { [new(0, 0, 0), new(1, 0, 0), new(0, 1, 0), new(0, 0, 1), new(1, 1, 1)], true },
            { [new(-1, 0, -1), new(1, 0, -1), new(1, 0, 1), new(-1, 0, 1)], true },
            { [new(1, 0, 0), new(1, 0, 0)], true },
            { [], true },
            { [new(float.NaN, 0, 0), new(1, 0, 0), new(0, 1, 0), new(0, 0, 1)], false },
        };

    [Theory]
    [MemberData(nameof(Hulls))]
    public void Odd_hulls_do_no_harm(Vector3[] points, bool usable)
    {
        Ground();
        RigidBody body = new GameObject("o") { Position = new(20, 2, 20) }.Add<RigidBody>();
        body.Object.Add<HullCollider>().Points = points;
        // A box ten metres away shows whether the odd hull upsets the rest of the world: it must
        // land at its usual height.
        RigidBody other = Box(new(30, 2, 30));
        Steps(60);
        if (!usable)
            ExpectError("no usable form");
        Assert.True(float.IsFinite(body.Position.LengthSquared()));
        Assert.Equal(0.5f, other.Position.Y, 0.02f);
    }

    [Fact]
    public void The_same_run_gives_the_same_bits()
    {
        // The lists are compared value by value without tolerance, so any dependence on leftover
        // state or on a varying order shows up.
        Assert.Equal(Run(), Run());

        static List<Vector3> Run()
        {
            Loop.Reset();
            Ground((x, z) => MathF.Sin(x) * 0.3f);
            Wall(new(30, 1, 24), new(10, 3, 1));
            List<RigidBody> boxes = [];
            for (int i = 0; i < 40; i++)
            {
                // Close starts, different masses and speeds from 0 to 6 m/s drive the boxes into
                // each other and the wall, so that many contacts have to be solved alike.
                RigidBody box = Box(new(28 + i % 5 * 0.9f, 2 + i * 0.7f, 20 + i % 3), 20 + i);
                box.Velocity = new(0, 0, i % 7);
                boxes.Add(box);
            }
            Steps(400);
            return
            [
                .. boxes.Select(static b => b.Position),
                .. boxes.Select(static b => b.AngularVelocity),
            ];
        }
    }

    /// <summary>Beyond an edge the ground falls away: what stands over it is carried by what lies below it, and by nothing else.</summary>
    [Theory]
    [InlineData(0.5f)]
    [InlineData(0.8f)]
    public void ABoxStandsStillOverAnEdge(float steep)
    {
        // The ground is level from x = 64 on and falls away below that. The box covers 63.5 to
        // 65.5, so a quarter of its base hangs over the edge, but its centre is above firm ground
        // and it must not tip.
        Ground((x, _) => MathF.Min(x - 64, 0) * steep, 257, 0.5f);
        RigidBody box = Box(new(64.5f, 0.5f, 64), 1000, new(2, 1, 4));
        Steps(240);
        Assert.InRange(Vector3.Distance(new(64.5f, 0.5f, 64), box.Position), 0, 0.05f);
        Assert.InRange(box.Object.Up.Y, 0.999f, 1.001f);
    }
}
