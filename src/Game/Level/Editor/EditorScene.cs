using System.Collections;

namespace Vostrane.Game;

/// <summary>Builds the level editor's scene: the level as in a drive, but without vehicles and missions.</summary>
static class EditorScene
{
    /// <summary>Distance in metres behind and above the level's start at which the camera begins.</summary>
    const float Back = 26;
    const float Up = 13;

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
        Vector3 back = Vector3.Transform(
            new Vector3(0, 0, -Back),
            Angles.ToRotation(0, start.Heading, 0)
        );
        Vector3 place = start.Position + back;
        place.Y = MathF.Max(start.Position.Y, shown.HeightAt(place.X, place.Z)) + Up;
        camera.Position = place;
        camera.LookAt(start.Position + new Vector3(0, 1, 0));
    }
}
