/*
 * Checks how PaintSkin puts decals onto a texture that is wrapped round a mesh, and how
 * RenderTexturePool hands textures out again. The constructor builds one mesh of four upright
 * walls on a van that stands away from the origin, with texture coordinates laid out so that At
 * can find a spot on a wall from its z and y. Tests that look at single spots go through Throw,
 * which runs a whole pass and reads the pixels back. The window is static state: the constructor
 * opens it and Dispose closes it again for each test.
 */
namespace Vostrane.Tests;

/// <summary>Pictures thrown onto the paint of a small box van of loose panels.</summary>
public sealed class PaintSkinTests : EngineTest
{
    const int Side = 256;

    readonly Material paint = new("Paint");
    readonly GameObject van = new("Van") { Position = new Vector3(30, 4, -7) };
    /// <summary>
    /// Kept so that a test can read the vertex colours back after MarkHidden: their top byte starts
    /// at 255 and becomes 0 on a hidden wall.
    /// </summary>
    readonly Mesh mesh;

    /// <summary>Two panels on the left with a gap between them, the right wall's inside behind the first one, and its outside.</summary>
    public PaintSkinTests()
    {
        Window.Open(64, 64, "test", offscreen: true);
        List<Vector3> places = [];
        List<Vector2> coordinates = [];
        List<Vector3> normals = [];
        // The third wall has the same texture coordinates as the first, so unless it is hidden
        // both claim the same pixels. The last one starts at 0.5 and has the other half of the
        // texture to itself.
        Wall(-1, 0, 1, -1, 0);
        Wall(-1, 1.1f, 2, -1, 0);
        Wall(0.9f, 0, 1, -1, 0);
        Wall(1, 0, 2, 1, 0.5f);
        mesh = new Mesh
        {
            Positions = [.. places],
            Normals = [.. normals],
            Coordinates = [.. coordinates],
            Colours = [.. Enumerable.Repeat(uint.MaxValue, places.Count)],
            Parts =
            [
                [
                    .. Enumerable
                        .Range(0, 4)
                        .SelectMany(i => new[] { 0, 1, 2, 2, 1, 3 }.Select(c => 4 * i + c)),
                ],
            ],
        };
        MeshRenderer renderer = van.Add<MeshRenderer>();
        (renderer.Mesh, renderer.Materials) = (mesh, [paint]);

        // Adds the corners as low-from, low-to, high-from, high-to. The index pattern 0, 1, 2, 2,
        // 1, 3 relies on that order, and wall i begins at vertex 4 * i.
        void Wall(float x, float from, float to, int way, float low)
        {
            foreach (float y in (float[])[0, 1])
            foreach (float z in (float[])[from, to])
            {
                places.Add(new Vector3(x, y, z));
                normals.Add(new Vector3(way, 0, 0));
                coordinates.Add(new Vector2(z / 4, low + y / 4));
            }
        }
    }

    public override void Dispose()
    {
        base.Dispose();
        Window.Close();
    }

    /// <summary>What the texture shows of a wall, 0 to 255 red and its cover.</summary>
    static (int Red, int Cover) At(ImageTexture image, float z, float y, bool right = false)
    {
        // The texture spans 4 units each way: z = 0.5 and y = 0.5 give column 32 and row 32, or
        // row 160 on the right wall. A pixel takes four bytes.
        int x = (int)(z / 4 * Side);
        int row = (int)(((right ? 0.5f : 0) + y / 4) * Side);
        int i = (row * Side + x) * 4;
        return (image.Pixels[i], image.Pixels[i + 3]);
    }

    ImageTexture Throw(Decal decal)
    {
        using RenderTexture texture = new(Side, Side) { Mipmaps = true };
        using PaintSkin skin = new(Side);
        // Hidden walls are marked before the mesh is spread over the texture. Read copies the
        // result out before the skin and the texture are disposed of.
        skin.MarkHidden(van, van.GetAllInChildren<MeshRenderer>(), paint);
        skin.Spread(van, van.GetAllInChildren<MeshRenderer>(), paint);
        PaintSkin.Clear(texture);
        skin.Throw(texture, decal);
        PaintSkin.Finish(texture);
        return texture.Read();
    }

    /// <summary>Red ahead, where its picture's right is as one looks at it, and see-through at the other end.</summary>
    static Decal Flag()
    {
        ImageTexture picture = new(2, 1) { Smooth = false, Mipmaps = false };
        (picture.Pixels[4], picture.Pixels[7]) = (255, 255);
        // The decal is 1.6 wide round z = 1 and so reaches from 0.2 to 1.8: z = 0.5 and z = 1.5
        // fall into different halves of the picture, on either side of the gap.
        return new Decal(picture)
        {
            Position = new Vector3(-1, 0.5f, 1),
            Rotation = Angles.ToRotation(0, 90, 0),
            Size = new Vector3(1.6f, 1.6f, 1),
        };
    }

    [Fact]
    public void APictureRunsOnOverAGapButNotThroughToTheOtherSide()
    {
        // Whoever looks at the left side has the tail on his right.
        ImageTexture image = Throw(Flag());
        Assert.Equal((255, 255), At(image, 0.5f, 0.5f));
        Assert.Equal(0, At(image, 1.5f, 0.5f).Cover);
        Assert.Equal(0, At(image, 0.5f, 0.5f, true).Cover);
        // A negative width mirrors the picture, so the red half changes ends.
        image = Throw(Flag() with { Size = new Vector3(-1.6f, 1.6f, 1) });
        Assert.Equal(0, At(image, 0.5f, 0.5f).Cover);
        Assert.Equal((255, 255), At(image, 1.5f, 0.5f));
        // With a quarter roll the red half lies on top and crosses the gap, while y = 0.2 falls
        // into the see-through half.
        image = Throw(Flag() with { Rotation = Angles.ToRotation(0, 90, 90) });
        Assert.True(At(image, 0.7f, 0.8f).Cover > 250 && At(image, 1.3f, 0.8f).Cover > 250);
        Assert.Equal(0, At(image, 0.7f, 0.2f).Cover);
    }

    [Fact]
    public void OnlyWhatLiesBehindOtherPaintStaysBare()
    {
        Throw(Flag());
        Assert.Equal(
            (int[])[255, 255, 0, 255],
            Enumerable.Range(0, 4).Select(wall => (int)(mesh.Colours[4 * wall] >> 24))
        );
    }

    [Fact]
    public void FacingAwayItMarksOnlyWhenAsked()
    {
        // It now lies in the plane of the right wall but is still turned as for the left one, so
        // only its direction keeps it off.
        Decal through = Flag() with { Position = new Vector3(1, 0.5f, 1) };
        Assert.Equal(0, At(Throw(through), 0.5f, 0.5f, true).Cover);
        Assert.Equal(255, At(Throw(through with { Back = 1 }), 0.5f, 0.5f, true).Cover);
    }

    [Theory]
    [InlineData(50, 255)]
    [InlineData(72, 0)]
    public void OnWhatIsTurnedFarAwayNothingSmears(float degrees, int cover)
    {
        // At 9 units the decal reaches past the walls at both angles, so a bare spot can only come
        // from the turn.
        Decal slanted = Flag() with
        {
            Picture = ImageTexture.OfColour(new Color(1, 0, 0)),
            Rotation = Angles.ToRotation(0, 90 + degrees, 0),
            Size = new Vector3(9),
        };
        Assert.Equal(cover, At(Throw(slanted), 0.5f, 0.5f).Cover);
    }

    [Fact]
    public void FromAfarThePaintHasThePicturesColourWhereTheyCoverIt()
    {
        using RenderTexture texture = new(Side, Side) { Mipmaps = true };
        using PaintSkin skin = new(Side);
        // Written out here because MeanOf needs the skin and the texture before they are disposed
        // of.
        skin.MarkHidden(van, van.GetAllInChildren<MeshRenderer>(), paint);
        skin.Spread(van, van.GetAllInChildren<MeshRenderer>(), paint);
        PaintSkin.Clear(texture);
        // All of the left side: half of what there is.
        skin.Throw(
            texture,
            Flag() with
            {
                Picture = ImageTexture.OfColour(new Color(1, 0.5f, 0)),
                Size = new Vector3(9),
            }
        );
        PaintSkin.Finish(texture);
        Color mean = skin.MeanOf(texture);
        Assert.Equal(0.5f, mean.G / mean.R, 0.1f);
        // The left walls are 1 and 0.9 long and the right one 2, so 1.9 / 3.9 or about 0.49 is
        // covered. Measured over the whole texture it would be about 0.12, so the mean must leave
        // out pixels that belong to no paint.
        Assert.InRange(mean.A, 0.3f, 0.6f);
    }

    [Fact]
    public void AReturnedPictureGoesToTheNextOfItsKindAndOnlyOnce()
    {
        RenderTexture first = RenderTexturePool.Get(Side, Side, true);
        first.Clear(Color.Black);
        RenderTexturePool.Return(first);
        // Were the second return to store the texture again, the last Get would hand it to a
        // second owner.
        RenderTexturePool.Return(first);
        Assert.NotSame(first, RenderTexturePool.Get(Side, Side));
        Assert.Same(first, RenderTexturePool.Get(Side, Side, true));
        Assert.NotSame(first, RenderTexturePool.Get(Side, Side, true));
    }
}
