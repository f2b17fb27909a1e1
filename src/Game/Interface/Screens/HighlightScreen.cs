namespace Vostrane.Game;

/// <summary>
/// Highlights the control that a new player should use next, with the guide's words beside it. Four dark covers can block
/// clicks on everything else.
/// </summary>
sealed class HighlightScreen : Screen
{
    /// <summary>Distance in canvas units between the control and the guide's words, and the width that these need.</summary>
    const float Beside = 24;
    const float Wide = 620;

    readonly RectArea frame;
    readonly List<GameObject> covers = [];
    readonly RectArea speech;
    readonly Text said;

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
        Row words = root.AddRow("Speech");
        (words.Gap, words.Padding) = (20, new Vector2(16, 12));
        words.Object.Add<Box>().Surface = Surface.Panel;
        words.Object.Add<CanvasGroup>().BlocksTouches = false;
        words.Object.Add<Appear>();
        Picture guide = words.Object.AddPicture(Sprites.At("Interface/Guide")!).Square(Room.Tiny);
        (guide.Covers, guide.IsRound) = (true, true);
        said = words.Object.AddParagraph("", Tone.Normal).Wide(Room.Medium);
        speech = words.Get<RectArea>()!;
        speech.AnchorMin = speech.AnchorMax = Vector2.Zero;
        speech.Object.Active = false;

        void Cover(float left, float top, float right, float bottom, Vector2 size, Vector2 offset)
        {
            GameObject cover = targeter.AddLayer("Cover");
            RectArea place = cover.Get<RectArea>()!;
            (place.AnchorMin, place.AnchorMax) = (new(left, top), new(right, bottom));
            (place.Size, place.Offset) = (size, offset);
            cover.Add<Box>().Surface = Surface.Overlay;
            covers.Add(cover);
        }
    }

    /// <summary>Puts the highlight over a control of the open menu. The menu must be laid out already.</summary>
    /// <param name="target">The control.</param>
    /// <param name="words">What the guide says beside it; empty for nothing.</param>
    /// <param name="isFree">Whether the other controls can be used, too.</param>
    public void PointAt(RectArea target, string words, bool isFree)
    {
        Vector3 scale = target.Object.WorldScale;
        Vector3 own = Root.WorldScale;
        frame.Offset = target.Rect.Centre;
        frame.Size = target.Rect.Size * new Vector2(scale.X / own.X, scale.Y / own.Y);
        foreach (GameObject cover in covers)
            cover.Active = !isFree;
        (said.Content, speech.Object.Active) = (words, words != "");
        // This window may have been created just now, and has no size before its first frame.
        Rect screen = Ui.canvasParent.Get<RectArea>()!.Rect;
        // A control in the middle of the screen may leave too little room on both sides. The words then go to the wider one.
        bool isRight =
            target.Rect.Right + Beside + Wide < screen.Right
            || target.Rect.X - Beside - Wide < screen.X
                && screen.Right - target.Rect.Right > target.Rect.X - screen.X;
        speech.Pivot = new Vector2(isRight ? 0 : 1, 0.5f);
        speech.Offset = new Vector2(
            isRight ? target.Rect.Right + Beside : target.Rect.X - Beside,
            target.Rect.Centre.Y
        );
    }

    public override IEnumerable<string> Looks()
    {
        (said.Content, speech.Object.Active) = (Labels.T("ftueStage3Body1"), true);
        speech.Pin(0.5f, 0.5f);
        yield return "";
    }
}
