namespace Vostrane.Game;

/// <summary>Whose vehicle this is, which matters in rooms.</summary>
public partial class VehicleInfo
{
    public NetworkView? networkView;

    /// <summary>Object id of the message that made this copy.</summary>
    public string netGuid = "";

    /// <summary>What the room calls its driver.</summary>
    public string myName
    {
        get;
        set
        {
            field = value;
            if (NameTag != null)
                NameTag!.Refresh(value);
        }
    } = "";

    /// <summary>Shows that name above the vehicle to the others.</summary>
    public LookAtCameraNametag? NameTag;

    /// <summary>Driven by someone else in a room.</summary>
    public bool otherPlayersCar;

    /// <summary>The copy in a room has received its build.</summary>
    public bool mpInited;

    /// <summary>Of a rival, drawn when it is first asked for.</summary>
    public int aiId = -1;

    // Work of other files, which may not be there.
    partial void SendGhostMode();

    /// <summary>Somebody or something else drives it.</summary>
    public bool NotMyCar() => aiCar || !MySim();

    /// <summary>Its physics runs here.</summary>
    public bool MySim() => !MultiplayerManager.InRoom || networkView!.IsMine;

    /// <summary>The player drives it and did not just take it over, as one that is towed.</summary>
    public bool MyCarMp() => !MultiplayerManager.InRoom || MyCarMpOnlineOnly();

    public bool MyCarMpOnlineOnly() =>
        MultiplayerManager.InRoom
        && networkView!.IsMine
        && networkView.creator == networkView.owner;

    /// <summary>Keys what is stored for this vehicle alone, such as its wraps. Places in the garage stay below 200.</summary>
    public int GetUniqueId()
    {
        if (MultiplayerManager.InRoom)
            return networkView!.viewId + 200;
        if (!aiCar)
            return garageId;
        if (aiId < 0)
            aiId = Chance.Effects.Range(200, 1000);
        return aiId;
    }

    /// <summary>The player's own vehicle says that it is there; a copy asks its owner for the build.</summary>
    void JoinRoom()
    {
        SetLayer();
        MultiplayerManager room = MultiplayerManager.instance;
        otherPlayersCar = !networkView!.IsMine;
        if (otherPlayersCar)
        {
            myBody!.UseGravity = true;
            networkView.Call("RequestPreset", NetworkView.Targets.Owner, room.myActor);
            return;
        }
        room.registeredSender = this;
        myName = room.myName;
        TellRoom("<color=yellow>INFO", " has joined the game</color>");
        SendGhostMode();
    }

    /// <summary>A line in the room's chat that nobody wrote.</summary>
    void TellRoom(string header, string text) =>
        networkView!.Call("ReceiveChat", NetworkView.Targets.All, header, myName + text, -1);
}
