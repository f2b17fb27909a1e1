using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Shows what a story character says in a level, and the player's possible answers.</summary>
sealed class CharacterScreen : Screen
{
    readonly Picture portrait;
    readonly Text title;
    readonly Text name;
    readonly Text job;
    readonly Text body;

    /// <summary>After a mission, what it has brought the player.</summary>
    readonly Text news;

    /// <summary>
    /// After a mission, where the character waits next and what he needs there. After a story's last one, who else has a vehicle
    /// for the player.
    /// </summary>
    readonly Text ahead;

    /// <summary>The ways to what the character needs, or to the place where he waits next.</summary>
    readonly FavourWays ways;

    /// <summary>
    /// The buttons to accept or refuse a character's request. All his other messages have the single button <see cref="ok"/>
    /// instead.
    /// </summary>
    readonly GameObject answers;
    readonly GameObject ok;

    /// <summary>After the last mission of a story: the vehicle that the player has earned, and the buttons to drive it.</summary>
    readonly GameObject prize;
    readonly Picture prizePicture;
    readonly Text prizeName;
    readonly GameObject prizeAnswers;

    /// <summary>Button that buys the character's vehicle.</summary>
    readonly Button vehicle;

    public CharacterScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Huge);
        Row halves = panel.AddRow("Character");
        (halves.Gap, halves.Across) = (40, Align.Stretch);
        portrait = AddPortrait(halves.Object);
        Column words = halves.Object.AddColumn("Words").Growing();
        words.Gap = 16;
        title = words.Object.AddText(" ", TextStyle.Title, Tone.Accent);
        title.Wrap = true;
        Row who = words.Object.AddRow("Who");
        name = who.Object.AddText(" ", TextStyle.Strong);
        job = who.Object.AddText(" ", TextStyle.Body, Tone.Quiet);
        body = words.Object.AddParagraph(" ", Tone.Normal);
        prize = words.Object.AddColumn("Prize").Object;
        prizeName = prize.AddText(" ", TextStyle.Title, Tone.Good);
        prizeName.Wrap = true;
        Row won = prize.AddRow("Won");
        prizePicture = won
            .Object.AddPicture(Sprite.Icon("truck"))
            .Wide(Room.Small)
            .Tall(Room.Small);
        (prizePicture.Covers, prizePicture.IsRound) = (true, true);
        won.Object.AddParagraph(T("StoryPrizeWaits"), Tone.Normal);
        news = words.Object.AddParagraph("", Tone.Good);
        ahead = words.Object.AddParagraph("", Tone.Normal);
        ways = new FavourWays(words.Object, ui);
        words.Object.AddSpace();
        Row ask = words.Object.AddRow("Answers");
        vehicle = ask.Object.AddButton("", ui.Story.BuyVehicle, icon: "cart");
        vehicle.Explanation = T("buyUpgradedVehicle");
        ask.Object.AddSpace();
        ask.Object.AddButton(T("StoryNotNow"), ui.Story.Leave).IsBack = true;
        ask.Object.AddButton(T("StoryStart"), ui.Story.Begin, ButtonKind.Main, "play").IsFirst =
            true;
        answers = ask.Object;
        Row take = words.Object.AddRow("Take");
        take.Object.AddSpace();
        take.Object.AddButton(T("StoryNotNow"), ui.Story.Leave).IsBack = true;
        take.Object.AddButton(T("StoryGetIn"), ui.Story.GetIn, ButtonKind.Main, "play").IsFirst =
            true;
        prizeAnswers = take.Object;
        Row end = words.Object.AddRow("End");
        end.Object.AddSpace();
        Button close = end.Object.AddButton(T("Ok"), ui.Story.Leave, ButtonKind.Main);
        (close.IsFirst, close.IsBack) = (true, true);
        close.Wide(Room.Small);
        ok = end.Object;
    }

    static Picture AddPortrait(GameObject parent)
    {
        // In a column of its own the whole picture is seen, however long the words beside it are.
        GameObject frame = parent.AddColumn("Portrait").Object;
        Picture shown = frame.AddPicture(Sprites.At("Interface/StoryInesGlad")!).Wide(Room.Small);
        (shown.Covers, shown.IsRound) = (true, true);
        return shown;
    }

    /// <summary>
    /// Shows a line by the character of a mission. The words are given as a text id; asks is true if the player can accept or
    /// refuse.
    /// </summary>
    public void Say(SpecialMission mission, string words, bool asks)
    {
        Say(
            mission.backendId,
            mission.characterJob,
            mission.characterName,
            mission.PortraitOf(asks),
            words,
            asks
        );
        // An offer that nobody can pay would only be pushy.
        vehicle.Object.Active =
            mission.SellsVehicle
            && MoneyManager.Instance is { } wallet
            && wallet.Gold >= mission.vehicleGoldPurchasePrice;
        ShowPrize(asks ? null : mission.Earned);
        ShowNews(
            asks && mission.thisSpecialMissionId == 0 ? TellOfStory(mission)
                : asks ? TellOfProject(mission)
                : TellOfRace(mission) + TellOfPay(mission) + TellOfProject(mission),
            !asks && mission.Kind.HasClock ? mission.timeLimit - mission.timeLeft : 0
        );
        SpecialMission? next = asks ? null : SpecialMissionManager.Next;
        ahead.Content =
            next != null ? TellOf(next)
            : !asks && mission.Stage >= GarageManager.ProjectSteps
                ? TellOfOthers(mission.thisSpecialMissionTrack)
            : "";
        ahead.Object.Active = ahead.Content != "";
        if (next != null)
            ways.Show(next.thisSpecialMissionTrack, next.thisSpecialMissionId);
        if (asks && mission.Kind.HasRivals)
            body.Content +=
                $" {(mission.LastPlace == 1 ? T("StoryMustBeWon") : T("StoryPlaceCounts", mission.LastPlace))} {(mission.IsInOwnVehicle ? RaceAdvice.For(new MissionOffer(mission)) : "")}";
        if (!asks && mission.IsSettledFor)
            body.Content = $"{T(mission.characterName + "Settles")} {body.Content}";
        if (asks && mission.WantsHeavier)
            body.Content += $"\n\n{T("TrailerTooLight")}";
        if (vehicle.Object.Active && asks)
            body.Content += $"\n\n<size=85%>{T("StoryVehicleWays")}";
        if (asks && mission.Kind.HasRivals && StartGame.WantsNight)
            body.Content += $"\n\n<size=85%>{T("StartsByDay")}</size>";
        vehicle.Label = T(
            "StoryBuyVehicle",
            Amounts.Amount(mission.vehicleGoldPurchasePrice, Currency.Gold)
        );
    }

    /// <summary>Tells what the character needs before he can offer his mission.</summary>
    public void PutOff(SpecialMission mission)
    {
        Say(
            mission.backendId,
            mission.characterJob,
            mission.characterName,
            mission.PortraitOf(true),
            "",
            false
        );
        body.Content = FavourList.Tell(
            mission.thisSpecialMissionTrack,
            mission.thisSpecialMissionId
        );
        ShowPrize(null);
        ShowNews(TellOfProject(mission), 0);
        ahead.Object.Active = false;
        ways.Show(mission.thisSpecialMissionTrack, mission.thisSpecialMissionId);
    }

    /// <summary>Shows the vehicle that the player has earned with a whole story; null for none.</summary>
    void ShowPrize(VehiclePreset? build)
    {
        prize.Active = prizeAnswers.Active = build is not null;
        if (build is null)
            return;
        ok.Active = false;
        prizePicture.Sprite =
            Sprites.At($"Interface/Vehicles/{build.modelId}") ?? Sprite.Icon("truck");
        prizeName.Content = T("StoryPrize", VehicleNames.Of(build));
    }

    /// <summary>The prize at the end of the story, and how many drives lie between.</summary>
    static string TellOfStory(SpecialMission first)
    {
        int track = first.thisSpecialMissionTrack;
        // The truck is the player's before the last show.
        List<SpecialMission> series = SeriesOf(track)
            .FindAll(static mission => !mission.IsLastShow);
        string truck = VehicleNames.Of(new VehiclePreset(SpecialMissionManager.vehicleIds[track]));
        Favour[] wanted = [.. series.SelectMany(static mission => mission.Favours)];
        int here =
            series.Count
            + wanted
                .Where(static favour => favour.Level == LevelList.Current)
                .Sum(static favour => favour.Drives);
        int elsewhere = series.Count + wanted.Sum(static favour => favour.Drives) - here;
        if (elsewhere == 0)
            return T("StoryPromiseHere", truck, here);
        return T(
            Favour.LettersOf(track).Length > 0 ? "StoryPromiseLetters" : "StoryPromise",
            truck,
            here,
            elsewhere
        );
    }

    static string TellOfProject(SpecialMission mission) =>
        Favour.LettersOf(mission.thisSpecialMissionTrack) is { Length: > 0 } letters
            ? TellOfLetters(mission, letters)
        : mission.Project is var (project, restored)
            ? TellOfProject(mission.thisSpecialMissionTrack, VehicleNames.Of(project), restored)
        : "";

    /// <summary>The progress of a series' old vehicle, in the story's own words if it has some, otherwise in per cent.</summary>
    static string TellOfProject(int track, string vehicle, int restored)
    {
        string own = $"Special{track}Restored{restored}";
        return T(own, vehicle) is var words && words != own
            ? words
            : T("StoryProgress", vehicle, restored);
    }

    /// <summary>
    /// How many letters have arrived, of those that the series' missions deliver and of those that ride along, and where one of these
    /// goes. Empty once all have.
    /// </summary>
    static string TellOfLetters(SpecialMission mission, Favour[] letters)
    {
        int stage = mission.Stage;
        if (stage >= GarageManager.ProjectSteps)
            return "";
        List<SpecialMission> series = SeriesOf(mission.thisSpecialMissionTrack);
        string arrived = T(
            "StoryLetters",
            series.Count(one => one.thisSpecialMissionCompletionToSet <= stage)
                + letters.Count(static letter => letter.IsDone),
            series.Count + letters.Length
        );
        return !mission.IsWaiting && Array.Find(letters, static one => !one.IsDone) is { } next
            ? $"{arrived} {T("StoryRidesAlong", FavourList.Tell(next))}"
            : arrived;
    }

    static List<SpecialMission> SeriesOf(int track) =>
        [
            .. GameObject
                .FindAll<SpecialMission>(true)
                .Where(mission => mission.thisSpecialMissionTrack == track),
        ];

    static string TellOfPay(SpecialMission mission) =>
        $"{T("StoryPetrol", T(mission.characterName), Amounts.Points(mission.missionReward))} ";

    /// <summary>A sentence with the player's place and time in the mission's race; empty for missions without one.</summary>
    static string TellOfRace(SpecialMission mission)
    {
        RaceTime[] times = mission.Kind.IsRace ? mission.Times() : [];
        int place = Array.FindIndex(times, static time => time.IsPlayer);
        if (place < 0 || times[place].Seconds is not { } seconds)
            return "";
        string needed = MissionSelectionManager.Minutes((int)seconds);
        return place == 0
            ? $"{T("StoryWon", times.Length, needed)} "
            : $"{T("StoryPlace", times.Length, needed, place + 1)} ";
    }

    /// <summary>Shows where the restored vehicle stands, and the time that the player needed in seconds.</summary>
    void ShowNews(string progress, int seconds)
    {
        news.Object.Active = progress != "";
        news.Content =
            seconds > 0
                ? $"{progress}\n{T("YourTime")}: {MissionSelectionManager.Minutes(seconds)}"
                : progress;
    }

    /// <summary>Metres that the way to a character must be shorter from the level's start for the player to be told.</summary>
    const float WorthARestart = 250;

    /// <summary>Metres up to which a character isn't worth a way to him.</summary>
    const float RightHere = 40;

    /// <summary>Tells where the character waits next, and which rare parts he wants there, so that nobody drives there in vain.</summary>
    static string TellOf(SpecialMission next)
    {
        if (next.IsWaiting)
            return FavourList.Tell(next.thisSpecialMissionTrack, next.thisSpecialMissionId);
        float metres = PlayerVehicle.Object is { } vehicle
            ? Vector3.Distance(vehicle.Position, next.Position)
            : 0;
        string place =
            metres < RightHere
                ? T("StoryHere", T(next.characterName))
                : T("StoryNext", T(next.characterName), Metres(10 * MathF.Round(metres / 10)));
        if (
            PlayerVehicle.StartPlace is { } start
            && Vector3.Distance(start.Position, next.Position) is var rest
            && rest < metres - WorthARestart
        )
            place +=
                $" {T("StoryShortcut", KeyGuide.NameOf(Keys.Restart), Metres(10 * MathF.Round(rest / 10)))}";
        int track = next.thisSpecialMissionTrack;
        if (AccountNews.PartsForStory(track) is not { Length: > 0 } parts)
            return place;
        bool isEnough =
            MoneyManager.Instance!.RareParts >= SpecialMissionManager.PartsForNext(track);
        string sources = isEnough
            ? ""
            : T(
                "RarePartsFrom",
                Amounts.Amount(AccountRewards.CurrencyMultiplier, Currency.RareParts)
            );
        return $"{place} {T("StoryWants", parts)} {sources}";
    }

    /// <summary>Names the vehicles of the stories that the player hasn't finished yet, and where they begin.</summary>
    static string TellOfOthers(int finished)
    {
        string[] others =
        [
            .. from track in Enumerable.Range(0, SpecialMissionManager.vehicleIds.Length)
            where
                track != finished
                && SpecialMissionManager.StageOf(track) < GarageManager.ProjectSteps
            select T(
                "StoryOther",
                VehicleNames.Of(new VehiclePreset(SpecialMissionManager.vehicleIds[track])),
                T(SpecialMissionManager.people[track]),
                T(SpecialMissionManager.levels[track])
            ),
        ];
        return others.Length > 0 ? $"{T("StoryOthers")} {string.Join(", ", others)}" : "";
    }

    void Say(string about, string work, string who, string face, string words, bool asks)
    {
        portrait.Sprite = Resources.Load<ImageTexture>(face) is { } picture
            ? Sprite.Of(picture)
            : null;
        (title.Content, body.Content) = (T(about), T(words));
        (name.Content, job.Content) = (T(who), T(work));
        ok.Active = !asks;
        answers.Active = asks;
        ways.Hide();
    }

    public override IEnumerable<string> Looks()
    {
        Say(
            "Special2Stage8",
            "StoryBrunoJob",
            "StoryBruno",
            "Interface/StoryBrunoGlad",
            "Special2Stage8_win",
            false
        );
        ShowPrize(new VehiclePreset(SpecialMissionManager.vehicleIds[2]));
        ShowNews(T("StoryPetrol", T("StoryBruno"), Amounts.Points(1800)), 165);
        ahead.Content = T("StoryHere", T("StoryBruno"));
        ahead.Object.Active = true;
        ways.Show(2, 9);
        yield return "Prize";
        ShowPrize(null);
        Say(
            "Special0Stage8",
            "StoryInesJob",
            "StoryInes",
            "Interface/StoryInesGlad",
            "Special0Stage0_text",
            false
        );
        ShowNews(TellOfProject(0, "LITTLE GRANDMOTHER", 80), 165);
        ahead.Content =
            $"{T("StoryNext", T("StoryInes"), Metres(1280))} {T("StoryWants", T("RarePartsOf", 1, 12))}";
        ways.Show(0, 0);
        yield return "";
        Say(
            "Special0Stage8",
            "StoryInesJob",
            "StoryInes",
            "Interface/StoryInesSerious",
            "Special0Stage0_text",
            true
        );
        ShowNews(T("StoryPromise", "LTV", 5, 4), 0);
        ahead.Object.Active = false;
        vehicle.Label = T("StoryBuyVehicle", Amounts.Amount(900, Currency.Gold));
        yield return "Asks";
        Say(
            "Special1Stage8",
            "StoryMartaJob",
            "StoryMarta",
            "Interface/StoryMartaSerious",
            "",
            false
        );
        body.Content = FavourList.Tell(1, 8);
        ways.Show(1, 8);
        ShowNews(T("StoryLetters", 10, 12), 0);
        yield return "Waits";
    }
}
