using Vostrane.Backend;
using Amounts = Vostrane.Game.Amounts;

namespace Vostrane.Tests;

/// <summary>What the screen after a run tells.</summary>
public sealed class ResultTests : GameFixture
{
    [Theory]
    [InlineData(0, "0")]
    [InlineData(1, "1st")]
    [InlineData(22, "22nd")]
    [InlineData(23, "23rd")]
    [InlineData(11, "11th")]
    [InlineData(113, "113th")]
    [InlineData(101, "101st")]
    public void PlacesAreSaidAsPeopleSayThem(int place, string said) =>
        Assert.Equal(said, Amounts.AddOrdinal(place));

    [Theory]
    [InlineData(0, "0")]
    [InlineData(750, "750")]
    [InlineData(-1200, "-1 200")]
    [InlineData(1234567, "1 234 567")]
    public void AmountsAreWrittenInGroupsOfThree(int amount, string written) =>
        Assert.Equal(written, Labels.Grouped(amount));

    [Fact]
    public void ThePlayerIsToldOnlyHowFarHisOwnChoiceIs()
    {
        GarageManager.Instance.garageData.ownedVehicles = [new VehiclePreset(29)];
        NativeManager.playerData.score = 12_000;
        Assert.Null(SavingsGoal.Find());
        SavingsGoal.Choose(new("Roof rack", 15_000));
        Assert.Contains("3 000", SavingsGoal.Find()!.Value.Tell(false));
        // Each gold stands for 750 points.
        Fund(2, 0);
        Gold();
        Assert.Contains("1 500", SavingsGoal.Find()!.Value.Tell(true));
        NativeManager.playerData.score = 15_000;
        Assert.DoesNotContain("000", SavingsGoal.Find()!.Value.Tell(false));
        SavingsGoal.Reach("Roof rack");
        Assert.Null(SavingsGoal.Find());
    }

    [Fact]
    public void ARewardNeverReadsAsNothing()
    {
        GameObject root = new("WinMenu", Ui.canvasParent) { Active = false };
        WinScreen screen = new(root, Ui);
        screen.Show(new(MissionKind.Race, 1) { Place = 2, Reward = 20_000 });
        root.Active = true;
        for (int i = 0; i < 150; i++)
        {
            Hands.Frame();
            Assert.False(Hands.Reads(Amounts.Points(0)));
        }
        Assert.Equal(
            2,
            root.GetAllInChildren<Text>(false)
                .Count(static text => text.Content == Amounts.Points(20_000))
        );
        screen.Show(new(MissionKind.Race, 1) { Place = 2 });
        Assert.False(Hands.Reads(Amounts.Points(0)));
    }

    [Fact]
    public void TheRightKeyStopsAtTheLastButton()
    {
        GameObject root = new("WinMenu", Ui.canvasParent) { Active = false };
        new WinScreen(root, Ui).Show(new(MissionKind.Race, 1) { Place = 2, Reward = 900 });
        root.Active = true;
        Hands.Frame();
        root.Get<CanvasGroup>()!.TakesKeys = true;
        Button home = root.GetAllInChildren<Button>(false)
            .Single(static button => button.Label == Labels.T("GoHome"));
        home.Focus();
        Hands.Press(Key.Right);
        Assert.Same(home, Interface.Focused);
    }

    [Theory]
    [InlineData(false, "DerbyDestroyed")]
    [InlineData(true, "Finish")]
    public void OnlyWhoArrivesReadsFinish(bool isRace, string words)
    {
        FinishScreen screen = new(new("FinishBlocker", Ui.canvasParent), Ui);
        screen.Show(
            new(isRace ? MissionKind.Race : MissionKind.Derby, 1) { Place = 2, IsWrecked = !isRace }
        );
        Assert.True(Hands.Reads(Labels.T(words)));
        Assert.Equal(isRace, Hands.Reads(Labels.T("Finish")));
    }

    [Fact]
    public void TheDaysEventTellsByHowMuchItsGoldWasMissed()
    {
        WinScreen screen = new(new("WinMenu", Ui.canvasParent), Ui);
        RunResult run = new(MissionKind.Run, 1)
        {
            IsDaily = true,
            Seconds = 85,
            Target = 78,
            Reward = 6250,
            Told = new(RunKind.Run, 2500)
            {
                Seconds = 85,
                Target = 78,
                Limit = 120,
                IsDaily = true,
            },
        };
        string missed = Labels.T("EventGoldMissed", Amounts.Amount(18, Currency.Gold), 7);
        DailyEvent.Current.dailyRacePending = false;
        screen.Show(run);
        Assert.True(Hands.Reads(missed));
        screen.Show(
            run with
            {
                Seconds = 78,
                Bonus = new(18, 0, 0),
                Told = run.Told! with { Seconds = 78 },
            }
        );
        Assert.False(Hands.Reads(missed));
        string usual = Labels.T("GoldMissed", "1:25", "1:18", Amounts.Amount(6, Currency.Gold));
        Assert.False(Hands.Reads(usual));
        screen.Show(run with { IsDaily = false, Told = run.Told! with { IsDaily = false } });
        Assert.False(Hands.Reads(missed));
        Assert.True(Hands.Reads(usual));
    }

    [Fact]
    public void WhoSlidOffTheRoadIsOfferedHelpTwice()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.WinMenu);
        WinScreen screen = Ui.ScreenOf<WinScreen>(UIManager.MenusEnum.WinMenu);
        RunResult race = new(MissionKind.Race, 1) { Place = 3, Reward = 300 };
        RunResult slid = race with { LostBy = (Setback.BesideTheRoad, 24) };
        string offer = Labels.T("CatchMySlides");
        screen.Show(race with { LostBy = (Setback.Hits, 24) });
        Assert.Null(Hands.Find(offer));
        screen.Show(slid);
        Assert.NotNull(Hands.Find(offer));
        screen.Show(race);
        Assert.Null(Hands.Find(offer));
        screen.Show(slid);
        for (int i = 0; i < 120; i++)
            Hands.Frame();
        // One press up more than needed doesn't lead on to another button.
        foreach (PadButton press in (PadButton[])[PadButton.Up, PadButton.Up, PadButton.South])
            Hands.Press(press);
        Assert.True(SettingsDataManager.arcaderOn.Value);
        Assert.True(Hands.Reads(Labels.T("CatchesSlides")) && Hands.Find(offer) is null);
        SettingsDataManager.arcaderOn.Value = false;
        screen.Show(slid);
        Assert.Null(Hands.Find(offer));
    }

    [Fact]
    public void AWreckKeepsItsPlaceAndTheNextRaceForgetsIt()
    {
        GameObject root = new("WinMenu", Ui.canvasParent);
        WinScreen screen = new(root, Ui);
        RunResult derby = new(MissionKind.Derby, 1)
        {
            Place = 1,
            Reward = 750,
            KillPoints = 500,
            Bonus = new(3, 0, 0),
        };
        screen.Show(derby with { Place = 2, IsWrecked = true, Bonus = default });
        Assert.True(Hands.Reads("2nd") && Hands.Reads(Labels.T("YourVehicleDestroyed")));
        Assert.False(Hands.Reads(Labels.T("GoldBonus")));
        Assert.Equal(Labels.T("TryAgain"), FirstChoice());
        screen.Show(derby);
        Assert.Equal(Labels.T("DriveOn"), FirstChoice());
        Assert.True(Hands.Reads("1st") && !Hands.Reads(Labels.T("YourVehicleDestroyed")));
        Assert.True(Hands.Reads(Amounts.Points(750)));
        Assert.True(Hands.Reads(Labels.T("GoldBonus")));
        Assert.False(Hands.Reads(Labels.T("RarePartBonus")));

        // Who has wrecked them all, or nearly, is told why that brought no rare part, once he knows what that is.
        FinishedRun told = new(RunKind.Derby, 750)
        {
            Place = 1,
            Kills = 3,
            Rivals = 3,
        };
        screen.Show(derby with { Kills = 3, Told = told, FairLevel = 2 });
        Assert.False(Hands.Reads(Labels.T("NoPartEngine", 2)));
        Preferences.SetBool("toldOfRareParts", true);
        screen.Show(derby with { Kills = 3, Told = told, FairLevel = 2 });
        Assert.True(Hands.Reads(Labels.T("NoPartEngine", 2)));
        screen.Show(derby with { Kills = 3, Told = told, Bonus = new(3, 1, 0) });
        Assert.False(Hands.Reads(Labels.T("NoPartEngine", 0)));

        RunResult run = new(MissionKind.Run, 1)
        {
            Told = new(RunKind.Run, 900) { Target = 80, Limit = 100 },
        };
        screen.Show(run);
        Assert.True(Hands.Reads(Labels.T("PartForTime", "1:04")));
        screen.Show(run with { Bonus = new(1, 1, 0) });
        Assert.False(Hands.Reads(Labels.T("PartForTime", "1:04")));

        // The account tells the gold that was just won only after the result has opened.
        SavingsGoal.Choose(new("Roof rack", 15_000));
        MoneyManager.Instance!.refG(0);
        screen.Show(derby);
        MoneyManager.Instance.refG(7);
        Ui.RefreshScreens();
        Assert.True(Hands.Reads(SavingsGoal.Find()!.Value.Tell(true)));

        string FirstChoice() =>
            root.GetAllInChildren<Button>().Single(static way => way.IsFirst).Label;
    }
}
