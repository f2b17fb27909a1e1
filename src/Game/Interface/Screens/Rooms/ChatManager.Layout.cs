/*
 * Builds the chat's two layers, the lines beside the map and the window for writing, and connects
 * them to a new ChatManager. Add creates the root inactive, lets AddLines and AddWindow fill in
 * the manager's fields, and only then activates it. FollowRoom calls Add when a room has no chat
 * yet, and Looks calls it for a temporary chat with long sample texts.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Creates the widgets for the chat in online rooms.</summary>
public sealed partial class ChatManager
{
    public static ChatManager Add(GameObject canvas)
    {
        GameObject root = canvas.AddLayer("Chat");
        // Stays inactive until all widgets exist, because OnFrame and Show use fields such as
        // chatParent and history without a null check.
        root.Active = false;
        ChatManager chat = root.Add<ChatManager>();
        AddLines(root, chat);
        AddWindow(root, chat);
        root.Active = true;
        return chat;
    }

    /// <summary>Shows the chat with as much text as it can hold, to check that everything fits.</summary>
    internal static IEnumerable<string> Looks(GameObject hud)
    {
        ChatManager chat = Add(hud.Parent!);
        const string line =
            "<b><color=yellow>MudMaster4000Extra2026</color></b>: Who pulls me out of the ford behind the old sawmill? I am stuck up to the doors.";
        // Five messages, as many as LinesShown lets through on a drive.
        chat.chatTextBox!.Content = string.Join("<br>", Enumerable.Repeat(line, 5));
        chat.InputWindow!.Active = false;
        yield return "Chat";
        chat.bigChatTextBox!.Content = string.Join("<br>", Enumerable.Repeat(line, 40));
        chat.InputWindow.Active = true;
        // Hides what the chat window covers, because the layout check would report it as an overlap.
        chat.chatParent!.Active = hud.Active = false;
        foreach (Toggle mute in chat.muteToggles)
            mute.Label = $"{T("BLOCK")}: MudMaster4000Extra2026";
        yield return "ChatWindow";
        hud.Active = true;
        // The sample chat has to go at the end, or FollowRoom would find it and use it as the
        // room's chat.
        GameObject.DestroyNow(chat.Object);
    }

    /// <summary>Adds the latest chat messages beside the map, where the driving screen shows nothing else.</summary>
    static void AddLines(GameObject root, ChatManager chat)
    {
        GameObject lines = root.AddLayer("Lines");
        // The lines are on the screen during the drive, so their layer must leave the keys to the
        // driving.
        lines.Add<CanvasGroup>().TakesKeys = false;
        // OnFrame switches this layer on and off. The window is a separate layer, so it can stay
        // open while the lines are hidden during writing.
        chat.chatParent = lines;
        Column column = lines.AddColumn("Said");
        column.Gap = 6;
        column.Get<RectArea>()!.Pin(0, 0, 520, right: 256, down: 112);
        Row row = column.Object.AddRow("Say");
        Button say = row.Object.AddButton("", chat.OpenInputWindow, ButtonKind.Pad, "chat");
        say.For(Keys.Chat);
        say.Square(Room.Tiny);
        chat.visibilityButton = row.Object.AddButton(
            "",
            chat.ToggleChatVisibility,
            ButtonKind.Pad,
            "up"
        );
        chat.visibilityButton.Square(Room.Tiny);
        chat.visibilityButton.Explanation = T("ChatLines");
        chat.chatTextBox = column.Object.AddText("", TextStyle.Small);
        (chat.chatTextBox.Wrap, chat.chatTextBox.MostRows) = (true, 3);
        chat.chatTextBox.StandsOut = true;
    }

    static void AddWindow(GameObject root, ChatManager chat)
    {
        GameObject window = root.AddLayer("Window");
        chat.InputWindow = window;
        GameObject panel = window.AddPanel(T("ChatSay"));
        panel.Get<RectArea>()!.Pin(0.5f, 1, 1000, down: -48);
        GameObject said = panel.AddScroll();
        // AddScroll returns the content, so the ScrollView is looked up among its parents. The
        // manager keeps it to read and set how far the history is scrolled.
        chat.history = said.GetInParents<ScrollView>(true)!.Tall(Room.Medium);
        chat.bigChatTextBox = said.AddText("", TextStyle.Small);
        (chat.bigChatTextBox.Wrap, chat.bigChatTextBox.MostRows) = (true, 5);
        Row row = panel.AddRow("Write");
        chat.inputField = row.Object.AddField("", "", chat.EndTyping).Growing();
        (chat.inputField.MaxLength, chat.inputField.IsFirst) = (255, true);
        row.Object.AddButton(T("ChatSend"), chat.SendMessage, ButtonKind.Main).Wide(Room.Small);
        Button close = row.Object.AddButton("", chat.CloseInputWindow, icon: "cross");
        close.IsBack = true;
        GameObject others = panel.AddScroll();
        others.GetInParents<ScrollView>(true)!.Tall(Room.Small);
        Grid mutes = others.AddGrid(Room.Medium, 2);
        // One switch for each place in a room. Index i belongs to entry i of the room's actorIds,
        // and RefreshMuteToggles hides those without another player.
        chat.muteToggles = new Toggle[RoomPlaces.Slots];
        for (int i = 0; i < chat.muteToggles.Length; i++)
        {
            // Each handler needs its own copy, because a for loop has a single i that all lambdas
            // would share. Without it every switch would pass the final value, muteToggles.Length,
            // instead of its own place.
            int place = i;
            chat.muteToggles[i] = mutes.Object.AddToggle(
                "",
                false,
                on => chat.ToggleMute(place, on)
            );
        }
    }
}
