using System.Collections;

namespace Vostrane.Game;

/// <summary>Knows every level's missions and offers them. It stands beside the interface's service and outlives levels.</summary>
public partial class MissionSelectionManager : BaseComponent
{
    /// <summary>How many crawls of a level must be done before each opens.</summary>
    // csharpier-ignore
    public static readonly int[] completionsRequired =
    [
        0, 0, 0, 1, 2, 2, 3, 3, 5, 5, 5, 8, 8, 8, 10, 10, 10, 13, 13, 13, 17, 17, 19, 19, 22, 22, 22, 24, 24, 25,
        25, 25, 28, 28, 28, 31, 31, 31, 34, 34, 34, 37, 37, 37, 40, 40, 40, 43, 43, 43, 46, 46, 46, 49, 49, 49,
        52, 52, 52, 55, 55, 55, 58, 58, 58, 61, 61, 61,
    ];

    /// <summary>Crawls done in each level, by its number less one.</summary>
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

    /// <summary>Takes stock of a level that was loaded.</summary>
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

    /// <summary>Reads from the save how many crawls are done.</summary>
    public void RefreshCompletions()
    {
        for (int level = 0; level < completedCrawls.Length; level++)
            completedCrawls[level] = NativeManager.playerData3.auxData[29, 11 + level];
    }
}
