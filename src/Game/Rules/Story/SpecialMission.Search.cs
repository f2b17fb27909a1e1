namespace Vostrane.Game;

/// <summary>
/// A search for lost parts without any route: the character calls whether the player gets nearer to the next one.
/// </summary>
public sealed partial class SpecialMission
{
    bool isSearch;

    /// <summary>Distance in metres from a part at which it is found, and below which the player is told to look around.</summary>
    const float Found = 8;
    const float Hot = 16;

    /// <summary>Seconds between two calls, and metres by which the distance must have changed since the last one.</summary>
    const double BetweenCalls = 3;
    const float Change = 4;

    /// <summary>How many parts there are, and how many the player has found.</summary>
    int lostParts;
    int foundParts;

    /// <summary>Metres to the nearest part at the last call; null before the first one, and after each find.</summary>
    float? calledAt;
    double nextCall;

    internal override bool ShowsWay => !isSearch && base.ShowsWay;

    private protected override (int, int) Reached =>
        isSearch ? (foundParts, lostParts) : base.Reached;

    void BeginSearch()
    {
        if (!isSearch)
            return;
        // Only the last part ends the mission.
        MissionEndPoint!.Enabled = false;
        lostParts = ResettableObjectPrefab!.GetAllInChildren<LostPart>(true).Count;
        (foundParts, calledAt) = (0, null);
    }

    void Search()
    {
        if (!isSearch || !IsUnderWay || ResettableObject == null)
            return;
        Vector3 player = tPlayer!.Position;
        LostPart? nearest = ResettableObject!
            .GetAllInChildren<LostPart>()
            .MinBy(part => Vector3.DistanceSquared(part.Position, player));
        if (nearest == null)
            return;
        float away = Vector3.Distance(nearest!.Position, player);
        if (away < Found)
        {
            LostPart.LoadUp(ResettableObject, nearest.Position, lostParts);
            (calledAt, nextCall) = (null, Clock.Time + BetweenCalls);
            if (++foundParts == lostParts)
                EndMission(timeLeft);
            return;
        }
        if (Clock.Time < nextCall)
            return;
        string? call =
            away < Hot ? "SearchHot"
            : calledAt is not { } before ? "SearchCold"
            : away < before - Change ? "SearchWarmer"
            : away > before + Change ? "SearchColder"
            : null;
        if (call == null)
            return;
        (calledAt, nextCall) = (away, Clock.Time + BetweenCalls);
        Notices.Current?.TellInPassing(Labels.T(call, Labels.T(characterName)));
    }
}
