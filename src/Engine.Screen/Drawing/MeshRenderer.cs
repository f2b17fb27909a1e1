using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Draws a mesh at its object's pose, with a material for each part.</summary>
public sealed class MeshRenderer : Component
{
    static readonly List<MeshRenderer> all = [];

    static MeshRenderer() => Loop.Resetting += all.Clear;

    [NotCopied]
    readonly List<SurfaceLook?> looks = [];

    [NotCopied]
    int index = -1;

    [NotCopied]
    DrawingGroup? group;

    [NotCopied]
    int groupSought = -1000;

    [NotCopied]
    Mesh? shaped;

    [NotCopied]
    bool shapesChanged;

    readonly List<Dictionary<string, Vector4>?> slotValues = [];
    readonly List<Dictionary<string, Texture?>?> slotTextures = [];

    [NotCopied]
    readonly List<bool> owned = [];

    readonly Dictionary<string, float> shapeWeights = [];

    public Mesh? Mesh { get; set; }

    /// <summary>
    /// The mesh for medium distances. Null means that the near mesh is used; with <see cref="Nothing"/> the object isn't
    /// drawn from there on.
    /// </summary>
    public Mesh? MiddleMesh { get; set; }

    public Mesh? FarMesh { get; set; }

    /// <summary>An empty mesh. As a medium or far mesh it means that the object isn't drawn at that distance.</summary>
    public static Mesh Nothing { get; } = new() { Name = "Nothing" };

    /// <summary>
    /// For each part of the medium mesh, the index of its material. Null if its parts are the same as those of <see
    /// cref="Mesh"/>.
    /// </summary>
    public int[]? MiddleSlots { get; set; }

    public int[]? FarSlots { get; set; }

    /// <summary>
    /// The materials, one for each part of the mesh. They are shared: changes are visible on all objects that use them.
    /// </summary>
    public List<Material?> Materials { get; set; } = [];

    [LevelValue]
    public bool CastShadows { get; set; } = true;

    /// <summary>
    /// How the ground flattens a tyre: the vector from its centre to the ground, and the fraction by which the tyre is wider
    /// there. Only shown with soft shadows, and for parts of a <see cref="DrawingGroup"/>.
    /// </summary>
    [field: NotCopied]
    public Vector4 Press { get; set; }

    /// <summary>
    /// Whether the mesh is a tyre tread. From some distance, a software renderer draws only the tops of its blocks.
    /// </summary>
    public bool IsTread { get; set; }

    /// <summary>Whether the mesh is a tyre on which its vehicle stands, and no spare one.</summary>
    public bool IsStoodOn { get; set; }

    /// <summary>Whether the mesh is drawn. Unlike Enabled, it calls no component methods.</summary>
    public bool Visible { get; set; } = true;

    /// <summary>
    /// Whether the mesh isn't drawn while it blocks the player's sight. Has no effect on parts of a <see
    /// cref="DrawingGroup"/>, which has a value of its own.
    /// </summary>
    public bool LeavesSightFree { get; set; }

    [NotCopied]
    bool blockedSight;

    internal bool BlocksSight(View view) =>
        LeavesSightFree
        && view.IsMain
        && (blockedSight = BlockedSight.By(view, Object, LocalBounds, blockedSight));

    /// <summary>The first material, as this renderer's own copy.</summary>
    public Material Material => OwnMaterial(0);

    /// <summary>
    /// A material that belongs only to this renderer. It is copied at the first call, so that changes don't affect other
    /// objects.
    /// </summary>
    public Material OwnMaterial(int slot)
    {
        while (Materials.Count <= slot)
            Materials.Add(null);
        while (owned.Count <= slot)
            owned.Add(false);
        if (!owned[slot] || Materials[slot] is null)
            Materials[slot] = Materials[slot]?.Copy() ?? new Material();
        owned[slot] = true;
        return Materials[slot]!;
    }

    /// <summary>Sets a value of one material for this renderer only.</summary>
    public void SetValue(int slot, string property, Vector4 value)
    {
        while (slotValues.Count <= slot)
            slotValues.Add(null);
        Dictionary<string, Vector4> own = slotValues[slot] ??= [];
        if (own.TryGetValue(property, out Vector4 old) && old == value)
            return;
        own[property] = value;
        ForgetLook(slot);
    }

    public void SetValue(int slot, string property, float value) =>
        SetValue(slot, property, new Vector4(value, 0, 0, 0));

    public void SetValue(int slot, string property, Color value) =>
        SetValue(slot, property, new Vector4(value.R, value.G, value.B, value.A));

    public void SetTexture(int slot, string property, Texture? value)
    {
        while (slotTextures.Count <= slot)
            slotTextures.Add(null);
        Dictionary<string, Texture?> own = slotTextures[slot] ??= [];
        if (own.TryGetValue(property, out Texture? old) && ReferenceEquals(old, value))
            return;
        own[property] = value;
        ForgetLook(slot);
    }

    void ForgetLook(int slot)
    {
        if (slot < looks.Count)
            looks[slot] = null;
    }

    /// <summary>Weight of one of the mesh's blend shapes (morph targets), by its name: 0 for none of it, 1 for all.</summary>
    public float GetShape(string name) => shapeWeights.GetValueOrDefault(name);

    public void SetShape(string name, float weight)
    {
        if (GetShape(name) == weight)
            return;
        shapeWeights[name] = weight;
        shapesChanged = true;
    }

    public Bounds LocalBounds
    {
        get
        {
            if (Mesh is null)
                return default;
            if (Mesh.Bounds == default && Mesh.Positions.Length > 0)
                Mesh.RecalculateBounds();
            return Mesh.Bounds;
        }
    }

    /// <summary>The mesh's bounding box in the world.</summary>
    public Bounds Bounds => LocalBounds.Transformed(Object.ToWorld);

    /// <summary>
    /// The group that draws this mesh merged with others; null if there is none. It is searched again now and then, because
    /// parts are removed and attached.
    /// </summary>
    internal DrawingGroup? Group
    {
        get
        {
            if (DrawingGroup.Pictures - groupSought >= 16)
            {
                groupSought = DrawingGroup.Pictures - (groupSought < 0 ? index & 15 : 0);
                group = Object.GetInParents<DrawingGroup>();
            }
            return group is { running: true } ? group : null;
        }
    }

    /// <summary>
    /// Whether a material slot has textures or values of its own that prevent drawing it together with others. Values for
    /// dirt don't prevent it.
    /// </summary>
    internal bool HasOwnLook(int slot)
    {
        if (slot < slotTextures.Count && slotTextures[slot] is { Count: > 0 })
            return true;
        if (slot < slotValues.Count && slotValues[slot] is { } values)
            foreach (string name in values.Keys)
                if (name is not ("_Dirtiness" or "_DirtColor"))
                    return true;
        return false;
    }

    [NotCopied]
    int shownIn = -10;

    /// <summary>Whether the mesh or its shadow was drawn in the last frames, and not just in its simplest version.</summary>
    internal bool IsShown => Clock.Frame - shownIn < 3;

    /// <summary>
    /// The object's pose, its mesh and the mesh's version when its shadow was last drawn. If any of them is different now,
    /// the object counts as moving.
    /// </summary>
    [NotCopied]
    (Matrix4x4 Place, Mesh? Mesh, int Version) cast;

    /// <summary>Whether the shadow is in the map of objects that stand still.</summary>
    [NotCopied]
    bool castsStanding;

    /// <summary>
    /// Whether the mesh belongs in the shadow map of standing objects, or of moving ones. An object that begins to move
    /// changes at once; one that comes to rest changes when the map of standing objects is next drawn.
    /// </summary>
    internal bool Casts(Casters which, Mesh mesh)
    {
        bool stays = cast == (Object.ToWorld, mesh, mesh.Version);
        if (which == Casters.Standing)
            return castsStanding = stays;
        cast = (Object.ToWorld, mesh, mesh.Version);
        castsStanding &= stays;
        return !castsStanding;
    }

    /// <summary>All enabled renderers.</summary>
    internal static List<MeshRenderer> All => all;

    protected internal override void OnEnabled()
    {
        index = all.Count;
        all.Add(this);
    }

    protected internal override void OnDisabled()
    {
        if (index < 0)
            return;
        // The last renderer takes the place of the removed one, which is quick even in a long list.
        MeshRenderer last = all[^1];
        all[index] = last;
        last.index = index;
        all.RemoveAt(all.Count - 1);
        index = -1;
    }

    /// <summary>
    /// Size below which an object isn't drawn: its radius as a fraction of half the image's height. This is about three
    /// pixels across.
    /// </summary>
    const float Speck = 0.0035f;

    /// <summary>The same as <see cref="Speck"/> for reflections, whose images are 120 pixels high.</summary>
    const float SpeckInReflections = 0.055f;

    /// <summary>Finds the mesh's pose, its distance and its level of detail (0 near, 1 middle, 2 far). False if it can't be seen.</summary>
    internal bool TryPlace(View view, out Matrix4x4 place, out float distance, out int detail)
    {
        place = Object.ToWorld;
        (distance, detail) = (0, 0);
        if (Mesh is null)
            return false;
        Bounds box = LocalBounds.Transformed(place);
        if (!view.Sees(box))
            return false;
        Vector3 centre = box.Centre;
        float radius = box.Size.Length() / 2;
        distance = Vector3.Distance(centre, view.Eye);
        float size = view.SizeOf(centre, radius) * Renderer.DetailBias;
        if (size < (view.IsReflection ? SpeckInReflections : Speck))
            return false;
        detail =
            size > 0.16f * view.Coarseness ? 0
            : size > 0.05f * view.Coarseness ? 1
            : 2;
        return true;
    }

    /// <summary>
    /// The frame, as counted by <see cref="Foreground"/>, in which a test last found that no near object hides the mesh. For
    /// some frames after that, the mesh counts as visible without another test.
    /// </summary>
    [NotCopied]
    int seenIn;

    /// <summary>Whether the mesh may be visible: false if hills or near objects hide it completely.</summary>
    internal bool MayShow(View view)
    {
        Bounds box = Bounds;
        if (view.IsHidden(box))
            return false;
        Vector3 size = box.Size;
        float halfWidth = new Vector2(size.X, size.Z).Length() / 2;
        Vector3 foot = box.Centre with { Y = box.Min.Y };
        return view.Foreground.MayShow(foot, size.Y, halfWidth, halfWidth, ref seenIn);
    }

    internal Mesh? MeshAt(int detail, out int[]? slots)
    {
        slots = null;
        Mesh? mesh = Mesh;
        if (detail < 2)
            shownIn = Clock.Frame;
        if (detail > 0 && MiddleMesh is not null)
            (mesh, slots) = (MiddleMesh, MiddleSlots);
        if (detail > 1 && FarMesh is not null)
            (mesh, slots) = (FarMesh, FarSlots);
        if (ReferenceEquals(mesh, Nothing))
            return null;
        return ReferenceEquals(mesh, Mesh) && shapeWeights.Count > 0 ? Shaped() : mesh;
    }

    /// <summary>
    /// Returns the mesh with its blend shapes applied at their present weights. The result is kept until a weight changes.
    /// </summary>
    Mesh Shaped()
    {
        Mesh from = Mesh!;
        if (
            shaped is not null
            && !shapesChanged
            && shaped.Positions.Length == from.Positions.Length
        )
            return shaped;
        shaped ??= from.Copy();
        shapesChanged = false;
        from.Positions.CopyTo(shaped.Positions, 0);
        from.Normals.CopyTo(shaped.Normals, 0);
        foreach (Mesh.Shape shape in from.Shapes)
        {
            float weight = GetShape(shape.Name);
            if (weight == 0)
                continue;
            for (int i = 0; i < shape.Offsets.Length; i++)
                shaped.Positions[i] += shape.Offsets[i] * weight;
            if (shape.Normals is { } turned && turned.Length == shaped.Normals.Length)
                for (int i = 0; i < turned.Length; i++)
                    shaped.Normals[i] = Maths.Normal(shaped.Normals[i] + turned[i] * weight);
        }
        shaped.RecalculateBounds();
        shaped.Changed();
        return shaped;
    }

    internal SurfaceLook LookOf(int slot)
    {
        Material? material = slot < Materials.Count ? Materials[slot] : null;
        Dictionary<string, Vector4>? values = slot < slotValues.Count ? slotValues[slot] : null;
        Dictionary<string, Texture?>? textures =
            slot < slotTextures.Count ? slotTextures[slot] : null;
        if (values is null && textures is null)
            return SurfaceLook.Of(material);
        while (looks.Count <= slot)
            looks.Add(null);
        return looks[slot] = SurfaceLook.Of(material, looks[slot], values, textures);
    }
}
