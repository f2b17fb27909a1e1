namespace Vostrane.Engine;

/// <summary>Places the objects directly below it.</summary>
public abstract partial class LayoutGroup : Component
{
    /// <summary>Between neighbours.</summary>
    public float Gap { get; set; }

    /// <summary>Between the border and the contents.</summary>
    public float Padding { get; set; }

    /// <summary>Across the direction in which it places them.</summary>
    public Align Across { get; set; } = Align.Stretch;

    /// <summary>Along the direction, when there is space left and nothing grows.</summary>
    public Align Along { get; set; } = Align.Start;
}
