namespace Vostrane.Game;

/// <summary>Listens for things that the other players' games make in the room's level.</summary>
public sealed class NetworkAsyncSpawnManager : Component
{
    protected override void OnEnabled() =>
        MultiplayerManager.instance.Living()?.EventReceived += OnEvent;

    protected override void OnDisabled() =>
        MultiplayerManager.instance.Living()?.EventReceived -= OnEvent;

    static void OnEvent(int sender, byte code, object? content)
    {
        if (
            code == NetworkAsyncInstantiator.SPAWN_EVENT_CODE
            && content is object?[] data
            && RoomConnection.Current is { } way
        )
            NetworkAsyncInstantiator.OnSpawnEvent(sender, data, way);
    }
}
