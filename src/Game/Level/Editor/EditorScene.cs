using System.Collections;

namespace Vostrane.Game;

/// <summary>The level editor's scene: the level as it is made, without vehicles and rules.</summary>
static class EditorScene
{
    public static IEnumerator Build(LevelFile level)
    {
        LevelInfo info = LevelScene.AddInfo(level);
        info.Ground.Build();
        yield return null;
        info.Plants.Build();
        yield return null;
        info.Waters.Build();
        info.Things.Build();
    }
}
