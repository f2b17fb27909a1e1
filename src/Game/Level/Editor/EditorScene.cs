using System.Collections;

namespace Vostrane.Game;

/// <summary>Builds the level editor's scene: the level as in a drive, but without vehicles and missions.</summary>
static class EditorScene
{
    /// <summary>
    /// Distance in metres behind the level's start at which the editor's camera begins. Up is its height above the start. It
    /// looks along the road, at a point that lies Ahead metres in front of the start.
    /// </summary>
    const float Back = 18;
    const float Up = 9;
    const float Ahead = 20;

    public static IEnumerator Build(LevelFile level)
    {
        LevelDraft draft =
            LevelDraft.Current is { } open && open.Level == level
                ? open
                : throw new InvalidOperationException("the level was not opened for editing");
        LevelFile shown = level.Copy();
        LevelLand.Finish(shown);
        LevelInfo info = LevelScene.AddInfo(shown);
        info.Ground.Build();
        yield return null;
        info.Waters.Build();
        info.Things.Build();
        info.Zones.Build();
        info.Object.Add<WindControl>();
        AddCamera(draft, shown);
        LevelEditor.Add(draft);
    }

    static void AddCamera(LevelDraft draft, LevelFile shown)
    {
        GameObject camera = new("Camera Main") { Tag = "MainCamera" };
        camera.Add<Camera>();
        camera.Add<AudioListener>();
        camera.Add<EditorCamera>();
        if (draft.View is { } view)
        {
            camera.SetPose(view.Position, view.Rotation);
            return;
        }
        LevelPoint start =
            shown.Starts.Count > 0
                ? shown.Starts[0]
                : new LevelPoint(new Vector3(shown.Size / 2, 0, shown.Size / 2), 0);
        Vector3 along = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(0, start.Heading, 0));
        Vector3 place = start.Position - Back * along;
        place.Y = MathF.Max(start.Position.Y, shown.HeightAt(place.X, place.Z)) + Up;
        camera.Position = place;
        Vector3 goal = start.Position + Ahead * along;
        goal.Y = shown.HeightAt(goal.X, goal.Z) + 1;
        camera.LookAt(goal);
    }
}
