/*
 * Fills square beds around the camera with tufts of grass and draws them as scattered copies of
 * two meshes, a near and a far one. For each view, DrawGrass visits the beds within reach, has
 * Grow work out those not yet stored, and passes visible ones to Gather, which sorts their tufts
 * into two lists that are then drawn. Grow seeds its random numbers from the bed's column and row
 * alone, so a forgotten bed comes back the same on unchanged ground. Mow must run after the
 * heights or weights have changed, because Grow reads them at once.
 */
using System.Numerics;
using Piece = Vostrane.Engine.PieceBuffer.Piece;

namespace Vostrane.Engine;

/// <summary>Grass grows around the camera where the layers say so: always the same tufts at the same spots, and none in ruts.</summary>
public sealed partial class TerrainRenderer
{
    /// <summary>Metres along each edge of a bed; tufts are worked out bed by bed as the camera comes near.</summary>
    const float BedSize = 8;

    /// <summary>Spots in a bed where a tuft may stand.</summary>
    const int Spots = 300;

    /// <summary>Average colour of the tuft's picture, as light.</summary>
    static readonly Vector3 tuftColour = new(0.078f, 0.125f, 0.019f);

    /// <summary>
    /// The arrays have full size from the start so that a bed can be reused for another place
    /// without allocating. Only the first Count entries are valid; later ones may be left over from
    /// earlier growth.
    /// </summary>
    sealed class Bed
    {
        public readonly Piece[] Tufts = new Piece[Spots];

        /// <summary>0 to 1: tufts with high ones are the first to go with distance.</summary>
        public readonly float[] Ranks = new float[Spots];
        public int Count;
        /// <summary>
        /// Lowest ground under the tufts; High is the highest plus one metre, to leave room for the
        /// blades. Both hold extreme start values while Count is 0, so check Count before using
        /// them.
        /// </summary>
        public float Low;
        public float High;
        /// <summary>
        /// Frame in which the bed was last within reach, whether or not it was in view.
        /// </summary>
        public int Seen;
    }

    /// <summary>
    /// Beds by column and row, in steps of BedSize. Beds without any tufts are kept too, so that
    /// bare ground isn't worked out again in each frame.
    /// </summary>
    [NotCopied]
    readonly Dictionary<(int X, int Z), Bed> beds = [];

    [NotCopied]
    readonly Stack<Bed> spareBeds = [];

    [NotCopied]
    readonly List<(int X, int Z)> oldBeds = [];

    /// <summary>
    /// The near tufts come first, the far ones second; both lists are refilled on each call of
    /// DrawGrass.
    /// </summary>
    [NotCopied]
    readonly PieceBuffer[] tufts = [new(), new()];

    [NotCopied]
    Mesh? tuftNear;

    [NotCopied]
    Mesh? tuftFar;

    [NotCopied]
    Material? tuftMaterial;

    [NotCopied]
    bool tuftSought;

    void FindTuft()
    {
        // Set before anything can fail, so that a missing model is looked for only once and not in
        // every frame.
        tuftSought = true;
        if (Resources.FileOf("Nature/Grass", ".glb") is not { } file)
            return;
        List<ModelNode> nodes = ModelFile.Read(file).Children;
        // Steps down through nodes that merely wrap a single child, to reach the level where the
        // detail variants lie side by side.
        while (nodes.Count == 1 && nodes[0].Children.Count > 0)
            nodes = nodes[0].Children;
        if (nodes.Find(static n => n.Mesh is not null && !n.Name.Contains("_LOD")) is not { } near)
            return;
        tuftNear = near.Mesh;
        // Without a far variant, the near mesh serves both distances, so tuftFar is set whenever
        // tuftNear is.
        tuftFar = nodes.Find(n => n.Name == near.Name + "_LOD1")?.Mesh ?? near.Mesh;
        tuftMaterial = MaterialLibrary.Get(near.Materials[0]);
    }

    /// <summary>Beds in which the ground changed grow anew.</summary>
    void Mow(Area area, float cell)
    {
        // Converts cells to beds: with cells of 1 m, an area from 10 to 18 covers beds 1 to 2.
        // Beds that aren't stored need nothing, as they read the new ground when they grow.
        int x1 = (int)((area.X + area.Width) * cell / BedSize);
        int z1 = (int)((area.Z + area.Length) * cell / BedSize);
        for (int z = (int)(area.Z * cell / BedSize); z <= z1; z++)
        for (int x = (int)(area.X * cell / BedSize); x <= x1; x++)
            if (beds.TryGetValue((x, z), out Bed? bed))
                Grow(bed, x, z);
    }

    internal void DrawGrass(View view)
    {
        float reach = Renderer.GrassDistance;
        if (HeightSide < 2 || reach <= 0 || Renderer.GrassDensity <= 0)
            return;
        if (!tuftSought)
            FindTuft();
        if (tuftNear is null)
            return;
        foreach (PieceBuffer list in tufts)
            list.Clear();
        int frame = Clock.Frame;
        // Rounding down, not towards zero, keeps beds at negative coordinates apart: -3 m belongs
        // to bed -1, not 0.
        int x0 = (int)MathF.Floor((view.Eye.X - reach) / BedSize);
        int x1 = (int)MathF.Floor((view.Eye.X + reach) / BedSize);
        int z0 = (int)MathF.Floor((view.Eye.Z - reach) / BedSize);
        int z1 = (int)MathF.Floor((view.Eye.Z + reach) / BedSize);
        for (int z = z0; z <= z1; z++)
        for (int x = x0; x <= x1; x++)
        {
            Vector2 centre = new((x + 0.5f) * BedSize, (z + 0.5f) * BedSize);
            // The margin is about half a bed's diagonal, so a bed whose corner reaches into the
            // circle still counts.
            if (
                Vector2.Distance(centre, new Vector2(view.Eye.X, view.Eye.Z))
                > reach + BedSize * 0.7f
            )
                continue;
            if (!beds.TryGetValue((x, z), out Bed? bed))
            {
                beds[(x, z)] = bed = spareBeds.TryPop(out Bed? spare) ? spare : new Bed();
                Grow(bed, x, z);
            }
            bed.Seen = frame;
            if (bed.Count == 0)
                continue;
            Vector3 middle = new(centre.X, (bed.Low + bed.High) / 2, centre.Y);
            if (view.Sees(middle, BedSize * 0.75f + (bed.High - bed.Low) / 2))
                Gather(bed, view, reach);
        }
        for (int i = 0; i < 2; i++)
        {
            if (tufts[i].Count == 0)
                continue;
            MeshBuffer buffer = MeshBuffer.Of(i == 0 ? tuftNear : tuftFar!);
            tufts[i].Send(buffer);
            SurfaceLook look = SurfaceLook.Of(tuftMaterial);
            ShaderProgram program = look.Program(1);
            if (!program.Use())
                continue;
            look.Apply(program);
            // Blades are seen from both sides. Culling is switched on again after the loop for
            // whatever is drawn next.
            Gpu.Switch(Silk.NET.OpenGL.EnableCap.CullFace, false);
            for (int part = 0; part < buffer.Parts.Length; part++)
                tufts[i].Draw(part);
        }
        Gpu.Switch(Silk.NET.OpenGL.EnableCap.CullFace, true);
        if (beds.Count > 600)
            ForgetBeds(frame);
    }

    void Gather(Bed bed, View view, float reach)
    {
        for (int i = 0; i < bed.Count; i++)
        {
            ref Piece tuft = ref bed.Tufts[i];
            float far = Vector3.Distance(tuft.Place, view.Eye);
            // At half the reach and a density of 1, 0.5 * 0.9 = 0.45 remains, so tufts with a rank
            // of 0.45 or more are left out.
            float share = far / reach;
            // Thinner with distance; the last ones shrink away.
            float left =
                ((1 - share) * (1.25f - share * 0.7f) * Renderer.GrassDensity) - bed.Ranks[i];
            if (left <= 0 || !view.Sees(tuft.Place, tuft.Scale))
                continue;
            PieceBuffer list = tufts[far < 14 ? 0 : 1];
            // Shrinks a tuft in proportion as its remainder nears 0, so that it doesn't vanish
            // suddenly: at 0.06 it has half its size.
            if (left < 0.12f)
                list.Add(tuft with { Scale = tuft.Scale * left / 0.12f });
            else
                list.Add(tuft);
        }
    }

    void ForgetBeds(int frame)
    {
        oldBeds.Clear();
        foreach (((int, int) at, Bed bed) in beds)
            if (frame - bed.Seen > 60)
                oldBeds.Add(at);
        foreach ((int, int) at in oldBeds)
        {
            spareBeds.Push(beds[at]);
            beds.Remove(at);
        }
    }

    void Grow(Bed bed, int column, int row)
    {
        bed.Count = 0;
        (bed.Low, bed.High) = (float.MaxValue, float.MinValue);
        // The lowest bit is set because Next would return 0 forever from a seed of 0.
        uint seed = (uint)(column * 73856093 ^ row * 19349663) | 1;
        for (int i = 0; i < Spots; i++)
        {
            // All five numbers are drawn before any spot is skipped. Otherwise a change at one
            // spot would shift all later tufts in the bed.
            float x = (column + Next(ref seed)) * BedSize;
            float z = (row + Next(ref seed)) * BedSize;
            float chance = Next(ref seed);
            float turn = Next(ref seed) * MathF.Tau;
            float rank = Next(ref seed);
            if (x < 0 || z < 0 || x >= Size || z >= Size)
                continue;
            int cell =
                Math.Min((int)(z / Size * WeightSide), WeightSide - 1) * WeightSide
                + Math.Min((int)(x / Size * WeightSide), WeightSide - 1);
            float cover = 0;
            float height = 0;
            Vector3 colour = default;
            for (int layer = 0; layer < Math.Min(Weights.Length, Layers.Count); layer++)
            {
                float weight = Weights[layer][cell] / 255f * Layers[layer].Grass;
                cover += weight;
                height += weight * Layers[layer].GrassHeight;
                colour += weight * Layers[layer].GrassColour;
            }
            int ground = (int)(z / Cell) * HeightSide + (int)(x / Cell);
            // Cover acts as a probability: at 0.4, about 40% of the spots get a tuft. Where it is
            // 0 every spot is skipped, which also keeps the division below from dividing by zero.
            if (chance >= cover || IsPressed(ground))
                continue;
            (height, colour) = (height / cover, colour / cover);
            float y = HeightAt(x, z);
            byte shade = ShadeOfLand((int)(x / Cell), (int)(z / Cell));
            float light = 0.7f + 0.6f * shade / 255 + 0.25f * (rank - 0.5f);
            (float sin, float cos) = MathF.SinCos(turn);
            bed.Tufts[bed.Count] = new Piece
            {
                Place = new Vector3(x, y - 0.02f, z),
                Scale = height / 0.55f * (0.7f + 0.6f * rank) * (0.6f + 0.4f * cover),
                Turn = new Vector2(cos, sin),
                Tint = Piece.Pack(colour * colour / tuftColour * light * 0.58f),
                Phase = x * 0.35f + z * 0.22f,
            };
            bed.Ranks[bed.Count++] = rank;
            bed.Low = MathF.Min(bed.Low, y);
            bed.High = MathF.Max(bed.High, y + 1);
        }
    }

    /// <summary>
    /// Compares the ground with its earlier height, stored in hundredths above the lowest point: it
    /// counts as pressed once it has sunk by more than 0.03. Without a stored height, nothing is
    /// pressed.
    /// </summary>
    bool IsPressed(int height) =>
        untouched.Length > height && lowest + untouched[height] / 100f - Heights[height] > 0.03f;

    /// <summary>
    /// Xorshift generator that advances the seed in place. The low 24 bits fit a float exactly, so
    /// the result is at least 0 and always below 1, and a tuft stays inside its bed's range.
    /// </summary>
    static float Next(ref uint seed)
    {
        seed ^= seed << 13;
        seed ^= seed >> 17;
        seed ^= seed << 5;
        return (seed & 0xFFFFFF) / (float)0x1000000;
    }
}
