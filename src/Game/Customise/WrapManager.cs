namespace Vostrane.Game;

/// <summary>The paint menu's editor for pictures on the paint. The menu's camera asks whether it is at work.</summary>
public sealed class WrapManager : BaseComponent
{
    public bool wrapMode;
}
