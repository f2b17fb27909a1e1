namespace Vostrane.Game;

/// <summary>A window with a message and a button that closes it. Long messages scroll.</summary>
sealed class MessageScreen : Screen
{
    readonly Text text;
    readonly ScrollView? scroll;
    readonly AutoScroll? roll;
    readonly Button ok;

    public MessageScreen(GameObject root, UIManager ui, bool isLong = false)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog("", "", isLong ? Room.Huge : Room.Large);
        GameObject page = isLong ? panel.AddScroll() : panel;
        if (isLong)
        {
            scroll = page.GetInParents<ScrollView>(true)!.Tall(Room.Small);
            roll = panel.Add<AutoScroll>();
            roll.Enabled = false;
        }
        text = page.AddParagraph("", Tone.Normal);
        ok = panel.AddOk(ui, root);
    }

    /// <summary>Whether the message scrolls up by itself, like the credits of a film.</summary>
    public bool Rolls
    {
        set => roll!.Enabled = value;
    }

    /// <summary>Shows another message and replaces the action that follows when the window closes.</summary>
    public void Tell(string message, Action? onOk = null)
    {
        text.Content = message;
        ok.OnClick = onOk;
        if (scroll == null)
            return;
        scroll!.Place = 0;
        Rolls = false;
    }

    /// <summary>
    /// Changes the window's text from <c>begun</c> to <c>ended</c>, for example when a task has finished. If the window shows
    /// another message by now, it stays, and the result is false.
    /// </summary>
    public bool GoOn(string begun, string ended)
    {
        bool says = text.Content == begun;
        if (says)
            text.Content = ended;
        return says;
    }
}
