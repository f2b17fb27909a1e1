namespace Vostrane.Rooms;

/// <summary>
/// Messages of one direction that the other end hasn't confirmed yet. When the connection breaks they are sent again, so that nothing
/// is lost that was on its way.
/// </summary>
/// <param name="most">The most messages and bytes that are kept; the oldest go first.</param>
/// <param name="first">The number at which counting begins.</param>
sealed class Unconfirmed(int most, int mostBytes, int first)
{
    /// <summary>Whether a message to a room or from it must arrive. Both ends count these.</summary>
    public static bool MustArrive(object?[] message) =>
        message switch
        {
            // Events kept for later players are sent anew after each broken connection, so they needn't be stored here.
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

    readonly Queue<byte[]> messages = new();
    int bytes;
    int confirmed = first;

    /// <summary>The number of the next message.</summary>
    public int Count => confirmed + messages.Count;

    public IReadOnlyCollection<byte[]> Messages => messages;

    public void Add(byte[] message)
    {
        messages.Enqueue(message);
        bytes += message.Length;
        while (messages.Count > most || bytes > mostBytes)
            Drop();
    }

    /// <summary>
    /// Drops the messages that the other end has received. A number too high comes from another server's count.
    /// </summary>
    public void Confirm(int received)
    {
        if (received <= Count)
            while (confirmed < received)
                Drop();
    }

    void Drop()
    {
        bytes -= messages.Dequeue().Length;
        confirmed++;
    }
}
