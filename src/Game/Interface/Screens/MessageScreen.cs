namespace Vostrane.Game;

/// <summary>A window with a text, which one reads and closes. A long one scrolls.</summary>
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

    /// <summary>Whether the present text scrolls by itself.</summary>
    public bool Rolls
    {
        set => roll!.Enabled = value;
    }

    /// <summary>Shows another message. The action that was to follow the one before is dropped.</summary>
    public void Tell(string message, Action? onOk = null)
    {
        text.Content = message;
        ok.OnClick = onOk;
        if (scroll == null)
            return;
        scroll!.Place = 0;
        Rolls = false;
    }

    /// <summary>Replaces a message about a task by its result, if it is still shown; the action that follows stays.</summary>
    public bool GoOn(string begun, string ended)
    {
        bool says = text.Content == begun;
        if (says)
            text.Content = ended;
        return says;
    }
}
