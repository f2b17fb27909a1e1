namespace Vostrane.Tests;

public sealed class PhotoTests : GameFixture
{
    readonly string usual = PhotoScreen.Folder;

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APictureIsSavedOrTheReasonTold(bool writable)
    {
        string folder = PhotoScreen.Folder = Path.Combine(DataFolder.Path, "pictures");
        if (!writable)
            File.WriteAllText(folder, "a file is in the way");
        Window.Open(64, 64, "test", offscreen: true);
        try
        {
            Ui.ShowMenuEnum(UIManager.MenusEnum.PauseMenu);
            Ui.ShowPhotoMode();
            ((Button)Hands.Find("Take it")!).Click();
            // Who is quick to leave gets the picture first.
            Hands.Press(Key.Escape);
            for (int i = 0; i < 30; i++)
                Hands.Frame();
            Assert.Equal(writable, Directory.Exists(folder));
            if (writable)
                Assert.True(new FileInfo(Directory.GetFiles(folder).Single()).Length > 0);
            Assert.Equal(!writable, Hands.Reads($"Nothing can be saved in {folder}"));
            Hands.Press(Key.Escape);
            Assert.Equal(UIManager.MenusEnum.PauseMenu, (UIManager.MenusEnum)Ui.currentMenu);
        }
        finally
        {
            Window.Close();
            PhotoScreen.Folder = usual;
        }
    }
}
