/*
 * Supplies the scenes that the physics tests share. Ground and Wall make colliders without a body,
 * which stay put, while Box makes a body with a collider on the same object. The names given here
 * matter, since tests compare them in their logs.
 */
namespace Vostrane.Tests;

/// <summary>Builds small scenes of ground, walls and boxes.</summary>
public abstract class PhysicsTest : EngineTest
{
    protected static TerrainCollider Ground(
        Func<float, float, float>? height = null,
        int side = 129,
        float cell = 1
    )
    {
        // Row by row along z: with 129 points a side, index 130 is x = 1, z = 1. Without a height
        // function the zeros stay and the ground is flat.
        float[] heights = new float[side * side];
        if (height is not null)
            for (int i = 0; i < heights.Length; i++)
                heights[i] = height(i % side * cell, i / side * cell);
        TerrainCollider terrain = new GameObject("Ground").Add<TerrainCollider>();
        // Points enclose one cell fewer than their number, so 129 points at 1 m span 128 m.
        terrain.SetHeights(
            new GroundHeights(heights, side),
            new Vector3((side - 1) * cell, 1, (side - 1) * cell)
        );
        return terrain;
    }

    protected static BoxCollider Wall(Vector3 at, Vector3 size, int layer = 0)
    {
        GameObject o = new("Wall") { Position = at, Layer = layer };
        BoxCollider box = o.Add<BoxCollider>();
        box.Size = size;
        return box;
    }

    protected static RigidBody Box(
        Vector3 at,
        float mass = 100,
        Vector3? size = null,
        int layer = 0
    )
    {
        GameObject o = new("Box") { Position = at, Layer = layer };
        RigidBody body = o.Add<RigidBody>();
        body.Mass = mass;
        body.AngularDrag = 0;
        o.Add<BoxCollider>().Size = size ?? Vector3.One;
        return body;
    }
}
