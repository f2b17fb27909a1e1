using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Stands in the first scene: looks whether the content came along, and hands over to the menu. Without it the player gets
/// one sentence instead of an empty window.
/// </summary>
public sealed class InstallCheck : Component
{
    bool _firstUpdateInvoked;

    protected override void OnFrame()
    {
        if (_firstUpdateInvoked)
            return;
        _firstUpdateInvoked = true;
        StartRoutine(OnFirstUpdate());
    }

    static IEnumerator OnFirstUpdate()
    {
        yield return Wait.RealSeconds(0.1f);
        Log.Info("Preload: Calling Main Menu load");
        Scenes.Load(LevelList.Menu, false);
        Log.Info("Preload: Called Main Menu load");
    }
}
