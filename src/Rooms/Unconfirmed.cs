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

    /// <summary>
    /// The messages, each with the number of the share that it belongs to (From) and of the player who has sent it; both are 0
    /// for the server's own.
    /// </summary>
    readonly Queue<(byte[] Message, int From, int Sender)> messages = new();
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

    /// <param name="from">Number of the share that the message belongs to; 0 for none.</param>
    /// <param name="sender">Number of the player who has sent it; 0 for none.</param>
    public void Add(byte[] message, int from = 0, int sender = 0)
    {
        messages.Enqueue((message, from, sender));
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

    /// <summary>
    /// Size in bytes from which on a player's messages wait on a slow line until those of others have been sent. Usual
    /// messages, such as chat and a vehicle's build, are shorter.
    /// </summary>
    const int Much = 8 * 1024;

    /// <summary>
    /// Messages that wait because their senders have said much on a slow line, by the number of the share. They get their
    /// number when they are sent.
    /// </summary>
    readonly Dictionary<int, Queue<(byte[] Message, int Sender)>> held = [];

    /// <summary>Whether a message must wait until the line is free again.</summary>
    public bool MustHold(int from, int size, bool isBusy) =>
        held.ContainsKey(from) || isBusy && shares.GetValueOrDefault(from).Bytes + size > Much;

    /// <summary>Holds a message back. It belongs to its share as if it were sent.</summary>
    public void Hold(byte[] message, int from, int sender)
    {
        Note(from, 1, message.Length);
        if (!held.TryGetValue(from, out Queue<(byte[], int)>? his))
            held[from] = his = [];
        his.Enqueue((message, sender));
    }

    /// <summary>
    /// Holds back the messages of those who have said much, before all are sent again, so that the others arrive first. Those
    /// of players who aren't in the room any more stay in their order.
    /// </summary>
    public void HoldMuch(Predicate<int> isThere)
    {
        HashSet<int> much =
        [
            .. shares.Where(static share => share.Value.Bytes > Much).Select(static s => s.Key),
        ];
        foreach (var (message, from, sender) in messages.ToArray())
        {
            messages.Dequeue();
            if (sender == 0 || !much.Contains(from) || !isThere(sender))
            {
                messages.Enqueue((message, from, sender));
                continue;
            }
            bytes -= message.Length;
            Note(from, -1, -message.Length);
            Hold(message, from, sender);
        }
    }

    /// <summary>
    /// Takes the next message that was held back, and counts it as sent; null if there is none. Who has said the least comes
    /// first.
    /// </summary>
    public byte[]? Release()
    {
        if (held.Count == 0)
            return null;
        (int from, var his) = held.MinBy(share => shares[share.Key].Bytes);
        (byte[] message, int sender) = his.Dequeue();
        if (his.Count == 0)
            held.Remove(from);
        Note(from, -1, -message.Length);
        Add(message, from, sender);
        return message;
    }

    /// <summary>Drops what was held back from a player who has left.</summary>
    public void Forget(int player)
    {
        foreach ((int from, var all) in held.ToArray())
        {
            if (!all.Any(one => one.Sender == player))
                continue;
            held.Remove(from);
            foreach ((byte[] message, int sender) in all)
            {
                Note(from, -1, -message.Length);
                if (sender != player)
                    Hold(message, from, sender);
            }
        }
    }

    void Drop()
    {
        (byte[] message, int from, _) = messages.Dequeue();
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
