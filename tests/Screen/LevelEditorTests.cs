/*
 * Works the level editor by simulated mouse and keys and checks the level draft behind it. The
 * constructor opens a generated level as a draft, loads the editor scene and waits for its menu.
 * The tests then make gestures through Stroke, Command and Choose and read the result from the
 * draft's level rather than from the screen. Until runs frames where a change of scene has to
 * finish first.
 */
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
        // The draft is opened ahead of the scene, so the tests hold the very object that the
        // editor works on.
        draft = LevelDraft.Open(new TerrainGenerator(new Landscape("Plain"), 3).Generate("Mine"));
        Scenes.Load(LevelList.Editor);
        Until(() => Ui.currentMenu == (int)UIManager.MenusEnum.LevelEditor);
    }

    public override void Dispose()
    {
        draft.Close();
        base.Dispose();
    }

    /// <summary>
    /// Stops as soon as the condition holds, after 1500 frames at the latest. Asking once more
    /// makes a wait that ran out fail here and not at some later check.
    /// </summary>
    static void Until(Func<bool> done)
    {
        for (int i = 0; i < 1500 && !done(); i++)
            Hands.Frame();
        Assert.True(done());
    }

    static void Command(Key letter)
    {
        // Control goes down a frame before the letter and comes up after it. Left down, it would
        // turn the next key of the test into a command too.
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
        // However many frames the button is held, the hill has to be one step of the history, as a
        // single undo below brings back the exact height.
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
        // The file may round, so two decimals are enough here, while undo and redo must match
        // exactly.
        Assert.Equal(raised, stored.HeightAt(place.X, place.Z), 2);

        VehicleSpawner.presetForNextLevel = new VehiclePreset(0);
        Hands.Press(Key.F5);
        Until(() => PlayerVehicle.IsReady && Ui.currentMenu == 17);
        Vector3 truck = PlayerVehicle.Object!.Position;
        // Measured over the ground only, so neither the hill's height nor the truck's counts.
        Assert.InRange(Vector2.Distance(new(truck.X, truck.Z), new(place.X, place.Z)), 0, 9);

        // The first Escape ends the drive and leads back to the same draft with its history, the
        // second one leaves the editor.
        Hands.Press(Key.Escape);
        Until(() => LevelEditor.Current != null && Ui.Opening.firstMenuShown);
        Assert.True(draft.History.CanUndo);
        Assert.Same(draft, LevelEditor.Current!.Draft);

        Hands.Press(Key.Escape);
        Until(() => Ui.isMenu && Ui.IsModalShown(UIManager.ModalsEnum.CustomLocalLevelSelection));
    }

    /// <summary>Presses the mouse at the first place and lets it go at the last.</summary>
    static void Stroke(params ReadOnlySpan<Vector2> places)
    {
        // The button isn't let go between the places, so several of them make one drag and a
        // single one makes a click.
        foreach (Vector2 place in places)
        {
            Hands.Frame(() => Input.MoveMouse(place));
            Hands.Frame(static () => Input.SetMouse(0, true));
            Hands.Frame();
        }
        Hands.Frame(static () => Input.SetMouse(0, false));
    }

    ITool Choose(Key key, string option, float value)
    {
        // The key comes first because it decides which tool is current. A label that the tool
        // lacks makes First throw.
        Hands.Press(key);
        ITool tool = LevelEditor.Current!.Tool;
        tool.Options.First(entry => entry.Label == option).Set(value);
        return tool;
    }

    [Fact]
    public void ARiverRunsDownhillInABedOfItsOwnAndIsRemovedAsAWhole()
    {
        Choose(Key.Digit6, "EditorKind", 1);
        Vector2 middle = new Vector2(Window.Size.Width, Window.Size.Height) / 2;
        // The generated level may have waters already, so only the difference belongs to the
        // river.
        int waters = draft.Level.Waters.Count;
        Stroke(
            middle - new Vector2(300, 0),
            middle - new Vector2(100, 20),
            middle,
            middle + new Vector2(250, 40)
        );
        LevelRiver river = Assert.Single(draft.Level.Rivers);
        Assert.True(draft.Level.Waters.Count > waters);
        // A point may lie 0.001 above the one before it, for rounding. The bed is checked between
        // the two ends only.
        for (int i = 1; i < river.Points.Count; i++)
        {
            Vector3 point = river.Points[i].Position;
            Assert.True(point.Y <= river.Points[i - 1].Position.Y + 0.001f);
            if (i + 1 < river.Points.Count)
                Assert.True(draft.Level.HeightAt(point.X, point.Z) < point.Y);
        }
        new LevelItem(draft.Level.Rivers, river).RemoveFrom(draft.Level);
        Assert.Equal(waters, draft.Level.Waters.Count);
    }

    [Fact]
    public void ARoadForksFromAnotherAndJoinsItAgain()
    {
        Vector2 middle = new Vector2(Window.Size.Width, Window.Size.Height) / 2;
        (Vector2 left, Vector2 right) = (
            middle - new Vector2(300, 0),
            middle + new Vector2(300, 0)
        );
        // The generated roads would be in the way of the clicks.
        draft.Level.Roads.Clear();
        Hands.Press(Key.Digit7);
        Stroke(left);
        Stroke(middle);
        Stroke(right);
        Assert.Single(draft.Level.Roads);
        // The second road begins and ends on places of the first, with a detour between them, and
        // has to count as a road of its own.
        Stroke(middle);
        Stroke(middle + new Vector2(150, 120));
        Stroke(right);
        Assert.Equal(2, draft.Level.Roads.Count);
        List<Vector3> first = draft.Level.Roads[0].Points;
        List<Vector3> second = draft.Level.Roads[1].Points;
        // Contains compares exactly, so the roads must share the points where they meet. Lying
        // close by isn't enough.
        Assert.Contains(second[0], first);
        Assert.Contains(second[^1], first);
    }

    [Fact]
    public void AFrameChoosesSeveralThingsThatAreRemovedTogether()
    {
        Vector2 middle = new Vector2(Window.Size.Width, Window.Size.Height) / 2;
        int before = draft.Level.Places.Count;
        Hands.Press(Key.Digit4);
        Stroke(middle - new Vector2(160, 0));
        Stroke(middle + new Vector2(160, 0));
        Assert.Equal(before + 2, draft.Level.Places.Count);
        Hands.Press(Key.Digit1);
        // The frame reaches 420 to either side, so it holds both places set at 160. It may catch
        // generated ones too, hence a range instead of a count.
        Stroke(middle + new Vector2(-420, -90), middle + new Vector2(420, 260));
        Hands.Press(Key.Delete);
        Assert.InRange(draft.Level.Places.Count, 0, before);
        Command(Key.Z);
        Assert.Equal(before + 2, draft.Level.Places.Count);
    }

    [Fact]
    public void HeightsComeFromAFileOfThePlayer()
    {
        string folder = Directory
            .CreateDirectory(Path.Combine(DataFolder.Path, "heights"))
            .FullName;
        // Four heights of two bytes: the first row stays 0, the second becomes 0xFFFF. Spread over
        // a height of 40, that gives 20 halfway and 40 at the far edge.
        byte[] raw = new byte[2 * 2 * 2];
        // The land rises from the south to the north.
        raw.AsSpan(4).Fill(0xFF);
        File.WriteAllBytes(Path.Combine(folder, "Slope.r16"), raw);
        ITool tool = Choose(Key.Digit2, "EditorShape", 6);
        tool.Options.First(static option => option.Label == "EditorHeight").Set(40);
        tool.Options.First(static option => option.Label == "EditorTakeHeights").Set(0);
        LevelFile level = draft.Level;
        float south = level.HeightAt(level.Size / 2, 0);
        Assert.Equal(20, level.HeightAt(level.Size / 2, level.Size / 2) - south, 0.1f);
        Assert.Equal(40, level.HeightAt(level.Size / 2, level.Size) - south, 0.1f);
    }
}
