/*
 * Builds a button with the player's name and two texts about bans, which stay empty until Show
 * fills them. A click opens a dialog for a new name; RenamePlayer passes the answer on and calls
 * Show again only if the name was accepted, so a refused one leaves the button as it was.
 */
using Vostrane.Rooms;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Button that shows the player's name and lets him change it, and a notice if the service has banned him.</summary>
sealed class PlayerNamer
{
    readonly Button nameButton;
    readonly Text banText;
    readonly Text banTextFull;

    public PlayerNamer(GameObject row)
    {
        Column words = row.AddColumn("Bans");
        banText = words.Object.AddText("", TextStyle.Small, Tone.Bad);
        banTextFull = words.Object.AddText("", TextStyle.Small, Tone.Bad);
        nameButton = row.AddButton("", ShowInputModal, icon: "steerRight");
    }

    public void Show()
    {
        nameButton.Label = T("YourName", MultiplayerManager.instance.Naming.myName);
        RefreshBanText();
    }

    public void ShowInputModal()
    {
        // Needs a value before the call, because the lambda passed in the same call captures it.
        // The lambda reads the field only when it runs, after the out argument has set it.
        InputField? field = null;
        // The last argument tests each letter as if added at the text's end. If InOneScript drops
        // it there, or it is neither letter nor digit, such as a space, '\0' replaces it.
        UIManager.ShowSmallInputModalWithGetTextS(
            T("ChooseName"),
            out field,
            () => RenamePlayer(field!.Content),
            null,
            MultiplayerManager.instance.Naming.myName is var name
            && name == PlayerNaming.UnnamedPlayer
                ? ""
                : name,
            // Others would see the name without letters of a second script.
            static (text, _, letter) =>
                char.IsLetterOrDigit(letter)
                && PlayerName.InOneScript(text + letter).EndsWith(letter)
                    ? letter
                    : '\0'
        );
        field!.MaxLength = PlayerName.Longest;
    }

    void RenamePlayer(string text)
    {
        MultiplayerManager.instance.Naming.SetName(text, out bool success);
        if (success)
            Show();
    }

    public void RefreshBanText()
    {
        MultiplayerManager rooms = MultiplayerManager.instance;
        bool offline = !BackendLogin.Instance.LoggedIn;
        bool banned = rooms.Bans.FullBan || rooms.Bans.ChatBan || rooms.Bans.GhostMode;
        // Offline shows only banTextFull, and a chat ban or ghost mode alone only banText. A full
        // ban shows both.
        banText.Object.Active = !offline && banned;
        banTextFull.Object.Active = offline || rooms.Bans.FullBan;
        if (offline)
            banTextFull.Content = "OFFLINE";
        else if (banned)
            banText.Content = banTextFull.Content = Describe(rooms);
    }

    /// <summary>
    /// Parts after the first bring their own line break: a full ban with a reason gives two lines.
    /// </summary>
    static string Describe(MultiplayerManager rooms) =>
        (rooms.Bans.FullBan ? $"Banned until {rooms.Bans.fullLiftDateTime:f}" : "")
        + (rooms.Bans.ChatBan ? $"\nChat banned until {rooms.Bans.chatLiftDateTime:f}" : "")
        + (rooms.Bans.GhostMode ? $"\nGhost mode until {rooms.Bans.ghostLiftDateTime:f}" : "")
        + (rooms.Bans.banReason.Length > 0 ? $"\nReason: {rooms.Bans.banReason}" : "");

    /// <summary>Shows a long name, and a ban with its reason, for test images of the menus.</summary>
    public void ShowSample()
    {
        nameButton.Label = T("YourName", "MudMaster4000Extra2026");
        banText.Object.Active = true;
        banText.Content =
            "Ghost mode until Thursday, 24 December 2026 14:30\nReason: Too many bad actions";
    }
}
