using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// The chat of an online room: the latest messages beside the map, and a window with the history and a field to write in.
/// Outside rooms there is no chat.
/// </summary>
public sealed partial class ChatManager : Component
{
    /// <summary>Number of messages shown while driving; the chat window shows them all.</summary>
    const int LinesShown = 5;

    public Text? chatTextBox { get; private set; }
    public Text? bigChatTextBox { get; private set; }

    /// <summary>The scrolling part of the chat window. It follows the latest message unless the player has scrolled up.</summary>
    public ScrollView? history { get; private set; }

    /// <summary>Button that hides the messages beside the map, and shows them again.</summary>
    public Button? visibilityButton { get; private set; }
    int framesToFollow;

    /// <summary>Switches that mute players, in the order of the room's player list.</summary>
    Toggle[] muteToggles = [];
    InputField? inputField;
    GameObject? InputWindow;
    GameObject? chatParent;
    bool chatShown = true;

    // True while a mission hides the chat.
    bool tempHidden;
    bool preTempHideState;

    /// <summary>
    /// The chat history that is now on the screen. As soon as the room's history differs from it, the texts are updated.
    /// </summary>
    string? shown;

    Routine? updater;
    bool updating;

    static MultiplayerManager Rooms => MultiplayerManager.instance;

    /// <summary>
    /// Whether the player is driving. Small windows that leave him the driving keys, such as the one at a mission's marker,
    /// may be open.
    /// </summary>
    static bool IsDriving =>
        UIManager.GetInstance()
            is { currentMenu: (int)UIManager.MenusEnum.InGameUI, currentModal: var modal } ui
        && (modal < 0 || ui.Modals[modal].Living()?.Get<CanvasGroup>() is { TakesKeys: false });

    /// <summary>Creates the chat when a room's level begins, and removes it when the player leaves the room.</summary>
    public static void FollowRoom()
    {
        ChatManager? chat = GameObject.FindFirst<ChatManager>(true);
        if (MultiplayerManager.InRoom && chat == null && UIManager.GetInstance() is { } ui)
            chat = Add(ui.canvasParent);
        if (chat != null)
            chat!.Awaken();
    }

    /// <summary>Empties the chat when a level begins. If the player isn't in a room, removes the chat.</summary>
    void Awaken()
    {
        if (!MultiplayerManager.InRoom)
        {
            CloseInputWindow();
            GameObject.Destroy(Object);
            return;
        }
        Rooms.Chat.chatHistory = "";
        CloseInputWindow();
        SetChatVisible(true);
    }

    protected override void OnEnabled()
    {
        if (!MultiplayerManager.InRoom || updating)
            return;
        updating = true;
        updater = StartRoutine(ChatUpdater());
    }

    protected override void OnDisabled()
    {
        StopRoutine(updater);
        updating = false;
    }

    IEnumerator ChatUpdater()
    {
        while (true)
        {
            yield return Wait.Seconds(1);
            Show();
        }
    }

    void Show()
    {
        if (!ReferenceEquals(shown, Rooms.Chat.chatHistory))
        {
            shown = Rooms.Chat.chatHistory;
            chatTextBox!.Content = Rooms.Chat.Latest(LinesShown);
            if (history!.Place > 0.98f || bigChatTextBox!.Content.Length == 0)
                FollowLatest();
            bigChatTextBox!.Content = All;
            ShowLines();
        }
        Rooms.RefreshPlayerList();
        RefreshMuteToggles();
    }

    /// <summary>
    /// Scrolls to the newest message. This is repeated for three frames, because the layout includes a new message only after
    /// the first one.
    /// </summary>
    void FollowLatest() => framesToFollow = 3;

    void ShowLines()
    {
        chatTextBox!.Object.Active = chatShown && chatTextBox.Content.Length > 0;
        visibilityButton!.Icon = Sprite.Icon(chatShown ? "up" : "down");
    }

    static string All =>
        string.Join(
            "<br>",
            Rooms.Chat.chatHistory.Split(
                "<br>",
                StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries
            )
        );

    /// <summary>
    /// Puts the chat in front of the driving screen, which would otherwise take its clicks, and behind all menus. Repeated
    /// because the driving screen can be recreated.
    /// </summary>
    void LieAboveDriving()
    {
        if (
            UIManager.GetInstance()?.Menus[(int)UIManager.MenusEnum.InGameUI] is { } driving
            && driving != null
            && Object.SiblingIndex != driving.SiblingIndex + 1
        )
        {
            Object.SiblingIndex = 0;
            Object.SiblingIndex = driving.SiblingIndex + 1;
        }
    }

    protected override void OnFrame()
    {
        LieAboveDriving();
        TempHideChat(Session.Current.missionRuns);
        chatParent!.Active = !tempHidden && IsDriving && !Membership.IsWriting;
        if (framesToFollow > 0 && framesToFollow-- > 0)
            history!.Place = 1;
        if (!Membership.IsWriting && IsDriving && Keys.Chat.Pressed && !Input.IsTyping)
            OpenInputWindow();
        else if (Membership.IsWriting && !IsDriving)
            CloseInputWindow();
    }

    void OpenInputWindow()
    {
        inputField!.Content = "";
        InputWindow!.Active = true;
        Membership.IsWriting = true;
        Show();
        FollowLatest();
        inputField.BeginEditing();
    }

    /// <summary>Sends the message if Enter ended the typing. Escape or an empty message closes the window.</summary>
    void EndTyping(string text)
    {
        if (Input.Pressed(Key.Enter) && text.Trim().Length > 0)
            SendMessage();
        else if (Input.Pressed(Key.Enter) || Input.Pressed(Key.Escape))
            CloseInputWindow();
    }

    void SendMessage()
    {
        Rooms.Chat.SendChat(inputField!.Content);
        Membership.IsWriting = false;
        InputWindow!.Active = false;
        Show();
    }

    void CloseInputWindow()
    {
        inputField!.Content = "";
        Membership.IsWriting = false;
        InputWindow!.Active = false;
    }

    void ToggleChatVisibility() => SetChatVisible(!chatShown);

    void SetChatVisible(bool state)
    {
        chatShown = state;
        ShowLines();
    }

    /// <summary>Hides the chat during a mission, so that the player sees the road, and brings it back afterwards.</summary>
    void TempHideChat(bool hide)
    {
        if (hide == tempHidden)
            return;
        if (hide)
            preTempHideState = chatShown;
        tempHidden = hide;
        SetChatVisible(!hide && preTempHideState);
    }

    /// <summary>Mutes or unmutes another player.</summary>
    /// <param name="id">The player's index in the room's player list.</param>
    /// <param name="state">True to mute.</param>
    void ToggleMute(int id, bool state)
    {
        if (id >= Rooms.actorIds.Count)
            return;
        if (state)
            Rooms.Blocks.BlockUser(Rooms.actorIds[id], true);
        else
            Rooms.Blocks.UnblockUser(Rooms.actorIds[id], true);
    }

    void RefreshMuteToggles()
    {
        for (int i = 0; i < muteToggles.Length; i++)
        {
            bool isOther = i < Rooms.actorIds.Count && Rooms.actorIds[i] != Rooms.myActor;
            muteToggles[i].Object.Active = isOther;
            if (!isOther)
                continue;
            int actor = Rooms.actorIds[i];
            string name = Rooms.FindPlayer(actor)?.Name.Replace("@", "") ?? "";
            muteToggles[i].Label = $"{Labels.T("BLOCK")}: {name}";
            muteToggles[i].SetSilently(Rooms.Blocks.isActorIdBlocked(actor));
        }
    }
}
