namespace Vostrane.Game;

/// <summary>Highlights the control that a new player should use next; four dark covers block clicks on everything else.</summary>
sealed class HighlightScreen : Screen
{
    readonly RectArea frame;

    public HighlightScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject targeter = root.AddLayer("Targeter");
        targeter.Add<Box>().Surface = Surface.Frame;
        frame = targeter.Get<RectArea>()!;
        (frame.AnchorMin, frame.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        // Size of the dark covers in canvas units: larger than any screen.
        const float far = 10000;
        Cover(0, 0, 1, 0, new Vector2(2 * far, far), new Vector2(0, -far / 2));
        Cover(0, 1, 1, 1, new Vector2(2 * far, far), new Vector2(0, far / 2));
        Cover(0, 0, 0, 1, new Vector2(far, 0), new Vector2(-far / 2, 0));
        Cover(1, 0, 1, 1, new Vector2(far, 0), new Vector2(far / 2, 0));

        void Cover(float left, float top, float right, float bottom, Vector2 size, Vector2 offset)
        {
            GameObject cover = targeter.AddLayer("Cover");
            RectArea place = cover.Get<RectArea>()!;
            (place.AnchorMin, place.AnchorMax) = (new(left, top), new(right, bottom));
            (place.Size, place.Offset) = (size, offset);
            cover.Add<Box>().Surface = Surface.Overlay;
        }
    }

    /// <summary>Puts the highlight over a control of the open menu. The menu must be laid out already.</summary>
    public void PointAt(RectArea target)
    {
        Vector3 scale = target.Object.WorldScale;
        Vector3 own = Root.WorldScale;
        frame.Offset = target.Rect.Centre;
        frame.Size = target.Rect.Size * new Vector2(scale.X / own.X, scale.Y / own.Y);
    }
}
