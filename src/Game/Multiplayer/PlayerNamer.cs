/*
 * Labels a button with the player's name and shows his bans each time the component is enabled. A
 * new name goes through the multiplayer manager, and only an accepted one leads back to Show,
 * which redraws both name and bans.
 */
namespace Vostrane.Game;

/// <summary>The button with the player's name, on which he takes another one, and what the service has forbidden him.</summary>
public sealed class PlayerNamer : Component
{
    public Button? nameButton;
    public Text? banText;
    public Text? banTextFull;

    protected override void OnEnabled()
    {
        // Without a button nothing is refreshed; with one, both ban texts must be set too, because
        // Show goes on to use them.
        if (nameButton != null)
            Show();
    }

    public void Show()
    {
        nameButton!.Label = Labels.T("YourName", MultiplayerManager.instance.myName);
        RefreshBanText();
    }

    public void ShowInputModal()
    {
        InputField? field = null;
        // The callback reads the field only when it runs, after the out argument has been
        // assigned.
        UIManager.ShowSmallInputModalWithGetTextS(
            Labels.T("ChooseName"),
            out field,
            () => RenamePlayer(field!.Content),
            null,
            MultiplayerManager.instance.myName,
            static (_, _, letter) => char.IsLetterOrDigit(letter) ? letter : '\0'
        );
    }

    void RenamePlayer(string text)
    {
        MultiplayerManager.instance.SetName(text, out bool success);
        if (success)
            Show();
    }

    public void RefreshBanText()
    {
        MultiplayerManager rooms = MultiplayerManager.instance;
        bool offline = !BackendLogin.Instance.LoggedIn;
        bool banned = rooms.FullBan || rooms.ChatBan || rooms.GhostMode;
        banText!.Object.Active = !offline && banned;
        // Being offline outranks bans: only the full text shows then. A chat ban alone shows only
        // banText, a full ban both.
        banTextFull!.Object.Active = offline || rooms.FullBan;
        if (offline)
            banTextFull.Content = "OFFLINE";
        else if (banned)
            banText.Content = banTextFull.Content = Describe(rooms);
    }

    /// <summary>
    /// Bans add up, one line each, and an empty reason adds none.
    /// </summary>
    static string Describe(MultiplayerManager rooms) =>
        (rooms.FullBan ? $"Banned until {rooms.fullLiftDateTime:f}" : "")
        + (rooms.ChatBan ? $"\nChat banned until {rooms.chatLiftDateTime:f}" : "")
        + (rooms.GhostMode ? $"\nGhost mode until {rooms.ghostLiftDateTime:f}" : "")
        + (rooms.banReason.Length > 0 ? $"\nReason: {rooms.banReason}" : "");
}
