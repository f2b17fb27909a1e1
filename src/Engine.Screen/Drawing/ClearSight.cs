using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Leaves out whole trees and bushes that would hide the player's vehicle, or that stand so close to the camera that they would
/// fill the frame. Rocks stay: the camera keeps clear of them. Each kind of plant has its own.
/// </summary>
sealed class ClearSight
{
    /// <summary>
    /// Points on the line from the camera to the vehicle that no plant may cover. They end at this fraction of the line,
    /// because whatever stands beside the vehicle doesn't hide it.
    /// </summary>
    const int Points = 7;
    const float LastPoint = 0.8f;

    /// <summary>Metres that must be free around the line at the camera, and at its last point.</summary>
    const float FreeAtEye = 1.5f;
    const float FreeAtEnd = 0.3f;

    /// <summary>
    /// Further metres that must be free before a plant comes back, so that none flickers while the vehicle drives along it.
    /// </summary>
    const float FreeToReturn = 0.6f;

    /// <summary>Fraction of a plant's radius that is dense enough to hide something.</summary>
    const float Dense = 0.85f;

    const int Slices = 12;

    /// <summary>The plant's radius in metres at evenly spaced heights, from its foot to its top.</summary>
    readonly float[] radii = new float[Slices];
    readonly float height;
    readonly float widest;

    /// <summary>Indices of the plants that were left out when they were last asked for.</summary>
    readonly HashSet<int> gone = [];
    Vector3 eye;
    Vector3 way;

    public ClearSight(Mesh mesh)
    {
        height = MathF.Max(mesh.Bounds.Max.Y, 0.01f);
        foreach (Vector3 p in mesh.Positions)
        {
            int slice = SliceAt(p.Y);
            radii[slice] = MathF.Max(radii[slice], Dense * new Vector2(p.X, p.Z).Length());
        }
        // Slices without any vertices lie within large triangles.
        for (int i = 1, last = 0; i < Slices; i++)
            if (radii[i] > 0)
            {
                for (int between = last + 1; between < i; between++)
                    radii[between] = float.Lerp(
                        radii[last],
                        radii[i],
                        (between - last) / (float)(i - last)
                    );
                last = i;
            }
        foreach (float radius in radii)
            widest = MathF.Max(widest, radius);
    }

    int SliceAt(float y) => Math.Clamp((int)(y / height * Slices), 0, Slices - 1);

    /// <summary>Prepares for the plants of a frame. Returns false if none has to be left out.</summary>
    public bool Begin(View view)
    {
        if (!view.IsMain || Renderer.KeepsPlantsWhole || Renderer.Subject is not { } subject)
            return false;
        (eye, way) = (view.Eye, subject.Middle - view.Eye);
        return true;
    }

    /// <summary>Whether a plant has to be left out of this frame.</summary>
    public bool Hides(int plant, Vector3 foot, float scale)
    {
        bool hides = Hides(foot, scale, gone.Contains(plant) ? FreeToReturn : 0);
        if (hides)
            gone.Add(plant);
        else
            gone.Remove(plant);
        return hides;
    }

    bool Hides(Vector3 foot, float scale, float more)
    {
        Vector3 off = eye - foot;
        float reach = widest * scale + FreeAtEye + more;
        float length = MathF.Max(way.X * way.X + way.Z * way.Z, 0.01f);
        float nearest = Maths.Clamp01(-(off.X * way.X + off.Z * way.Z) / length);
        Vector3 aside = off + nearest * way;
        if (aside.X * aside.X + aside.Z * aside.Z > reach * reach)
            return false;
        for (int i = 0; i < Points; i++)
        {
            float part = i / (Points - 1f);
            Vector3 at = off + part * LastPoint * way;
            float free = float.Lerp(FreeAtEye, FreeAtEnd, part) + more;
            if (at.Y < 0 || at.Y > height * scale + 0.5f * free)
                continue;
            float radius = radii[SliceAt(at.Y / scale)] * scale + free;
            if (at.X * at.X + at.Z * at.Z < radius * radius)
                return true;
        }
        return false;
    }
}
