namespace Vostrane.Tests;

/// <summary>Builds vehicles on a flat, hard ground, without a window.</summary>
public abstract class AssemblyTest : EngineTest
{
    protected AssemblyTest()
    {
        // Other tests leave it as they like.
        NativeManager.dataLoaded = true;
        ImageTexture.Install();
        ModelTemplates.Install();
        new GameObject("GameStateManager").Add<GameStateManager>();
        new GameObject("CarCollection") { Tag = "CarCol" }.Add<StartGame>();
        BoxCollider ground = new GameObject("Ground")
        {
            Position = new Vector3(100, -5, 100),
        }.Add<BoxCollider>();
        ground.Size = new Vector3(400, 10, 400);
    }

    public override void Dispose()
    {
        NativeManager.dataLoaded = false;
        if (MultiplayerManager.InRoom)
            MultiplayerManager.instance.isMultiplayer = false;
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>A finished vehicle that has come to rest.</summary>
    protected static VehicleInfo Spawn(VehiclePreset build, Vector3? at = null)
    {
        VehicleInfo vehicle = VehicleFactory.Create(build, at ?? new Vector3(100, 0, 100), 0);
        for (int frame = 0; vehicle.spawning; frame++)
        {
            Assert.True(frame < 300, "the vehicle never left its parking place");
            Frames(1);
        }
        Frames(120);
        return vehicle;
    }

    /// <summary>Until the end of the test the game runs in a room.</summary>
    protected static MultiplayerManager EnterRoom()
    {
        MultiplayerManager room = new GameObject("Room").Add<MultiplayerManager>();
        room.isMultiplayer = true;
        return room;
    }

    /// <summary>Another player of the room sends a call.</summary>
    protected static void Receive(NetworkView view, int player, string call, params object[] values)
    {
        RequestedWork work = new();
        view.Take(new Conduct(), work, player, call, values);
        work.Step();
    }

    protected static Attachment Part(
        VehicleInfo vehicle,
        DefaultAttachmentData.AttachmentCategories category
    ) => vehicle.attachmentManager!.SpawnedAttachments[(int)category][0];
}
