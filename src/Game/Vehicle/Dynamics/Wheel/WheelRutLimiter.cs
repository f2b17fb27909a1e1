namespace Vostrane.Game;

/// <summary>
/// Limits how often a wheel presses the ground to 60 times a second, so that ruts don't get deeper with shorter physics
/// steps.
/// </summary>
public class WheelRutLimiter : Component
{
    const double Pause = 1 / 60d;
    double next;

    public void Deform(
        TerrainDeformer? targetT,
        Vector3 point,
        float width,
        float intensity,
        bool updateTex,
        float materialIntensity
    )
    {
        // The small tolerance keeps rounding errors from skipping a physics step that is exactly 1/60 second long.
        if (Clock.StepTime < next - 0.0001)
            return;
        next = Math.Max(next + Pause, Clock.StepTime);
        if (targetT != null)
            targetT!.DestroyTerrain(point, width, intensity, updateTex, materialIntensity);
    }
}
