namespace Vostrane.Game;

/// <summary>Scales its canvas to the window and the player's taste, and keeps some things clear of a notch on wide screens.</summary>
public class WidthOrHeightByAspect : Component
{
    /// <summary>Things on the side of the notch.</summary>
    RectArea[] TransformsToScale = [];

    /// <summary>Things that keep off the right edge.</summary>
    RectArea[] RightTransformsAndroid = [];
    Vector2 defaultRes = new(1920, 1080);
    public float scaleFactor = 1;
    float notchMove = 130;
    Canvas scaler = null!;
    Vector2[] defTTS = [];
    Vector2[] defRTA = [];
    bool initialized;

    /// <summary>Above this width to height the window's height decides.</summary>
    public const float WideAspect = 1.8f;

    protected override void OnCreated()
    {
        Init();
        Scale();
    }

    void Init()
    {
        scaler = Get<Canvas>()!;
        defTTS = NotchKeeper.Remember(TransformsToScale);
        defRTA = NotchKeeper.Remember(RightTransformsAndroid);
        HandleRightTransformsAndroid(true);
        initialized = true;
    }

    public void HandleNotch(bool hasNotch) =>
        NotchKeeper.Move(TransformsToScale, defTTS, hasNotch ? notchMove : 0);

    void HandleRightTransformsAndroid(bool hasRoundEdge) =>
        NotchKeeper.Move(RightTransformsAndroid, defRTA, hasRoundEdge ? -NotchKeeper.EdgeMove : 0);

    public void Scale()
    {
        if (!initialized)
            Init();
        // A window has no notch: only its shape counts.
        scaler.WideAspect = WideAspect;
        scaler.ReferenceSize = scaleFactor * defaultRes;
        foreach (OnEnableScaler panel in Object.GetAllInChildren<OnEnableScaler>(true))
            panel.Scale();
    }
}
