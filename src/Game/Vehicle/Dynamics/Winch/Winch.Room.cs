namespace Vostrane.Game;

public sealed partial class Winch
{
    /// <summary>The hook that flies out and stands where it holds.</summary>
    public static GameObject BuiltInWinchTargetPrefab =>
        ModelTemplates.LoadOrStandIn("Winches/Hook");

    /// <summary>What the room calls the body on the rope; -1 is none.</summary>
    public int winchTargetViewId = -1;

    void MakeMarker()
    {
        BuiltinWinchTarget = BuiltInWinchTargetPrefab.Copy();
        BuiltinWinchTarget.Active = false;
    }

    void TakeLoad(RigidBody load) { }

    void FreeLoad(RigidBody? load) { }

    void TellOfRelease() { }

    void ProcessRemote() { }

    public void Serialize(RoomStream stream) { }
}
