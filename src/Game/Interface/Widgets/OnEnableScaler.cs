/*
 * Shifts two groups of rectangles along X, counted from offsets stored on the first Scale. The
 * right group moves once, in Init; the other moves on each Scale if the screen is wide enough.
 */
namespace Vostrane.Game;

/// <summary>Keeps a panel's things clear of a notch whenever it is shown.</summary>
public class OnEnableScaler : Component
{
    RectArea[] TransformsToScale = [];
    RectArea[] RightTransformsAndroid = [];
    float notchMove = 130;
    Vector2[] defTTS = [];
    Vector2[] defRTA = [];
    bool initialized;

    protected override void OnEnabled() => Scale();

    void Init()
    {
        defTTS = NotchKeeper.Remember(TransformsToScale);
        defRTA = NotchKeeper.Remember(RightTransformsAndroid);
        // Needs the offsets stored above, because Move does nothing if the lengths differ.
        HandleRightTransformsAndroid(true);
        initialized = true;
    }

    void HandleNotch(bool hasNotch) =>
        NotchKeeper.Move(TransformsToScale, defTTS, hasNotch ? notchMove : 0);

    void HandleRightTransformsAndroid(bool hasRoundEdge) =>
        NotchKeeper.Move(RightTransformsAndroid, defRTA, hasRoundEdge ? -NotchKeeper.EdgeMove : 0);

    public void Scale()
    {
        if (!initialized)
            Init();
        // Repeated calls don't add up, since Move starts from the stored offsets.
        if (ResolutionManager.Aspect() > WidthOrHeightByAspect.WideAspect)
            HandleNotch(true);
    }
}
