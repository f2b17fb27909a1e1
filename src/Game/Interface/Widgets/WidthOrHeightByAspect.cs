namespace Vostrane.Game;

/// <summary>Scales its canvas to the window and the player's taste.</summary>
public class WidthOrHeightByAspect : Component
{
    static readonly Vector2 defaultRes = new(1920, 1080);

    public float scaleFactor = 1;

    /// <summary>Above this width to height the window's height decides.</summary>
    public const float WideAspect = 1.8f;

    protected override void OnCreated() => Scale();

    public void Scale()
    {
        Canvas canvas = Get<Canvas>()!;
        canvas.WideAspect = WideAspect;
        canvas.ReferenceSize = scaleFactor * defaultRes;
    }
}
