using Vostrane.Rooms;

namespace Vostrane.Tests;

public sealed class RoomThingTests : TwoPlayersTest
{
    /// <summary>A new vehicle is taken to come from the level's corner. One that jumps to a crate gets nothing.</summary>
    [Theory]
    [InlineData(10, false, true)]
    [InlineData(10, true, false)]
    [InlineData(100, false, false)]
    public void ACrateIsOpenedByWhoHasDrivenThereAndIsNotMuted(float at, bool isMuted, bool opens)
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        SpawnFor(Other, 5, new Vector3(at, 0, at));
        Frames(60);
        if (isMuted)
            room.Blocks.BlockUser(Other, false);
        GameObject box = new("Crate") { Position = new Vector3(at, 0, at + 5) };
        box.Add<Crate>();
        NetworkView view = box.Add<NetworkView>();
        view.viewId = 7;
        Receive(view, Other, Calls.OnlineExplode);
        Frames(1);

        Assert.Equal(opens, box == null);
        Assert.Equal(opens, room.Chat.chatHistory.Contains(RoomChat.GameSign));
    }

    /// <summary>A carried vehicle belongs to the carrier's player until it drives off.</summary>
    [Theory]
    [InlineData(Me, true)]
    [InlineData(Other, false)]
    public void WhoCarriesAVehicleCantRemoveIt(int creator, bool stays)
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        RoomConnection way = RoomConnection.Open(room, static _ => Task.FromResult<Link?>(null));
        NetworkView truck = new GameObject("Truck").Add<NetworkView>();
        (truck.viewId, truck.creator, truck.owner) = (1001, creator, Other);
        const byte removal = 203;
        way.Hear(Other, removal, new object?[] { truck.viewId });
        Frames(1);

        Assert.Equal(stays, truck != null);
    }

    [Fact]
    public void WhatAnotherGameMakesIsMadeHereOnceAndLeavesWithItsPlayer()
    {
        MultiplayerManager room = EnterRoom();
        RoomConnection way = RoomConnection.Open(room, static _ => Task.FromResult<Link?>(null));
        new GameObject("RoomThings").Add<NetworkAsyncSpawnManager>();
        (int id, Vector3 place) = (Other * NetworkView.IdsPerPlayer + 5, new Vector3(100, 2, 100));
        object?[] thing = [RoadTraffic.Plane, place, Quaternion.Identity, id, Other];

        foreach (
            (int part, object? wrong) in (ReadOnlySpan<(int, object?)>)
                [
                    (0, "Vehicles/5"),
                    (0, "../secret"),
                    (1, new Vector3(float.NaN)),
                    (2, new Quaternion(9, 0, 0, 0)),
                    (3, 1001),
                    (4, 1),
                    (4, null),
                ]
        )
        {
            object?[] malformed = [.. thing];
            malformed[part] = wrong;
            room.OnEvent(Other, NetworkAsyncInstantiator.SPAWN_EVENT_CODE, malformed);
        }
        way.Work.Step();
        Assert.Empty(NetworkView.All);

        room.OnEvent(Other, NetworkAsyncInstantiator.SPAWN_EVENT_CODE, thing);
        way.Work.Step();
        NetworkView made = Assert.Single(NetworkView.All);
        Assert.Equal((id, Other), (made.viewId, made.creator));
        Assert.Equal(place, made.Position);

        room.OnPlayerLeftRoom(new Player(Other, "gone", "Gone"));
        Frames(2);
        Assert.Empty(NetworkView.All);
    }
}
