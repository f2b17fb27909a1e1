namespace Vostrane.Game;

/// <summary>
/// A search for lost parts without any route: the character calls whether the player gets nearer to the next one.
/// </summary>
public sealed partial class SpecialMission
{
    bool isSearch;

    /// <summary>Distance in metres from a part at which it is found, and below which the player is told to look around.</summary>
    const float Found = 10;
    const float Hot = 22;

    /// <summary>Seconds between two calls, and metres by which the distance must have changed since the last one.</summary>
    const double BetweenCalls = 3;
    const float Change = 4;

    /// <summary>Seconds without a find after which the character points to the next part.</summary>
    const double Patience = 60;
    double lastFind;

    /// <summary>The part that the character points to; null as long as the player has to listen to his calls.</summary>
    LostPart? shown;

    /// <summary>How many parts there are, and how many the player has found.</summary>
    int lostParts;
    int foundParts;

    /// <summary>Metres to the nearest part at the last call; null before the first one, and after each find.</summary>
    float? calledAt;
    double nextCall;

    /// <summary>
    /// Whether the parts lie along a route, and the player has to look for them himself: their checkpoints are marked only if he
    /// hasn't reached the next one after so many seconds.
    /// </summary>
    bool isUnmarked;
    const double PatienceOnWay = 25;

    private protected override bool MarksObjective =>
        base.MarksObjective && (!isUnmarked || Clock.Time > objectiveSince + PatienceOnWay);

    /// <summary>Marks the next part for a player who doesn't find it.</summary>
    void PointAhead()
    {
        if (!isUnmarked || nextMissionObjective == null)
            return;
        if (!IsUnderWay)
            objectiveSince = Clock.Time;
        else if (MarksObjective && ObjectiveMarker is not { Active: true })
        {
            MarkObjective();
            Notices.Current?.TellInPassing(Labels.T("SearchThere", Labels.T(characterName)));
        }
    }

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
        (foundParts, calledAt, shown) = (0, null, null);
        lastFind = Clock.Time;
    }

    internal override void AddWay(List<MapSign> signs, Color ofChecks, Color ofEnd)
    {
        base.AddWay(signs, ofChecks, ofEnd);
        if (isSearch && shown.Living() is { } part)
            signs.Add(new(new Vector2(part.Position.X, part.Position.Z), "pin", ofChecks, true));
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
            (lastFind, shown) = (Clock.Time, null);
            if (++foundParts == lostParts)
                EndMission(timeLeft);
            return;
        }
        if (Clock.Time < nextCall)
            return;
        if (shown == null && Clock.Time > lastFind + Patience)
        {
            shown = nearest;
            nextCall = Clock.Time + BetweenCalls;
            Notices.Current?.TellInPassing(Labels.T("SearchThere", Labels.T(characterName)));
            return;
        }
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
