namespace Vostrane.Game;

/// <summary>Lets a wheel press at most one rut in so many seconds.</summary>
public class WheelRutLimiter : Component
{
    float updateDelay = 0.005f;
    double next;

    bool canUpdate => Clock.StepTime >= next;

    public void Deform(
        TerrainDeformer? targetT,
        Vector3 point,
        float width,
        float intensity,
        bool updateTex,
        float materialIntensity
    )
    {
        if (!canUpdate)
            return;
        next = Clock.StepTime + updateDelay;
        if (targetT != null)
            targetT!.DestroyTerrain(point, width, intensity, updateTex, materialIntensity);
    }
}
