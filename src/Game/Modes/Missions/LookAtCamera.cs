using System.Globalization;

namespace Vostrane.Game;

/// <summary>What floats above a marker and tells what it offers. It turns to the camera and fades with distance.</summary>
public class LookAtCamera : Component
{
    /// <summary>Level metres to the camera: up to the first it can be read in full, from the second on it is hidden.</summary>
    const float Near = 13;
    const float Far = 80;

    public WorldText text = null!;

    /// <summary>Follows the camera; not while its mission is driven.</summary>
    public bool updating = true;
    public float distanceToCamera;

    public static LookAtCamera Make(GameObject marker)
    {
        GameObject made = new("MissionText", marker);
        made.Position = marker.Position + new Vector3(0, 4, 0);
        LookAtCamera label = made.Add<LookAtCamera>();
        label.text = made.Add<WorldText>();
        label.text.Height = 0.6f;
        return label;
    }

    public void SetMissionText(int missionNo, int reward, int time) =>
        Write(
            missionNo is >= 11 and <= 49
                ? $"{TextManager.GetText("CrawlTrail")} {missionNo - 10}"
                : $"{TextManager.GetText("MISSION")} {missionNo}",
            $"{time / 60:0}:{time % 60:00}",
            reward
        );

    public void SetRaceText(
        int index,
        int reward,
        int difficulty,
        int laps,
        int opponents,
        bool derby
    ) => Write($"{TextManager.GetText(derby ? "Derby" : "Race")} {index}", $"{opponents}", reward);

    public void SetDerbyText(int index, int reward, int difficulty, int opponents) =>
        SetRaceText(index, reward, difficulty, 0, opponents, true);

    void Write(string name, string figure, int reward) =>
        text.Content =
            $"{name}\n{figure}  {reward.ToString("### ###", CultureInfo.InvariantCulture)}{CurrencySprites.points}";

    public void ShowHide(bool show)
    {
        if (text.Enabled != show)
            text.Enabled = show;
    }

    public void MissionHide()
    {
        updating = false;
        ShowHide(false);
    }

    public void MissionShow()
    {
        updating = true;
        ShowHide(true);
    }

    public void SetLocked(bool locked) =>
        text.Tint = locked ? new Color(0.6f, 0.6f, 0.6f) : Color.White;

    protected override void OnFrame()
    {
        if (!updating || Camera.Main is not { } camera)
            return;
        distanceToCamera = vector2DDistance(camera.Position, Position);
        ShowHide(distanceToCamera <= Far);
        float near = Maths.Clamp01((Far - distanceToCamera) / (Far - Near));
        text.Tint = text.Tint.WithAlpha(near * near);
    }

    /// <summary>Level metres between two places.</summary>
    public static float vector2DDistance(Vector3 a, Vector3 b) => ((a - b) with { Y = 0 }).Length();
}
