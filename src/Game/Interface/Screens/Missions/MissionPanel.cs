using Vostrane.Backend;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The panel with all facts about a mission before it starts.</summary>
sealed class MissionPanel
{
    Text MissionNumberText { get; }
    Text DescriptionText { get; }

    /// <summary>
    /// Says how a run or derby brings a rare part, or why a derby brings none with the vehicle that the player has chosen. After a
    /// win it says that the mission pays less if it is merely repeated.
    /// </summary>
    Text RarePartText { get; }

    /// <summary>Says in what the player's vehicle differs from the others of a derby, or that it is weak for a run's medal.</summary>
    Text VehicleText { get; }

    readonly UpgradeAdvice engine;

    /// <summary>Whether the panel may open the window that sells upgrades. It can't while the player drives.</summary>
    public bool SellsUpgrades { get; init; } = true;
    public TyreAdvice Tyres { get; }

    /// <summary>Says that a race or derby takes place by day, to players who drive by night.</summary>
    Text DayText { get; }
    Text RewardNumbersText { get; }
    Text TimeLimitNumbersText { get; }
    public Text HighScoreNumbersText { get; }
    Text TargetTimeText { get; }

    /// <summary>The target time for a monster truck, which stands in the place of the usual one.</summary>
    Text MonsterTimeText { get; }
    Text DistanceText { get; }
    Text RaceTypeText { get; }
    Text OpponentsText { get; }
    Text LevelText { get; }
    Picture Tick { get; }

    public MissionPanel(GameObject panel, UIManager ui)
    {
        Row head = panel.AddRow("Head");
        MissionNumberText = head.Object.AddText("", TextStyle.Heading).Growing();
        Tick = head.Object.AddIcon("check", Tone.Good);
        DescriptionText = panel.AddParagraph("");
        RarePartText = panel.AddParagraph("");
        VehicleText = panel.AddParagraph("");
        VehicleText.Object.Active = false;
        engine = new UpgradeAdvice(panel, ui);
        Tyres = new TyreAdvice(panel, ui);
        DayText = panel.AddParagraph(T("StartsByDay"));
        DayText.Object.Active = false;
        RewardNumbersText = panel.AddFact(T("Reward"), "");
        RewardNumbersText.Style = TextStyle.Heading;
        TimeLimitNumbersText = panel.AddFact(T("TimeLimit"), "");
        TargetTimeText = panel.AddFact(T("BonusTime"), "");
        MonsterTimeText = panel.AddFact(T("MonsterTime"), "");
        HighScoreNumbersText = panel.AddFact(T("BestTime"), "");
        RaceTypeText = panel.AddFact(T("Course"), "");
        OpponentsText = panel.AddFact(T("Opponents"), "");
        LevelText = panel.AddFact(T("AiLevel"), "");
        DistanceText = panel.AddFact(T("Distance"), "");
    }

    Picture? level;

    /// <summary>
    /// Adds a picture of the chosen mission's level. <c>above</c> is the area above this panel, where the picture is placed.
    /// </summary>
    public void AddLevelPicture(GameObject above)
    {
        level = above.AddPicture(Sprite.Icon("map")).Growing();
        (level.Covers, level.IsRound) = (true, true);
    }

    /// <summary>The picture of a level, by its number.</summary>
    public static Sprite? PictureOf(int level) =>
        Sprites.At($"Interface/Level{Scenes.NameOf(LevelList.BuildIndexOf(level))}");

    static void Set(Text fact, bool show, string content)
    {
        fact.Object.Parent!.Active = show;
        fact.Content = content;
    }

    /// <summary>A sample mission with the longest possible texts and numbers, for test images of the menus.</summary>
    public static MissionOffer Longest(MissionKind kind) =>
        new("Desert_CrawlSlickRock", kind, 49, 2, 600, 480, 20_000, 1297, 12, 5, 3);

    public void ShowSample(bool race)
    {
        MissionOffer longest = Longest(race ? MissionKind.Race : MissionKind.Crawl);
        Show(longest, longest.Title);
        RarePartText.Content = T(race ? "PaysLess" : "PaysLessUnlessQuicker", 50);
        RarePartText.Object.Active = true;
        Tyres.ShowSample();
    }

    public void Show(MissionOffer offer, string name)
    {
        MissionKind kind = offer.Kind;
        MissionNumberText.Content = name;
        if (level != null && PictureOf(offer.Level) is { } picture)
            level!.Sprite = picture;
        RewardNumbersText.Content = RewardOf(offer);
        string laps = offer.Laps > 0 ? $"{offer.Laps} × " : "";
        Set(DistanceText, kind.HasWay, $"{laps}{offer.Distance} {T("UnitMetres")}");
        Tick.Object.Active = offer.IsDone;
        string more = kind.HasWay ? "" : T("DerbyRules", Amounts.Points(offer.PointsForAWreck));
        DescriptionText.Content = more == "" ? offer.Description : $"{offer.Description}. {more}";
        DescriptionText.Object.Active = DescriptionText.Content != "";
        RarePartText.Content = TellLess(offer) ?? TellRarePart(offer);
        RarePartText.Object.Active = RarePartText.Content != "";
        VehicleText.Content = TellVehicle(offer);
        VehicleText.Object.Active = VehicleText.Content != "";
        Tyres.Show(offer);
        // There is room for only one of these buttons, and tyres are cheaper.
        engine.Show(
            SellsUpgrades && offer.IsForStrongTrucks && VehicleText.Object.Active && !Tyres.IsShown
                ? UpgradeOffer.Engine
                : null
        );
        // With large letters there is room for only one of these lines, and tyres matter more.
        DayText.Object.Active = kind.HasRivals && StartGame.WantsNight && !Tyres.IsShown;
        Set(RaceTypeText, kind.IsRace, offer.Laps > 0 ? T("lapCircuit", offer.Laps) : T("sprint"));
        Set(OpponentsText, kind.HasRivals, $"{offer.Opponents}");
        Set(LevelText, kind.HasRivals, $"{offer.AiLevel}");
        ShowTimes(offer);
    }

    /// <summary>The pay for winning a mission: points, and gold if the player knows it.</summary>
    public static string RewardOf(MissionOffer offer) =>
        offer is { GoldForWin: > 0, PayShare: 100 } && AccountNews.HasExplainedGold
            ? $"{Amounts.Points(offer.PointsForWin)} + {Amounts.Amount(offer.GoldForWin, Currency.Gold)}"
            : Amounts.Points(offer.PointsNow);

    /// <summary>Says that the mission pays less because the player has just won it. Null if it pays as usual.</summary>
    static string? TellLess(MissionOffer offer) =>
        offer.PayShare == 100 ? null
        : offer.Kind.HasRivals ? T("PaysLess", offer.PayShare)
        : T("PaysLessUnlessQuicker", offer.PayShare);

    /// <summary>
    /// How many times as heavy as its rivals the player's vehicle is in a derby, from which on that is told, and up to which it
    /// counts as light.
    /// </summary>
    const float Heavy = 1.15f;
    const float Light = 0.8f;

    /// <summary>Horsepower for which the target times of most runs are meant.</summary>
    const int Strong = 240;

    static string TellVehicle(MissionOffer offer)
    {
        // The day's event is driven with a vehicle of its own.
        if (
            offer.UsualReward is not null
            || PlayerVehicle.Current is not { vehiclePreset: not null } player
        )
            return "";
        if (offer.IsForStrongTrucks)
            return player.Get<Drivetrain>() is { Engine.maxPower: < Strong }
                ? T("MedalForStrong", Strong)
                : "";
        if (offer.Kind.HasWay)
            return RaceAdvice.For(offer);
        float weight = AICarCollection.WeightInDerby(offer.AiLevel, player);
        return weight >= Heavy ? T("DerbyHeavy")
            : weight <= Light ? T("DerbyLight")
            : "";
    }

    static string TellRarePart(MissionOffer offer) =>
        // The day's event is driven with a vehicle of its own.
        offer is not { Kind.IsRace: false, IsSpent: false, UsualReward: null }
        || !AccountNews.KnowsRareParts
        || !BackendLogin.Instance.LoggedIn
            ? ""
        : !offer.Kind.HasRivals ? TellQuickTime(offer.TargetTime, offer.TimeLimit)
        : MissionResults.LeadOf(PlayerVehicle.Upgrader, offer.AiLevel) is not { } lead ? ""
        : lead > MissionResults.FairLead
            ? T("NoPartEngine", MissionResults.FairLevelFor(offer.AiLevel, lead))
        : T("PartForAll", offer.Opponents, Amounts.Amount(offer.PartsForAll, Currency.RareParts));

    /// <summary>Says how quick a mission against the clock must be driven for a rare part.</summary>
    public static string TellQuickTime(int target, int limit) =>
        T("PartForTime", MissionSelectionManager.Minutes(RunBonus.QuickTime(target, limit)));

    /// <summary>Shows a run's or crawl's time limit and target time, and the player's best time.</summary>
    void ShowTimes(MissionOffer offer)
    {
        bool isTimed = !offer.Kind.HasRivals;
        int best = offer.BestTime;
        Set(TimeLimitNumbersText, isTimed, MissionSelectionManager.Minutes(offer.TimeLimit));
        string target = MissionSelectionManager.Minutes(offer.TargetTime);
        bool hasTarget = offer.TargetTime > 0 && !offer.IsSpent;
        Set(TargetTimeText, hasTarget && !offer.IsForMonsters, target);
        Set(MonsterTimeText, hasTarget && offer.IsForMonsters, target);
        Set(
            HighScoreNumbersText,
            isTimed,
            offer.IsDone ? MissionSelectionManager.Minutes(best) : "-:--"
        );
        HighScoreNumbersText.Tone =
            !offer.IsDone ? Tone.Normal
            : offer.TargetTime >= best ? Tone.Good
            : Tone.Warning;
    }
}
