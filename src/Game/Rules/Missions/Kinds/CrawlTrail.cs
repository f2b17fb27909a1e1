using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Kind of mission with a slow trail over rocks, against the clock.</summary>
sealed class CrawlTrail : CheckpointRun
{
    internal override string Word => "crawl";
    internal override string Reported => Word;
    internal override RunKind Told => RunKind.Crawl;
    internal override int FirstNumber => 11;
    internal override string Tab => "Crawls";
    internal override string Title => "CrawlTrail";
    internal override Color Light => new(0.4f, 1.2f, 1.7f, 0.25f);

    internal override MapSign SignAt(Vector2 place) => new(place, "crawl", new(0.45f, 0.85f, 1));

    /// <summary>
    /// Crawls have small checkpoints, so that the player must follow the trail exactly. On the hardest trails they are 7 m
    /// wide, and on easy ones 11 m.
    /// </summary>
    internal override float CheckpointSize(int skill) =>
        skill switch
        {
            <= 0 => 0.55f,
            1 => 0.44f,
            _ => 0.35f,
        };

    internal override float Harm(int skill) => 2;

    public override bool IsSlow => true;
    internal override bool OpensInTurn => true;

    internal override int LimitOf(int usual, int forMonsters) => usual;

    internal override int TargetOf(int timeLimit, int written) => written;

    internal override void Count(DailyGoals goals, bool isWon) =>
        goals.Count(GoalInfo.GoalTypes.CompleteCrawls);

    internal override string TitleOf(RunResult result) =>
        Labels.T("CrawlComplete", NumberOf(result.Number));
}
