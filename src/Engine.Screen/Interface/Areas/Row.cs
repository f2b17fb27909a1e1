namespace Vostrane.Engine;

/// <summary>Places objects side by side.</summary>
public sealed partial class Row : LayoutGroup;
