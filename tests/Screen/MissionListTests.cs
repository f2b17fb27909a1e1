/*
 * Drives the mission selection screen over seven made-up levels, and checks rules for difficulty,
 * rewards and remembered choices beside it. The constructor fills the manager and opens the menu;
 * the screen's tests then pick a kind and a level through Screen and read the outcome from Rows,
 * the panel or the focus. Progress is written straight into playerData3, and the kind is selected
 * again afterwards so that the list takes it in.
 */
namespace Vostrane.Tests;

/// <summary>The lists of missions and what they open.</summary>
public sealed class MissionListTests : GameFixture
{
    readonly MissionSelectionManager missions;

    public MissionListTests()
    {
        missions = Ui.Get<MissionSelectionManager>()!;
        missions.allMissionInfos = [.. Enumerable.Range(1, 7).Select(static level => Level(level))];
        missions.inited = true;
        Ui.ShowMenuEnum(UIManager.MenusEnum.MainMenuMissionSelect);
    }

    /// <summary>
    /// Indices 1 to 9 are named as runs and 11 to 15 as crawls; 10 is left out. Level 6 gets only
    /// races, and only levels 3 and 5 have a derby, so stepping through the levels meets gaps.
    /// </summary>
    static SerializedMissionInfoContainer Level(int level) =>
        new()
        {
            missionInfos =
            [
                .. Enumerable
                    .Range(1, 15)
                    .Where(n => n != 10 && level != 6)
                    .Select(n => new SerializedMissionInfo
                    {
                        missionIndex = n,
                        levelIndex = level,
                        missionName = n > 10 ? $"L{level}_Crawl{n}" : $"L{level}_Run{n}",
                        timeLimit = 300,
                        targetTime = 200,
                    }),
            ],
            raceInfos =
            [
                .. Enumerable
                    .Range(1, 6)
                    .Select(n => new SerializedMissionInfo { missionType = 1, levelIndex = level }),
            ],
            derbyInfos = level is 3 or 5 ? [new() { missionType = 2, levelIndex = 5 }] : [],
        };

    AllMissionsScreen Screen =>
        Ui.ScreenOf<AllMissionsScreen>(UIManager.MenusEnum.MainMenuMissionSelect);

    MissionPanelScript[] Rows =>
        [.. Ui.canvasParent.GetAllInChildren<MissionPanelScript>().Where(static r => r != null)];

    [Fact]
    public void WhatGoesOnlyOnceCannotBeStartedAgain()
    {
        missions.allMissionInfos[0].missionInfos = [missions.allMissionInfos[0].missionInfos[0]];
        foreach (bool isWon in (bool[])[false, true])
        {
            // The unspent case has to come first, because the mark stays in the progress once it
            // is kept.
            if (isWon)
                NativeManager.playerData3.Progress.KeepSpent("L1_Run1");
            Screen.SelectKind(MissionKind.Run);
            Screen.ShowLevel(0);
            Hands.Frame();
            Assert.Equal(isWon, Hands.Find(Labels.T("StartMission")) == null);
        }
    }

    [Fact]
    public void EnterOnAMissionLeadsToTheButtonThatStartsIt()
    {
        Screen.SelectKind(MissionKind.Run);
        Screen.ShowLevel(0);
        Hands.Press(Key.Down, Key.Down);
        Selectable row = Interface.Focused!;
        Hands.Press(Key.Enter);
        Assert.Equal(Labels.T("StartMission"), Interface.Focused!.Label);
        Hands.Press(Key.Left);
        Assert.Same(row, Interface.Focused);
        // Whoever looks above that button for an upgrade must not end on another mission.
        Hands.Press(Key.Enter, Key.Up, Key.Down);
        Assert.True(row is Button { IsChosen: true });
    }

    [Fact]
    public void LevelsFollowEachOtherButForThoseWithoutTheKind()
    {
        Screen.SelectKind(MissionKind.Run);
        // Levels count from 0 here, so 3 is level 4. Level 6, at index 5, has no runs and is
        // passed over, and after index 6 comes 0 again.
        Screen.ShowLevel(3);
        Screen.CycleLevels(true);
        Assert.Equal(4, Screen.Level);
        Screen.CycleLevels(true);
        Assert.Equal(6, Screen.Level);
        Screen.CycleLevels(true);
        Assert.Equal(0, Screen.Level);
        Screen.CycleLevels(false);
        Assert.Equal(6, Screen.Level);
        Screen.SelectKind(MissionKind.Race);
        Assert.Equal(6, Screen.Level);
        // Level 7 has no derby, so the choice can't stay at 6 as it did for races; only indices 2
        // and 4 are left.
        Screen.SelectKind(MissionKind.Derby);
        Assert.Equal(2, Screen.Level);
        Screen.CycleLevels(true);
        Assert.Equal(4, Screen.Level);
        Screen.CycleLevels(true);
        Assert.Equal(2, Screen.Level);
    }

    [Fact]
    public void CrawlsOpenOneByOneAndARecordProvesOne()
    {
        Screen.SelectKind(MissionKind.Crawl);
        Hands.Frame();
        // With nothing done three crawls are open. The fourth takes one completion and the fifth
        // two.
        Assert.Equal([true, true, true, false, false], Rows.Select(IsOpen));
        Assert.Equal(
            TextManager.GetText("MoreCompletionsRequired").Replace("{0}", "2"),
            Rows[4].UnlockerText.Content
        );
        // 120 are the seconds left of 300, so the drive took 180, which the panel shows below as
        // 3:00. That is within the target of 200.
        NativeManager.playerData3.Progress.KeepTime("L1_Crawl11", 120);
        Screen.SelectKind(MissionKind.Crawl);
        Hands.Frame();
        Assert.Equal([true, true, true, true, false], Rows.Select(IsOpen));
        Assert.Equal([true, false, false, false, false], Rows.Select(static r => r.Tick.Active));
        Assert.Equal(1, NativeManager.playerData3.auxData[29, 11]);
        // The first that isn't done is shown.
        Assert.Equal("-:--", Screen.Panel.HighScoreNumbersText.Content);
        Rows[0].MissionPanelButton.OnClick!();
        Assert.Equal("3:00", Screen.Panel.HighScoreNumbersText.Content);
        Assert.Equal(Tone.Good, Screen.Panel.HighScoreNumbersText.Tone);

        static bool IsOpen(MissionPanelScript row) => row.MissionPanelButton.Interactable;
    }

    /// <summary>
    /// The same skill can read differently by level: 4 gives Med in level 4 and Hard in level 7. An
    /// empty id expects no text, as for skill 6 in level 3.
    /// </summary>
    [Theory]
    [InlineData(1, 0, "Easy")]
    [InlineData(1, 2, "Hard")]
    [InlineData(4, 4, "Med")]
    [InlineData(6, 3, "Med")]
    [InlineData(7, 4, "Hard")]
    [InlineData(3, 6, "")]
    [InlineData(8, 1, "")]
    public void HowHardRivalsAreDependsOnTheLevel(int level, int skill, string id) =>
        Assert.Equal(
            id == "" ? "" : TextManager.GetText(id),
            MissionSelectionManager.GetLevelDifficulty(level, skill)
        );

    /// <summary>
    /// Looks within one list for a harder race that pays less than 200 more than an easier one.
    /// Easier means that neither rivals nor target time exceed the other's, and that the rivals are
    /// weaker or the target is over 30 seconds shorter. If rivals of level 1 pay 1000, those of
    /// level 2 at the same target must pay at least 1200. No race counts as easier than itself.
    /// </summary>
    [Fact]
    public void StrongerRivalsAndLongerRacesPayMoreInEveryLevel()
    {
        foreach (LevelTraits level in LevelList.Levels)
        {
            SerializedMissionInfoContainer offers = MissionSelectionManager.ReadLevel(level);
            foreach (
                List<SerializedMissionInfo> list in (List<SerializedMissionInfo>[])
                    [offers.raceInfos, offers.derbyInfos]
            )
            foreach (SerializedMissionInfo hard in list)
                Assert.DoesNotContain(
                    list,
                    easy =>
                        easy.aiLevel <= hard.aiLevel
                        && easy.targetTime <= hard.targetTime
                        // Some races have no target time, so they can't be compared with others.
                        && easy.targetTime > 0 == hard.targetTime > 0
                        && (easy.aiLevel < hard.aiLevel || easy.targetTime + 30 < hard.targetTime)
                        && easy.missionReward + 200 > hard.missionReward
                );
        }
    }

    [Fact]
    public void WhatWasChosenIsRememberedUntilItsLevelStands()
    {
        Ui.MissionStart.GoTo(5, 2, 0);
        Assert.Equal(
            (5, 2, 0, true),
            (
                Session.Current.selectedLevel,
                Session.Current.selectedMissionType,
                Session.Current.selectedMission,
                Session.Current.preselectedMission
            )
        );
        // The test ends without waiting for a level to take up the choice, so it clears the mark
        // itself.
        Session.Current.preselectedMission = false;
    }
}
