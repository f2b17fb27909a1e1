using System.Collections;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Lets the player frame his vehicle, in the yard or on a halted drive, and takes the picture without the controls.</summary>
sealed class PhotoScreen : Screen
{
    /// <summary>Where pictures go: among the player's own, if the system has a place for them.</summary>
    public static string Folder { get; set; } =
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.MyPictures) is { Length: > 0 } own
                ? own
                : DataFolder.Path,
            "Vostrane"
        );

    readonly CanvasGroup all;
    readonly List<Slider> sliders = [];

    /// <summary>Where the last picture went. It stays: nobody reads a path in passing.</summary>
    readonly Text outcome;

    public PhotoScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        TouchpadUiFinder.AddTo(root);
        all = root.Add<CanvasGroup>();
        GameObject panel = root.AddPanel(T("PhotoMode"));
        panel.Get<RectArea>()!.Wide(Room.Medium).Pin(1, 1, 480, right: -56, down: -72);
        Add(
            "PhotoDistance",
            static (c, v) => c.scrDistanceMod = v,
            static (c, v) => c.scrDistanceMod = v
        );
        Add(
            "PhotoHeight",
            static (c, v) => c.scrHeightMod = v,
            static (c, v) => c.scrHeightMod = v
        );
        Add("PhotoSideways", static (c, v) => c.scrPanMod = v, static (c, v) => c.scrPanMod = v);
        Add("PhotoTilt", static (c, v) => c.scrRollMod = v, static (c, v) => c.scrRollMod = v);
        Row foot = panel.AddRow("Buttons");
        foot.Object.AddButton(T("KeyBack"), Leave).Growing().IsBack = true;
        Button take = foot.Object.AddButton(T("PhotoTake"), Take, ButtonKind.Main, "camera");
        take.Growing().IsFirst = true;
        outcome = root.AddText("", TextStyle.Body);
        outcome.Area.Pin(0, 1, right: 56, down: -20);
        outcome.StandsOut = true;
        root.AddMenuKeys();

        void Add(
            string id,
            Action<MainMenuCameraController, float> inYard,
            Action<CarCameras, float> inLevel
        ) =>
            sliders.Add(
                panel.AddSlider(
                    T(id),
                    -1,
                    1,
                    0,
                    v =>
                    {
                        if (Camera.Main is not { } camera)
                            return;
                        if (camera.Get<MainMenuCameraController>() is { } yard)
                            inYard(yard, v);
                        if (camera.Get<CarCameras>() is { } level)
                            inLevel(level, v);
                    }
                )
            );
    }

    /// <summary>The view goes back to what it was, for the drive and the next picture.</summary>
    void Leave()
    {
        foreach (Slider slider in sliders)
            slider.Value = 0;
        outcome.Content = "";
        Ui.ShowLastScreenshotMenu();
    }

    void Take() => Ui.StartRoutine(TakePicture());

    /// <summary>Frames from which a picture is put together, each as wide as the window: they may take longer than those of a drive.</summary>
    const int Frames = 16;

    IEnumerator TakePicture()
    {
        (all.Alpha, all.Interactable) = (0, false);
        float usual = Renderer.RenderScale;
        Renderer.RenderScale = 1;
        for (int i = 1; i < Frames; i++)
            yield return null;
        yield return Wait.EndOfFrame;
        Renderer.RenderScale = usual;
        string file = Path.Combine(Folder, $"Vostrane {DateTime.Now:yyyy-MM-dd HH.mm.ss}.png");
        try
        {
            Directory.CreateDirectory(Folder);
            Renderer.SavePicture(file);
            outcome.Content = T("PhotoSaved", file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"No picture in {Folder}: {e.Message}");
            outcome.Content = T("PhotoFailed", Folder);
        }
        (all.Alpha, all.Interactable) = (1, true);
        Analytics.DesignEvent("TookScreenshot:" + (GameStateManager.isMenu ? "inMenu" : "inGame"));
    }
}
