namespace Vostrane.Game;

/// <summary>A marker near a level's start that shows the level's missions to a player who drives into it.</summary>
public sealed class MissionInfoTrigger : BaseComponent, ITriggerStay
{
    /// <summary>Whether the player's vehicle was outside the marker in the last physics step.</summary>
    bool isEmpty;

    /// <summary>Whether the list of missions is open.</summary>
    bool isShown;

    static bool IsAtTheWheel => Notices.Current is { IsAtTheWheel: true };

    protected override void OnPhysicsStep() => isEmpty = true;

    public void OnTriggerStay(Collider other)
    {
        if (
            other.Body is not { Object: { Tag: "Car" } vehicle }
            || vehicle.Get<VehicleInfo>() is not { } info
            || !info.MyCarMp()
        )
            return;
        isEmpty = false;
        if (isShown || !IsAtTheWheel)
            return;
        isShown = true;
        // Somebody who calls from afar waits: the same key answers him and opens the list.
        if (MissionController.Current is { activatedMission: { } caller })
            caller.CloseOffer();
        Notices.Current?.Ask(Invitation.Missions);
    }

    /// <summary>
    /// Closes the list of missions when the player leaves the marker or opens a menu. When he closes the menu, the list opens
    /// again.
    /// </summary>
    protected override void OnAfterFrame()
    {
        if (!isShown || !isEmpty && IsAtTheWheel)
            return;
        isShown = false;
        Notices.Current?.Withdraw(Invitation.Missions);
    }
}
