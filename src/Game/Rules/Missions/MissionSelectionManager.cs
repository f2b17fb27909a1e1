using System.Collections;

namespace Vostrane.Game;

/// <summary>Knows the missions of all levels, and lets the player select one. It stays loaded when levels change.</summary>
public partial class MissionSelectionManager : BaseComponent
{
    /// <summary>For each crawl of a level, in order: how many of that level's crawls must be completed to unlock it.</summary>
    // csharpier-ignore
    public static readonly int[] completionsRequired =
    [
        0, 0, 0, 1, 2, 2, 3, 3, 5, 5, 5, 8, 8, 8, 10, 10, 10, 13, 13, 13, 17, 17, 19, 19, 22, 22, 22, 24, 24, 25,
        25, 25, 28, 28, 28, 31, 31, 31, 34, 34, 34, 37, 37, 37, 40, 40, 40, 43, 43, 43, 46, 46, 46, 49, 49, 49,
        52, 52, 52, 55, 55, 55, 58, 58, 58, 61, 61, 61,
    ];

    /// <summary>Number of completed crawls in each level, indexed by level number minus one.</summary>
    public int[] completedCrawls { get; private set; } = new int[10];

    protected override void OnCreated()
    {
        TitleData.MissionsTold += DeserializeOnlineMissionInfos;
        Awaken();
    }

    protected override void OnDestroyed()
    {
        TitleData.MissionsTold -= DeserializeOnlineMissionInfos;
        base.OnDestroyed();
    }

    /// <summary>Lists the missions of the level that has just been loaded. Call this after each level change.</summary>
    public void Awaken()
    {
        inited = false;
        StartRoutine(Awaker());
    }

    IEnumerator Awaker()
    {
        while (GameStateManager.loadedLevelS == -1)
            yield return null;
        FindMissions();
        DeserializeMissionInfos();
        RefreshCompletions();
        inited = true;
    }

    /// <summary>Reads the numbers of completed crawls from the save.</summary>
    public void RefreshCompletions()
    {
        for (int level = 0; level < completedCrawls.Length; level++)
            completedCrawls[level] = NativeManager.playerData3.auxData[29, 11 + level];
    }
}
