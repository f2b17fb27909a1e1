namespace Vostrane.Game;

/// <summary>Mud patch, made of the mesh that shows it and the flat surface that wheels stand on.</summary>
static class MudPatch
{
    /// <summary>Height in metres of the patch's flat collider above the ground.</summary>
    const float Height = 0.07f;
    const float Thickness = 0.5f;

    /// <summary>Height in metres above the collider within which bodies press the mud down.</summary>
    const float Belly = 0.12f;

    /// <summary>Size in metres of one repeat of the ground texture, the same as on the ground around the patch.</summary>
    const float Tile = 4;

    /// <summary>Adds a mud patch. In snowy levels it is a snowdrift, which gives way like mud.</summary>
    public static void Add(LevelVolume mud, bool snow)
    {
        GameObject patch = new("MudPatch")
        {
            Layer = Layers.Terrain,
            Position = mud.Position + new Vector3(0, Height, 0),
            EulerAngles = new Vector3(0, mud.Heading, 0),
            LocalScale = new Vector3(mud.Size.X),
        };
        MeshRenderer look = patch.Add<MeshRenderer>();
        look.Materials = [MaterialLibrary.Get(snow ? "DeepSnow" : "WetMud")];
        // Sets the texture's scale by patch, because all patches share the material but not their size.
        look.SetValue(0, "_MainTex_ST", new Vector4(mud.Size.X / Tile, mud.Size.X / Tile, 0, 0));
        look.CastShadows = false;
        patch.Add<GeneratePlaneMesh>().rimDepth = 0.16f / mud.Size.X;
        DeformableMesh ruts = patch.Add<DeformableMesh>();
        ruts.maximumDepression = 0.12f / mud.Size.X;
        MeshDeformer soft = patch.Add<MeshDeformer>();
        (soft.useCurve, soft.deformSize, soft.springForce) = (true, 0.7f, 0.15f);
        (soft.maxDisplacementDown, soft.maxDisplacementUp) = (0.16f, 0.05f);
        // Mud is pressed down under the tyre, and pushed up beside it.
        soft.DeformCurve = Curve.Through((0, 1), (0.5f, 0.8f), (0.75f, -0.25f), (1, 0));

        GameObject surface = new("Surface", patch) { Layer = patch.Layer };
        BoxCollider solid = surface.Add<BoxCollider>();
        solid.Size = new Vector3(1, Thickness / mud.Size.X, 1);
        solid.Centre = new Vector3(0, -solid.Size.Y / 2, 0);
        // Trigger just above the surface that detects low parts of a vehicle in the mud, such as its belly or axles.
        BoxCollider low = surface.Add<BoxCollider>();
        low.IsTrigger = true;
        low.Size = new Vector3(1, Belly / mud.Size.X, 1);
        low.Centre = new Vector3(0, low.Size.Y / 2, 0);
        PhysicsDeformer relay = surface.Add<PhysicsDeformer>();
        (relay.deformableMesh, relay.hqDeformer) = (ruts, soft);
        relay.collisionRadius = 0.45f / mud.Size.X;
        relay.hqDeformStrength = 12;
        relay.isDrift = snow;
        relay.forTrigger = true;
    }
}
