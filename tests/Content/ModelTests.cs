/*
 * Checks that models, the texts beside them and the tables of default parts agree with each other.
 * The first two tests read each model file, let Collect list its objects by path, and gather
 * problems so that one run reports them all. The remaining tests check which path a vehicle body
 * or part is loaded from, and that the default wheels and axles have a model. Nothing here needs a
 * running engine.
 */
namespace Vostrane.Tests;

/// <summary>What is committed below content/ must fit together.</summary>
public sealed class ModelTests
{
    [Fact]
    public void TextsBesideModelsNameTheirObjectsAndHullsAreSmall()
    {
        List<string> wrong = [];
        foreach (
            string file in Directory.EnumerateFiles(
                Resources.Folder,
                "*.glb",
                SearchOption.AllDirectories
            )
        )
        {
            Dictionary<string, ModelNode> objects = [];
            Collect(ModelFile.Read(file), "", objects);
            // Points are counted once per position, since a mesh may repeat a corner for several
            // faces. A node named as a hull must have a mesh, or the test stops with an exception.
            foreach ((string path, ModelNode node) in objects)
                if (
                    node.Name.StartsWith("Hull_")
                    && node.Mesh!.Positions.Distinct().Count() is > 60 and var points
                )
                    wrong.Add($"{file}: {path} has {points} points");
            string beside = Path.ChangeExtension(file, ".txt");
            if (!File.Exists(beside))
                continue;
            SectionText text = SectionText.Read(beside);
            // The section "." is exempt from the lookup; other names must be full paths such as
            // "Body/Door". Misses join the problems of the text itself, so both are reported
            // together.
            foreach (TextSection section in text.Sections)
                if (section.Name != "." && !objects.ContainsKey(section.Name))
                    text.Report(section.Line, $"no object \"{section.Name}\"");
            wrong.AddRange(text.Problems);
        }
        Assert.Empty(wrong);
    }

    [Fact]
    public void HullsOfPropsHaveAVolume()
    {
        List<string> flat = [];
        foreach (
            string file in Directory.EnumerateFiles(
                Path.Combine(Resources.Folder, "Props"),
                "*.glb",
                SearchOption.AllDirectories
            )
        )
        {
            Dictionary<string, ModelNode> objects = [];
            Collect(ModelFile.Read(file), "", objects);
            // Below a centimetre a hull counts as flat.
            foreach ((string path, ModelNode node) in objects)
                if (node.Name.StartsWith("Hull_") && Thickness(node.Mesh!.Positions) < 0.01f)
                    flat.Add($"{file}: wheels drive through {path}");
        }
        Assert.Empty(flat);
    }

    /// <summary>Metres by which points leave the plane of the largest triangle on their longest line; 0 for fewer than four.</summary>
    static float Thickness(Vector3[] points)
    {
        // Takes the farthest point from the first one as a line, then the point that spans the
        // largest triangle with it, and measures how far the others leave that plane. For (0,0,0),
        // (2,0,0), (0,0,1) and (0,0.5,0) the plane is y = 0 and the result 0.5. At least one point
        // is needed.
        Vector3 a = points[0];
        Vector3 along = points.MaxBy(point => Vector3.Distance(a, point)) - a;
        Vector3 across = points
            .Select(point => Vector3.Cross(along, point - a))
            .MaxBy(static cross => cross.Length());
        // When all points lie on one line there is no normal, and normalizing a zero vector would
        // give NaN.
        return across.Length() < 1e-6f
            ? 0
            : points.Max(point => MathF.Abs(Vector3.Dot(Vector3.Normalize(across), point - a)));
    }

    static void Collect(ModelNode node, string path, Dictionary<string, ModelNode> objects)
    {
        // The root itself is left out, so paths start at its children. Of several objects with the
        // same path the first is kept, but the children of the others are still visited.
        foreach (ModelNode child in node.Children)
        {
            string below = path + child.Name;
            objects.TryAdd(below, child);
            Collect(child, below + "/", objects);
        }
    }

    /// <summary>
    /// A variant takes its own file for the body and beds, but the front of model 11 comes from the
    /// basic body. Variant 3 of model 0 falls back to the basic body altogether.
    /// </summary>
    [Theory]
    [InlineData(11, 0, "", "Vehicles/11")]
    [InlineData(11, 2, "", "Vehicles/11_2")]
    [InlineData(11, 2, "/Beds0", "Vehicles/11_2/Beds0")]
    [InlineData(11, 2, "/Front0", "Vehicles/11/Front0")]
    [InlineData(0, 3, "", "Vehicles/0")]
    public void OtherBodiesShareThePartsThatFit(int model, int variant, string part, string path)
    {
        var build = new VehiclePreset(model, true, variant);
        Assert.Equal(path, VehicleFactory.PathOf(build, part));
    }

    [Fact]
    public void StockBuildsFindTheirWheelsAndAxles()
    {
        RimInfoContainer rims = RimInfoContainer.Read(
            SectionText.Read(Path.Combine(Resources.Folder, "Rims", "catalogue.txt"))
        );
        List<string> missing = [];
        for (int model = 0; model < DefaultAttachmentData.defaultRim.Length; model++)
        {
            string[] paths = rims.rimInfos[DefaultAttachmentData.defaultRim[model]].prefabPaths;
            // A negative variant means the first rim model.
            Need($"Rims/{paths[Math.Max(0, DefaultAttachmentData.defaultRimVariant[model])]}");
            Need($"Tyres/{DefaultAttachmentData.defaultTire[model]}");
            Need(
                $"Suspensions/Generic/Front/{DefaultAttachmentData.DefaultFrontSuspension[model]}"
            );
            Need($"Suspensions/Generic/Rear/{DefaultAttachmentData.DefaultRearSuspension[model]}");
        }
        Assert.Empty(missing);

        // Collects instead of asserting, so that the failure names all missing models at once.
        void Need(string path)
        {
            if (Resources.FileOf(path, ".glb") is null)
                missing.Add(path);
        }
    }
}
