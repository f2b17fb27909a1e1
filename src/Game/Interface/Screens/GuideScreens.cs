using static Vostrane.Game.Labels;
using static Vostrane.Game.SettingsDataManager;

namespace Vostrane.Game;

/// <summary>How a newcomer begins.</summary>
static class GuideScreens
{
    /// <summary>The very first screen: over the yard, a word of welcome and the ways on.</summary>
    public static void Welcome(GameObject root, UIManager ui)
    {
        GameObject side = root.AddSide();
        side.AddText("VOSTRANE", TextStyle.Display).Object.Name = "Title";
        side.AddParagraph(T("WelcomeLine"), Tone.Normal);
        side.AddGap();
        side.AddItem(T("BeginTutorial"), "play", ui.Lesson.FtueShowFirstMessage, ButtonKind.Main);
        side.AddItem(T("SkipTutorial"), "truck", ui.Lesson.AskToSkipTutorial);
        side.AddItem(T("Quit"), "leave", Loop.Quit);
        AddFirstChoices(root, ui);
        root.AddMenuKeys(false);
    }

    /// <summary>What somebody may need before he can read or bear anything else.</summary>
    static void AddFirstChoices(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddPanel();
        panel.Get<RectArea>()!.Wide(Room.Large).Pin(1, 1, right: -56, down: -72);
        panel.AddLanguages(ui);
        panel.AddSlider("UiScale", uiScale).Step = 0.05f;
        panel.AddSlider("SoundVolume", soundVolume);
        panel.AddSlider("MusicVolume", musicVolume);
        panel.AddToggle("FullScreen", fullScreen);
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
                () => ui.Lesson.FtueRaceOrCrawl(crawl),
                ButtonKind.Main,
                icon
            );
        }
    }
}
