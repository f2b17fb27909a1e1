using Vostrane.Rooms;

namespace Vostrane.Tests;

/// <summary>Somebody who talks to the server without a game and says what he likes.</summary>
sealed class Stranger
{
    readonly MemoryLink link;
    byte[] challenge = [];

    /// <summary>The address from which strangers come unless a test names another.</summary>
    public const string Machine = "his machine";

    public Stranger(RoomServer server, string machine = Machine)
    {
        (link, MemoryLink its) = MemoryLink.Pair(machine);
        link.Closed = () => IsOut = true;
        link.Received = message =>
        {
            object?[] heard = Packer.Unpack(message);
            if (heard is [(byte)Op.Challenge, byte[] asked])
                challenge = asked;
            else if (heard is [(byte)Op.Welcome, _, string server])
                Server = server;
            else if (heard is [(byte)Op.Momentary, _, byte code, _])
                Momentary[code] = Momentary.GetValueOrDefault(code) + 1;
            else if (heard is [(byte)Op.Event, _, byte kind, _])
                Heard.Add(kind);
            else if (heard is [(byte)Op.Failed, byte reason])
                Refusal = (Failure)reason;
            else if (
                heard
                is [(byte)Op.Joined, _, Dictionary<string, object?> properties, _, _, int number, _]
            )
                (Properties, Number) = (properties, number);
        };
        link.Start();
        server.Admit(its);
        Its = its;
    }

    /// <summary>The server's end.</summary>
    public MemoryLink Its { get; }
    public bool IsOut { get; private set; }

    /// <summary>How many positions and the like he has received, by their codes.</summary>
    public Dictionary<byte, int> Momentary { get; } = [];

    /// <summary>The codes of all other events that he has received.</summary>
    public List<int> Heard { get; } = [];

    /// <summary>Why his last request was refused.</summary>
    public Failure? Refusal { get; private set; }
    public string Name { get; init; } = "stranger";

    /// <summary>The server's id, and what the room that he has joined was like then.</summary>
    public string Server { get; private set; } = "";
    public Dictionary<string, object?>? Properties { get; private set; }
    public int Number { get; private set; }

    public void Send(params object?[] values) => link.Send(Packer.Pack(values));

    public void SendRaw(byte[] message) => link.Send(message);

    public void Leave() => link.Close();

    /// <summary>Says that he is one player and signs as another, or as himself.</summary>
    public Stranger SignIn(PlayerKey? who = null, PlayerKey? signs = null)
    {
        who ??= PlayerKey.Create();
        byte[] signature = (signs ?? who).Sign(challenge);
        Send((byte)Op.Hello, RoomServer.Version, who.Public, signature, Name, "eu");
        return this;
    }
}
