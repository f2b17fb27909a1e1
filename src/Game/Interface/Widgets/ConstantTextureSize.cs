/*
 * Repeats a texture more often on a larger object instead of stretching it. The first frame
 * applies the tiling and starts a routine that checks each second whether the scale or first
 * material has changed since Process last ran.
 */
using System.Collections;

namespace Vostrane.Game;

/// <summary>Keeps the texture on a scaled thing as large as it is on others.</summary>
public class ConstantTextureSize : Component
{
    float ScaleFactor = 10;
    Vector3 previousLocalScale;
    Material? previousMaterial;
    MeshRenderer? objectRenderer;

    protected override void OnFirstFrame()
    {
        objectRenderer = Get<MeshRenderer>();
        if (objectRenderer == null || objectRenderer!.Materials.Count == 0)
            return;
        StartRoutine(Watch());
        Process();
    }

    IEnumerator Watch()
    {
        while (true)
        {
            yield return Wait.Seconds(1);
            // Compares squared distances, so moves under 0.00001 units don't count.
            bool scaled = Vector3.DistanceSquared(Object.LocalScale, previousLocalScale) >= 1e-10f;
            if (scaled || objectRenderer!.Materials[0] != previousMaterial)
                Process();
        }
    }

    void Process()
    {
        Vector3 scale = Object.LocalScale;
        // At a scale of 20 by 5, the texture repeats 2 times along X and 0.5 times along Z.
        Vector4 tiling = new(scale.X / ScaleFactor, scale.Z / ScaleFactor, 0, 0);
        Material own = objectRenderer!.OwnMaterial(0);
        own.SetVector("_MainTex_ST", tiling);
        own.SetVector("_BumpMap_ST", tiling);
        (previousLocalScale, previousMaterial) = (scale, own);
    }
}
