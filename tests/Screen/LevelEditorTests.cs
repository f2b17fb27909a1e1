namespace Vostrane.Tests;

/// <summary>The level editor, worked by mouse and keys.</summary>
public sealed class LevelEditorTests : GameFixture
{
    readonly LevelDraft draft;

    public LevelEditorTests()
    {
        ModelTemplates.Install();
        ImageTexture.Install();
        LevelList.Register();
        draft = LevelDraft.Open(new TerrainGenerator(new Landscape("Plain"), 3).Generate("Mine"));
        Scenes.Load(LevelList.Editor);
        Until(() => Ui.currentMenu == (int)UIManager.MenusEnum.LevelEditor);
    }

    public override void Dispose()
    {
        draft.Close();
        base.Dispose();
    }

    static void Until(Func<bool> done)
    {
        for (int i = 0; i < 1500 && !done(); i++)
            Hands.Frame();
        Assert.True(done());
    }

    static void Command(Key letter)
    {
        Hands.Frame(() => Input.SetKey(Key.LeftControl, true));
        Hands.Press(letter);
        Hands.Frame(() => Input.SetKey(Key.LeftControl, false));
    }

    [Fact]
    public void AHillIsRaisedUndoneSavedAndDrivenTo()
    {
        Vector2 middle = new Vector2(Window.Size.Width, Window.Size.Height) / 2;
        Hands.Frame(() => Input.MoveMouse(middle));
        Vector3 place = LevelEditor.InView().Position;
        float before = draft.Level.HeightAt(place.X, place.Z);
        Hands.Frame(() => Input.SetMouse(0, true));
        for (int i = 0; i < 40; i++)
            Hands.Frame();
        Hands.Frame(() => Input.SetMouse(0, false));
        float raised = draft.Level.HeightAt(place.X, place.Z);
        Assert.InRange(raised - before, 0.5f, 10);

        Command(Key.Z);
        Assert.Equal(before, draft.Level.HeightAt(place.X, place.Z));
        Command(Key.Y);
        Assert.Equal(raised, draft.Level.HeightAt(place.X, place.Z));

        Assert.False(draft.History.IsSaved);
        Command(Key.S);
        Assert.True(draft.History.IsSaved);
        LevelFile stored = LevelShelf.Read(LevelShelf.PathOf("Mine"));
        Assert.Equal(raised, stored.HeightAt(place.X, place.Z), 2);

        VehicleSpawner.presetForNextLevel = new VehiclePreset(0);
        Hands.Press(Key.F5);
        Until(() => PlayerVehicle.IsReady && Ui.currentMenu == 17);
        Vector3 truck = PlayerVehicle.Object!.Position;
        Assert.InRange(Vector2.Distance(new(truck.X, truck.Z), new(place.X, place.Z)), 0, 9);

        Hands.Press(Key.Escape);
        Until(() => LevelEditor.Current != null && Ui.Opening.firstMenuShown);
        Assert.True(draft.History.CanUndo);
        Assert.Same(draft, LevelEditor.Current!.Draft);
    }
}
