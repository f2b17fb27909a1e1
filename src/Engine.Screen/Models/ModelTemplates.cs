namespace Vostrane.Engine;

/// <summary>
/// Turns a model and the text file beside it into a template of objects: meshes with their simpler levels of detail,
/// colliders, tags, layers, and components with their values.
/// </summary>
public static class ModelTemplates
{
    /// <summary>Registers the loader for <c>Resources.Load&lt;GameObject&gt;</c>. It returns templates: copy them to use them.</summary>
    public static void Install()
    {
        Resources.Register(Load);
        Resources.RegisterReader<GameObject>(ReadAhead);
    }

    /// <summary>Models that are read in advance in the background, by path. An entry is removed when the model is loaded.</summary>
    static readonly Dictionary<string, Task<ModelNode>> ahead = [];

    /// <summary>Begins to read models that will be loaded soon.</summary>
    public static void ReadAhead(IEnumerable<string> paths)
    {
        foreach (string path in paths)
            ReadAhead(path);
    }

    /// <summary>
    /// Returns the task that reads a model file, and starts it if needed. Null if the model is loaded already or doesn't
    /// exist.
    /// </summary>
    static Task? ReadAhead(string path)
    {
        if (ahead.TryGetValue(path, out Task<ModelNode>? reading))
            return reading;
        if (Resources.IsLoaded<GameObject>(path) || Resources.FileOf(path, ".glb") is not { } file)
            return null;
        return ahead[path] = Task.Run(() => ModelFile.Read(file));
    }

    /// <summary>Whether none of these model files is still being read in the background.</summary>
    public static bool AreRead(IEnumerable<string> paths) =>
        paths.All(static path =>
            !ahead.TryGetValue(path, out Task<ModelNode>? reading) || reading.IsCompleted
        );

    static ModelNode Read(string path, string file) =>
        ahead.Remove(path, out Task<ModelNode>? reading)
            ? reading.GetAwaiter().GetResult()
            : ModelFile.Read(file);

    static GameObject? Load(string path)
    {
        if (Resources.FileOf(path, ".glb") is not { } file)
            return null;
        GameObject root = new(path[(path.LastIndexOf('/') + 1)..], null, true);
        root.MakeTemplate();
        Build(root, Read(path, file).Children);
        if (Gpu.IsReady && !Gpu.IsSoftware && Resources.FileOf(path + "-fine", ".glb") is { } fine)
            Refine(root, ModelFile.Read(fine).Children);
        if (Resources.FileOf(path, ".txt") is { } text)
            ObjectText.Apply(root, SectionText.Read(text, path + ".txt"));
        return root;
    }

    /// <summary>
    /// Returns the template for a path. If the file is missing, the log says so, and a plain grey box takes its place.
    /// </summary>
    public static GameObject LoadOrStandIn(string path)
    {
        if (Resources.Load<GameObject>(path) is { } found)
            return found;
        Log.Error($"The model {path} is missing or damaged; a plain box stands in for it");
        GameObject box = new(path[(path.LastIndexOf('/') + 1)..]);
        box.MakeTemplate();
        MeshRenderer renderer = box.Add<MeshRenderer>();
        renderer.Mesh = Shapes.Box(System.Numerics.Vector3.One);
        renderer.Materials = [MaterialLibrary.Get("medGrey")];
        box.Add<BoxCollider>();
        return box;
    }

    static void Build(GameObject parent, List<ModelNode> nodes)
    {
        Dictionary<string, MeshRenderer> renderers = [];
        foreach (ModelNode node in nodes)
        {
            if (SimplerForm(node, renderers) || AddCollider(parent, node))
                continue;
            GameObject made = new(node.Name, parent)
            {
                LocalPosition = node.Position,
                LocalRotation = node.Rotation,
                LocalScale = node.Scale,
            };
            if (node.Mesh is { } mesh)
            {
                MeshRenderer renderer = made.Add<MeshRenderer>();
                renderer.Mesh = mesh;
                renderer.Materials = [.. node.Materials.Select(MaterialLibrary.Get)];
                renderers[node.Name] = renderer;
            }
            Build(made, node.Children);
        }
    }

    /// <summary>
    /// Gives a plant's objects the finer meshes that only graphics cards draw. They stand in a file of their own, as nodes
    /// with the names of the objects that they belong to.
    /// </summary>
    static void Refine(GameObject root, List<ModelNode> nodes)
    {
        Dictionary<string, MeshRenderer> renderers = [];
        foreach (MeshRenderer renderer in root.GetAllInChildren<MeshRenderer>(true))
            renderers[renderer.Object.Name] = renderer;
        foreach (ModelNode node in nodes)
            if (!SimplerForm(node, renderers))
            {
                MeshRenderer renderer = renderers[node.Name];
                renderer.Mesh = node.Mesh;
                renderer.Materials = [.. node.Materials.Select(MaterialLibrary.Get)];
            }
    }

    /// <summary>
    /// Adds a simpler mesh to the renderer that it belongs to. Such meshes are nodes whose name ends with "_LOD" and a
    /// number. Returns false for other nodes.
    /// </summary>
    static bool SimplerForm(ModelNode node, Dictionary<string, MeshRenderer> renderers)
    {
        int at = node.Name.LastIndexOf("_LOD", StringComparison.Ordinal);
        if (at < 0 || !renderers.TryGetValue(node.Name[..at], out MeshRenderer? renderer))
            return false;
        int[] slots = [.. node.Materials.Select(m => Slot(renderer, MaterialLibrary.Get(m)))];
        if (node.Name.EndsWith('1'))
            (renderer.MiddleMesh, renderer.MiddleSlots) = (
                node.Mesh ?? MeshRenderer.Nothing,
                slots
            );
        else
            (renderer.FarMesh, renderer.FarSlots) = (node.Mesh ?? MeshRenderer.Nothing, slots);
        return true;
    }

    static int Slot(MeshRenderer renderer, Material material)
    {
        int slot = renderer.Materials.FindIndex(m => m?.Name == material.Name);
        if (slot >= 0)
            return slot;
        renderer.Materials.Add(material);
        return renderer.Materials.Count - 1;
    }

    static bool AddCollider(GameObject parent, ModelNode node)
    {
        if (node.Mesh is not { } mesh)
            return false;
        System.Numerics.Matrix4x4 pose =
            System.Numerics.Matrix4x4.CreateScale(node.Scale)
            * System.Numerics.Matrix4x4.CreateFromQuaternion(node.Rotation)
            * System.Numerics.Matrix4x4.CreateTranslation(node.Position);
        if (node.Name.StartsWith("Hull_"))
            parent.Add<HullCollider>().Points =
            [
                .. mesh
                    .Positions.Select(p => System.Numerics.Vector3.Transform(p, pose))
                    .Distinct(),
            ];
        else if (node.Name.StartsWith("Box_") && node.Rotation.IsIdentity)
        {
            Bounds box = mesh.Bounds.Transformed(pose);
            BoxCollider collider = parent.Add<BoxCollider>();
            (collider.Centre, collider.Size) = (box.Centre, box.Size);
        }
        else if (node.Name.StartsWith("Box_"))
        {
            // A rotated box needs an object of its own, as colliders have no rotation.
            GameObject holder = new(node.Name, parent) { Layer = parent.Layer };
            holder.SetLocalPose(node.Position, node.Rotation);
            BoxCollider collider = holder.Add<BoxCollider>();
            (collider.Centre, collider.Size) = (mesh.Bounds.Centre, mesh.Bounds.Size);
        }
        else if (node.Name.StartsWith("Solid_"))
        {
            MeshCollider collider = parent.Add<MeshCollider>();
            collider.Vertices =
            [
                .. mesh.Positions.Select(p => System.Numerics.Vector3.Transform(p, pose)),
            ];
            collider.Indices = [.. mesh.Parts.SelectMany(p => p)];
        }
        else
            return false;
        return true;
    }
}
