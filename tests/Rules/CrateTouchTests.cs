namespace Vostrane.Tests;

public sealed class CrateTouchTests()
    : VehicleTest((int)DefaultAttachmentData.ReadableVehicleNames.LilTimmy)
{
    /// <summary>Large wheels don't push a crate along: it opens for whoever touches it, at walking pace too.</summary>
    [Fact]
    public void ATouchOpensACrate()
    {
        foreach (
            (float speed, float aside) in (ReadOnlySpan<(float, float)>)
                [(1.4f, 0), (1.4f, 0.8f), (3, 1.3f)]
        )
        {
            // Two crates aren't opened at once.
            Frames(60 * 4);
            Crate crate = ModelTemplates
                .LoadOrStandIn("Crates/Crate_Easy")
                .Copy(
                    Vehicle.Position + 5 * Vehicle.Forward + aside * Vehicle.Right,
                    Quaternion.Identity
                )
                .Get<Crate>()!;
            for (int frame = 0; frame < 60 * 5 && !crate.IsFlying; frame++)
            {
                Body.Velocity = speed * Vehicle.Forward + new Vector3(0, Body.Velocity.Y, 0);
                Frames(1);
            }
            Assert.True(crate.IsFlying, $"{speed} m/s, {aside} m aside");
        }
    }
}
