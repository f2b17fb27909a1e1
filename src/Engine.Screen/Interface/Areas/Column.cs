namespace Vostrane.Engine;

/// <summary>Places objects below each other.</summary>
public sealed partial class Column : LayoutGroup;
