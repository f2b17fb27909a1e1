namespace Vostrane.Game;

/// <summary>
/// What the easiest rivals do for a newcomer: whoever leads waits for him and leaves him room to pass, and who is behind
/// stays there as long as he drives on.
/// </summary>
sealed class Courtesy(SimpleAICarController driver)
{
    /// <summary>The parts of the player's own pace that are driven before him and behind him.</summary>
    const float Leading = 0.86f;
    const float Following = 0.97f;

    /// <summary>Kilometres an hour. Nobody waits for who has stopped, and nobody creeps to wait.</summary>
    const float Standing = 8;
    const float Slowest = 12;

    /// <summary>Metres a metre. On a steeper way everybody needs his swing, or he gets stuck.</summary>
    const float Climb = 0.07f;

    /// <summary>Metres behind the player from which on a rival may come up again.</summary>
    const float Left = 30;

    /// <summary>Metres before the player at which a rival makes room, and how far aside he goes.</summary>
    const float Near = 20;
    const float Aside = 1.4f;

    /// <summary>The race, if it is one for newcomers and this one drives it. A story's is done whoever wins: there nobody needs help.</summary>
    RaceManager? Race =>
        driver.tracker.Living() is { manager: { PlayerPace: > Standing } race } tracker
        && (tracker.aiLevel == 0 || Session.Current.ftueActive)
        && AICarCollection.Current is not { currentRace: SpecialMission }
            ? race.Living()
            : null;

    bool Leads => driver.tracker!.playerDistanceDelta > 0;

    float Away => driver.tracker!.actualPlayerDistance;

    bool IsClimbing =>
        driver.currentTarget.Living() is { } next
        && next.Position - driver.Position is var way
        && way.Y > Climb * way.Length();

    /// <summary>Kilometres an hour that he keeps to.</summary>
    public float Pace =>
        Race is not { } race || IsClimbing || !Leads && Away > Left
            ? float.PositiveInfinity
            : MathF.Max(race.PlayerPace * (Leads ? Leading : Following), Slowest);

    /// <summary>His lane, to the right of the course, or a little farther out while the player comes up behind him.</summary>
    public float Lane(float own) =>
        Race != null && Leads && Away < Near ? own + (own < 0 ? -Aside : Aside) : own;
}
