namespace Vostrane.Game;

/// <summary>Lets a wheel press the ground sixty times a second, so that mud is as deep with finer physics steps.</summary>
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
        // Steps of exactly the pause's length are not too early, whatever the rounding.
        if (Clock.StepTime < next - 0.0001)
            return;
        next = Math.Max(next + Pause, Clock.StepTime);
        if (targetT != null)
            targetT!.DestroyTerrain(point, width, intensity, updateTex, materialIntensity);
    }
}
