using System.Collections;
using static Vostrane.Game.SettingsDataManager;

namespace Vostrane.Game;

/// <summary>Tries a few combinations of graphics settings and keeps the best one that runs smoothly on this machine.</summary>
public sealed class QualityBenchmark : Component
{
    /// <summary>The frame rate meter that the benchmark reads.</summary>
    MyFpsMeasure? fpsMeasure;

    /// <summary>Duration of one measurement in seconds: two whole periods of the frame rate meter.</summary>
    const float MeasuringTime = 1.1f;

    /// <summary>Whether a measurement is running; a second one isn't started then.</summary>
    public static bool IsRunning => GameObject.FindFirst<QualityBenchmark>() != null;

    public static void Run()
    {
        if (IsRunning)
            return;
        GameObject holder = new("QualityBenchmark");
        holder.SurviveSceneLoads();
        holder.Add<QualityBenchmark>();
    }

    protected override void OnCreated() => StartRoutine(Benchmarker());

    IEnumerator Benchmarker()
    {
        fpsMeasure = Object.Add<MyFpsMeasure>();
        Log.Info("Quality: Benchmarking, set 60fps");
        Preferences.SetInt("changedQuality", 1);
        try
        {
            yield return Try(1, 1, 2, true);
            int fps = fpsMeasure!.m_CurrentFps;
            Log.Info($"Quality: Benchmarking, {fps} fps at med");
            if (fps >= 53)
            {
                Log.Info("Quality: Benchmarking, set high");
                yield return Try(2, 3, 3, true);
                fps = fpsMeasure.m_CurrentFps;
                Log.Info($"Quality: Benchmarking, {fps} fps at high");
                if (fps < 33)
                    Choose(1, 2, 2, true);
            }
            else if (fps <= 40)
            {
                yield return Try(1, 0, 1, false);
                fps = fpsMeasure.m_CurrentFps;
                Log.Info($"Quality: Benchmarking, {fps} fps at low");
                if (fps < 40)
                {
                    Choose(0, 0, 0, false);
                    Log.Info($"Quality: Benchmarking, {fps} fps at lowest");
                    Preferences.SetInt("neverWarmup", 1);
                }
            }
        }
        finally
        {
            // The benchmark has set the frame rate to 60; this restores the player's choice.
            Quality.Current.Living()?.SetFps();
            GameObject.Destroy(Object);
            UIManager.UnblockScreen();
            Tell(Labels.T("QualityFound", Labels.T($"Level2_{qualityLevel.Value}")));
        }

        IEnumerator Try(int quality, int resolution, int shadows, bool effects)
        {
            Choose(quality, resolution, shadows, effects);
            yield return null;
            Clock.TargetFrameRate = 60;
            yield return null;
            fpsMeasure!.Reset();
            yield return Wait.RealSeconds(MeasuringTime);
        }

        // Shows the result in the message about the running test, if that is still open. New players aren't told: they have
        // not asked.
        static void Tell(string found)
        {
            if (
                !Session.Current.ftueActive
                && UIManager.GetInstance() is { } ui
                && !(
                    ui.IsModalShown(UIManager.ModalsEnum.SmallInfoModal)
                    && ui.ScreenOf<MessageScreen>(UIManager.ModalsEnum.SmallInfoModal)
                        .GoOn(TextManager.GetText("CheckPerf"), found)
                )
            )
                ui.ShowInfo(found);
        }

        // Applies a combination of graphics settings, to test it or to keep it. The numbers are levels as on the settings
        // screen, where 0 is the lowest.
        static void Choose(int quality, int resolution, int shadows, bool effects)
        {
            physLevel.Value = treesLevel.Value = 0;
            qualityLevel.Value = quality;
            resolutionLevel.Value = resolution;
            shadowsLevel.Value = shadows;
            postFxOn.Value = effects;
        }
    }
}
