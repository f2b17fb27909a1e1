namespace Vostrane.Game;

/// <summary>Knows which of a level's missions runs. Levels without missions have none.</summary>
public partial class MissionController : BaseComponent
{
    /// <summary>A mission runs and keeps others from starting.</summary>
    public bool restrictMissionStarts;
    public Mission? activatedMission;

    /// <summary>Beeps and cheers.</summary>
    public SoundManager? soundManager;

    /// <summary>The loaded level's.</summary>
    public static MissionController? Current { get; private set; }

    protected override void OnCreated() => Current = this;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (ReferenceEquals(Current, this))
            Current = null;
    }
}
