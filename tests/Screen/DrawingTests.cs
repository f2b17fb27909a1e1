/*
 * Draws small scenes in a window without a display and checks the colours at places where the
 * camera's own projection says things stand. The constructor opens the window and makes a camera
 * that draws into a small picture; tests build boxes with Glow, take a picture with Draw and read
 * it with At. Tests of what the player sees set the camera's target to null instead, run
 * Renderer.Draw for some frames and read the result back from a saved file. Sky, Renderer, Clock
 * and Window hold static state, so settings changed by a test can outlive it. A few tests at the
 * end need no scene and cover damaged files and particles.
 */
using Silk.NET.OpenGL;

namespace Vostrane.Tests;

/// <summary>Small scenes drawn without a display, judged by their pixels.</summary>
public sealed class DrawingTests : EngineTest
{
    /// <summary>
    /// Tests rely on this size: (80, 60) is the middle, and 160 - x or 120 - y is the place
    /// mirrored across it. As a field initialiser this runs before the constructor opens the
    /// window.
    /// </summary>
    readonly RenderTexture picture = new(160, 120);
    readonly Camera camera;

    public DrawingTests()
    {
        Window.Open(160, 120, "test", offscreen: true);
        Sky.Show(new LevelLight());
        (Renderer.Reflections, Sky.FogOn) = (false, false);
        camera = new GameObject("Camera").Add<Camera>();
        camera.Target = picture;
        camera.Background = Camera.Clearing.Colour;
    }

    public override void Dispose()
    {
        base.Dispose();
        Window.Close();
        // Several tests let the clock run freely. It is static, so it is set back here for
        // whatever runs next.
        Clock.IsStepped = true;
    }

    /// <summary>
    /// Takes one picture through the camera and reads it back at once. Tests keep the result of one
    /// call to compare it with that of a later one.
    /// </summary>
    ImageTexture Draw()
    {
        camera.DrawOnce();
        return picture.Read();
    }

    static (int Red, int Green, int Blue) At(ImageTexture image, float x, float y)
    {
        // Pixels take four bytes each, row by row from the top, and fractions are cut off: (80,
        // 60) in a picture 160 wide begins at byte 38720. Nothing checks the range, so an x beyond
        // the side reads from a neighbouring row.
        int i = ((int)y * image.Width + (int)x) * 4;
        return (image.Pixels[i], image.Pixels[i + 1], image.Pixels[i + 2]);
    }

    /// <summary>
    /// The base colour is black and the wanted colour is emitted, so a box's brightness hardly
    /// hangs on the sky. Each call makes a material of its own; a test that needs a shared one must
    /// assign it.
    /// </summary>
    static MeshRenderer Glow(Vector3 place, Color colour, GameObject? parent = null)
    {
        MeshRenderer box = new GameObject("Box", parent) { Position = place }.Add<MeshRenderer>();
        box.Mesh = Shapes.Box(Vector3.One);
        Material material = new("Glow") { Colour = Color.Black };
        material.SetColor("_EmissionColor", colour);
        box.Materials = [material];
        return box;
    }

    /// <summary>
    /// Runs with and without a group, and with a scale of -1, which turns the winding of the
    /// triangles round. All four must give the same picture of fronts.
    /// </summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(false, -1)]
    [InlineData(true, 1)]
    [InlineData(true, -1)]
    public void ThingsAppearWhereTheCameraSaysTheyAre(bool grouped, float scale)
    {
        GameObject top = new("Top");
        if (grouped)
            top.Add<DrawingGroup>();
        // A turned camera, and a thing above and to the right of the middle.
        camera.Position = new Vector3(3, 2, -5);
        camera.Object.EulerAngles = new Vector3(8, -25, 0);
        // In the camera's own space: 2 to the right, 1.5 up and 8 ahead.
        Vector3 place = camera.Object.TransformPoint(new Vector3(2, 1.5f, 8));
        MeshRenderer box = Glow(place, new Color(1, 0, 0), top);
        box.Object.LocalScale = new Vector3(scale, 1, 1);
        // So many triangles that those which face away are left out before they are sent.
        box.Mesh = box.Mesh!.Copy();
        box.Mesh.Parts =
        [
            [.. Enumerable.Repeat(box.Mesh.Parts[0], 30).SelectMany(part => part)],
        ];
        Vector3 at = camera.WorldToScreen(place);
        // These bounds keep the place in the upper right quarter, clear of the middle, so that the
        // mirrored places checked below lie in other quarters.
        Assert.InRange(at.X, 90, 150);
        Assert.InRange(at.Y, 10, 55);
        (Vector3 from, Vector3 way) = camera.ScreenRay(new Vector2(at.X, at.Y));
        // The cross product vanishes only where the place lies on the ray's line, so this proves
        // that ScreenRay undoes WorldToScreen.
        Assert.InRange(Vector3.Cross(place - from, way).Length(), 0, 0.01f);

        ImageTexture image = Draw();
        Assert.True(At(image, at.X, at.Y).Red > 150);
        // A picture flipped sideways or upside down would show the box at one of these two places.
        Assert.True(At(image, 160 - at.X, at.Y).Red < 20);
        Assert.True(At(image, at.X, 120 - at.Y).Red < 20);

        // The near face hides the far one, so fronts are fronts: a blue thing inside stays unseen.
        Glow(place, new Color(0, 0, 1)).Object.LocalScale = new Vector3(0.6f);
        Assert.True(At(Draw(), at.X, at.Y).Blue < 60);
    }

    /// <summary>
    /// Repeats the basic checks with the window opened as if on a graphics card. The box that moves
    /// must not drag along the one that shares its material.
    /// </summary>
    [Fact]
    public void OnAGraphicsCardThingsOfOneMaterialMoveAndTurnOneByOne()
    {
        // The constructor has already opened a window the other way, so it is closed first. The
        // camera and its picture are kept.
        Window.Close();
        Window.Open(160, 120, "test", offscreen: true, asCard: true);
        MeshRenderer stays = Glow(new Vector3(-2, 0, 10), new Color(1, 0, 0));
        MeshRenderer moves = Glow(new Vector3(2, 0, 10), new Color(1, 0, 0));
        // Both boxes now hold the same list, hence the very same material.
        moves.Materials = stays.Materials;
        // The three answers are for the places (-2, 0), (2, 0) and (2, 2), so here the third, to
        // which a box moves later, is still empty.
        Assert.Equal((true, true, false), Seen());
        moves.Object.Position = new Vector3(2, 2, 10);
        // A mirrored thing still shows its fronts.
        moves.Object.LocalScale = new Vector3(-1, 1, 1);
        Assert.Equal((true, false, true), Seen());
        stays.Visible = false;
        Assert.Equal((false, false, true), Seen());

        (bool, bool, bool) Seen()
        {
            ImageTexture image = Draw();
            return (IsRed(-2, 0), IsRed(2, 0), IsRed(2, 2));

            bool IsRed(float x, float y)
            {
                Vector3 at = camera.WorldToScreen(new Vector3(x, y, 10));
                return At(image, at.X, at.Y).Red > 150;
            }
        }
    }

    /// <summary>
    /// With a free clock the renderer has already drawn once when the box appears. The single
    /// picture taken after that must show it, with no second try.
    /// </summary>
    [Fact]
    public void APictureTakenOnceWaitsForNothing()
    {
        Clock.IsStepped = false;
        Renderer.Draw();
        Glow(new Vector3(0, 0, 10), new Color(1, 0, 0));
        Assert.True(At(Draw(), 80, 60).Red > 150);
    }

    [Theory]
    [InlineData(null)]
    // Only those who compile ahead call this one, which the driver lacks here.
    [InlineData("glDeleteVertexArrays")]
    public void AScenePreparedBehindTheLoadingScreenLooksAsEver(string? missing)
    {
        string file = Path.Combine(DataFolder.Path, "prepared.png");
        // The environment belongs to the whole process, so the old value is kept and put back in
        // the finally block, also when an assertion fails.
        string? kept = Environment.GetEnvironmentVariable("XDG_CACHE_HOME");
        Environment.SetEnvironmentVariable(
            "XDG_CACHE_HOME",
            Path.Combine(DataFolder.Path, "cache")
        );
        try
        {
            Clock.IsStepped = false;
            camera.Target = null;
            // Looks up each call as usual but answers zero for the missing one, as a driver
            // without it would. This must come before the preparation that calls it.
            if (missing is not null)
                Gpu.Gl = GL.GetApi(n => n == missing ? 0 : Window.FindCall(n));
            Glow(new Vector3(0, 0, 10), new Color(1, 0, 0));
            // Stands for the loading screen that hides the scene. It is lifted before the picture
            // is drawn, and again in the finally block in case the test ends early.
            Renderer.SceneIsCovered = true;
            int frames = 0;
            // Counts how often the scene was not yet ready. The limit turns a preparation that
            // never ends into a failure instead of a hang.
            while (!Renderer.IsPrepared("test"))
                Assert.InRange(frames++, 0, 5000);
            // Preparation is expected to take time only where the processor draws and there are
            // more than two processors. Elsewhere the first question must already be answered with
            // yes, which leaves the count at zero.
            bool compiles = Renderer.DrawsByProcessor && Environment.ProcessorCount > 2;
            Assert.Equal(compiles, frames > 0);
            if (compiles && missing is not null)
            {
                ExpectError(missing);
                // Each of them has said so.
                IgnoreErrors(missing);
            }
            // Once prepared, the scene must stay so, even after a call has failed on the way.
            Assert.True(Renderer.IsPrepared("test"));
            Renderer.SceneIsCovered = false;
            Renderer.Draw();
            Renderer.SavePicture(file);
            Assert.True(At(ImageTexture.Read(file), 80, 60).Red > 150);
        }
        finally
        {
            Environment.SetEnvironmentVariable("XDG_CACHE_HOME", kept);
            Renderer.SceneIsCovered = false;
        }
    }

    /// <summary>
    /// Shared memory is refused after one picture has been presented, so the window has to change
    /// its way of showing in the middle of its life rather than at the start.
    /// </summary>
    [Fact]
    public void TheWindowShowsPicturesWhenTheDriverNoLongerSharesItsMemory()
    {
        string file = Path.Combine(DataFolder.Path, "window.png");
        // Without a target the camera draws for the window, so Draw and its small picture are of
        // no use here and the result is read from a saved file.
        camera.Target = null;
        Glow(new Vector3(0, 0, 10), new Color(1, 0, 0));
        Renderer.Draw();
        Window.Present();
        SharedMemory.Refuse();
        for (int i = 0; i < 3; i++)
        {
            Renderer.Draw();
            Window.Present();
        }
        Renderer.Draw();
        Renderer.SavePicture(file);
        Assert.True(At(ImageTexture.Read(file), 80, 60).Red > 150);
        // OpenGL keeps an error until it is asked for, so this also catches one raised in the
        // frames before.
        Assert.Equal(Silk.NET.OpenGL.GLEnum.NoError, Gpu.Gl.GetError());
    }

    /// <summary>
    /// One box stands in a group and one alone, so both ways of keeping meshes must survive the
    /// freeing. The pictures are compared byte for byte.
    /// </summary>
    [Fact]
    public void PicturesStayTheSameWhileMemoryIsGivenBack()
    {
        GameObject vehicle = new("Vehicle");
        vehicle.Add<DrawingGroup>();
        Glow(new Vector3(-2, 0, 10), new Color(1, 0, 0), vehicle);
        Glow(new Vector3(2, 0, 10), new Color(0, 1, 0));
        byte[] before = Draw().Pixels;
        // As over several levels in which nothing of it was drawn.
        for (int i = 0; i < 6; i++)
            Memory.Free();
        Assert.Equal(before, Draw().Pixels);
    }

    /// <summary>
    /// A texture that was loaded but lay out of view must still be there when the camera turns to
    /// it, although its unpacked pixels have been let go in between.
    /// </summary>
    [Fact]
    public void AFilesPictureThatNobodyHasSeenYetWaitsOnTheCard()
    {
        string file = Path.Combine(DataFolder.Path, "wall.png");
        ImageTexture.OfColour(new Color(1, 0, 0), 64, 64).Save(file);
        ImageTexture wall = ImageTexture.Read(file);
        // The box stands behind the camera, which looks towards +Z. It emits nothing, so what
        // shows later comes from the texture alone.
        Material material = Glow(new Vector3(0, 0, -5), Color.Black).Materials[0]!;
        material.Colour = Color.White;
        material.SetTexture("_MainTex", wall);
        Draw();
        Assert.True(wall.IsUnpacked);

        Memory.Free();
        Assert.False(wall.IsUnpacked);
        // Half a turn brings the box into the middle of the picture for the first time.
        camera.Object.EulerAngles = new Vector3(0, 180, 0);
        (int red, int green, _) = At(Draw(), 80, 60);
        // The wall is lit by the sky, so its brightness isn't fixed: red has to outweigh green
        // threefold instead of reaching a set value.
        Assert.True(red > 3 * green && red > 50, $"{red} {green}");
    }

    /// <summary>
    /// Packing must lose nothing, and a change made after packing must not be undone by the old
    /// packed bytes.
    /// </summary>
    [Fact]
    public void APackedPictureIsTheSameWhenItIsLookedAtAgain()
    {
        byte[] pixels = new byte[40 * 30 * 4];
        new Random(1).NextBytes(pixels);
        // The spread copies the array, so changes to the picture leave the expected bytes alone.
        ImageTexture picture = new(40, 30, [.. pixels]);
        picture.Pack();
        Memory.Free();
        Assert.False(picture.IsAtHand);
        // Reading Pixels has to bring back what Free let go.
        Assert.Equal(pixels, picture.Pixels);

        picture.Pixels[0] ^= 1;
        // Pixels were edited in place, which the picture can't notice by itself. Changed has to be
        // called before Free, or the packed bytes from before the edit might be taken as current.
        picture.Changed();
        Memory.Free();
        Assert.NotEqual(pixels, picture.Pixels);
    }

    /// <summary>
    /// Boxes in a group may be drawn together, yet each change to a single one has to show in the
    /// very next picture.
    /// </summary>
    [Fact]
    public void MergedPartsMoveHideAndChangeLikeSingleOnes()
    {
        GameObject vehicle = new("Vehicle");
        vehicle.Add<DrawingGroup>();
        MeshRenderer left = Glow(new Vector3(-2, 0, 10), new Color(1, 0, 0), vehicle);
        MeshRenderer right = Glow(new Vector3(2, 0, 10), new Color(0, 1, 0), vehicle);
        // Both places are worked out before anything moves, so the later checks look at where the
        // boxes used to be.
        Vector3 a = camera.WorldToScreen(left.Position);
        Vector3 b = camera.WorldToScreen(right.Position);
        ImageTexture image = Draw();
        Assert.True(At(image, a.X, a.Y).Red > 150 && At(image, b.X, b.Y).Green > 150);

        left.Visible = false;
        // A box is 1 high, so moving this one up by 3 clears its old place entirely.
        right.Position = new Vector3(2, 3, 10);
        image = Draw();
        Assert.True(At(image, a.X, a.Y).Red < 20 && At(image, b.X, b.Y).Green < 20);

        left.Visible = true;
        left.Materials[0]!.SetColor("_EmissionColor", new Color(0, 0, 1));
        // Destroying one box and recolouring the other before the same picture makes the group
        // cope with both at once.
        GameObject.Destroy(right.Object);
        image = Draw();
        Assert.True(At(image, a.X, a.Y).Blue > 150);
    }

    /// <summary>
    /// The box has an empty mesh for the middle distance. At a low detail setting it should vanish
    /// from a parked vehicle and stay on the driven one.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AtTheLowestQualityOnlyTheDrivenVehicleKeepsItsSmallParts(bool isDriven)
    {
        GameObject vehicle = new("Vehicle");
        vehicle.Add<DrawingGroup>().IsDriven = isDriven;
        MeshRenderer ladder = Glow(new Vector3(0, 0, 6), new Color(1, 0, 0), vehicle);
        ladder.MiddleMesh = MeshRenderer.Nothing;
        Vector3 at = camera.WorldToScreen(ladder.Position);
        float usual = Renderer.GroupDetailBias;
        // Lowers the detail so far that a box 6 away falls to its middle mesh. The usual value is
        // put back before the assertion, so a failure doesn't carry over to other tests.
        Renderer.GroupDetailBias = 0.4f;
        // Pictures of a stepped clock are photos, which show all.
        Clock.IsStepped = false;
        ImageTexture image = Draw();
        Renderer.GroupDetailBias = usual;
        Assert.Equal(isDriven, At(image, at.X, at.Y).Red > 150);
    }

    /// <summary>
    /// Frames of a followed vehicle build on earlier ones. A sudden change of material must still
    /// show in full after a single further frame.
    /// </summary>
    [Fact]
    public void TheFirstDirtOnAFollowedVehicleShowsAllOverAtOnce()
    {
        string file = Path.Combine(DataFolder.Path, "dirt.png");
        Clock.IsStepped = false;
        camera.Target = null;
        GameObject vehicle = new("Vehicle") { Position = new Vector3(0, 0, 6) };
        vehicle.Add<DrawingGroup>();
        // Each is drawn in a way of its own.
        Material[] materials =
        [
            new("Plastic") { Colour = Color.White },
            new("Paint") { Colour = Color.White, Shader = "Paint" },
            new("Plate") { Colour = Color.White },
        ];
        materials[2].SetTexture("_MainTex", ImageTexture.OfColour(Color.White, 4, 4));
        for (int i = 0; i < materials.Length; i++)
        {
            // Boxes 1 wide stand 1.2 apart, which leaves a gap between them, so each is measured
            // by itself.
            MeshRenderer box = Glow(new Vector3(i * 1.2f - 1.2f, 0, 6), Color.Black, vehicle);
            box.Materials = [materials[i]];
        }
        // Several frames let the picture settle, so the clean measurement isn't taken from a
        // first, rough one.
        for (int i = 0; i < 12; i++)
            Renderer.Draw();
        int[] clean = Blues();

        foreach (Material material in materials)
            material.SetFloat("_Dirtiness", 1);
        Renderer.Draw();
        // Dirt takes away blue. Each box must have lost at least 30 after the one frame drawn
        // since; the pairing works because Blues lists the boxes in the same order both times.
        Assert.All(Blues().Zip(clean), static p => Assert.InRange(p.First, 0, p.Second - 30));

        int[] Blues()
        {
            Renderer.SavePicture(file);
            ImageTexture seen = ImageTexture.Read(file);
            return
            [
                .. vehicle
                    .GetAllInChildren<MeshRenderer>()
                    .Select(box => camera.WorldToScreen(box.Position))
                    .Select(p => At(seen, p.X, p.Y).Blue),
            ];
        }
    }

    /// <summary>
    /// The outline runs in steps of 0.9 degrees along a half circle of radius 1, from (0, -1)
    /// through (1, 0) at step 100 to (0, 1). At the sizes used here many triangles come out smaller
    /// than a pixel.
    /// </summary>
    static Mesh FineBall() =>
        Shapes.Turned([
            .. Enumerable
                .Range(0, 201)
                .Select(static i => MathF.SinCos(i * MathF.PI / 200))
                .Select(static at => (at.Sin, -at.Cos)),
        ]);

    /// <summary>
    /// Draws the same ball with small triangles sifted out and with everything sent, alone and in a
    /// group, and demands equal pixels but far fewer triangles.
    /// </summary>
    [Fact]
    public void TrianglesBetweenThePixelsAreLeftOutAndNobodyMissesThem()
    {
        GameObject top = new("Top");
        MeshRenderer ball = Glow(new Vector3(0.2f, 0.1f, 9), new Color(1, 0, 0), top);
        ball.Object.EulerAngles = new Vector3(10, 20, 30);
        ball.Mesh = FineBall();
        // Neither sun nor sky lights it: vehicles, which are groups, show less of the one and more of the other.
        Sky.SunColour = default;
        // A new array holds zeros, so each vertex gets colour zero. Together with the dark sun
        // this keeps the light equal in and out of a group.
        ball.Mesh.Colours = new uint[ball.Mesh.Positions.Length];
        // A window may begin with a thing of which nothing shows.
        ball.Object.LocalScale = new Vector3(0.001f);
        Draw();
        ball.Object.LocalScale = Vector3.One;
        byte[] sifted = Draw().Pixels;
        // Work tells of the latest picture only, so the count is read before anything else is
        // drawn.
        int few = Renderer.Work.Triangles;
        // What changes is sent whole.
        ball.Mesh.Changed();
        byte[] whole = Draw().Pixels;
        int all = Renderer.Work.Triangles;
        Assert.Equal(whole, sifted);
        // The lower bound catches a ball that was left out altogether, which would also need few
        // triangles.
        Assert.InRange(few, 100, all / 2);

        top.Add<DrawingGroup>();
        // Renderers look for their group now and then.
        for (int i = 0; i < 20; i++)
            Draw();
        Assert.Equal(whole, Draw().Pixels);
        Assert.InRange(Renderer.Work.Triangles, 100, all / 2);

        Mesh dented = ball.Mesh.Copy();
        // The loop goes by reference, so the array itself is written. Points above 0.4 move out by
        // half: the top goes from 1 to 1.5.
        foreach (ref Vector3 place in dented.Positions.AsSpan())
            if (place.Y > 0.4f)
                place *= 1.5f;
        // The copy was edited in place after it was made, so it has to be told before it is drawn.
        dented.Changed();
        ball.Mesh = dented;
        sifted = Draw().Pixels;
        Assert.NotEqual(whole, sifted);
        // The dented ball leaves its group and must look exactly as it did within it.
        GameObject.Destroy(top.Get<DrawingGroup>());
        for (int i = 0; i < 20; i++)
            Draw();
        Assert.Equal(Draw().Pixels, sifted);
    }

    /// <summary>
    /// Repeats the comparison for scattered pieces, whose turn, size and sway differ from piece to
    /// piece while they share one mesh.
    /// </summary>
    [Fact]
    public void SoAreThoseOfScatteredPiecesHoweverTheyStandAndSway()
    {
        Scatter balls = new GameObject("Balls").Add<Scatter>();
        Mesh ball = balls.Mesh = FineBall();
        // Wind is in the third byte, and bends what is high.
        ball.Colours = [.. ball.Positions.Select(static p => p.Y > 0 ? 0xFFFFFFFF : 0xFF00FFFF)];
        balls.Materials = [new Material("Red") { Colour = new Color(1, 0, 0) }];
        balls.Pieces =
        [
            new ScatterPiece(new Vector3(-1.6f, 0.2f, 8), 200, 0.9f),
            new ScatterPiece(new Vector3(1.2f, -0.4f, 7), 75, 1.3f),
        ];
        byte[] sifted = Draw().Pixels;
        int few = Renderer.Work.Triangles;
        ball.Changed();
        Assert.Equal(Draw().Pixels, sifted);
        // The right side is read after the second picture, in which everything was sent. At least
        // a third of the triangles must have been saved.
        Assert.InRange(few, 200, Renderer.Work.Triangles * 2 / 3);
    }

    /// <summary>
    /// In a group a finer mesh may be replaced by a thinner one. The test compares it with the
    /// ungrouped picture, then checks that a dented mesh shows its own vertices again.
    /// </summary>
    [Fact]
    public void TooFineAMeshKeepsItsOutlineItsOpeningsAndItsColours()
    {
        // An arched sheet with a window in it and a stripe across.
        const int Columns = 40;
        const int Rows = 30;
        List<int>[] parts =
        [
            [],
            [],
        ];
        for (int i = 0; i < Columns * Rows; i++)
        {
            (int x, int y) = (i % Columns, i / Columns);
            // Leaves out columns 23 to 33 and rows 12 to 21, which is 110 of the 1200 squares. The
            // remaining 1090 make 2180 triangles.
            if (x is > 22 and < 34 && y is > 11 and < 22)
                continue;
            // Parts share no vertices.
            int part = x is > 8 and < 12 ? 1 : 0;
            // Each part has a full grid of 41 by 31 vertices to itself. The square at x = 9, y = 0
            // lies in the stripe, so it starts at 31 * 41 + 9 = 1280, with 1321 above it.
            int first = (part * (Rows + 1) + y) * (Columns + 1) + x;
            int above = first + Columns + 1;
            parts[part].AddRange([first, above, above + 1, first, above + 1, first + 1]);
        }
        // The grid is 4 wide and 3 high around the origin. Its depth is 0 at both sides and -0.4
        // in the middle, which makes the arch; the unused vertices of either part do no harm to
        // the triangles.
        Mesh sheet = new()
        {
            Positions =
            [
                .. Enumerable
                    .Range(0, (Columns + 1) * (Rows + 1) * 2)
                    .Select(i =>
                        new Vector2(i % (Columns + 1), i / (Columns + 1) % (Rows + 1)) / 10
                    )
                    .Select(at => new Vector3(at.X - 2, at.Y - 1.5f, 0.1f * at.X * (at.X - 4))),
            ],
            Parts = [.. parts.Select(part => part.ToArray())],
        };
        sheet.RecalculateNormals();
        GameObject vehicle = new("Vehicle");
        MeshRenderer one = Glow(new Vector3(0, 0, 8), new Color(1, 0, 0), vehicle);
        // This box only lends its green material to the stripe, the sheet's second part, and is
        // destroyed before anything is drawn.
        MeshRenderer other = Glow(default, new Color(0, 1, 0));
        one.Materials.Add(other.Materials[0]);
        GameObject.Destroy(other.Object);
        one.Mesh = sheet;
        byte[] whole = Draw().Pixels;
        int triangles = Renderer.Work.Triangles;

        vehicle.Add<DrawingGroup>();
        // Renderers look for their group now and then.
        for (int i = 0; i < 20; i++)
            Draw();
        byte[] thin = Draw().Pixels;
        // Proves that a thinner mesh was really used; otherwise the likeness below would say
        // nothing.
        Assert.True(Renderer.Work.Triangles < triangles / 4);
        int different = 0;
        // Counts colour bytes that differ clearly. Of the picture's 76800 at most 20 may, which
        // leaves room for a few pixels along the edges.
        for (int i = 0; i < whole.Length; i++)
            different += Math.Abs(whole[i] - thin[i]) > 40 ? 1 : 0;
        Assert.InRange(different, 0, 20);

        // A dent shows at whatever vertex it moves: here it pulls one out beyond the left side.
        Mesh dented = sheet.Copy();
        dented.IsDented = true;
        // Row 15, column 3 is vertex 618. It stood at x = -1.7, y = 0 and is pulled out to x = -4,
        // past the sheet's left side at -2.
        dented.Positions[15 * (Columns + 1) + 3] = new Vector3(-4, 0, 0);
        one.Mesh = dented;
        // At x = -2.4 there is nothing but the spike.
        Vector3 spike = camera.WorldToScreen(new Vector3(-2.4f, 0, 8));
        Assert.True(At(Draw(), spike.X, spike.Y).Red > 150);
    }

    /// <summary>64 m of level ground.</summary>
    static TerrainRenderer Plain(int side, float[] heights) => Plain(new(heights, side));

    static TerrainRenderer Plain(GroundHeights heights)
    {
        // Full weight everywhere makes the one layer cover the whole ground, so its look doesn't
        // change from place to place.
        byte[] full = new byte[64 * 64];
        Array.Fill(full, (byte)255);
        GroundLayer layer = new()
        {
            Name = "none",
            Texture = "none",
            Surface = "offroad",
            Dust = new Vector3(0.6f),
        };
        TerrainRenderer ground = new GameObject("Ground").Add<TerrainRenderer>();
        ground.Show(heights, [new(full)], 64, [layer], 64);
        return ground;
    }

    /// <summary>
    /// Checks one direction strictly: whatever Horizon calls hidden must really have ground before
    /// it. Things it fails to hide are no error, but it has to hide a fair number.
    /// </summary>
    [Fact]
    public void HillsHideOnlyWhatNoRayCanReach()
    {
        const int side = 129;
        float[] heights = new float[side * side];
        // The remainder is the place along x and the quotient the place along z, which gives hills
        // and hollows up to 4 high and deep.
        for (int i = 0; i < heights.Length; i++)
            heights[i] = 4 * MathF.Sin(i % side * 0.11f) * MathF.Cos(i / side * 0.09f);
        TerrainRenderer ground = Plain(side, heights);
        Vector3 eye = new(20, ground.HeightAt(20, 31) + 1.5f, 31);
        Horizon horizon = new();
        // The horizon is worked out for this eye, so it must stand before Hides is asked anything.
        horizon.Stand(ground, eye);
        int hidden = 0;
        for (int i = 0; i < 3000; i++)
        {
            // Places run over 2 to 61 in both x and z, while the tops vary from 0.5 to 6.5 above
            // the ground.
            Vector3 foot = new(2 + i % 60, 0, 2 + i / 50);
            foot.Y = ground.HeightAt(foot.X, foot.Z);
            Vector3 top = foot + new Vector3(0, 0.5f + i % 7, 0);
            if (!horizon.Hides(foot, top.Y, 0.5f))
                continue;
            hidden++;
            // A level step of half a metre across the line of sight, matching the width passed to
            // Hides, so both edges are tested as well as the middle.
            Vector3 aside = Vector3.Normalize(Vector3.Cross(top - eye, Vector3.UnitY)) * 0.5f;
            // Walks each line of sight in 199 steps and wants at least one of them below the
            // ground.
            foreach (Vector3 seen in new[] { top - aside, top, top + aside })
                Assert.Contains(
                    Enumerable.Range(1, 199).Select(part => Vector3.Lerp(eye, seen, part / 200f)),
                    at => ground.HeightAt(at.X, at.Z) > at.Y
                );
        }
        // A horizon that never hid anything would pass the loop, so a minimum is required.
        Assert.True(hidden > 200, $"{hidden}");
    }

    /// <summary>Heights in a row: about as many as the light's picture has places, twice as many, and neither.</summary>
    [Theory]
    [InlineData(1025)]
    [InlineData(2049)]
    [InlineData(401)]
    public void ARidgeShadesTheLandBehindIt(int side)
    {
        float cell = 64f / (side - 1);
        float[] heights = new float[side * side];
        // A ridge runs along z with its crest, 4 high, at x = 32 and its feet at 31 and 33.
        for (int i = 0; i < heights.Length; i++)
            heights[i] = MathF.Max(0, 4 - 4 * MathF.Abs(i % side * cell - 32));
        // From the side where x is less, a rise of one on two metres.
        Sky.Show(new LevelLight { SunHeading = 270, SunHeight = 26.6f });
        Plain(side, heights);
        camera.Position = new Vector3(32, 40, 32);
        camera.Object.EulerAngles = new Vector3(90, 0, 0);
        ImageTexture image = Draw();
        Sky.Show(new LevelLight());

        int Light(float x)
        {
            Vector3 at = camera.WorldToScreen(new Vector3(x, 0, 32));
            return At(image, at.X, at.Y).Red;
        }
        // Brightness is compared with another place in the same picture, so the check doesn't
        // depend on the absolute strength of the light.
        int sunny = Light(17);
        Assert.True(Light(47) > sunny * 0.9f, $"{Light(47)} far behind it, {sunny} before");
        Assert.True(Light(37) < sunny * 0.8f, $"{Light(37)} behind it, {sunny} before");
    }

    /// <summary>
    /// The soft shade under a wheel must reach the ground next to it, but not a steep wall close
    /// behind it in the picture.
    /// </summary>
    [Fact]
    public void ATyreDarkensTheGroundAtItsFootAndNotTheWallAboveIt()
    {
        const int side = 129;
        float[] heights = new float[side * side];
        // Within half a metre the ground rises by five. The sun behind it leaves all before it in even light.
        Array.Fill(heights, 5, 66 * side, heights.Length - 66 * side);
        Sky.Show(new LevelLight { SunHeading = 0, SunHeight = 45 });
        Plain(side, heights);
        float grass = Renderer.GrassDistance;
        // With no grass drawn, the measured pixels belong to the ground itself.
        Renderer.GrassDistance = 0;
        camera.Target = null;
        camera.Position = new Vector3(36, 4.5f, 26);
        camera.Object.LookAt(new Vector3(32, 2, 32.5f));
        GameObject vehicle = new("Vehicle");
        vehicle.Add<DrawingGroup>();
        MeshRenderer tyre = Glow(new Vector3(32, 1, 31.5f), Color.Black, vehicle);
        tyre.Mesh = Shapes.Box(new Vector3(2, 2, 0.6f));
        // A quarter turn puts the box's length of 2 along z, so it covers x from 31.7 to 32.3 and
        // reaches right to the wall's foot at z = 32.5.
        tyre.Object.EulerAngles = new Vector3(0, 90, 0);
        tyre.IsStoodOn = true;
        (float foot, float wall) = Light();
        // Moves the tyre well away without touching light or camera, so the second measurement of
        // the same two places serves as the standard.
        vehicle.Position += new Vector3(12, 0, 0);
        (float openFoot, float openWall) = Light();
        Renderer.GrassDistance = grass;
        Sky.Show(new LevelLight());
        Assert.True(foot < openFoot * 0.8f, $"{foot} at its foot, {openFoot} without it");
        Assert.True(wall > openWall * 0.9f, $"{wall} above it, {openWall} without it");

        (float Foot, float Wall) Light()
        {
            for (int frame = 0; frame < 12; frame++)
                Renderer.Draw();
            string file = Path.Combine(DataFolder.Path, "tyre.png");
            Renderer.SavePicture(file);
            ImageTexture image = ImageTexture.Read(file);
            // The first place lies on the ground, 0.1 from the tyre's side. The second lies on the
            // slope, where z = 32.85 is 3.5 high, well above the tyre's top at 2.
            Vector3 beside = camera.WorldToScreen(new Vector3(32.4f, 0, 31.4f));
            Vector3 above = camera.WorldToScreen(new Vector3(32, 3.5f, 32.85f));
            return (At(image, beside.X, beside.Y).Green, At(image, above.X, above.Y).Green);
        }
    }

    /// <summary>
    /// A vehicle in a group and a crate alone throw shadows that must follow at once when they
    /// move. The old shadow may linger for a few frames only when a thing leaves that had stood
    /// still.
    /// </summary>
    [Fact]
    public void ShadowsGoAlongWithWhatMovesAndLeaveNothingBehind()
    {
        // The nearest shadow map holds all of this scene. Wider ones are drawn less often and show a move a frame late.
        Renderer.ShadowDistance = 110;
        // It shines from behind the things: their shadows lie as far before them as they hang high.
        Sky.Show(new LevelLight { SunHeading = 0, SunHeight = 45 });
        MeshRenderer floor = Glow(new Vector3(32, -0.5f, 32), Color.Black);
        // The floor is 1 thick around y = -0.5, so its upper side lies at zero.
        floor.Object.LocalScale = new Vector3(60, 1, 60);
        floor.Material.Colour = new Color(0.3f, 0.3f, 0.3f);
        (camera.Target, camera.Object.Tag) = (null, "MainCamera");
        camera.Position = new Vector3(32, 8, 30.5f);
        camera.Object.EulerAngles = new Vector3(90, 0, 0);
        GameObject vehicle = new("Vehicle");
        vehicle.Add<DrawingGroup>();
        GameObject body = Glow(new Vector3(28, 2.5f, 32), Color.Black, vehicle).Object;
        GameObject crate = Glow(new Vector3(35.5f, 2.5f, 32), Color.Black).Object;
        for (int frame = 0; frame < 20; frame++)
        {
            // Twenty steps of 0.15 carry the body from x = 28 to 31.
            vehicle.Position += new Vector3(0.15f, 0, 0);
            Renderer.Draw();
        }
        // In order: where the body began, where it is now, the crate, and an empty place between
        // them.
        Assert.Equal([false, true, true, false], Shades(28, body.Position.X, 35.5f, 33.5f));

        // Now and then a picture is drawn whole, but never two in a row.
        foreach (float way in new[] { -1.5f, 1.5f })
        {
            float before = body.Position.X;
            // A move of 1.5 is more than a box's width, so the old and the new shadow don't
            // overlap. The two turns, there and back, are drawn in consecutive frames.
            vehicle.Position += new Vector3(way, 0, 0);
            Renderer.Draw();
            Assert.Equal([false, true], Shades(before, body.Position.X));
        }

        // What stood until now takes its shadow along at once, and soon nothing is left of it.
        crate.Position += new Vector3(-2, 0, 0);
        Renderer.Draw();
        // The crate's old place isn't asked about yet; it is checked after ten more frames.
        Assert.Equal([true, true], Shades(body.Position.X, 33.5f));
        for (int frame = 0; frame < 10; frame++)
            Renderer.Draw();
        Assert.Equal([false, true, false, true], Shades(28, body.Position.X, 35.5f, 33.5f));
        Sky.Show(new LevelLight());

        bool[] Shades(params float[] places)
        {
            string file = Path.Combine(DataFolder.Path, "shadows.png");
            Renderer.SavePicture(file);
            ImageTexture image = ImageTexture.Read(file);
            Vector3 open = camera.WorldToScreen(new Vector3(32, 0, 27.5f));
            return
            [
                .. places.Select(x =>
                {
                    Vector3 at = camera.WorldToScreen(new Vector3(x, 0, 29.5f));
                    // Shaded means less than four fifths as bright as open floor in the same
                    // picture.
                    return At(image, at.X, at.Y).Red < At(image, open.X, open.Y).Red * 0.8f;
                }),
            ];
        }
    }

    /// <summary>
    /// Checks shadows outside the player's view, first of a scattered piece, then with the piece
    /// hidden, then of a house given to the ground through Things.
    /// </summary>
    [Fact]
    public void WhatStandsStillShadesTheGroundUntilItIsFelled()
    {
        const int side = 129;
        Sky.Show(new LevelLight { SunHeading = 90, SunHeight = 45 });
        TerrainRenderer ground = Plain(side, new float[side * side]);
        Scatter trees = new GameObject("Trees").Add<Scatter>();
        trees.Mesh = Shapes.Box(new Vector3(2, 8, 2));
        trees.Pieces = [new ScatterPiece(new Vector3(40, 0, 32), 0, 1)];
        // The sun's own shadow maps are drawn for the player's view only, which this isn't.
        camera.Position = new Vector3(36.5f, 22, 27);
        camera.Object.LookAt(new Vector3(36.5f, 0, 32));
        ImageTexture standing = Draw();
        // Hides the piece while it stays in the list, and its shadow has to go with it.
        trees.SetShown(0, false);
        ImageTexture felled = Draw();
        MeshRenderer house = new GameObject("House")
        {
            Position = new Vector3(40, 0, 32),
        }.Add<MeshRenderer>();
        // The house has the mesh and the place of the felled piece, so the same spot must darken
        // again.
        house.Mesh = trees.Mesh;
        ground.Things = [house];
        ImageTexture built = Draw();
        Sky.Show(new LevelLight());

        // The sun stands on the side of greater x, so the shadow falls from 40 towards 37. The
        // sunny place lies further on and to one side.
        Vector3 shaded = camera.WorldToScreen(new Vector3(37, 0, 32));
        Vector3 sunny = camera.WorldToScreen(new Vector3(34, 0, 29));
        Assert.True(
            At(standing, shaded.X, shaded.Y).Green < At(standing, sunny.X, sunny.Y).Green - 40
        );
        // Without the piece, the once shaded place may be no more than 12 darker than the sunny
        // one.
        Assert.InRange(
            At(felled, shaded.X, shaded.Y).Green,
            At(felled, sunny.X, sunny.Y).Green - 12,
            255
        );
        Assert.True(At(built, shaded.X, shaded.Y).Green < At(built, sunny.X, sunny.Y).Green - 40);
    }

    /// <summary>
    /// Takes three pictures of one view: without lamps, with a lamp while Sky.Lamps is 0, and with
    /// Sky.Lamps at 1.
    /// </summary>
    [Fact]
    public void ByNightTheLampsOfALevelLightTheGroundBelowThem()
    {
        const int side = 129;
        Sky.Show(LevelLight.Moonlight);
        Sky.Lamps = 0;
        TerrainRenderer ground = Plain(side, new float[side * side]);
        camera.Position = new Vector3(32, 14, 20);
        camera.Object.LookAt(new Vector3(32, 0, 32));
        ImageTexture before = Draw();
        ground.Lamps = [new StandingLamp(new Vector3(29, 3, 32), default, 5)];
        ImageTexture day = Draw();
        Sky.Lamps = 1;
        ImageTexture night = Draw();
        Sky.Show(new LevelLight());

        Vector3 below = camera.WorldToScreen(new Vector3(29, 0, 32));
        Vector3 beyond = camera.WorldToScreen(new Vector3(36, 0, 32));
        // A lamp that is off must change nothing at all.
        Assert.Equal(At(before, below.X, below.Y), At(day, below.X, below.Y));
        Assert.True(At(night, below.X, below.Y).Red > At(day, below.X, below.Y).Red + 5);
        // This place is 7 from the lamp's foot and must keep its exact colour, so the light has to
        // end before it.
        Assert.Equal(At(day, beyond.X, beyond.Y), At(night, beyond.X, beyond.Y));
    }

    /// <summary>
    /// The cases are a still view, walking while turning, turning while a vehicle drives by, and a
    /// jump back by 9 in the last frame, after which earlier frames no longer fit the view.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0)]
    [InlineData(0.05f, -0.5f, 0, 0)]
    [InlineData(0, -0.4f, 0.13f, 0)]
    [InlineData(0, 0, 0, 9)]
    public void ThePlayersPictureLagsBehindNothing(float walk, float turn, float drive, float leap)
    {
        // Only what he sees is gathered from several frames.
        camera.Target = null;
        camera.Object.Tag = "MainCamera";
        camera.BackgroundColour = Color.Black;
        // Fewer samples than pixels are drawn, so the full picture has to be gathered over the
        // frames, and anything gathered wrongly would trail behind.
        Renderer.RenderScale = 0.8f;
        GameObject house = Glow(new Vector3(-2, 1, 10), new Color(1, 0, 0)).Object;
        GameObject vehicle = new("Vehicle");
        vehicle.Add<DrawingGroup>();
        Glow(new Vector3(0, -1.5f, 9), new Color(0, 1, 0), vehicle);
        const int Frames = 20;
        for (int frame = 1; frame <= Frames; frame++)
        {
            camera.Position += new Vector3(walk, 0, frame == Frames ? -leap : 0);
            camera.Object.EulerAngles += new Vector3(0, turn, 0);
            vehicle.Position += new Vector3(drive, 0, 0);
            Renderer.Draw();
        }
        Renderer.RenderScale = 1;
        string file = Path.GetTempFileName();
        Renderer.SavePicture(file);
        ImageTexture image = ImageTexture.Read(file);

        foreach (
            GameObject box in new[] { house, vehicle.GetAllInChildren<MeshRenderer>()[0].Object }
        )
        {
            Vector3 middle = camera.WorldToScreen(box.Position);
            // Projects the box's four corners as seen from above. The least and the greatest x are
            // its edges in the picture, however the camera is turned.
            float[] sides =
            [
                .. new[] { -0.5f, 0.5f }.SelectMany(x =>
                    new[] { -0.5f, 0.5f }.Select(z =>
                        camera.WorldToScreen(box.Position + new Vector3(x, 0, z)).X
                    )
                ),
            ];
            int Light(float x)
            {
                (int red, int green, _) = At(image, x, middle.Y);
                // One box is red and the other green, so the sum measures either.
                return red + green;
            }
            // Two pixels inside an edge must be lit and three outside dark, so a box that lags by
            // more than a few pixels fails on one side or the other.
            Assert.True(Light(sides.Min() + 2) > 150, $"{Light(sides.Min() + 2)} inside, left");
            Assert.True(Light(sides.Max() - 2) > 150, $"{Light(sides.Max() - 2)} inside, right");
            // Samples lie two pixels apart: an edge that moves is as wide.
            Assert.True(Light(sides.Min() - 3) < 40, $"{Light(sides.Min() - 3)} outside, left");
            Assert.True(Light(sides.Max() + 3) < 40, $"{Light(sides.Max() + 3)} outside, right");
        }
        File.Delete(file);
    }

    /// <summary>Left to the collector, what the painter keeps of it on the card would go while he paints, and end the game.</summary>
    [Fact]
    public void APaintedGaugeGoesWithItsScreenAndNotLater()
    {
        camera.Target = null;
        camera.Object.Tag = "MainCamera";
        GameObject screen = new("Screen");
        screen.Add<Canvas>();
        // What all gauges share, such as letters, stays; what earlier tests have left may still go.
        int without = ShowGauge();
        int later = ShowGauge();
        Assert.True(later <= without, $"{later} textures, {without} before");

        int ShowGauge()
        {
            GameObject gauge = new("Gauge", screen);
            gauge.Add<Dial>().Area.Pin(0.5f, 0.5f, 200, 200);
            Show();
            GameObject.Destroy(gauge);
            // The gauge's textures have to be gone after this frame, as no garbage collection is
            // asked for before they are counted.
            Show();
            // Asks OpenGL about each texture number from 1 to 4000. Higher numbers wouldn't be
            // counted.
            return Enumerable.Range(1, 4000).Count(static i => Gpu.Gl.IsTexture((uint)i));
        }

        static void Show()
        {
            Loop.RunFrame(0.02f);
            Renderer.Draw();
            Window.Present();
        }
    }

    /// <summary>
    /// Drives the same path with the picture put together through shared memory and by the driver,
    /// with and without bloom, and compares the results.
    /// </summary>
    [Fact]
    public void ThePictureIsTheSameWhoeverPutsItTogether()
    {
        camera.Target = null;
        camera.Object.Tag = "MainCamera";
        // The sixty boxes stand in rows of ten, each row higher and further off: number 25 is at
        // (0.5, -0.6, 12.4). Blue reaches 2, brighter than white, so that bloom has something to
        // spread.
        for (int i = 0; i < 60; i++)
            Glow(
                new Vector3(i % 10 * 1.5f - 7, i / 10 * 0.2f - 1, 9 + i / 10 * 1.7f),
                new Color(i % 7 * 0.2f, i % 5 * 0.3f, i % 3)
            );
        GameObject vehicle = new("Vehicle");
        vehicle.Add<DrawingGroup>();
        Glow(new Vector3(1, 0.5f, 6), new Color(0.1f, 0.5f, 0.1f), vehicle);
        GameObject screen = new("Screen");
        screen.Add<Canvas>();
        screen.AddPanel().Get<RectArea>()!.Pin(0.5f, 0.1f, 300, 100);
        (Renderer.RenderScale, PostEffects.RadialBlur) = (0.8f, 0.4f);

        double glowing = Drive(true).Average(static b => b);
        double driverGlowing = Drive(false).Average(static b => b);
        // The glow is switched off for the comparison pixel by pixel; it is judged by average
        // brightness alone.
        PostEffects.Bloom = false;
        byte[] own = Drive(true);
        byte[] driver = Drive(false);
        (Renderer.RenderScale, PostEffects.RadialBlur, PostEffects.Bloom) = (1, 0, true);
        int[] apart = [.. own.Zip(driver, static (a, b) => Math.Abs(a - b))];
        Assert.InRange(apart.Average(), 0, 0.5);
        // At most one byte in 500 may differ by more than 6.
        Assert.InRange(apart.Count(static a => a > 6), 0, apart.Length / 500);
        // Two blank pictures would agree perfectly, so a rich one is demanded.
        Assert.True(own.Distinct().Count() > 100);
        // In so small a picture a pixel of the glow is as large as a thing: only how bright it is can be compared.
        double shine = glowing - own.Average(static b => b);
        double driverShine = driverGlowing - driver.Average(static b => b);
        Assert.True(
            shine > 1 && Math.Abs(shine / driverShine - 1) < 0.25,
            $"{shine} {driverShine}"
        );

        byte[] Drive(bool sharesMemory)
        {
            // A new window for each drive keeps frames gathered in one drive out of the next.
            Window.Close();
            // The last pixels of a row are fewer than the processor takes at once.
            Window.Open(317, 179, "test", offscreen: true);
            // As where the driver shows the window by itself.
            if (!sharesMemory)
                WindowPicture.End();
            for (int frame = 0; frame < 12; frame++)
            {
                // Places are worked out from the frame's number rather than added up, so the four
                // drives follow exactly the same path.
                camera.Position = new Vector3(frame * 0.04f, 1.5f, frame * 0.1f);
                camera.Object.EulerAngles = new Vector3(8, frame * 0.4f, 0);
                vehicle.Position = new Vector3(frame * -0.1f, 0, 0);
                Renderer.Draw();
                Window.Present();
            }
            string file = Path.Combine(DataFolder.Path, "gathered.png");
            Renderer.SavePicture(file);
            return ImageTexture.Read(file).Pixels;
        }
    }

    /// <summary>
    /// Pieces hidden by a wall should stop being sent after some frames, and must be back as soon
    /// as the camera has a view of them.
    /// </summary>
    [Fact]
    public void WhatStandsBehindAWallIsLeftOutUntilOneWalksPastIt()
    {
        camera.Target = null;
        camera.Object.Tag = "MainCamera";
        camera.BackgroundColour = Color.Black;
        // The wall is 8 wide with its front at z = 14.5, so at z = 40 it hides about 11 to either
        // side: the five posts up to x = 6, but not the one at 15.
        Glow(new Vector3(0, 0, 15), new Color(0, 0, 1)).Object.LocalScale = new Vector3(8, 8, 1);
        Scatter posts = new GameObject("Posts").Add<Scatter>();
        posts.Mesh = Shapes.Box(new Vector3(1, 3, 1));
        // Made only for its glowing material, then destroyed.
        MeshRenderer post = Glow(default, new Color(1, 0, 0));
        posts.Materials = post.Materials;
        GameObject.Destroy(post.Object);
        posts.Pieces =
        [
            .. Enumerable.Range(-2, 5).Select(i => new ScatterPiece(new(i * 3, 0, 40), 0, 1)),
            new ScatterPiece(new Vector3(15, 0, 40), 0, 1),
        ];
        int Draw(int frames)
        {
            for (int frame = 0; frame < frames; frame++)
                Renderer.Draw();
            return Renderer.Work.Triangles;
        }
        // The sun's pictures are drawn in some frames only.
        (float shadows, Renderer.ShadowDistance) = (Renderer.ShadowDistance, 0);
        // Two frames are too few for hidden things to be dropped, so this counts everything; the
        // next twenty give the picture time to leave them out.
        int all = Draw(2);
        int left = Draw(20);
        Renderer.ShadowDistance = shadows;
        // Only where the processor draws. Of each post one sees one to three sides.
        if (WindowPicture.CanGather)
            Assert.InRange(all - left, 5 * 2, 5 * 6);

        // Forty steps of 0.3 end at x = 12. From there the line to the furthest post, at x = -6,
        // passes the wall's edge by about one.
        for (int frame = 0; frame < 40; frame++)
        {
            camera.Position += new Vector3(0.3f, 0, 0);
            Renderer.Draw();
        }
        string file = Path.Combine(DataFolder.Path, "posts.png");
        Renderer.SavePicture(file);
        ImageTexture image = ImageTexture.Read(file);
        foreach (ScatterPiece piece in posts.Pieces)
        {
            Vector3 at = camera.WorldToScreen(piece.Position);
            Assert.True(
                At(image, at.X, at.Y).Red > 150,
                $"{piece.Position}: {At(image, at.X, at.Y)}"
            );
        }
    }

    /// <summary>
    /// The eye is 1.5 above still water. One box must appear upside down in it, and another must
    /// not leave its colour where the mirrored ray only passes beneath it.
    /// </summary>
    [Fact]
    public void WaterMirrorsWhatStandsBehindIt()
    {
        // The constructor turns reflections off, so this test has to ask for them.
        Renderer.Reflections = true;
        // Only what the player sees has mirror images.
        camera.Target = null;
        camera.Object.Tag = "MainCamera";
        camera.BackgroundColour = Color.Black;
        camera.Position = new Vector3(0, 1.5f, 0);
        GameObject pond = new("Pond") { Layer = Layers.Water, Position = new Vector3(0, 0, 15) };
        WaterSurface water = pond.Add<WaterSurface>();
        (water.Size, water.Waves) = (new Vector2(60, 30), 0);
        Glow(new Vector3(-4, 1.5f, 24), new Color(2, 0, 0));
        Glow(new Vector3(5.6f, 2.4f, 14), new Color(2, 0, 0));
        // The first pictures after others without water may lack its mirror image.
        for (int frame = 0; frame < 3; frame++)
            Renderer.Draw();
        string file = Path.GetTempFileName();
        Renderer.SavePicture(file);
        ImageTexture image = ImageTexture.Read(file);

        // As far below the water as the box is above it.
        Vector3 mirrored = camera.WorldToScreen(new Vector3(-4, -1.5f, 24));
        (int red, int green, _) = At(image, mirrored.X, mirrored.Y);
        Assert.True(red > green + 40, $"{red} {green} at {mirrored}");
        (red, green, _) = At(image, 160 - mirrored.X, mirrored.Y);
        // The same height on the other side of the picture has no box above it, so red there would
        // be a mirror image in the wrong place.
        Assert.True(red < green + 20, $"{red} {green} beside it");

        // The way up from there leads below the near box, and passes behind it only much later.
        Vector3 before = camera.WorldToScreen(new Vector3(4, 0, 10));
        (red, green, _) = At(image, before.X, before.Y);
        // From the eye at 1.5 the ray meets the water at z = 10 and climbs 0.15 for each metre. At
        // the near box, z = 14, it is at x = 5.6 but only 0.6 high, while the box begins at 1.9.
        Assert.True(red < green + 20, $"{red} {green} at {before}");
        File.Delete(file);
    }

    /// <summary>
    /// The water is made of squares of several sizes that must meet without cracks, even when the
    /// lake is turned and the eye is off its middle.
    /// </summary>
    [Fact]
    public void ALakeHasNoGapsFromTheEyeToTheHorizon()
    {
        camera.Position = new Vector3(120, 3, -300);
        // Pure red behind the water shows through any gap as a full red value.
        camera.BackgroundColour = new Color(1, 0, 0);
        GameObject lake = new("Lake") { Layer = Layers.Water };
        lake.EulerAngles = new Vector3(0, 25, 0);
        lake.Add<WaterSurface>().Size = new Vector2(2400, 1500);
        ImageTexture image = Draw();
        // The camera looks level, so the horizon is at row 60. The check begins just beneath it
        // and covers each pixel down to the foot.
        for (int y = 62; y < 120; y++)
        for (int x = 0; x < 160; x++)
            Assert.True(At(image, x, y).Red < 250, $"{x} {y}: {At(image, x, y)}");
        // Near squares are small, far ones wide, and those behind the eye nowhere.
        Assert.InRange(Renderer.Work.Triangles, 50, 800);
    }

    /// <summary>
    /// Digging changes heights that are already on show, and hiding a piece changes a list already
    /// drawn. Both must appear in the one picture taken afterwards.
    /// </summary>
    [Fact]
    public void DugGroundAndRemovedPiecesShowInTheNextPicture()
    {
        const int side = 129;
        float[] heights = new float[side * side];
        TerrainRenderer ground = Plain(side, heights);
        Scatter stones = new GameObject("Stones").Add<Scatter>();
        stones.Mesh = Shapes.Box(new Vector3(1, 2, 1));
        stones.Materials = [new Material("Red") { Colour = new Color(1, 0, 0) }];
        stones.Pieces =
        [
            new ScatterPiece(new Vector3(29, 0, 34), 0, 1),
            new ScatterPiece(new Vector3(35, 0, 34), 0, 1),
        ];
        camera.Position = new Vector3(32, 9, 26);
        camera.Object.LookAt(new Vector3(32, 0, 32));
        ImageTexture before = Draw();

        // Takes the first and last row and column of the rut, and comes before the heights are
        // overwritten.
        ground.Untouched.Keep(62, 58, 66, 65);
        for (int z = 58; z < 66; z++)
        for (int x = 62; x < 67; x++)
            ground.Heights[z * ground.Heights.Row + x] -= 0.2f;
        // Unlike Keep this takes a corner and a size: 5 columns from 62 and 8 rows from 58, the
        // same heights as in the loop. The array was written directly, so the ground must be told.
        ground.HeightsChanged(62, 58, 5, 8);
        stones.SetShown(0, false);
        ImageTexture after = Draw();

        // With heights half a metre apart the rut covers x from 31 to 33 and z from 29 to 32.5, so
        // this place lies on its floor.
        Vector3 rut = camera.WorldToScreen(new Vector3(32.2f, -0.2f, 31));
        Assert.True(At(after, rut.X, rut.Y).Red < At(before, rut.X, rut.Y).Red - 15);
        Vector3 gone = camera.WorldToScreen(new Vector3(29, 0.5f, 34));
        Vector3 left = camera.WorldToScreen(new Vector3(35, 0.5f, 34));
        (int red, int green, _) = At(after, gone.X, gone.Y);
        Assert.True(red < green * 1.5f);
        (red, green, _) = At(after, left.X, left.Y);
        // Only the first stone was hidden; the second must still stand.
        Assert.True(red > green * 2);
    }

    /// <summary>How much of a plant's picture is free on each side, in parts of its width, from the foot to the top.</summary>
    [Theory]
    [InlineData(0, 0.45f, 0, 0.45f)]
    [InlineData(0.4f, 0.1f, 0.35f, 0)]
    [InlineData(0.1f, 0.4f, 0.5f, 0)]
    [InlineData(0, 0, 0, 0)]
    public void PlantsShowAllOfTheirPicturesFromAfar(
        float left,
        float leftTop,
        float right,
        float rightTop
    )
    {
        const int side = 64;
        ImageTexture plant = new(side * 2, side);
        int opaque = 0;
        for (int y = 0; y < side; y++)
        for (int x = 0; x < side; x++)
        {
            // The other half shows another plant, as these pictures do.
            plant.Pixels[(y * side * 2 + side + x) * 4 + 3] = 255;
            // Measured at pixel centres, with 0 at the foot and 1 at the top, although rows are
            // counted from the top.
            float up = 1 - (y + 0.5f) / side;
            float across = (x + 0.5f) / side;
            // The free margin changes evenly with height. In the first case, halfway up, it is
            // 0.225 on each side and the plant fills what lies between 0.225 and 0.775.
            if (
                across < left + (leftTop - left) * up
                || across > 1 - right - (rightTop - right) * up
            )
                continue;
            plant.Pixels[(y * side * 2 + x) * 4] = 255;
            plant.Pixels[(y * side * 2 + x) * 4 + 3] = 255;
            // Counts the plant's own pixels, which the share seen on screen is compared with.
            opaque++;
        }
        Material leaves = new("Leaves") { Shader = "FoliageFar" };
        leaves.SetTexture("_MainTex", plant);
        leaves.SetFloat("_Cutout", 0.5f);
        leaves.SetFloat("_DoubleSided", 1);
        Scatter trees = new GameObject("Trees").Add<Scatter>();
        trees.Mesh = Shapes.Box(new Vector3(4, 4, 4));
        // A flat square whose coordinates stop at 0.5 across, so only the first half of the
        // picture belongs on it.
        trees.MiddleMesh = new Mesh
        {
            Positions = [new(-2, -2, 0), new(2, -2, 0), new(-2, 2, 0), new(2, 2, 0)],
            Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY],
            Coordinates = [new(0, 1), new(0.5f, 1), new(0, 0), new(0.5f, 0)],
            Parts =
            [
                [0, 2, 3, 0, 3, 1],
            ],
        };
        trees.Materials = [leaves];
        trees.Pieces = [new ScatterPiece(new Vector3(0, 0, 0), 0, 1)];
        camera.BackgroundColour = new Color(0, 0, 1);
        camera.Position = new Vector3(0, 0, -20);
        ImageTexture image = Draw();

        // Screen rows grow downwards, so the upper left corner has the smaller x and y and the
        // product below comes out positive.
        Vector3 low = camera.WorldToScreen(new Vector3(-2, 2, 0));
        Vector3 high = camera.WorldToScreen(new Vector3(2, -2, 0));
        float whole = (high.X - low.X) * (high.Y - low.Y);
        int shown = 0;
        // The plant is red and the background blue, so a pixel with more red than blue belongs to
        // the plant.
        for (int i = 0; i < image.Pixels.Length; i += 4)
            shown += image.Pixels[i] > image.Pixels[i + 2] ? 1 : 0;
        // For the full picture, the last case, this allows 0.96 to 1.06 of the square. Cutting off
        // part of the plant fails below, and showing free margins fails above.
        Assert.InRange(
            shown / whole,
            opaque / (float)(side * side) - 0.04f,
            1.04f * opaque / (side * side) + 0.02f
        );
    }

    /// <summary>The camera is 8 m from the player's vehicle. Places are metres along that line and beside it.</summary>
    [Theory]
    [InlineData(0.5f, 0, false)]
    [InlineData(4, 0.1f, false)]
    [InlineData(8, 0, false)]
    [InlineData(5, 1.5f, true)]
    [InlineData(12, 0, true)]
    public void NobodyCanPutThingsBeforeThePlayersCamera(float along, float beside, bool isSeen)
    {
        (camera.Target, camera.Object.Tag) = (null, "MainCamera");
        camera.BackgroundColour = Color.Black;
        Renderer.Subject = (new Vector3(0, 0, 8), 1);
        string file = Path.Combine(DataFolder.Path, "sight.png");
        GameObject top = new("Top");
        // The first box is kept out of sight's way by its group and the second by its own setting.
        // The loop shows one at a time, so each way is proved by itself.
        top.Add<DrawingGroup>().LeavesSightFree = true;
        MeshRenderer[] boxes =
        [
            Glow(new Vector3(beside, 0, along), new Color(1, 0, 0), top),
            Glow(new Vector3(beside, 0, along), new Color(1, 0, 0)),
        ];
        boxes[1].LeavesSightFree = true;
        foreach (MeshRenderer box in boxes)
        {
            (boxes[0].Visible, boxes[1].Visible) = (box == boxes[0], box == boxes[1]);
            for (int frame = 0; frame < 6; frame++)
                Renderer.Draw();
            Renderer.SavePicture(file);
            ImageTexture image = ImageTexture.Read(file);
            bool isDrawn = false;
            // One bright red pixel anywhere is enough to count the box as drawn.
            for (int i = 0; i < image.Pixels.Length; i += 4)
                isDrawn |= image.Pixels[i] > 150;
            Assert.Equal(isSeen, isDrawn);
        }
        // The subject is static and would go on clearing the view in later tests.
        Renderer.Subject = null;
    }

    /// <summary>
    /// A file that holds no picture must be refused with an error that says which file it was.
    /// </summary>
    [Fact]
    public void DamagedPicturesAreNamed()
    {
        string file = Path.GetTempFileName();
        File.WriteAllText(file, "no picture");
        Exception e = Assert.ThrowsAny<InvalidDataException>(() => ImageTexture.Read(file));
        File.Delete(file);
        Assert.Contains(file, e.Message);
    }

    /// <summary>
    /// The rate is zero, so only Emit adds particles, and the system's own lifetime of 1 holds for
    /// those that bring none.
    /// </summary>
    [Fact]
    public void ParticlesKeepToTheirLimitAndTheirOwnValues()
    {
        ParticleSystem system = new GameObject("Dust").Add<ParticleSystem>();
        (system.Rate, system.MaxParticles, system.Lifetime) = (0, 5, new Vector2(1, 1));
        system.Emit(3);
        // Three of the five places are taken, so only two of these ten fit. They live 0.2 instead
        // of 1, which is why three are left after twenty frames.
        system.Emit(new ParticleSystem.Emission(Lifetime: 0.2f), 10);
        Assert.Equal(5, system.Count);
        Frames(20);
        Assert.Equal(3, system.Count);
        Frames(60);
        Assert.Equal(0, system.Count);
    }
}
