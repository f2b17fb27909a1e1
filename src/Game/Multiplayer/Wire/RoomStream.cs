namespace Vostrane.Game;

/// <summary>List of values that an object's owner sends to the other players, written and read in the same order.</summary>
public sealed class RoomStream
{
    readonly List<object?> values;
    int next;

    /// <summary>Makes an empty stream for writing.</summary>
    public RoomStream() => (values, IsWriting) = ([], true);

    /// <summary>Makes a stream for reading the values that another player has sent.</summary>
    public RoomStream(IEnumerable<object?> received) => values = [.. received];

    public bool IsWriting { get; }

    public IReadOnlyList<object?> Values => values;

    public void Send(object value) => values.Add(value);

    /// <summary>
    /// Reads the next value. Returns <c>known</c> if the value is missing, has another type or isn't a finite number.
    /// </summary>
    public float Receive(float known) =>
        Next is float value && float.IsFinite(value) ? value : known;

    public bool Receive(bool known) => Next is bool value ? value : known;

    public int Receive(int known) => Next is int value ? value : known;

    public double Receive(double known) =>
        Next is double value && double.IsFinite(value) ? value : known;

    public Vector3 Receive(Vector3 known) =>
        Next is Vector3 value && float.IsFinite(value.LengthSquared()) ? value : known;

    public Quaternion Receive(Quaternion known) =>
        Next is Quaternion value && value.LengthSquared() is > 0.5f and < 2
            ? Quaternion.Normalize(value)
            : known;

    object? Next => next < values.Count ? values[next++] : null;
}
