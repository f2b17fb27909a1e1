namespace Vostrane.Game;

/// <summary>Holds the window's size in pixels and its aspect ratio. The scene may be drawn smaller.</summary>
public partial class ResolutionManager : BaseComponent
{
    static ResolutionManager? _instance;

    public int nativeWidth { get; private set; }
    public int nativeHeight { get; private set; }
    float aspect;

    public static ResolutionManager? Instance => _instance;

    protected override void OnCreated()
    {
        if (_instance != null && _instance != this)
        {
            GameObject.Destroy(Object);
            return;
        }
        _instance = this;
        Object.SurviveSceneLoads();
        Measure();
    }

    /// <summary>Creates the manager if there is none yet.</summary>
    public static void Awaken()
    {
        if (_instance == null)
            new GameObject("ResolutionManager").Add<ResolutionManager>();
    }

    /// <summary>The window's width divided by its height. This can change at any time, because the window can be resized.</summary>
    public static float Aspect()
    {
        Awaken();
        _instance!.Measure();
        return _instance.aspect;
    }

    void Measure()
    {
        (nativeWidth, nativeHeight) = Window.Size;
        aspect = nativeHeight == 0 ? 16f / 9 : (float)nativeWidth / nativeHeight;
    }
}
