namespace Vostrane.Engine;

/// <summary>A rounded box behind other things.</summary>
public sealed partial class Box : Widget
{
    public Surface Surface { get; set; }
}
