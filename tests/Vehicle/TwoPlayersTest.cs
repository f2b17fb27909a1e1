/*
 * Base for tests with two players in one room. SpawnFor creates a vehicle, gives it a network
 * identity and runs frames until it has spawned and settled. Whatever the vehicle sends to others
 * is written to a shared list as text, which tests can then read.
 */
namespace Vostrane.Tests;

/// <summary>A room with the player's vehicle and the copy of another one.</summary>
public abstract class TwoPlayersTest : AssemblyTest
{
    protected const int Me = 1;
    protected const int Other = 2;

    /// <summary>What this game has told the others.</summary>
    protected readonly List<string> calls = [];

    protected VehicleInfo SpawnFor(int player, int model, Vector3 at) =>
        SpawnFor(player, new VehiclePreset(model), at);

    protected VehicleInfo SpawnFor(int player, VehiclePreset build, Vector3 at)
    {
        VehicleInfo vehicle = VehicleFactory.Create(
            build,
            at,
            0,
            vehicle =>
            {
                NetworkView view = vehicle.networkView = vehicle.Object.GetOrAdd<NetworkView>();
                // Ids come in one block per player, so the two players' vehicles never clash. The
                // id depends on the player alone, so it suits one vehicle for each.
                view.viewId = player * NetworkView.IdsPerPlayer + 1;
                view.owner = view.creator = player;
                view.Called += (call, to, values) =>
                    calls.Add($"{call} {to} {string.Join('|', values)}");
            }
        );
        // Gives up after 600 frames, so a vehicle that never appears fails the assertion below
        // instead of hanging the run.
        for (int i = 0; vehicle.spawning && i < 600; i++)
        {
            Frames(1);
            // A copy appears when its owner has told where it is.
            if (player != Me)
                vehicle
                    .smoother.Living()
                    ?.Serialize(
                        new RoomStream([
                            1.0,
                            1f,
                            at,
                            Quaternion.Identity,
                            Vector3.Zero,
                            Vector3.Zero,
                        ])
                    );
        }
        Assert.False(vehicle.spawning);
        Frames(60);
        return vehicle;
    }
}
