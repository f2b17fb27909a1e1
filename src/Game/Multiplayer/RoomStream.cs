namespace Vostrane.Game;

/// <summary>The values that an object's owner sends along with it, in an order that all know.</summary>
public sealed class RoomStream
{
    readonly List<object> values;
    int next;

    /// <summary>One to fill.</summary>
    public RoomStream() => (values, IsWriting) = ([], true);

    /// <summary>One that another player has filled.</summary>
    public RoomStream(IEnumerable<object> received) => values = [.. received];

    public bool IsWriting { get; }

    public IReadOnlyList<object> Values => values;

    public void Send(object value) => values.Add(value);

    /// <summary>The next value; the known one if it is missing, of another kind or no number.</summary>
    public float Receive(float known) =>
        next < values.Count && values[next++] is float value && float.IsFinite(value)
            ? value
            : known;
}
