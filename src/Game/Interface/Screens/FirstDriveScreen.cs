using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The choice before the first drive: two vehicles side by side, each with a text on what it is good for.</summary>
sealed class FirstDriveScreen : Screen
{
    public FirstDriveScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject page = root.AddPage(T("FirstDriveTitle"));
        page.AddSpace();
        Row foot = page.AddRow("Choices");
        (foot.Gap, foot.Across) = (24, Align.Stretch);
        Add("Crawl", "crawl", true);
        Add("Race", "flag", false);
        Row other = page.AddRow("Other");
        other.Object.AddSpace();
        other.Object.AddButton(T("FirstDriveSkip"), ui.Lesson.AskToSkipTutorial, icon: "truck");
        root.AddMenuKeys(false);

        void Add(string id, string icon, bool crawl)
        {
            GameObject choice = foot.Object.AddPanel(T("FirstDrive" + id)).Growing();
            choice.AddParagraph(T($"FirstDrive{id}Line"), Tone.Normal);
            // Both buttons stand at the foot of their panels, however long the texts above are.
            choice.AddSpace();
            choice.AddButton(
                T("FirstDriveTake"),
                () => ui.Lesson.FtueRaceOrCrawl(crawl),
                ButtonKind.Main,
                icon
            );
        }
    }
}
