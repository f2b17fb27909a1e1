using System.Numerics;
using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>The place of a single tree, bush or rock, as stored in the level's scatter file. The heading is in degrees.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
public readonly record struct ScatterPiece(Vector3 Position, float Heading, float Scale);
