/*
 * Checks how the player's vehicle looks: paint, dirt, reflections, shared materials, lamps and a
 * loose part. Most tests change the preset or call one of the vehicle's parts, run some frames
 * where the work is spread over time, and then read the shader values of the shared materials in
 * Info.Materials. Build is the preset behind the same vehicle, so comparing it with the materials
 * tells a lasting change from one that is merely shown.
 */
namespace Vostrane.Tests;

public sealed class LooksTests : VehicleTest
{
    VehicleInfo Info => PlayerVehicle.Current!;
    VehiclePreset Build => Info.vehiclePreset!;

    /// <summary>
    /// The colour's alpha carries the gloss: 0.09 is still Matte, 0.1 is Paint, and 0.85 is already
    /// Chrome. Within Paint and Chrome the blur falls as the gloss rises, from 1.75 at 0.1 to 0.35
    /// at 0.4, and from 2.25 at 0.85 to 0 at 1.
    /// </summary>
    [Theory]
    [InlineData(0.09f, "Matte", 0)]
    [InlineData(0.1f, "Paint", 1.75f)]
    [InlineData(0.4f, "Paint", 0.35f)]
    [InlineData(0.85f, "Chrome", 2.25f)]
    [InlineData(1, "Chrome", 0)]
    public void GlossChoosesTheKindOfPaint(float gloss, string shader, float blur)
    {
        Material paint = Info.Materials.mainMat!;
        // Starts each row from a known value, so that a blur left by the vehicle's earlier paint
        // can't pass for the result.
        paint.SetFloat("_MipLevel", 0);
        Info.Paint.RepaintSingleMaterial(
            VehiclePaint.VehicleMaterialType.Main,
            new Color(0.2f, 0.3f, 0.4f, gloss)
        );
        Assert.Equal(shader, paint.Shader);
        Assert.Equal(blur, paint.GetFloat("_MipLevel"), 0.001f);
        Assert.Equal(0.3f, paint.Colour.G, 0.001f);
    }

    [Fact]
    public void AWishForPaintDuringAnotherIsRemembered()
    {
        Build.mainColor = new SerializableColor(1, 0, 0, 0.5f);
        Info.Paint.RefreshPaint();
        Build.mainColor = new SerializableColor(0, 0, 1, 0.5f);
        // No frame has run since the first call, so this one comes while that painting is under
        // way. It must not be dropped: blue has to win, and the painting flag has to clear.
        Info.Paint.RefreshPaint();
        Frames(10);
        Assert.Equal(new Color(0, 0, 1, 0.5f), Info.Materials.mainMat!.Colour);
        Assert.False(Info.painting);
    }

    [Fact]
    public void ColoursThatAMenuTriesOnLeaveTheBuildAlone()
    {
        PaintColors own = new(Build);
        Color tried = new(0.1f, 0.9f, 0.3f, 0.5f);
        // With true the colours reach the materials but not the build, which is why RefreshPaint
        // can bring the old ones back.
        Info.Paint.Paint(own with { col = tried, exhaustColor = tried }, true);
        Frames(5);
        Assert.Equal(tried, Info.Materials.mainMat!.Colour);
        Assert.Equal(own, new PaintColors(Build));
        Info.Paint.RefreshPaint();
        Frames(5);
        Assert.Equal(own.col, Info.Materials.mainMat.Colour);
    }

    /// <summary>
    /// The same Chromes01 turns into different shared materials, depending on the piece's name and
    /// on the category of the attachment above it. Case matters: "Front Rim" gets rimMat, while
    /// "RIM" gets chromeMat, and so does "DoorTrim", though it contains "rim".
    /// </summary>
    [Theory]
    [InlineData("Chromes01", "Front Rim", null, "rimMat")]
    [InlineData("Chromes01", "DoorTrim", null, "chromeMat")]
    [InlineData("Chromes01", "RIM", null, "chromeMat")]
    [InlineData("Chromes01", "beadlock", null, "beadlockMat")]
    [InlineData("Chromes01", "Bar", DefaultAttachmentData.AttachmentCategories.Front, "bumper2Mat")]
    [InlineData(
        "medDarkGrey2s",
        "Bar",
        DefaultAttachmentData.AttachmentCategories.Rear,
        "bumper1Mat"
    )]
    [InlineData(
        "Chromes01",
        "Tip",
        DefaultAttachmentData.AttachmentCategories.Exhaust,
        "exhaustMat"
    )]
    [InlineData(
        "glass1s",
        "Cover",
        DefaultAttachmentData.AttachmentCategories.Headlights,
        "glass1s MAIN"
    )]
    [InlineData("BrakeRotorMain", "Disc", null, "BrakeRotor MAIN")]
    [InlineData("rallyLamp brake", "Lamp", null, "rallyLamp brake BRAKE")]
    public void NamesDecideWhichOfItsMaterialsTheVehicleGives(
        string material,
        string piece,
        DefaultAttachmentData.AttachmentCategories? category,
        string expected
    )
    {
        GameObject part = new("Part", Vehicle);
        // Without a category the part gets no Attachment at all, like a piece of the vehicle's own
        // body.
        if (category is { } its)
            part.Add<Attachment>().myCategory = its;
        MeshRenderer renderer = new GameObject(piece, part).Add<MeshRenderer>();
        renderer.Materials = [new Material(material)];
        Info.Materials.ApplySharedMaterials([renderer]);
        // The expected text is either a field of VehicleMaterials or the name of a material.
        // "rimMat" is a field, so the name of the material in it is compared; "glass1s MAIN" can't
        // be one, so the text itself is compared. A field that holds null also falls back to the
        // text.
        object? slot = typeof(VehicleMaterials).GetField(expected)?.GetValue(Info.Materials);
        Assert.Equal(((Material?)slot)?.Name ?? expected, renderer.Materials[0]!.Name);
    }

    [Fact]
    public void WhoSitsInTheCabLooksThroughCleanPanes()
    {
        Info.Dirt.SetDirty(80);
        Color outside = Info.Materials.glassMat!.Colour;
        PlayerVehicle.IsSeenFromInside = true;
        // The panes are worked out in SetDirty, so it is called again after each change of view,
        // with the same 80 to make the results comparable.
        Info.Dirt.SetDirty(80);
        Assert.Equal(0, Info.Materials.glassMat.GetFloat("_Dirtiness"));
        Assert.True(Info.Materials.glassMat.Colour.A < 0.05f);
        PlayerVehicle.IsSeenFromInside = false;
        Info.Dirt.SetDirty(80);
        Assert.Equal(outside, Info.Materials.glassMat.Colour);
        Assert.Equal(0.8f, Info.Materials.glassMat.GetFloat("_Dirtiness"), 0.001f);
    }

    [Fact]
    public void AStageGivesTheVehicleSomethingToMirror()
    {
        Texture stage = new ImageTexture(1, 1);
        Info.Dirt.SetCube(stage);
        Assert.All(
            [
                Info.Materials.mainMat!,
                Info.Materials.glassMat!,
                Info.Materials.existingHeadlightMats[0],
            ],
            material => Assert.Same(stage, material.GetTexture("_Cube"))
        );
        // Null takes the reflection away again.
        Info.Dirt.SetCube(null);
        Assert.Null(Info.Materials.mainMat!.GetTexture("_Cube"));
    }

    [Fact]
    public void DirtIsKeptWithinBoundsAndShownOnBodyAndGlass()
    {
        // SetDirty takes a percentage and stores a fraction held between 0 and 0.95: 150 ends as
        // 0.95, -5 as 0. ForceDirt takes the fraction itself and changes the materials alone, so
        // the build keeps its 0.95.
        Info.Dirt.SetDirty(150);
        Assert.Equal(0.95f, Build.dirtiness);
        Assert.Equal(0.95f, Info.Materials.mainMat!.GetFloat("_Dirtiness"), 0.001f);
        Assert.Equal(0.95f, Info.Materials.glassMat!.GetFloat("_Dirtiness"), 0.001f);
        Info.Dirt.ForceDirt(0.5f);
        Assert.Equal(0.95f, Build.dirtiness);
        Assert.Equal(0.5f, Info.Materials.mainMat.GetFloat("_Dirtiness"), 0.001f);
        Info.Dirt.SetDirty(-5);
        Assert.Equal(0, Build.dirtiness);
    }

    [Fact]
    public void SortingTheMaterialsAgainChangesNothing()
    {
        List<MeshRenderer> renderers = Vehicle.GetAllInChildren<MeshRenderer>(true);
        // Reads the renderers afresh at each call, so the earlier array stays as a snapshot to
        // compare with.
        Material?[] Worn() => [.. renderers.SelectMany(static r => r.Materials)];
        Material?[] before = Worn();
        int lamps = Info.Materials.amtHeadlights;
        Info.Paint.RefreshChildrenRenderers();
        Frames(30);
        Assert.Equal(before, Worn());
        Assert.Equal(lamps, Info.Materials.amtHeadlights);
        // Had no lamp been counted, the comparison above would hold as 0 with 0 and prove nothing.
        Assert.True(lamps > 0);
    }

    [Fact]
    public void TheLightSwitchGoesFromLowToHighToOffAndAllOfItLightsTheRoad()
    {
        HeadlightController lights = Info.hlc!;
        Material bulb = Info.Materials.existingHeadlightMats[0];
        // The first step lights the dipped lamp alone, the second adds the high beam to it, and
        // the third puts out both.
        lights.CycleHeadLights();
        Light low = Vehicle
            .GetAllInChildren<Light>(true)
            .Single(static light => light.Name == "Dipped");
        Assert.True(low.Enabled && !lights.myLight!.Enabled);
        Assert.True(bulb.GetColor("_EmissionColor").R > 1);
        Frames(10);
        // Tail lamps glow with the headlights, and brighter with the brake.
        BrakeLights rear = lights.brakeLights!;
        Assert.Equal(0.5f, rear.intensityValue, 0.01f);
        // The vehicle has to be rolling forwards, since the brake held at a standstill would drive
        // it backwards.
        Body.Velocity = Vehicle.Forward * 8;
        Drive(brake: 1);
        Frames(10);
        Assert.Equal(1, rear.intensityValue);
        List<Flare> glares = Vehicle
            .GetAllInChildren<Flare>()
            .FindAll(static flare => flare.Enabled && flare.Name == BrakeLights.Glare);
        Assert.Equal(2, glares.Count);
        // Forward is positive Z, so these glares sit at the tail.
        Assert.All(glares, static flare => Assert.True(flare.Object.LocalPosition.Z < -1));

        lights.CycleHeadLights();
        Assert.True(lights.highBeamsOn && lights.myLight.Enabled && low.Enabled);
        Assert.True(lights.myLight.Range > low.Range);
        lights.CycleHeadLights();
        Assert.False(lights.headlightsOn || lights.myLight.Enabled || low.Enabled);
        Assert.Equal(0, bulb.GetColor("_EmissionColor").R);
    }

    [Fact]
    public void LightBarsFollowEachOtherAndFlashersGoDarkWithTheLamps()
    {
        LightManager mount = new GameObject("Mount", Vehicle).Add<LightManager>();
        List<int> seen = [];
        for (int i = 0; i < 5; i++)
        {
            mount.CycleLight();
            Frames(3);
            Assert.Equal(mount.currentLight >= 0, mount.SpawnedLight != null);
            seen.Add(mount.currentLight);
        }
        // Three bars, then -1 for none, then round to the first again.
        Assert.Equal([0, 1, 2, -1, 0], seen);

        mount.SetLight(2);
        Frames(3);
        Assert.True(Info.Materials.hasFlashers);
        Info.hlc!.ToggleLights(true, false);
        // A set keeps each colour once, so 20 frames of flashing must leave exactly two.
        HashSet<Color> shown = [];
        for (int i = 0; i < 20; i++)
        {
            Frames(1);
            shown.Add(Info.Materials.existingRedLightMats[0].GetColor("_EmissionColor"));
        }
        Assert.Equal(2, shown.Count);
        Material lamp = Info.Materials.existingRedLightMats[0];
        Info.hlc.ToggleLights(false, false);
        Frames(2);
        Assert.Equal(Color.Black, lamp.GetColor("_EmissionColor"));
        Info.hlc.ToggleLights(true, false);
        Frames(3);
        // The bar goes while its flashers are lit, and no Warning light may burn on without it.
        mount.SetLight(-1);
        Frames(5);
        Assert.False(Info.Materials.hasFlashers);
        Assert.DoesNotContain(
            Vehicle.GetAllInChildren<Light>(),
            static light => light.Name == "Warning" && light.Enabled
        );
    }

    [Fact]
    public void ALoosePartTrailsBehindByNoMoreThanItsHoldAllows()
    {
        GameObject carrier = new("Carrier");
        GameObject part = new("Part", carrier) { LocalPosition = new Vector3(0, 1, 0) };
        JiggleBone loose = part.Add<JiggleBone>();
        Frames(2);
        carrier.Position += new Vector3(1, 0, 0);
        Frames(1);
        // The carrier jumps by 1 along X, and the part may lag by maxTranslation at most, so one
        // frame later it stands at 1 minus that. After 60 more frames it has caught up.
        Assert.Equal(loose.maxTranslation, 1 - part.Position.X, 0.001f);
        Frames(60);
        Assert.Equal(1, part.Position.X, 0.001f);
    }
}
