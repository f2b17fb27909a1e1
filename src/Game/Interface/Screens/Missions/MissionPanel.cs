using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>All there is to know of one mission before it starts.</summary>
sealed class MissionPanel
{
    Text MissionNumberText { get; }
    Text DescriptionText { get; }
    Text RewardNumbersText { get; }
    Text TimeLimitNumbersText { get; }
    public Text HighScoreNumbersText { get; }
    Text TargetTimeText { get; }
    Text DistanceText { get; }
    Text RaceTypeText { get; }
    Text OpponentsText { get; }
    Text LevelText { get; }
    Picture Tick { get; }

    public MissionPanel(GameObject panel)
    {
        Row head = panel.AddRow("Head");
        MissionNumberText = head.Object.AddText("", TextStyle.Heading).Growing();
        Tick = head.Object.AddIcon("check", Tone.Good);
        DescriptionText = panel.AddParagraph("");
        RewardNumbersText = panel.AddFact(T("Reward"), "");
        RewardNumbersText.Style = TextStyle.Heading;
        TimeLimitNumbersText = panel.AddFact(T("TimeLimit"), "");
        TargetTimeText = panel.AddFact(T("TargetTime"), "");
        HighScoreNumbersText = panel.AddFact(T("BestTime"), "");
        RaceTypeText = panel.AddFact(T("Course"), "");
        OpponentsText = panel.AddFact(T("Opponents"), "");
        LevelText = panel.AddFact(T("AiLevel"), "");
        DistanceText = panel.AddFact(T("Distance"), "");
    }

    Picture? level;

    /// <summary>Shows what the mission's level looks like.</summary>
    public void AddLevelPicture(GameObject above)
    {
        level = above.AddPicture(Sprite.Icon("map")).Growing();
        (level.Covers, level.IsRound) = (true, true);
    }

    /// <summary>What a level looks like, by its number.</summary>
    public static Sprite? PictureOf(int level) =>
        Sprites.At($"Interface/Level{Scenes.NameOf(LevelList.BuildIndexOf(level))}");

    static void Set(Text fact, bool show, string content)
    {
        fact.Object.Parent!.Active = show;
        fact.Content = content;
    }

    /// <summary>As long as any mission has it, for pictures of the screens.</summary>
    public static readonly MissionOffer Longest = new(
        "Desert_CrawlSlickRock",
        49,
        2,
        600,
        480,
        20_000,
        1297,
        12,
        5,
        false,
        3
    );

    public void ShowSample(bool race)
    {
        string name = $"{T(race ? "Race" : "CrawlTrail")} 39 - {T("Hard")}";
        if (race)
            ShowRace(Longest, name);
        else
            ShowRun(Longest, name, "0:00");
    }

    void Show(MissionOffer offer, string name, bool race)
    {
        MissionNumberText.Content = name;
        if (level != null && PictureOf(offer.Level) is { } picture)
            level!.Sprite = picture;
        RewardNumbersText.Content = Amounts.Points(offer.Reward);
        Set(DistanceText, !offer.IsDerby, $"{offer.Distance} {T("UnitMetres")}");
        Tick.Object.Active = race ? offer.IsWon : offer.IsDone;
        DescriptionText.Content = offer.Description;
        DescriptionText.Object.Active = DescriptionText.Content != "";
        Set(RaceTypeText, race, "");
        Set(OpponentsText, race, $"{offer.Opponents}");
        Set(LevelText, race, $"{offer.AiLevel}");
    }

    /// <summary>Shows a run or crawl; a text stands for the best time while there is none.</summary>
    public void ShowRun(MissionOffer offer, string name, string noTime)
    {
        Show(offer, name, false);
        int best = offer.TimeLimit - offer.TimeLeftAtBest;
        bool crawl = offer.Number > 10;
        Set(TimeLimitNumbersText, true, MissionSelectionManager.Minutes(offer.TimeLimit));
        Set(TargetTimeText, crawl, MissionSelectionManager.Minutes(offer.TargetTime));
        Set(
            HighScoreNumbersText,
            true,
            offer.IsDone ? MissionSelectionManager.Minutes(best) : noTime
        );
        HighScoreNumbersText.Tone =
            !offer.IsDone ? Tone.Normal
            : offer.TargetTime >= best ? Tone.Good
            : Tone.Warning;
    }

    /// <summary>Shows a mission of the loaded level.</summary>
    public void ShowChosen(MissionOffer offer, bool asRace)
    {
        if (asRace)
            ShowRace(offer, MissionSelectionManager.NameOf(offer));
        else
            ShowRun(offer, MissionSelectionManager.NameOfRun(offer), "-:--");
    }

    public void ShowRace(MissionOffer offer, string name)
    {
        Show(offer, name, true);
        Set(TimeLimitNumbersText, false, "");
        Set(TargetTimeText, false, "");
        Set(HighScoreNumbersText, false, "");
        RaceTypeText.Content =
            offer.IsDerby ? T("Derby")
            : offer.Laps > 0 ? T("lapCircuit", offer.Laps)
            : T("sprint");
    }
}
