using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>Sprites: flat images that face the camera, many in one draw call.</summary>
sealed unsafe class SpriteBuffer
{
    [StructLayout(LayoutKind.Sequential)]
    public struct Sprite
    {
        public Vector3 Place;
        public float Size;
        public Vector4 Colour;

        /// <summary>
        /// For a particle: the direction and the length in metres by which its image is stretched. For a lamp's glare: the
        /// direction of its beam. Zero if there is neither.
        /// </summary>
        public Vector3 Way;
        public float Angle;
    }

    Sprite[] sprites = new Sprite[256];
    int life;
    uint buffer;
    uint array;

    public int Count { get; private set; }

    public Span<Sprite> All => sprites.AsSpan(0, Count);

    public void Clear() => Count = 0;

    public void Add(in Sprite sprite)
    {
        if (Count == sprites.Length)
            Array.Resize(ref sprites, Count * 2);
        sprites[Count++] = sprite;
    }

    public void Draw()
    {
        if (Count == 0)
            return;
        if (life != Gpu.Life)
        {
            life = Gpu.Life;
            buffer = Gpu.Gl.GenBuffer();
            array = Gpu.Gl.GenVertexArray();
            Gpu.Gl.BindVertexArray(array);
            Gpu.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
            for (uint i = 0; i < 3; i++)
                Gpu.Attribute(
                    i,
                    4,
                    VertexAttribPointerType.Float,
                    false,
                    sizeof(Sprite),
                    (int)i * 16,
                    1
                );
        }
        Gpu.Refill<Sprite>(BufferTargetARB.ArrayBuffer, buffer, sprites.AsSpan(0, Count));
        Gpu.Gl.BindVertexArray(array);
        Gpu.Gl.DrawArraysInstanced(PrimitiveType.TriangleStrip, 0, 4, (uint)Count);
        Renderer.Count(Count * 2);
    }
}
