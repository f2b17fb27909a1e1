using System.Collections;

namespace Vostrane.Tests;

/// <summary>The way between scenes, what covers it, and what the player sees when it fails.</summary>
public sealed class SceneFlowTests : GameFixture
{
    public SceneFlowTests()
    {
        Scenes.Register("menu", LevelList.Menu, static _ => Empty());
        Scenes.Register("broken", 2, static _ => throw new InvalidDataException("no ground"));
    }

    static IEnumerator Empty()
    {
        yield break;
    }

    static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            Hands.Frame();
    }

    [Fact]
    public void ALevelThatFailsLeadsBackToTheMenuWithAMessage()
    {
        Ui.LoadLevel(1);
        Assert.True(Renderer.SceneIsCovered);
        Frames(30);
        Assert.True(GameStateManager.isMenu);
        Assert.Equal("LevelDamaged", Ui.queuedModalGetText);
    }

    [Fact]
    public void AnUnknownLevelLeavesThePlayerWhereHeIs()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.LevelSelectionMenu);
        Ui.LoadLevel(17);
        Frames(5);
        Assert.Equal((int)UIManager.MenusEnum.LevelSelectionMenu, Ui.currentMenu);
        Assert.True(Ui.Modals[(int)UIManager.ModalsEnum.SmallInfoModal]!.Active);
    }

    [Fact]
    public void EachLoadHasItsPictureAndAdviceStaysLongEnoughToBeRead()
    {
        List<(int, int)> shown = [];
        for (int i = 0; i < 4; i++)
        {
            if (i == 3)
                Frames(12 * 60);
            Ui.ShowMenuEnum(UIManager.MenusEnum.LoadingPanel);
            LoadingScreenManager screen = GameObject.FindFirst<LoadingScreenManager>()!;
            shown.Add((screen.currentBg, screen.currentHint));
            Assert.Single(screen.Backgrounds, static b => b.Active);
            Ui.ShowMenuEnum(UIManager.MenusEnum.MainMenu);
            Frames(2);
        }
        (int first, int hint) = shown[0];
        Assert.Equal(
            [
                (first, hint),
                ((first + 1) % 4, hint),
                ((first + 2) % 4, hint),
                ((first + 3) % 4, (hint + 1) % 8),
            ],
            shown
        );
    }

    [Theory]
    [InlineData(60, 2, 3, 3, true)]
    [InlineData(46, 1, 1, 2, true)]
    [InlineData(30, 0, 0, 0, false)]
    public void TheBenchmarkKeepsWhatTheMachineHoldsUpWith(
        int rate,
        int quality,
        int resolution,
        int shadows,
        bool effects
    )
    {
        GameStateManager.Instance.BenchmarkFps();
        for (int i = 0; i < rate * 6 && GameStateManager.Instance.fpsMeasure != null; i++)
            Loop.RunFrame(1f / rate);
        SettingsDataManager s = SettingsDataManager.Instance!;
        Assert.Null(GameStateManager.Instance.fpsMeasure);
        Assert.Equal(
            (quality, resolution, shadows, effects),
            (s.qualityLevel, s.resolutionLevel, s.shadowsLevel, s.postFxOn)
        );
    }
}
