/*
 * Checks the photo mode that opens over the pause menu: one test takes a picture and looks at the
 * saved file or the message, the other changes the sliders and leaves. PhotoScreen.Folder, the
 * window, Sky and PostEffects are static, so whatever is changed there would reach other tests
 * unless it is put back.
 */
namespace Vostrane.Tests;

public sealed class PhotoTests : GameFixture
{
    /// <summary>
    /// Read before a test changes it, so that the folder can be restored.
    /// </summary>
    readonly string usual = PhotoScreen.Folder;

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APictureIsSavedTwiceAsLargeOrTheReasonTold(bool writable)
    {
        string folder = PhotoScreen.Folder = Path.Combine(DataFolder.Path, "pictures");
        // A file of the same name keeps the folder from being created, which makes saving fail.
        if (!writable)
            File.WriteAllText(folder, "a file is in the way");
        Window.Open(64, 48, "test", offscreen: true);
        try
        {
            Camera camera = new GameObject("Camera").Add<Camera>();
            Ui.ShowMenuEnum(UIManager.MenusEnum.PauseMenu);
            Ui.ShowPhotoMode();
            // The buttons stand below the picture. They cover none of it.
            Assert.InRange(camera.Viewport.Y, 0.05f, 0.3f);
            ((Button)Hands.Find("Take it")!).Click();
            // The notice shows at once; the outcome comes in a later frame.
            Assert.NotNull(Hands.Find("Saving ..."));
            for (int frame = 0; frame < 30; frame++)
                Hands.Frame();
            Assert.Equal(writable, Directory.Exists(folder));
            if (writable)
            {
                ImageTexture picture = ImageTexture.Read(Directory.GetFiles(folder).Single());
                // Twice the window's 64 by 48, while the window itself keeps its size.
                Assert.Equal((128, 96), (picture.Width, picture.Height));
            }
            Assert.Equal((64, 48), Window.Size);
            Assert.Equal(!writable, Hands.Reads($"Nothing can be saved in {folder}"));
            // Leaving must give the camera the whole window again, since the buttons had taken a
            // strip below.
            Hands.Press(Key.Escape);
            Assert.Equal(UIManager.MenusEnum.PauseMenu, (UIManager.MenusEnum)Ui.currentMenu);
            Assert.Equal(new Vector4(0, 0, 1, 1), camera.Viewport);
        }
        finally
        {
            Window.Close();
            PhotoScreen.Folder = usual;
        }
    }

    [Fact]
    public void LeavingGivesBackWhatWasChanged()
    {
        (Vector3 sun, Vector3 light, float fog) = (Sky.ToSun, Sky.SunColour, Sky.FogDensity);
        (float brightness, float corners) = (PostEffects.Brightness, PostEffects.Vignette);
        Ui.ShowMenuEnum(UIManager.MenusEnum.PauseMenu);
        Ui.ShowPhotoMode();
        foreach (
            string name in (string[])
                ["Brightness", "Dark corners", "Fog", "Height of the sun", "Strength of the sun"]
        )
        {
            Slider slider = Ui
                .canvasParent.GetAllInChildren<Slider>(true)
                .Find(s => s.Label == name)!;
            slider.Value = slider.Max;
        }
        // Makes sure the sliders did something, or the comparison after leaving would prove
        // nothing.
        Assert.NotEqual((sun, light, fog), (Sky.ToSun, Sky.SunColour, Sky.FogDensity));
        Hands.Press(Key.Escape);
        Assert.Equal((sun, light, fog), (Sky.ToSun, Sky.SunColour, Sky.FogDensity));
        Assert.Equal((brightness, corners), (PostEffects.Brightness, PostEffects.Vignette));
    }
}
