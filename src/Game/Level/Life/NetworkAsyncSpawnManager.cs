/*
 * While enabled, listens to the multiplayer manager's events and hands announcements of new
 * objects to NetworkAsyncInstantiator, which checks them and queues the creation.
 */
namespace Vostrane.Game;

/// <summary>Receives announcements of objects created by other players' games.</summary>
public sealed class NetworkAsyncSpawnManager : Component
{
    protected override void OnEnabled() =>
        MultiplayerManager.instance.Living()?.EventReceived += OnEvent;

    protected override void OnDisabled() =>
        MultiplayerManager.instance.Living()?.EventReceived -= OnEvent;

    static void OnEvent(int sender, byte code, object? content)
    {
        // New vehicles come with the same code but as a table, so the array test drops them here.
        if (
            code == NetworkAsyncInstantiator.SPAWN_EVENT_CODE
            && content is object?[] data
            && RoomConnection.Current is { } way
        )
            NetworkAsyncInstantiator.OnSpawnEvent(sender, data, way);
    }
}
