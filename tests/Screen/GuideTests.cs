using System.Collections;
using static Vostrane.Game.UIManager;

namespace Vostrane.Tests;

/// <summary>What newcomers see first, and the guide who leads them.</summary>
public sealed class GuideTests : GameFixture
{
    const int Level = 3;

    static IEnumerator Empty()
    {
        yield break;
    }

    void Enter(int scene, int stage)
    {
        Scenes.Register("place", scene, static _ => Empty());
        Session.Current.InitFtue();
        Session.Current.GoOnWithFtue(stage);
        GameStateManager.Instance.LoadSceneConservatively(scene);
        Frames(60);
    }

    static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            Hands.Frame();
    }

    bool IsShown(ModalsEnum modal) => Ui.Modals[(int)modal] is { Active: true };

    [Theory]
    [InlineData(LevelList.Menu, 1, MenusEnum.FtueMenu, false)]
    [InlineData(Level, 2, MenusEnum.InGameUI, true)]
    [InlineData(LevelList.Menu, 3, MenusEnum.VehicleShopCategories, true)]
    public void TheLessonDecidesWhatASceneBeginsWith(
        int scene,
        int stage,
        MenusEnum first,
        bool isOpen
    )
    {
        Enter(scene, stage);
        Assert.Equal(first, Ui.Opening.FirstMenu);
        Assert.Equal(isOpen, Ui.currentMenu == (int)first);
    }

    [Fact]
    public void TheFirstDriveWaitsForThoseWhoLookUpTheControls()
    {
        Enter(Level, 2);
        Assert.True(Session.Current.ftueMissionPause);
        Ui.Pause.ShowControlsModalWithOutCheck();
        Hands.Frame();
        Hands.Press(Key.Enter);
        Assert.False(IsShown(ModalsEnum.ControlsModal));
        Assert.False(Session.Current.ftueMissionPause);
    }

    [Fact]
    public void AFailedFirstDriveIsTriedAgainOrLeftForHome()
    {
        Enter(Level, 2);
        Ui.ShowMenuEnum(MenusEnum.FailMenu);
        Assert.Null(Hands.Find("Drive on"));
        Assert.NotNull(Hands.Find("Back to the yard"));
        Hands.Press(Key.Escape);
        Assert.Equal(MenusEnum.InGameUI, (MenusEnum)Ui.currentMenu);
        Ui.Pause.OpenPauseMenu();
        Assert.NotNull(Hands.Find("Back to the yard"));
    }

    [Fact]
    public void TheGuidesFirstWordsAreOnTheScreen()
    {
        Ui.ShowMenuEnum(MenusEnum.MainMenu);
        Frames(30);
        Ui.Lesson.SetFtueTargeterTarget(
            GameObject.FindAll<Button>().First(static b => b.Icon != null).Area,
            "Look"
        );
        Frames(2);
        Text words = GameObject.FindAll<Text>().Single(static text => text.Content == "Look");
        Assert.InRange(words.Area.ScreenRect.X, 0, 1000);
    }

    [Fact]
    public void AFrameLeavesOnlyWhatItLiesOverToHands()
    {
        Ui.ShowMenuEnum(MenusEnum.MainMenu);
        Frames(30);
        Button[] lines = [.. GameObject.FindAll<Button>().Where(static b => b.Icon != null)];
        (Button target, Button other) = (lines[1], lines[2]);
        target.Object.Active = false;
        Ui.Lesson.SetFtueTargeterTarget(target.Area);
        Assert.False(IsShown(ModalsEnum.HighlightBlocker));
        target.Object.Active = true;
        target.Object.LocalScale = new Vector3(1.5f);
        Ui.Lesson.SetFtueTargeterTarget(target.Area);
        Frames(2);
        Rect frame = Ui
            .canvasParent.Find("HighlightBlocker")!
            .Find("Targeter")!
            .Get<RectArea>()!
            .Rect;
        Assert.InRange(Vector2.Distance(target.Area.Rect.Centre, frame.Centre), 0, 0.01f);
        Assert.Equal(target.Area.Rect.Width * 1.5f, frame.Width, 0.01f);
        Assert.Same(target, Interface.ControlAt(target.Area.ScreenRect.Centre));
        Assert.Null(Interface.ControlAt(other.Area.ScreenRect.Centre));
        bool isUsed = false;
        target.OnClick = () => isUsed = true;
        Ui.Lesson.SetFtueTargeterTarget(target.Area, "Look", isFree: true);
        Frames(2);
        Assert.Same(other, Interface.ControlAt(other.Area.ScreenRect.Centre));
        Ui.Lesson.SetFtueTargeterTarget(target.Area);
        Frames(2);
        Hands.Press(Key.Enter);
        Hands.Press(Key.Enter);
        Assert.True(isUsed);
        Ui.ShowCharacterMessage("Look", "There", null);
        Assert.False(IsShown(ModalsEnum.HighlightBlocker));
        Frames(30);
        Hands.Press(Key.Enter);
        Assert.False(IsShown(ModalsEnum.CharacterMessage));
    }
}
