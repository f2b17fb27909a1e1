namespace Vostrane.Rooms;

/// <summary>
/// Sent messages that the other end hasn't confirmed yet. After a broken connection they are sent again, so that none is
/// lost.
/// </summary>
/// <param name="most">Greatest number of messages kept; the oldest are dropped first.</param>
/// <param name="mostBytes">Greatest total size of the messages in bytes.</param>
/// <param name="first">Number at which counting starts.</param>
sealed class Unconfirmed(int most, int mostBytes, int first)
{
    /// <summary>How many of the messages come from each player, and their size in bytes, by his number.</summary>
    readonly Dictionary<int, (int Count, int Bytes)> shares = [];

    /// <summary>
    /// Whether a message to or from a room must arrive even if the connection breaks. The player's game and the server both
    /// count such messages, to find out which ones were lost.
    /// </summary>
    public static bool MustArrive(object?[] message) =>
        message switch
        {
            // An event that is only stored for players who join later needn't be confirmed: its sender sends it again after
            // each broken connection.
            [(byte)Op.Raise, _, byte caching, int whom, ..] => (Caching)caching switch
            {
                Caching.Momentary => false,
                Caching.Keep => whom != To.Nobody,
                _ => true,
            },
            [
                (byte)Op.SetProperties
                or (byte)Op.Complain
                or (byte)Op.Accuse
                or (byte)Op.Mute
                or (byte)Op.Event
                or (byte)Op.PlayerEntered
                or (byte)Op.PlayerChanged
                or (byte)Op.PlayerLeft
                or (byte)Op.MasterChanged
                or (byte)Op.PropertiesChanged,
                ..,
            ] => true,
            _ => false,
        };

    readonly Queue<(byte[] Message, int From)> messages = new();
    int bytes;
    int confirmed = first;

    /// <summary>Number that the next message gets: how many messages were added so far, counted from the starting number.</summary>
    public int Count => confirmed + messages.Count;

    public IEnumerable<byte[]> Messages => messages.Select(static m => m.Message);

    /// <summary>Whether the other end can have received so many messages, which was counted on this server.</summary>
    public bool CanHaveReceived(int received) => received >= confirmed && received <= Count;

    /// <summary>
    /// Whether a player may add a message of this size, if each of so many has the same share. Without shares, one could push
    /// out what others have said to somebody whose connection is broken.
    /// </summary>
    public bool HasSpaceFor(int from, int size, int players)
    {
        (int count, int his) = shares.GetValueOrDefault(from);
        return count < most / players && his + size <= mostBytes / players;
    }

    /// <param name="from">Number of the player whose share the message belongs to; 0 for none.</param>
    public void Add(byte[] message, int from = 0)
    {
        messages.Enqueue((message, from));
        bytes += message.Length;
        Note(from, 1, message.Length);
        while (messages.Count > most || bytes > mostBytes)
            Drop();
    }

    /// <summary>
    /// Drops the messages that the other end has received. A number that is too high is ignored: it was counted by another
    /// server.
    /// </summary>
    public void Confirm(int received)
    {
        if (received <= Count)
            while (confirmed < received)
                Drop();
    }

    void Drop()
    {
        (byte[] message, int from) = messages.Dequeue();
        bytes -= message.Length;
        Note(from, -1, -message.Length);
        confirmed++;
    }

    void Note(int from, int more, int moreBytes)
    {
        (int count, int his) = shares.GetValueOrDefault(from);
        if (count + more > 0)
            shares[from] = (count + more, his + moreBytes);
        else
            shares.Remove(from);
    }
}
