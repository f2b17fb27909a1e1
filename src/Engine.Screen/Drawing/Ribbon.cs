using System.Numerics;
using System.Runtime.InteropServices;
using Vertex = Vostrane.Engine.MeshBuffer.Vertex;

namespace Vostrane.Engine;

/// <summary>A strip of triangles for lines, trails and tyre tracks. Its points can change in every frame.</summary>
sealed class Ribbon
{
    readonly List<Vertex> vertices = [];
    MeshBuffer? buffer;
    int life;
    int sentQuads;

    public void Clear() => vertices.Clear();

    static uint Pack(Color c)
    {
        static uint Byte(float v) => (uint)(Maths.Clamp01(v) * 255 + 0.5f);
        return Byte(c.R) | Byte(c.G) << 8 | Byte(c.B) << 16 | Byte(c.A) << 24;
    }

    /// <summary>Reserves memory, so that adding points makes no garbage.</summary>
    public void Reserve(int points) => vertices.EnsureCapacity(points * 2);

    /// <summary>Adds a point to the end of the strip, and joins it to the one before.</summary>
    /// <param name="left">The strip's left edge at this point.</param>
    /// <param name="right">Its right edge.</param>
    /// <param name="normal">The normal of the strip's surface.</param>
    /// <param name="along">The texture coordinate along the strip.</param>
    /// <param name="colour">The colour at this point.</param>
    public void Add(Vector3 left, Vector3 right, Vector3 normal, float along, Color colour) =>
        Put(Points, left, right, normal, along, colour);

    /// <summary>Replaces an earlier point of the strip, or adds the next one.</summary>
    public void Put(
        int point,
        Vector3 left,
        Vector3 right,
        Vector3 normal,
        float along,
        Color colour
    )
    {
        if (point == Points)
            CollectionsMarshal.SetCount(vertices, vertices.Count + 2);
        Vertex v = new()
        {
            Place = left,
            Picture = new Vector2(0, along),
            Colour = Pack(colour),
        };
        v.SetNormal(normal);
        Span<Vertex> edges = CollectionsMarshal.AsSpan(vertices).Slice(point * 2, 2);
        edges[0] = v;
        v.Place = right;
        v.Picture.X = 1;
        edges[1] = v;
    }

    /// <summary>Builds a strip through the given points that always turns its flat side to the camera.</summary>
    public void Follow(
        ReadOnlySpan<Vector3> points,
        View view,
        Func<int, (float Width, Color Colour)> at
    )
    {
        float along = 0;
        for (int i = 0; i < points.Length; i++)
        {
            Vector3 way = points[Math.Min(i + 1, points.Length - 1)] - points[Math.Max(i - 1, 0)];
            Vector3 toEye = view.Eye - points[i];
            Vector3 side = Maths.Normal(Vector3.Cross(way, toEye));
            (float width, Color colour) = at(i);
            if (i > 0)
                along += Vector3.Distance(points[i], points[i - 1]);
            Add(
                points[i] - side * (width / 2),
                points[i] + side * (width / 2),
                Maths.Normal(toEye),
                along,
                colour
            );
        }
    }

    public int Points => vertices.Count / 2;

    /// <summary>
    /// Sends the strip to the graphics card. If <c>joined</c>, each point is connected with the next; else every two points
    /// form a separate quad.
    /// </summary>
    public void Send(bool joined)
    {
        if (buffer is null || life != Gpu.Life)
        {
            buffer = new MeshBuffer();
            life = Gpu.Life;
            sentQuads = -1;
        }
        int quads = joined ? Math.Max(0, Points - 1) : Points / 2;
        int step = joined ? 2 : 4;
        bool fresh = quads > sentQuads;
        int[][] parts = [];
        if (fresh)
        {
            // Indices are sent for more quads than needed, so that a growing track doesn't send them each time.
            int room = joined ? quads : Math.Max(64, quads * 2);
            int[] corners = new int[room * 6];
            for (int i = 0; i < room; i++)
            {
                int v = i * step;
                (corners[i * 6], corners[i * 6 + 1], corners[i * 6 + 2]) = (v, v + 2, v + 1);
                (corners[i * 6 + 3], corners[i * 6 + 4], corners[i * 6 + 5]) = (
                    v + 1,
                    v + 2,
                    v + 3
                );
            }
            parts = [corners];
            sentQuads = room;
        }
        buffer.Fill(CollectionsMarshal.AsSpan(vertices), parts, fresh);
        count = quads * 6;
    }

    int count;

    public void Draw()
    {
        if (count == 0)
            return;
        buffer!.Draw(0, count);
        Renderer.Count(count / 3);
    }
}
