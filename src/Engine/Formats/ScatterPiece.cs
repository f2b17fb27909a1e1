using System.Numerics;
using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>A tree, bush or rock as the scatter file holds it. The heading is in degrees.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
public readonly record struct ScatterPiece(Vector3 Position, float Heading, float Scale);
