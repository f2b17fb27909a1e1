namespace Vostrane.Engine;

/// <summary>The two rows of frame pixels between which a thread computes the full-size image.</summary>
sealed class SampleRows(int width)
{
    public SampleRow Below { get; private set; } = new(width);
    public SampleRow Above { get; private set; } = new(width);

    /// <summary>
    /// Moves up by a row: the upper row becomes the lower one, and the old lower one's memory is reused for the next.
    /// </summary>
    public void MoveUp() => (Below, Above) = (Above, Below);
}
