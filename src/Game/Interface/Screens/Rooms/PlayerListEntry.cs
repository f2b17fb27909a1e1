/*
 * Shows one player of the room in a row and lets the local player mute him. The row's creator must
 * set the three public controls before Init, which picks the player by his place in the room's
 * list. Init and ToggleMute both end in RefreshMute, which draws the row.
 */
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>A row in the list of players: a player's name, and a switch to mute him.</summary>
public sealed class PlayerListEntry : Component
{
    static readonly Color struck = new(0.5f, 0.5f, 0.5f, 1);
    Player? myPlayer;

    // The player's name with markup for its colour. myNameClean is the name without markup.
    string myNameFormatted = "";
    string myNameClean = "";
    public Text nameText = null!;
    public Text muteText = null!;
    public Toggle muteToggle = null!;

    static MultiplayerManager Rooms => MultiplayerManager.instance;

    public void Init(int playerSortedId)
    {
        // If the list is too short for this place, the row keeps no player, and ToggleMute then
        // does nothing.
        if (playerSortedId >= Rooms.Players.Count)
            return;
        myPlayer = Rooms.Players[playerSortedId];
        bool mine = myPlayer.Number == Rooms.myActor;
        SetName(myPlayer.Name, mine);
        muteToggle.Object.Active = muteText.Object.Active = !mine;
        RefreshMute(!mine && Rooms.Blocks.isActorIdBlocked(myPlayer.Number));
    }

    internal void SetName(string nickname, bool mine)
    {
        myNameFormatted = RoomNames.CheckPremiumNameAndAddColor(nickname, mine);
        myNameClean = RoomNames.Plain(nickname.Replace("@", ""));
    }

    public void ToggleMute(bool state)
    {
        if (myPlayer is null)
            return;
        if (state)
            Rooms.Blocks.BlockUser(myPlayer.Number, true);
        else
            Rooms.Blocks.UnblockUser(myPlayer.Number, true);
        RefreshMute(state);
    }

    public void RefreshMute(bool state)
    {
        // Set silently, so that drawing the state doesn't count as a click and run ToggleMute
        // again.
        muteToggle.SetSilently(state);
        muteText.Content = Labels.T(state ? "BLOCKED" : "BLOCK");
        // A muted name is struck through without its colour markup, so that the grey applies.
        nameText.Content = state ? $"<s>{myNameClean}</s>" : myNameFormatted;
        nameText.Colour = state ? struck : null;
    }
}
