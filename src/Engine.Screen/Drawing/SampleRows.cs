namespace Vostrane.Engine;

/// <summary>The two rows of samples between which a thread works.</summary>
sealed class SampleRows(int width)
{
    public SampleRow Below { get; private set; } = new(width);
    public SampleRow Above { get; private set; } = new(width);

    /// <summary>Moves on by a row: the upper one becomes the lower one, and its memory is free for the next.</summary>
    public void MoveUp() => (Below, Above) = (Above, Below);
}
