using static Vostrane.Game.UIManager;

namespace Vostrane.Tests;

/// <summary>From the choice of a mission to its reward, as a player goes.</summary>
public sealed class MissionRoadTests : GameFixture
{
    readonly MissionSelectionManager missions;

    public MissionRoadTests()
    {
        ModelTemplates.Install();
        LevelList.Register();
        missions = Ui.Get<MissionSelectionManager>()!;
    }

    static MissionController Control => MissionController.Current!;

    MenusEnum Menu => (MenusEnum)Ui.currentMenu;

    static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            Hands.Frame();
    }

    static void Until(Func<bool> done)
    {
        for (int i = 0; i < 2000 && !done(); i++)
            Hands.Frame();
        Assert.True(done());
    }

    Mission Running()
    {
        Until(static () => MissionController.Current is { restrictMissionStarts: true });
        return Control.activatedMission!;
    }

    [Fact]
    public void AChosenMissionStartsInItsLevelPaysOnceAndCanBeTriedAgain()
    {
        MoneyManager wallet = MoneyManager.Instance!;
        wallet.score = 0;
        missions.PreselectMissionAndLoadLevel(1, 0, 0);
        Assert.Equal(MenusEnum.LoadingPanel, Menu);
        Mission run = Running();
        Assert.Equal(1, run.missionIndex);
        Until(() => Menu == MenusEnum.InGameUI);
        Until(() => Ui.controlUIManager!.GameTimerText.Object.ActiveInHierarchy);
        Assert.Equal("1:00", Ui.controlUIManager!.GameTimerText.Content);

        run.EndMission(40);
        Assert.Equal(MenusEnum.FinishBlocker, Menu);
        Until(() => Menu == MenusEnum.WinMenu);
        // 20 of 60 seconds with 39 to beat: the bonus is limited to a fifth.
        Assert.Equal(run.missionReward * 6 / 5, wallet.score);
        Assert.Equal("0:20", Ui.WinMenuTimeText.Content);
        Assert.Equal(40, Preferences.GetInt("Forest_GravelDash_highscore"));
        Frames(150);
        Assert.StartsWith("1 200", Ui.WinMenuMissionRewardText.Content.Trim());

        Hands.Press(Key.Enter);
        Assert.Equal(MenusEnum.InGameUI, Menu);
        // The marker's sign was never seen before: it must not come back blank.
        Assert.NotNull(run.MissionTextScript!.GroupToFade.Material.GetTexture("_MainTex"));
        Assert.All(Control.missionslist, static mission => Assert.True(mission.Enabled));

        missions.StartAgain();
        Assert.Same(run, Running());
        run.FailMission(Mission.OutOfTime);
        Assert.Equal(
            (MenusEnum.FailMenu, TextManager.GetText("FAILTEXT1")),
            (Menu, Ui.FailMenuReasonText.Content)
        );
        Frames(5);
        Hands.Press(Key.Enter);
        Assert.Same(run, Running());
        Assert.Equal(run.missionReward * 6 / 5, wallet.score);
        run.FailMission(Mission.Cancelled);
    }

    void StandAt(Mission mission)
    {
        mission.tPlayer!.Position = mission.Position + Vector3.UnitY;
        mission.tPlayer.Get<RigidBody>()!.Velocity = Vector3.Zero;
        Frames(30);
    }

    [Fact]
    public void AMarkersOfferWaitsWhileAMenuIsOpenAndARestartMendsTheVehicle()
    {
        missions.PreselectMissionAndLoadLevel(1, 0, 0);
        Running();
        Control.CancelMission();
        Until(static () => Control.missionslist.All(static mission => mission.started));
        Mission race = Array.Find(Control.missionslist, static mission => mission.onlyRace)!;
        StandAt(race);
        Assert.Equal(ModalsEnum.ShowRaceInfoModal, (ModalsEnum)Ui.currentModal);
        Ui.OpenPauseMenu();
        Frames(3);
        // Goes on with the drive; the same key starts what a marker offers.
        Hands.Press(Key.Enter);
        Assert.Equal((MenusEnum.InGameUI, false), (Menu, Control.restrictMissionStarts));
        Frames(5);
        Assert.Equal(ModalsEnum.ShowRaceInfoModal, (ModalsEnum)Ui.currentModal);
        Hands.Press(Key.Enter);
        Assert.Same(race, Running());

        Wheel wheel = race.tPlayer!.Get<Axles>()!.allWheels[0];
        wheel.BreakWheel(true, true);
        Control.RestartMission();
        Assert.Same(race, Running());
        Assert.False(wheel.isBroken);
        Control.CancelMission();
        Frames(2);
        Assert.Null(GameObject.FindFirst<SimpleAICarController>());
    }
}
