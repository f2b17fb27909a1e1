using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The guide who speaks to newcomers, and the frame with which he points.</summary>
static class GuideScreens
{
    /// <summary>The very first screen: over the yard, a word of welcome and the ways on.</summary>
    public static void Welcome(GameObject root, UIManager ui)
    {
        GameObject side = root.AddSide();
        side.AddText("VOSTRANE", TextStyle.Display).Object.Name = "Title";
        side.AddParagraph(T("WelcomeLine"), Tone.Normal);
        side.AddGap();
        side.AddItem(T("BeginTutorial"), "play", ui.FtueShowFirstMessage, ButtonKind.Main);
        side.AddItem(T("SkipTutorial"), "truck", ui.AskToSkipTutorial);
        side.AddItem(T("Quit"), "leave", Loop.Quit);
        root.AddMenuKeys(false);
    }

    /// <summary>Two vehicles stand side by side, and below each what it is for.</summary>
    public static void RaceOrCrawl(GameObject root, UIManager ui)
    {
        GameObject page = root.AddPage(T("FirstDriveTitle"));
        page.AddSpace();
        Row foot = page.AddRow("Choices");
        (foot.Gap, foot.Across) = (24, Align.Stretch);
        Add("Crawl", "crawl", true);
        Add("Race", "flag", false);
        root.AddMenuKeys(false);

        void Add(string id, string icon, bool crawl)
        {
            GameObject choice = foot.Object.AddPanel(T("FirstDrive" + id)).Growing();
            choice.AddParagraph(T($"FirstDrive{id}Line"), Tone.Normal);
            choice.AddButton(
                T("FirstDriveTake"),
                () => ui.FtueRaceOrCrawl(crawl),
                ButtonKind.Main,
                icon
            );
        }
    }

    public static void Message(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Huge);
        Row halves = panel.AddRow("Guide");
        (halves.Gap, halves.Across) = (40, Align.Stretch);
        GameObject frame = halves.Object.AddInset();
        (frame.Name, frame.Get<Column>()!.Padding) = ("Portrait", Vector2.Zero);
        frame.Get<Column>()!.Along = Align.End;
        Picture guide = frame
            .AddPicture(LoadingScreen.Picture("Interface/Guide")!)
            .Wide(Room.Small);
        (guide.Covers, guide.IsRound) = (true, true);
        Column words = halves.Object.AddColumn("Words").Growing();
        words.Gap = 20;
        ui.CharMsgTitle = words.Object.AddText(" ", TextStyle.Title, Tone.Accent);
        ui.CharMsgTitle.Wrap = true;
        ui.CharMsgLong = words.Object.AddParagraph("", Tone.Normal);
        words.Object.AddSpace();
        Row foot = words.Object.AddRow("Buttons");
        ui.FtueMessageWinchIcon = foot
            .Object.AddIcon("winch", Tone.Accent)
            .Square(Room.Tiny)
            .Object;
        ui.FtueMessageWinchIcon.Active = false;
        foot.Object.AddSpace();
        ui.CharMsgButton = foot.Object.AddButton(T("GuideGoOn"), null, ButtonKind.Main, "play");
        (ui.CharMsgButton.IsBack, ui.CharMsgButton.IsFirst) = (true, true);
        ui.CharMsgButton.Wide(Room.Small);
    }

    /// <summary>Four covers around a frame: hands only get to what is in it.</summary>
    public static void Highlight(GameObject root, UIManager ui)
    {
        GameObject frame = root.AddLayer("Targeter");
        frame.Add<Box>().Surface = Surface.Frame;
        RectArea area = frame.Get<RectArea>()!;
        (area.AnchorMin, area.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        ui.FtueBlockerTargeter = area;
        // Larger than any screen.
        const float far = 10000;
        Cover(0, 0, 1, 0, new Vector2(2 * far, far), new Vector2(0, -far / 2));
        Cover(0, 1, 1, 1, new Vector2(2 * far, far), new Vector2(0, far / 2));
        Cover(0, 0, 0, 1, new Vector2(far, 0), new Vector2(-far / 2, 0));
        Cover(1, 0, 1, 1, new Vector2(far, 0), new Vector2(far / 2, 0));

        void Cover(float left, float top, float right, float bottom, Vector2 size, Vector2 offset)
        {
            GameObject cover = frame.AddLayer("Cover");
            RectArea place = cover.Get<RectArea>()!;
            (place.AnchorMin, place.AnchorMax) = (new(left, top), new(right, bottom));
            (place.Size, place.Offset) = (size, offset);
            cover.Add<Box>().Surface = Surface.Overlay;
        }
    }
}
