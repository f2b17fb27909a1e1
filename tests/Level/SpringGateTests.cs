/*
 * Pushes a car at a spring gate from either side and checks that it gets through from negative Z
 * only, and that the leaf is shut again afterwards.
 */
namespace Vostrane.Tests;

public class SpringGateTests : AssemblyTest
{
    /// <summary>An old car rolls through the gate from its front, and is held from behind.</summary>
    [Theory]
    [InlineData(-6, true)]
    [InlineData(6, false)]
    public void ItLetsThroughFromOneSide(float from, bool passes)
    {
        Vector3 place = new(100, 0, 100);
        GameObject gate = ModelTemplates
            .LoadOrStandIn("Props/SpringGate")
            .Copy(place, Quaternion.Identity);
        GameObject car = ModelTemplates
            .LoadOrStandIn("Towables/Runabout")
            .Copy(place + new Vector3(0, 0.1f, from), Quaternion.Identity);
        RigidBody body = car.Get<RigidBody>()!;
        Frames(30);
        for (int i = 0; i < 150; i++)
        {
            // Only Z is replaced, so falling and sideways motion stay with the physics. Starting
            // at -6 gives 5, starting at 6 gives -5: towards the gate both times.
            body.Velocity = body.Velocity with { Z = -MathF.Sign(from) * 5 };
            Frames(1);
        }
        // Way past the gate in the direction of travel, negative while still before it: a car from
        // 6 that is stopped at Z 102 gives -2.
        float along = (car.Position.Z - place.Z) * -MathF.Sign(from);
        if (passes)
            Assert.InRange(along, 4, 9);
        else
            Assert.True(along < -1, $"{along}");
        // The leaf falls shut again.
        Frames(240);
        Assert.InRange(gate.Find("Leaf")!.LocalEulerAngles.Y % 360, 0, 0.5f);
    }
}
