namespace Vostrane.Game;

/// <summary>
/// Scales the canvas on the same object, which holds the interface, to the window's size and to the interface size that the
/// player has set.
/// </summary>
public class WidthOrHeightByAspect : Component
{
    static readonly Vector2 defaultRes = new(1920, 1080);

    public float scaleFactor = 1;

    /// <summary>Aspect ratio above which the interface is scaled by the window's height instead of its width.</summary>
    public const float WideAspect = 1.8f;

    protected override void OnCreated() => Scale();

    public void Scale()
    {
        Canvas canvas = Get<Canvas>()!;
        canvas.WideAspect = WideAspect;
        canvas.ReferenceSize = scaleFactor * defaultRes;
    }
}
