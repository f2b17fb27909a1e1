namespace Vostrane.Engine;

/// <summary>What a rounded box behind things is for.</summary>
public enum Surface
{
    Panel,
    Inset,
    Card,
    Accent,
    Shade,
    Overlay,
}
