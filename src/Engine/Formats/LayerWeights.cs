namespace Vostrane.Engine;

/// <summary>
/// How much of one ground layer (grass, mud...) lies on each cell of the level's ground, 0 to 255. The cells are stored in
/// blocks; blocks of only 0 or only 255 take no memory of their own.
/// </summary>
public sealed class LayerWeights
{
    /// <summary>Number of cells in a block, as an exponent of two: 2^6 = 64 cells, which lie side by side in a row.</summary>
    const int Power = 6;
    const int Stretch = 1 << Power;

    /// <summary>
    /// Number of blocks for which memory is reserved in advance. They are used when wheels change the ground while driving,
    /// such as grass to earth, and a block then needs weights of its own.
    /// </summary>
    const int Spare = 256;

    /// <summary>
    /// Number of the stored block that all cells without this layer share (weight 0). <see cref="All"/> is the one for cells
    /// that only this layer covers (weight 255).
    /// </summary>
    const int None = 0;
    const int All = 1;

    /// <summary>For each block of cells, the number of the block in <see cref="kept"/> that holds its weights.</summary>
    readonly int[] places;
    byte[] kept;
    int count = 2;

    /// <summary>Creates the weights from one value for each cell.</summary>
    public LayerWeights(ReadOnlySpan<byte> weights)
    {
        places = new int[(weights.Length + Stretch - 1) / Stretch];
        for (int i = 0; i < places.Length; i++)
        {
            ReadOnlySpan<byte> here = Part(weights, i);
            places[i] =
                !here.ContainsAnyExcept((byte)0) ? None
                : !here.ContainsAnyExcept(byte.MaxValue) ? All
                : count++;
        }
        kept = new byte[Math.Min(count + Spare, places.Length + 2) * Stretch];
        kept.AsSpan(All * Stretch, Stretch).Fill(byte.MaxValue);
        for (int i = 0; i < places.Length; i++)
            if (places[i] > All)
                Part(weights, i).CopyTo(kept.AsSpan(places[i] * Stretch));
    }

    LayerWeights(LayerWeights other)
    {
        (places, kept, count) = ([.. other.places], [.. other.kept], other.count);
    }

    public LayerWeights Copy() => new(this);

    static ReadOnlySpan<byte> Part(ReadOnlySpan<byte> weights, int number) =>
        weights.Slice(number * Stretch, Math.Min(Stretch, weights.Length - number * Stretch));

    public byte this[int cell]
    {
        get => kept[places[cell >> Power] << Power | cell & (Stretch - 1)];
        set
        {
            int stretch = cell >> Power;
            if (places[stretch] <= All)
            {
                if (this[cell] == value)
                    return;
                Separate(stretch);
            }
            kept[places[stretch] << Power | cell & (Stretch - 1)] = value;
        }
    }

    /// <summary>
    /// Gives a block of cells its own copy of its weights, because several blocks may share the same ones. Call this before
    /// changing them.
    /// </summary>
    /// <param name="stretch">The index of the block of cells.</param>
    void Separate(int stretch)
    {
        if (count * Stretch == kept.Length)
            Array.Resize(ref kept, (count + Math.Max(Spare, count / 4)) * Stretch);
        kept.AsSpan(places[stretch] * Stretch, Stretch).CopyTo(kept.AsSpan(count * Stretch));
        places[stretch] = count++;
    }
}
