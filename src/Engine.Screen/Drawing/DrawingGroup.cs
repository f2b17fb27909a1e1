using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Draws all meshes below its object together: one draw for each material, and from far one for all. For things of many
/// parts such as vehicles. Only the nearest two show every detail.
/// </summary>
public sealed class DrawingGroup : Component
{
    static readonly List<DrawingGroup> all = [];

    [NotCopied]
    readonly MergedMesh[] merged = [new(0), new(1), new(2)];

    [NotCopied]
    readonly List<MeshRenderer> members = [];

    [NotCopied]
    int detail;

    [NotCopied]
    float distance;

    [NotCopied]
    Bounds box;

    [NotCopied]
    readonly int[] updated = [-1, -1, -1];

    /// <summary>Draws in the last picture, and in the last of the sun's pictures.</summary>
    public int Draws { get; private set; }
    public int ShadowDraws { get; private set; }

    internal static int Pictures { get; private set; }

    protected internal override void OnEnabled() => all.Add(this);

    protected internal override void OnDisabled() => all.Remove(this);

    /// <summary>Sorts the renderers into their groups for one picture.</summary>
    internal static void Gather(View view, List<MeshRenderer> single)
    {
        Pictures++;
        single.Clear();
        foreach (DrawingGroup group in all)
        {
            group.members.Clear();
            group.box = Bounds.Empty;
        }
        IReadOnlyList<MeshRenderer> renderers = MeshRenderer.All;
        for (int i = 0; i < renderers.Count; i++)
        {
            MeshRenderer renderer = renderers[i];
            if (renderer.Mesh is null || !renderer.Visible)
                continue;
            if (renderer.Group is { } group)
            {
                group.members.Add(renderer);
                group.box.Include(renderer.Bounds);
            }
            else
                single.Add(renderer);
        }
        foreach (DrawingGroup group in all)
            group.distance = group.box.IsEmpty
                ? float.MaxValue
                : Vector3.Distance(group.box.Centre, view.Eye);
        all.Sort(static (a, b) => a.distance.CompareTo(b.distance));
        for (int i = 0; i < all.Count; i++)
        {
            DrawingGroup group = all[i];
            float size = view.SizeOf(group.box.Centre, group.box.Size.Length() / 2);
            size *= Renderer.DetailBias;
            group.detail =
                i < 2 && size > 0.4f ? 0
                : size > 0.12f ? 1
                : 2;
        }
    }

    static bool Shows(DrawingGroup group, View view) =>
        !group.box.IsEmpty
        && (view.LayerMask >> group.Object.Layer & 1) != 0
        && group.distance < view.Distances[group.Object.Layer]
        && view.Sees(group.box);

    MergedMesh Current(int wanted)
    {
        if (updated[wanted] != Pictures)
            merged[wanted].Update(members);
        updated[wanted] = Pictures;
        return merged[wanted];
    }

    internal static void DrawAll(View view, bool seeThrough)
    {
        // Near ones first hide what is behind them; glass is laid over from far to near.
        for (int i = 0; i < all.Count; i++)
        {
            DrawingGroup group = all[seeThrough ? all.Count - 1 - i : i];
            if (!seeThrough)
                group.Draws = 0;
            if (!Shows(group, view))
                continue;
            int before = Renderer.Work.Draws;
            bool lit = Renderer.IsLit(group.box.Centre, group.box.Size.Length() / 2);
            group.Current(group.detail).Draw(seeThrough, lit);
            group.Draws += Renderer.Work.Draws - before;
        }
    }

    internal static void DrawCasters(View sun, int cascade)
    {
        foreach (DrawingGroup group in all)
        {
            if (group.box.IsEmpty || !sun.Sees(group.box))
                continue;
            int before = Renderer.Work.Draws;
            group.Current(cascade == 0 && group.detail < 2 ? 1 : 2).DrawShadow();
            group.ShadowDraws = Renderer.Work.Draws - before;
        }
    }
}
