namespace Vostrane.Game;

/// <summary>Measures the frame rate, by counting the frames in each half second of real time.</summary>
public sealed class MyFpsMeasure : Component
{
    const float fpsMeasurePeriod = 0.5f;

    int m_FpsAccumulator;
    double m_FpsNextPeriod;

    /// <summary>Frames a second, measured over the last half second; 30 until the first measurement is complete.</summary>
    public int m_CurrentFps { get; private set; } = 30;

    protected override void OnEnabled() => Reset();

    public void Reset()
    {
        m_FpsAccumulator = 0;
        m_FpsNextPeriod = Clock.RealTime + fpsMeasurePeriod;
        m_CurrentFps = 30;
    }

    protected override void OnFrame()
    {
        m_FpsAccumulator++;
        if (Clock.RealTime <= m_FpsNextPeriod)
            return;
        m_CurrentFps = (int)(m_FpsAccumulator / fpsMeasurePeriod);
        m_FpsAccumulator = 0;
        m_FpsNextPeriod += fpsMeasurePeriod;
        Log.Info($"Quality: {m_CurrentFps} FPS");
    }
}
