using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// A trailer that the player tows during the mission. Its load isn't tied down: who loses it goes on from the last checkpoint, and
/// before the first one he has lost the mission.
/// </summary>
public sealed partial class SpecialMission
{
    /// <summary>Reason for failing: the load has fallen off the trailer.</summary>
    const int LoadLost = 6;

    /// <summary>Seconds for which the player sees the fallen load lie there before he starts again.</summary>
    const float Regret = 2.5f;

    /// <summary>Kilograms below which the trailer pushes a vehicle round.</summary>
    const float Light = 700;

    /// <summary>Whether the mission has a trailer for which the player's vehicle is too light.</summary>
    internal bool WantsHeavier =>
        hasTrailer && PlayerVehicle.Object.Living()?.Get<RigidBody>() is { Mass: < Light };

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
        for (int lost = 0; ; lost++)
        {
            do yield return Wait.Seconds(0.5f);
            while (truck.Kinematic);
            trailer = Trailer.Hitch(truck);
            trailer.Firmness = 1 + Failures + lost;
            while (!trailer!.HasLostLoad)
                yield return null;
            yield return Wait.Seconds(Regret);
            yield return Wait.Until(() => !mobileCarController!.resetTimeout);
            if (!IsUnderWay || checkNo == 0)
                break;
            trailer.Remove();
            mobileCarController!.ResetCar(Way.At(Way.ToStop(checkNo - 1)));
            Notices.Current?.TellInPassing(Labels.T("TrailerAgain"));
        }
        if (IsUnderWay)
            FailMission(LoadLost);
    }
}
