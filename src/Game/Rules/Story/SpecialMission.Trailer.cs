using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// A trailer that the player tows during the mission. Its load isn't tied down: who loses it has lost the mission.
/// </summary>
public sealed partial class SpecialMission
{
    /// <summary>Reason for failing: the load has fallen off the trailer.</summary>
    const int LoadLost = 6;

    /// <summary>Seconds after which the mission ends once the load has fallen, so that the player sees it lie there.</summary>
    const float Regret = 2.5f;

    bool hasTrailer;
    Trailer? trailer;
    Routine? hitching;

    /// <summary>Removes the trailer of the last drive, and hitches a new one to the player's vehicle once that stands.</summary>
    void RenewTrailer(bool isWanted)
    {
        if (!hasTrailer)
            return;
        StopRoutine(hitching);
        trailer.Living()?.Remove();
        trailer = null;
        if (isWanted)
            hitching = StartRoutine(HitchTrailer());
    }

    IEnumerator HitchTrailer()
    {
        RigidBody truck = tPlayer!.Get<RigidBody>()!;
        do yield return Wait.Seconds(0.5f);
        while (truck.Kinematic);
        trailer = Trailer.Hitch(truck);
        trailer.Firmness = 1 + Failures;
        while (!trailer!.HasLostLoad)
            yield return null;
        yield return Wait.Seconds(Regret);
        if (IsUnderWay)
            FailMission(LoadLost);
    }
}
