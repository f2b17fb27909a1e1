/*
 * Builds the loading screen's objects and hands the manager what it works with: the background
 * layers, the hint text and the number of hints. Each background starts inactive and has a
 * Backdrop, which loads its picture when the layer is enabled and releases it when the layer is
 * disabled. Switching layers is therefore enough to control which pictures are in memory.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Covers the change of scenes with a picture and a piece of advice.</summary>
static class LoadingScreen
{
    /// <summary>
    /// Build counts from 0, so 4 means the paths Interface/Loading0 to Interface/Loading3.
    /// </summary>
    const int Pictures = 4;
    const int Hints = 9;

    /// <summary>Holds its picture in memory only while it is shown.</summary>
    sealed class Backdrop : Component
    {
        /// <summary>
        /// Must be set before the layer is enabled, since OnEnabled reads it just once.
        /// </summary>
        public string Path { get; set; } = "";

        protected override void OnEnabled()
        {
            // Without a picture the layer stays empty.
            if (Picture(Path) is not { } sprite)
                return;
            Engine.Picture view = Object.AddPicture(sprite);
            view.Get<RectArea>()!.Fill();
            view.Covers = true;
        }

        protected override void OnDisabled()
        {
            // Loops over a copy, because destroying a view can change the list of children.
            foreach (GameObject view in Object.Children.ToArray())
                GameObject.Destroy(view);
            Resources.Forget<ImageTexture>(Path);
        }
    }

    public static void Build(GameObject root, UIManager ui)
    {
        LoadingScreenManager manager = root.Add<LoadingScreenManager>();
        root.AddLayer("Cover").Add<Box>().Surface = Surface.Overlay;
        manager.Backgrounds =
        [
            .. Enumerable
                .Range(0, Pictures)
                .Select(i =>
                {
                    GameObject layer = root.AddLayer($"Background{i}");
                    // Switched off before the Backdrop is added; otherwise it could be enabled
                    // while its path is still empty.
                    layer.Active = false;
                    layer.Add<Backdrop>().Path = $"Interface/Loading{i}";
                    return layer;
                }),
        ];
        GameObject foot = root.AddLayer("Foot");
        foot.Get<RectArea>()!.AnchorMin = new Vector2(0, 0.6f);
        foot.Add<Box>().Surface = Surface.Foot;
        Column text = root.AddColumn("Text");
        text.Get<RectArea>()!.Pin(0, 1, right: 72, down: -64);
        Row title = text.Object.AddRow("Title");
        title.Gap = 20;
        title.Object.AddWaitMark();
        title.Object.AddText(T("Loading"), TextStyle.Title);
        manager.hintText = text
            .Object.AddColumn("Hint")
            .Object.AddText("", TextStyle.Body, Tone.Normal);
        manager.amountOfHints = Hints;
    }

    /// <summary>A picture for the interface, or null if there is none.</summary>
    public static Sprite? Picture(string path) =>
        Resources.Load<ImageTexture>(path) is { } texture ? Sprite.Of(texture) : null;
}
