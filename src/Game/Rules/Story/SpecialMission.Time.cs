namespace Vostrane.Game;

/// <summary>How the character helps a player who has failed the mission: with extra time, or by accepting a lower place.</summary>
public sealed partial class SpecialMission
{
    /// <summary>Part of the usual time limit that each failure adds, and the most that all add together.</summary>
    const float TimeForFailure = 0.2f;
    const float MostExtraTime = 0.6f;

    /// <summary>Seconds by which the present time limit is longer than the usual one.</summary>
    int extraTime;

    /// <summary>Time limit of a story's mission, the same for every vehicle, as it often lends one.</summary>
    internal override int Limit => timeLimit;

    void CountFailure(int reason)
    {
        if (reason is OutOfTime or Wrecked or Beaten or LoadLost)
            Session.Current.StoryFailures[missionName] = Failures + 1;
    }

    internal override int Failures => Session.Current.StoryFailures.GetValueOrDefault(missionName);

    /// <summary>Sets the time limit for the next drive.</summary>
    void ExtendTime()
    {
        int usual = timeLimit - extraTime;
        float part = Math.Clamp(TimeForFailure * Failures, 0, MostExtraTime);
        extraTime = Kind.HasClock ? Maths.Round(part * usual) : 0;
        timeLimit = usual + extraTime;
    }

    private protected override void Encourage()
    {
        if (hasTrailer && Failures > 0)
            Notices.Current?.TellInPassing(Labels.T("TrailerRope"));
        else if (extraTime > 0)
            Notices.Current?.TellInPassing(
                Labels.T("StoryMoreTime", Labels.T(characterName), extraTime)
            );
        else if (IsLenient)
            Notices.Current?.TellInPassing(TellOfLenience());
    }

    /// <summary>The character's words about the place that he accepts now.</summary>
    internal string TellOfLenience() =>
        Labels.T("StoryLenient", Labels.T(characterName), LastPlace);
}
