using static Vostrane.Game.Labels;
using static Vostrane.Game.SettingsDataManager;

namespace Vostrane.Game;

/// <summary>
/// The first screen that a new player sees: a welcome, and buttons that begin or skip the tutorial. Behind it, the main
/// menu's yard is visible.
/// </summary>
sealed class WelcomeScreen : Screen
{
    public WelcomeScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject side = root.AddSide();
        side.AddText("VOSTRANE", TextStyle.Display).Object.Name = "Title";
        side.AddParagraph(T("WelcomeLine"), Tone.Normal);
        side.AddGap();
        Button begin = side.AddItem(
            T("BeginTutorial"),
            "play",
            ui.Lesson.FtueContinueStage1,
            ButtonKind.Main
        );
        // The very first press of a key or a gamepad's button begins the game.
        begin.IsFirst = true;
        side.AddItem(T("SkipTutorial"), "truck", ui.Lesson.AskToSkipTutorial);
        side.AddItem(T("Quit"), "leave", ui.AskToQuit);
        GameObject choices = AddFirstChoices();
        // Left and right change a setting, so another key leads out of them.
        root.AddMenuKeys(false)
            .Add("Esc", "B", T("KeyBack"), "", () => Interface.HasFocusIn(choices));
    }

    /// <summary>Adds a panel with the settings that a player may need before anything else: language, text size, volume and full screen.</summary>
    GameObject AddFirstChoices()
    {
        GameObject panel = Root.AddPanel();
        panel.Get<RectArea>()!.Wide(Room.Large).Pin(1, 1, right: -56, down: -72);
        panel.AddLanguages(Ui);
        panel.AddSlider("UiScale", uiScale).Step = 0.05f;
        panel.AddSlider("SoundVolume", soundVolume);
        panel.AddSlider("MusicVolume", musicVolume);
        panel.AddToggle("FullScreen", fullScreen);
        return panel;
    }
}
