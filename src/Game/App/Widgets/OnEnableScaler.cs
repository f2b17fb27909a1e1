/*
 * The first showing records where both groups stand and shifts the right one; every showing then
 * shifts the side group if the screen is wider than WideAspect.
 */
namespace Vostrane.Game;

/// <summary>Keeps a panel's things clear of a notch whenever it is shown.</summary>
public class OnEnableScaler : Component
{
    public RectArea[] TransformsToScale = [];
    public RectArea[] RightTransformsAndroid = [];
    public float notchMove = 130;
    public Vector2[] defTTS = [];
    public Vector2[] defRTA = [];
    public bool initialized;

    protected override void OnEnabled() => Scale();

    /// <summary>
    /// Must run only once: a second run would record shifted places as the starting ones.
    /// </summary>
    public void Init()
    {
        defTTS = NotchKeeper.Remember(TransformsToScale);
        defRTA = NotchKeeper.Remember(RightTransformsAndroid);
        HandleRightTransformsAndroid(true);
        initialized = true;
    }

    /// <summary>
    /// From a recorded x of 20, true gives 150 with the default notchMove, and false gives 20.
    /// </summary>
    public void HandleNotch(bool hasNotch) =>
        NotchKeeper.Move(TransformsToScale, defTTS, hasNotch ? notchMove : 0);

    public void HandleRightTransformsAndroid(bool hasRoundEdge) =>
        NotchKeeper.Move(RightTransformsAndroid, defRTA, hasRoundEdge ? -NotchKeeper.EdgeMove : 0);

    public void Scale()
    {
        if (!initialized)
            Init();
        if (ResolutionManager.Aspect() > WidthOrHeightByAspect.WideAspect)
            HandleNotch(true);
    }
}
