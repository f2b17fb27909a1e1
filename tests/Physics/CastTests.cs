/*
 * Checks rays, swept spheres and overlap queries against ground, boxes, hulls and meshes. Expected
 * distances come from the scene's own measures, from the ground's HeightAt, or from a slow search
 * along the same path. Most queries run without a step before them, since they must see the
 * colliders as game code last left them. The hit distance of a swept sphere is the way of its
 * centre, so its radius has to be taken into account when a surface is worked out from it.
 */
namespace Vostrane.Tests;

public class CastTests : PhysicsTest
{
    /// <summary>
    /// Every bit is set, so no layer is masked out.
    /// </summary>
    const uint All = uint.MaxValue;

    [Fact]
    public void Rays_and_spheres_meet_the_ground_where_its_height_says()
    {
        TerrainCollider ground = Ground(
            (x, z) => MathF.Sin(x * 0.7f) + MathF.Cos(z * 0.9f) * 0.5f,
            129,
            0.5f
        );
        // Moving the ground makes sure that casts and height queries both allow for the place of
        // its object.
        ground.Object.Position = new(100, 3, -20);
        for (int i = 0; i < 50; i++)
        {
            // The uneven strides land at different spots within the cells of the ground.
            Vector3 from = new(105 + i * 0.97f, 20, -15 + i * 0.83f);
            float height = ground.HeightAt(from.X, from.Z);
            Assert.True(Physics.RayCast(from, -Vector3.UnitY, 30, All, out Hit hit));
            Assert.Equal(20 - height, hit.Distance, 3);
            Assert.True(Vector3.Distance(hit.Normal, ground.NormalAt(from.X, from.Z)) < 1e-3f);
            Assert.True(Physics.SphereCast(from, 0.4f, -Vector3.UnitY, 30, All, out hit));
            // A sphere stands on the nearest ground around, never lower than on the spot below it.
            Assert.True(20 - hit.Distance - 0.4f >= height - 1e-3f);
            // The touching point lies one radius from the centre of the ball at the moment of the
            // hit, and also on the ground.
            Assert.Equal(0.4f, Vector3.Distance(hit.Point, from - Vector3.UnitY * hit.Distance), 3);
            Assert.Equal(ground.HeightAt(hit.Point.X, hit.Point.Z), hit.Point.Y, 2);
            // A small one may lie on one half of a cell only, whichever way that is cut.
            Assert.True(Physics.SphereCast(from, 0.05f, -Vector3.UnitY, 30, All, out hit));
            Assert.Equal(height, 20 - hit.Distance - 0.05f, 0.05f);
        }
    }

    [Fact]
    public void A_long_slanting_cast_finds_the_same_ground_as_many_short_ones()
    {
        TerrainCollider ground = Ground(
            (x, z) => MathF.Sin(x * 0.31f) * 2 + MathF.Sin(z * 0.47f) * 2
        );
        Vector3 direction = Vector3.Normalize(new(1, -0.12f, 0.7f));
        Vector3 from = new(5, 12, 7);
        Assert.True(Physics.SphereCast(from, 0.5f, direction, 200, All, out Hit hit));
        Assert.True(Physics.RayCast(from, direction, 200, All, out Hit ray));
        // The ball travels the same line as the ray but has a radius, so it must touch the ground
        // first.
        Assert.True(hit.Distance < ray.Distance);
        Assert.Equal(ground.HeightAt(ray.Point.X, ray.Point.Z), ray.Point.Y, 2);
        // Walks the path up to shortly before the hit. Had the long cast skipped a hill, one of
        // these points would lie too close to the ground or below it.
        for (float way = 0; way < hit.Distance - 0.6f; way += 0.25f)
        {
            Vector3 at = from + direction * way;
            Assert.True(at.Y > ground.HeightAt(at.X, at.Z) + 0.4f);
        }
    }

    [Fact]
    public void Casts_pass_what_they_start_in_what_is_ignored_and_what_is_masked()
    {
        RigidBody own = Box(new(0, 5, 0));
        own.Kinematic = true;
        BoxCollider trigger = Wall(new(0, 3, 0), new(4, 0.5f, 4));
        trigger.IsTrigger = true;
        BoxCollider floor = Wall(new(0, 0, 0), new(4, 1, 4), 7);
        Vector3 down = -Vector3.UnitY;

        // The ray starts inside the box and passes the trigger at height 3, so it meets the top of
        // the floor at 0.5 after 4.5 m.
        Assert.True(Physics.RayCast(new(0, 5, 0), down, 20, All, out Hit hit));
        Assert.Equal((floor, 4.5f), (hit.Collider, hit.Distance));
        Assert.True(Physics.SphereCast(new(0, 5.2f, 0), 0.3f, down, 20, All, out hit));
        Assert.Equal(floor, hit.Collider);
        // From 5.2 down to the floor at 0.5, less the radius of 0.3, leaves 4.4.
        Assert.Equal(4.4f, hit.Distance, 3);
        Assert.Equal(1, hit.Normal.Y, 5);
        Assert.True(Physics.RayCast(new(0, 9, 0), down, 20, All, out hit));
        Assert.Equal(own, hit.Body);
        Assert.True(Physics.RayCast(new(0, 9, 0), down, 20, All, out hit, own));
        Assert.Equal(floor, hit.Collider);
        // With the box ignored and layer 7 masked out, nothing is left to hit.
        Assert.False(Physics.RayCast(new(0, 9, 0), down, 20, ~(1u << 7), out _, own));
        // The top of the box is 3.5 m below the start, just out of reach.
        Assert.False(Physics.RayCast(new(0, 9, 0), down, 3.4f, All, out _));
    }

    /// <summary>Sides, edges and corners of a turned hull, and near misses, against steps so small that nothing is missed.</summary>
    [Fact]
    public void A_ball_stops_where_it_first_touches_a_hull()
    {
        Vector3 half = new(0.9f, 0.3f, 0.6f);
        GameObject stone = new("Stone") { Position = new(40, 5, -30), LocalScale = new(1.5f) };
        stone.Rotation = Angles.ToRotation(20, 50, 70);
        // Makes the eight corners from the bits of i: 5 gives the signs (1, -1, 1).
        stone.Add<HullCollider>().Points =
        [
            .. Enumerable
                .Range(0, 8)
                .Select(i => half * new Vector3(i % 2 * 2 - 1, i / 2 % 2 * 2 - 1, i / 4 * 2 - 1)),
        ];
        // Distance from a point to the hull, zero inside. It is measured in the stone's own space,
        // where the sides lie along the axes, and scaled back by 1.5; this works only because the
        // scale is the same on all axes.
        float Gap(Vector3 at) =>
            1.5f
            * Vector3.Max(Vector3.Abs(stone.InverseTransformPoint(at)) - half, default).Length();

        Chance chance = new(5);
        Vector3 Within(float most) =>
            new(chance.Range(-most, most), chance.Range(-most, most), chance.Range(-most, most));
        int hits = 0;
        for (int i = 0; i < 400; i++)
        {
            // The farthest corner is about 1.68 m from the centre and the largest radius 0.5 m, so
            // a start 3 m away never touches the hull.
            Vector3 from = stone.Position + Vector3.Normalize(Within(1)) * 3;
            Vector3 way = Vector3.Normalize(stone.Position + Within(1.5f) - from);
            float radius = chance.Range(0.05f, 0.5f);
            float nearest = float.MaxValue;
            float first = 0;
            // Moves on by the free gap each time, which can't jump past the hull. The least step
            // of 1e-4 carries it over the last bit, where the gap alone would only creep closer.
            // The loop ends at a touch or after 5 m.
            for (; first < 5 && nearest > 0; first += MathF.Max(nearest, 1e-4f))
                nearest = Gap(from + way * first) - radius;
            bool hit = Physics.SphereCast(from, radius, way, 5, All, out Hit found);
            hits += hit ? 1 : 0;
            // Past an edge by less than a hair, either answer will do.
            if (!hit && nearest <= 0 || hit && first >= 5)
                Assert.InRange(
                    Enumerable.Range(0, 5000).Min(s => Gap(from + way * s * 1e-3f)) - radius,
                    -1e-3f,
                    1e-3f
                );
            if (!hit)
                continue;
            Vector3 at = from + way * found.Distance;
            // A search that ran to 5 m found no touch, so there is no distance to compare.
            Assert.True(first >= 5 || MathF.Abs(first - found.Distance) < 0.05f);
            Assert.Equal(radius, Gap(at), 2e-3f);
            Assert.Equal(radius, Vector3.Distance(at, found.Point), 1e-3f);
            Assert.Equal(0, Gap(found.Point), 2e-3f);
        }
        // Guards the test itself: the random paths must give plenty of hits and also some misses.
        Assert.InRange(hits, 150, 390);
    }

    [Fact]
    public void Meshes_are_solid_from_their_front_only()
    {
        MeshCollider plane = new GameObject("Plane").Add<MeshCollider>();
        // Seen from above the corners run clockwise.
        plane.Vertices = [new(-5, 0, -5), new(-5, 0, 5), new(5, 0, 5), new(5, 0, -5)];
        plane.Indices = [0, 1, 2, 0, 2, 3];
        Assert.True(Physics.RayCast(new(1, 3, 0), -Vector3.UnitY, 9, All, out Hit hit));
        Assert.Equal((Vector3.UnitY, 3f), (hit.Normal, hit.Distance));
        Assert.True(Physics.SphereCast(new(1, 3, 0.5f), 0.5f, -Vector3.UnitY, 9, All, out hit));
        Assert.Equal(2.5f, hit.Distance, 3);
        // From below, the ray meets the back of the triangles and must pass through them.
        Assert.False(Physics.RayCast(new(1, -3, 0), Vector3.UnitY, 9, All, out _));
        Assert.False(Physics.SphereCast(new(1, -3, 0.5f), 0.5f, Vector3.UnitY, 9, All, out _));
        RigidBody box = Box(new(0, 1, 0));
        Steps(120);
        Assert.Equal(0.5f, box.Position.Y, 1);
    }

    [Fact]
    public void Colliders_are_where_game_code_put_them_a_moment_ago()
    {
        BoxCollider wall = Wall(new(0, 0, 10), Vector3.One);
        Assert.True(Physics.RayCast(default, Vector3.UnitZ, 50, All, out _));
        // No step is run between the change and the cast, so the query itself has to notice the
        // move. At x = 5 the wall is off the ray.
        wall.Object.Position = new(5, 0, 10);
        Assert.False(Physics.RayCast(default, Vector3.UnitZ, 50, All, out _));
        wall.Object.Position = new(0, 0, 20);
        wall.Object.LocalScale = new(4);
        Assert.True(Physics.RayCast(default, Vector3.UnitZ, 50, All, out Hit hit));
        // Scaled by 4, the wall reaches 2 m towards the ray from its centre at 20.
        Assert.Equal(18, hit.Distance, 4);
        wall.Enabled = false;
        Assert.False(Physics.RayCast(default, Vector3.UnitZ, 50, All, out _));
        wall.Enabled = true;
        Assert.True(Physics.RayCast(default, Vector3.UnitZ, 50, All, out _));
        GameObject.Destroy(wall.Object);
        Assert.False(Physics.RayCast(default, Vector3.UnitZ, 50, All, out _));
    }

    [Fact]
    public void A_collider_moved_on_its_body_in_a_step_is_felt_there()
    {
        Ground();
        RigidBody body = Box(new(20, 2, 20));
        GameObject rim = new("Rim", body.Object);
        rim.Add<SphereCollider>().Radius = 0.3f;
        Steps(60);
        Assert.Equal(0.5f, body.Position.Y, 0.015f);
        // Pushed out below, it lifts the body; the rest of the body does not jump.
        for (int i = 0; i < 60; i++)
        {
            // The place is worked out anew from the body's current pose, as the body rises
            // meanwhile. After 20 steps the ball begins to stick out below the box and has to lift
            // it.
            rim.Position = body.Object.TransformPoint(new(0, -0.01f * i, 0));
            Steps(1);
        }
        Assert.True(body.Position.Y > 0.55f, $"{body.Position.Y}");
        Assert.True(Physics.RayCast(new(20, 0.2f, 10), Vector3.UnitZ, 50, All, out Hit hit));
        // The collider sits on a child object, but a hit has to name the body that carries it.
        Assert.Equal(body, hit.Body);
    }

    [Fact]
    public void Overlaps_and_all_hits_name_each_collider_once()
    {
        TerrainCollider ground = Ground();
        BoxCollider near = Wall(new(10, 0, 10), new(2));
        BoxCollider far = Wall(new(10, 0, 15), new(2));
        List<Collider> found = [];
        // The two are the near box, 0.2 m away, and the ground, 0.9 m below. The far box is out of
        // reach.
        Assert.Equal(2, Physics.OverlapSphere(new(10, 0.9f, 11.2f), 1, All & ~(1u << 9), found));
        Assert.Contains(near, found);
        Assert.Equal(0, Physics.OverlapSphere(new(10, 4, 10), 1, All, found));
        // Turned by 45 degrees, the bar dips to about (10.75, 0.75), inside the near box. Unturned
        // it would pass above the box, so this checks that the rotation is used.
        Assert.Equal(
            1,
            Physics.OverlapBox(
                new(11.6f, 1.6f, 10),
                new(1.2f, 0.1f, 0.1f),
                Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 4),
                All,
                found
            )
        );
        Span<Hit> hits = new Hit[2];
        Assert.Equal(2, Physics.RayCastAll(new(10, 0.5f, 0), Vector3.UnitZ, 50, All, hits));
        // Hits are expected in order of distance, nearest first.
        Assert.Equal((near, far), (hits[0].Collider, hits[1].Collider));
        Assert.Equal(2, Physics.RayCastAll(new(10, 9, 10), -Vector3.UnitY, 50, All, hits));
        Assert.Equal((near, ground), ((BoxCollider)hits[0].Collider, hits[1].Collider));
    }

    [Fact]
    public void A_long_way_of_a_ball_passes_over_no_ridge()
    {
        TerrainCollider ground = Ground();
        float[] heights = new float[129 * 129];
        // Puts the ridge at each of 100 places in turn, so that a cast which skips cells on its
        // long way fails for some of them.
        for (int ridge = 10; ridge < 110; ridge++)
        {
            // The array is used again, so the previous ridge has to go first.
            Array.Clear(heights);
            for (int z = 0; z < 129; z++)
                heights[z * 129 + ridge] = 1;
            ground.SetHeights(new GroundHeights(heights, 129), new Vector3(128, 5, 128));
            Assert.True(
                Physics.SphereCast(
                    new(5, 2, 64.5f),
                    0.5f,
                    Vector3.UnitX,
                    112,
                    uint.MaxValue,
                    out Hit hit
                )
            );
            // The slope rises from the sample before the ridge up to the ridge itself, and the
            // ball coming along x must touch it there.
            Assert.InRange(hit.Point.X, ridge - 1, ridge);
        }
    }
}
