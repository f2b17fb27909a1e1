namespace Vostrane.Tests;

public sealed class InterfaceTests
{
    readonly GameObject root;

    public InterfaceTests()
    {
        Loop.Reset();
        root = new GameObject("Screen");
        root.Add<Canvas>();
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1920, 1080)]
    [InlineData(2560, 1080)]
    public void EveryPieceHasRoomAndCanBeReached(int width, int height)
    {
        GameObject.Destroy(root);
        Gallery.Build();
        Assert.Empty(Interface.Check(width, height));
    }

    [Fact]
    public void ChecksFindCutAndOverlappingTextAndLostControls()
    {
        root.AddText("Far too long for so little room").Area.Pin(0, 0, 60, 40);
        root.AddText("One").Area.Pin(0.5f, 0.5f, 200, 40);
        root.AddText("Two").Area.Pin(0.5f, 0.5f, 200, 40);
        List<string> faults = Interface.Check(1920, 1080);
        Assert.Contains(faults, f => f.Contains("too little room"));
        Assert.Contains(faults, f => f == "'Two' lies over 'One'");
    }

    [Fact]
    public void TheSmallMapCanShowWhatLiesAtItsRim()
    {
        GameObject place = new("Map", root);
        place.Add<RectArea>().Pin(0, 0, 220, 220);
        MapView map = place.Add<MapView>();
        for (float metres = 110; metres < 130; metres += 0.2f)
            map.Finds.Add((new Vector2(0, metres), 1, Color.White));
        string file = Path.GetTempFileName();
        Interface.SavePicture(file, 1920, 1080);
        Assert.True(new FileInfo(file).Length > 0);
        File.Delete(file);
    }

    [Fact]
    public void TheWholeMapGrowsAroundThePointerAndShrinksBackIntoItsFrame()
    {
        GameObject place = new("Map", root);
        place.Add<RectArea>().Pin(0, 0, 410, 410);
        MapView map = place.Add<MapView>();
        map.Span = 0;
        Hands.Frame();
        (Vector2 pointer, Vector2 corner) = (new(300, 100), new(5, 5));
        (Vector2 below, Vector2 far) = (map.PlaceAt(pointer), map.PlaceAt(corner));
        map.ZoomAt(pointer, 3);
        Assert.InRange(Vector2.Distance(below, map.PlaceAt(pointer)), 0, 0.1f);
        Assert.True(Vector2.Distance(far, map.PlaceAt(corner)) > 100);
        map.ZoomAt(corner, -9);
        Assert.InRange(Vector2.Distance(far, map.PlaceAt(corner)), 0, 0.1f);
    }

    [Fact]
    public void AKeyPressedAndReleasedWithinAFrameCounts()
    {
        Hands.Frame(() =>
        {
            Input.SetKey(Key.R, true);
            Input.SetKey(Key.R, false);
        });
        Assert.Equal((true, true, false), Now());
        Hands.Frame();
        Assert.Equal((false, false, true), Now());
        Hands.Frame();
        Assert.Equal((false, false, false), Now());

        static (bool, bool, bool) Now() =>
            (Input.Pressed(Key.R), Input.Held(Key.R), Input.Released(Key.R));
    }

    [Fact]
    public void ClicksDuringLongFramesAreNeitherLostNorRepeated()
    {
        int clicks = 0;
        Button button = root.AddButton("Once more", () => clicks++);
        button.Area.Pin(0.5f, 0.5f, 400, 100);
        Hands.Frame();
        Hands.Frame(() => Input.MoveMouse(button.Area.ScreenRect.Centre));
        Hands.Frame(() => Mouse(true, false, true, false));
        Hands.Frame();
        Hands.Frame();
        clicks = 0;
        Hands.Frame(() => Mouse(true));
        Hands.Frame();
        Hands.Frame(() => Input.MoveMouse(button.Area.ScreenRect.Centre + Vector2.One));
        Assert.Equal(0, clicks);
        Hands.Frame(() => Mouse(false, true));
        Assert.Equal(1, clicks);
        Hands.Frame(() => Mouse(false));
        Hands.Frame();
        Assert.Equal(2, clicks);

        static void Mouse(params ReadOnlySpan<bool> presses)
        {
            foreach (bool down in presses)
                Input.SetMouse(0, down);
        }
    }

    [Fact]
    public void ADoubleClickThatOpensAMenuPressesNothingThere()
    {
        int started = 0;
        Button level = root.AddButton("Forest", () => started++);
        level.Area.Pin(0.5f, 0.5f, 400, 100);
        Button menu = root.AddButton("Drive", () => { });
        menu.Area.Pin(0.5f, 0.5f, 400, 100);
        menu.Clicked += () => menu.Object.Active = false;
        Hands.Frame();
        Hands.Click(menu);
        Hands.Click(level);
        Assert.Equal(0, started);
        for (int i = 0; i < 30; i++)
            Hands.Frame();
        Hands.Click(level);
        Assert.Equal(1, started);
    }

    [Fact]
    public void KeysAloneWorkEveryControl()
    {
        List<string> done = [];
        GameObject panel = root.AddPanel();
        panel.Get<RectArea>()!.Pin(0.5f, 0.5f, 900);
        Toggle toggle = panel.AddToggle("Switch", false, on => done.Add($"switch {on}"));
        Slider slider = panel.AddSlider("Number", 0, 10, 5, v => done.Add($"number {v}"));
        slider.WholeNumbers = true;
        Dropdown choice = panel.AddChoice(
            "Choice",
            ["a", "b", "c"],
            0,
            v => done.Add($"choice {v}")
        );
        InputField field = panel.AddField("Name", "", text => done.Add($"name {text}"));
        panel.AddButton("Back", () => done.Add("back")).IsBack = true;

        Hands.Press(Key.Down, Key.Enter, Key.Down, Key.Right, Key.Down);
        Assert.True(choice.HasFocus);
        // The open list keeps the focus: from its last line the way leads on to its first.
        Hands.Press(Key.Enter, Key.Down, Key.Down, Key.Down, Key.Up, Key.Enter);
        Assert.Equal(2, choice.Value);
        Hands.Press(Key.Down, Key.Enter);
        Hands.Frame(() => Input.Type("Bär"));
        Hands.Press(Key.Backspace, Key.Enter, Key.Escape);
        Assert.Equal(["switch True", "number 6", "choice 2", "name Bä", "back"], done);
    }

    /// <summary>Lists show an entry's details by this. After a click they would take the same click for a second one.</summary>
    [Fact]
    public void OnlyKeysTellAControlThatTheyReachIt()
    {
        GameObject panel = root.AddPanel();
        panel.Get<RectArea>()!.Pin(0.5f, 0.5f, 900);
        panel.AddButton("Race 1", () => { });
        Button second = panel.AddButton("Race 2", () => { });
        int shown = 0;
        second.ReachedByKeys = () => shown++;
        Hands.Frame();
        Hands.Click(second);
        Assert.Equal(0, shown);
        Hands.Press(Key.Up, Key.Down);
        Assert.Equal(1, shown);
    }

    [Fact]
    public void TheOppositeKeyLeadsBackToWhereOneCameFrom()
    {
        Column menu = root.AddColumn("Menu");
        menu.Get<RectArea>()!.Pin(0, 0, 400, 800);
        Button[] items = [.. Enumerable.Range(0, 6).Select(i => menu.Object.AddButton($"{i}"))];
        GameObject panel = root.AddPanel();
        panel.Get<RectArea>()!.Pin(1, 0, 600);
        for (int i = 0; i < 6; i++)
            panel.AddButton($"Card {i}");
        Hands.Frame();
        items[1].Focus();
        Hands.Press(Key.Right, Key.Down, Key.Down);
        Assert.StartsWith("Card", Interface.Focused!.Label);
        Hands.Press(Key.Left);
        Assert.Same(items[1], Interface.Focused);
    }

    [Fact]
    public void PastTheLastButtonComesTheFirstOfItsOwnGroup()
    {
        Column page = root.AddColumn("Page");
        page.Get<RectArea>()!.Pin(0, 0, 400, 800);
        page.Object.AddPanel().AddButton("Sell");
        GameObject ways = page.Object.AddColumn("Ways").Object;
        Button[] items = [.. Enumerable.Range(0, 3).Select(i => ways.AddButton($"{i}"))];
        Hands.Frame();
        items[2].Focus();
        Hands.Press(Key.Down);
        Assert.Same(items[0], Interface.Focused);
        Hands.Press(Key.Up);
        Assert.Equal("Sell", Interface.Focused!.Label);
    }

    /// <summary>On a slider, left and right change its value instead of leading away.</summary>
    [Fact]
    public void WithoutAWayBackEscapeLeadsToTheFirstControl()
    {
        GameObject panel = root.AddPanel();
        panel.Get<RectArea>()!.Pin(0.5f, 0.5f, 900);
        Button first = panel.AddButton("Drive", () => { });
        Slider slider = panel.AddSlider("Volume", 0, 10, 5, _ => { });
        Hands.Press(Key.Down, Key.Down);
        Assert.True(slider.HasFocus);
        Hands.Press(Key.Escape);
        Assert.True(first.HasFocus);
    }

    /// <summary>"Wash" is greyed out once the truck is clean. The next presses mustn't repair it, or lead out of the page.</summary>
    [Fact]
    public void AfterAPressTheFocusStaysAndTheWayUpNeverEndsOnTheWayBack()
    {
        int other = 0;
        GameObject page = root.AddPage("Garage", () => other++);
        Button wash = page.AddButton("Wash");
        wash.Clicked += () => wash.Interactable = false;
        Button repair = page.AddButton("Repair", () => other++);
        Hands.Press(Key.Down);
        Assert.True(wash.HasFocus);
        Hands.Press(Key.Enter, Key.Enter);
        Assert.Equal((true, 0), (wash.HasFocus, other));
        Hands.Press(Key.Down);
        Assert.True(repair.HasFocus);
        Hands.Press(Key.Up, Key.Up, Key.Enter);
        Assert.Equal(1, other);
        Assert.True(repair.HasFocus);
    }

    [Fact]
    public void AWindowKeepsKeysAndMouseFromWhatLiesBehind()
    {
        int behind = 0;
        int inside = 0;
        Button below = root.AddButton("Below", () => behind++);
        below.Area.Pin(0.5f, 0.5f, 400, 100);
        GameObject dialog = root.AddDialog("Question", "Sure?");
        Button yes = dialog.AddButton("Yes", () => inside++);
        Hands.Frame();
        Hands.Click(below);
        Hands.Press(Key.Tab, Key.Tab, Key.Enter);
        Assert.Equal((0, 1), (behind, inside));
        Hands.Click(yes);
        Assert.Equal(2, inside);
    }

    [Fact]
    public void WhatIsTypedTakesAProposalsPlaceAndTheFirstEnterAnswers()
    {
        int answers = 0;
        GameObject dialog = root.AddDialog("Question", "Its name?");
        InputField field = dialog.AddField("", "Proposal");
        dialog.AddButton("Yes", () => answers++).IsFirst = true;
        Hands.Frame();
        field.BeginReplacing();
        Hands.Frame(() => Input.Type("Ben"));
        Hands.Frame(() => Input.Type("ny"));
        Assert.Equal("Benny", field.Content);
        // Then a click somewhere: nothing has the focus any more.
        Hands.Drag(new Vector2(10, 10), Vector2.Zero);
        Hands.Press(Key.Enter);
        Assert.Equal(1, answers);
        field.BeginReplacing();
        Hands.Press(Key.End, Key.Backspace);
        Assert.Equal("Benn", field.Content);
    }

    [Fact]
    public void AGamepadWritesOnAKeyboardOfItsOwn()
    {
        string written = "";
        InputField field = root.AddPanel().AddField("", "Old", text => written = text);
        Hands.Frame();
        ScreenKeys.BeginWith("en");
        Hands.Press(PadButton.Right);
        field.BeginReplacing();
        Hands.Press(PadButton.LeftShoulder, PadButton.Right, PadButton.South);
        Hands.Press(PadButton.Down, PadButton.South, PadButton.South, PadButton.West);
        // The next page has the Cyrillic letters.
        Hands.Press(PadButton.North, PadButton.RightShoulder, PadButton.South, PadButton.Start);
        Assert.Equal("Wa ф", written);
        Assert.False(field.IsEditing);
    }

    [Fact]
    public void DraggingAListScrollsInsteadOfClicking()
    {
        int clicks = 0;
        GameObject panel = root.AddPanel();
        panel.Get<RectArea>()!.Pin(0.5f, 0.5f, 600, 500);
        GameObject list = panel.AddScroll();
        for (int i = 0; i < 30; i++)
            list.AddButton($"Row {i}", () => clicks++);
        Hands.Frame();
        ScrollView view = list.GetInParents<ScrollView>()!;
        Hands.Drag(new Vector2(960, 600), new Vector2(0, -200));
        Assert.Equal(0, clicks);
        Assert.InRange(view.Place, 0.1f, 1);
        Hands.Drag(new Vector2(960, 540), Vector2.Zero);
        Assert.Equal(1, clicks);
        Rect bar = view.Area.ScreenRect;
        Hands.Drag(new Vector2(bar.Right - 5, bar.Y + 5), new Vector2(0, bar.Height - 10));
        Assert.Equal((1, 1), (view.Place, clicks));
        Hands.Drag(new Vector2(bar.Right - 5, bar.Centre.Y), Vector2.Zero);
        Assert.Equal(0.5f, view.Place, 0.02f);
    }

    [Theory]
    [InlineData(1000, 400)]
    [InlineData(700, 200)]
    public void AWheelsNotchMovesARowByWholePictures(float width, float way)
    {
        GameObject panel = root.AddPanel();
        panel.Get<RectArea>()!.Pin(0.5f, 0.5f, width, 300);
        Row row = panel.AddScroll(true).Get<Row>()!;
        row.Gap = 10;
        for (int i = 0; i < 30; i++)
            row.Object.AddButton("").Area.Size = new Vector2(190, 100);
        Hands.Drag(new Vector2(960, 700), Vector2.Zero);
        Hands.Frame(static () => Input.MoveMouse(new Vector2(960, 540)));
        RectArea first = row.Object.Children[0].Get<RectArea>()!;
        float before = first.Rect.X;
        Hands.Frame(static () => Input.TurnWheel(-1));
        // Lists glide while they are painted.
        for (int i = 0; i < 60; i++)
        {
            Hands.Frame();
            Interface.Check(1920, 1080);
        }
        Assert.Equal(way, before - first.Rect.X, 1f);
    }

    [Fact]
    public void ControlsTellOnlyOfRealChanges()
    {
        // Two screens that refresh each other would never end otherwise.
        int told = 0;
        Slider slider = root.AddSlider("", 0, 1, 0.5f);
        slider.Changed += v =>
        {
            told++;
            slider.Value = v;
        };
        slider.Value = 0.5f;
        Assert.Equal(0, told);
        slider.Value = 3;
        slider.Value = 7;
        Assert.Equal((1, 1), (told, (int)slider.Value));
        slider.Value = float.NaN;
        Assert.Equal((1, 1), (told, (int)slider.Value));
    }
}
