namespace Vostrane.Game;

/// <summary>References to a tyre model's adjustable parts, and the code that scales the tyre to a given size.</summary>
public partial class TireReference : Component
{
    public const string FatShape = "TireBlend.Fat";
    public const string LowProfileShape = "TireBlend.LowProfile";

    /// <summary>
    /// Objects whose scale and position shape the tyre: InsideScaler its inner edge at the rim, OutsideScaler its tread.
    /// </summary>
    [LevelValue]
    public GameObject? InsideScaler;

    [LevelValue]
    public GameObject? OutsideScaler;

    [LevelValue]
    public MeshRenderer? TireRenderer;

    [LevelValue]
    public TireDeformation? Deformer;

    [LevelValue]
    public WheelFrictions myFrictions = new();

    // Models of the mud in the tread, on tyres that have them.
    [LevelValue]
    public GameObject? InsideScalerMud;

    [LevelValue]
    public GameObject? OutsideScalerMud;

    [LevelValue]
    public GameObject? OutsideScalerMudBase;

    [LevelValue]
    public MeshRenderer? BlobsRenderer;

    [LevelValue]
    public MeshRenderer? MudBaseRenderer;

    /// <summary>Axis of the scaling objects that runs across the tyre: 0 is x, 1 is y, 2 is z.</summary>
    [LevelValue]
    public int tireWidthAxisId;

    /// <summary>Whether the tread has widely spaced blocks, which pick up mud and hum on the road.</summary>
    [LevelValue]
    public bool mudTire;

    [LevelValue]
    public float blockSpacingMult = 1;

    [LevelValue]
    public float mudTireVolumeMult = 1;

    /// <summary>Weights with which the tyre's mesh is blended to its fat and its low-profile shape.</summary>
    float fatness;
    float lowprofileness;

    [LevelValue]
    public int sidewallMaterialId;

    /// <summary>Names of the sidewall textures in the folder "TireTextures".</summary>
    [LevelValue]
    public string[] texturePaths = [];

    /// <summary>The chosen sidewall texture.</summary>
    public Texture? SidewallTexture { get; private set; }
    int fatBlendIndex = -1;
    int lowProfileBlendIndex = -1;

    TyreShaper? shaper;

    protected override void OnCreated() => InitBlendShapes();

    void InitBlendShapes()
    {
        if (TireRenderer == null || TireRenderer!.Mesh is not { } mesh)
            return;
        fatBlendIndex = Array.FindIndex(mesh.Shapes, shape => shape.Name == FatShape);
        lowProfileBlendIndex = Array.FindIndex(mesh.Shapes, shape => shape.Name == LowProfileShape);
    }

    public void SetFatness(float value) => fatness = value;

    public void SetLowProfileness(float value) => lowprofileness = value;

    /// <summary>Reshapes the tyre's mesh after its size, its fatness or its low profile was changed.</summary>
    public void Reshape()
    {
        if (TireRenderer == null || InsideScaler == null || OutsideScaler == null)
            return;
        shaper ??= new TyreShaper(TireRenderer!);
        shaper.Shape(
            Across(InsideScaler!.LocalScale),
            Across(OutsideScaler!.LocalScale),
            InsideScaler.LocalPosition,
            fatBlendIndex < 0 ? 0 : fatness,
            lowProfileBlendIndex < 0 ? 0 : lowprofileness
        );
    }

    /// <summary>
    /// Converts a scale from the axes of the scaling objects to those of the tyre's mesh, whose width runs along z.
    /// </summary>
    Vector3 Across(Vector3 scale) =>
        tireWidthAxisId switch
        {
            0 => new Vector3(scale.Z, scale.Y, scale.X),
            1 => new Vector3(scale.X, scale.Z, scale.Y),
            _ => scale,
        };

    public void ChangeSidewallTexture(int id, bool mirror)
    {
        if ((uint)id >= (uint)texturePaths.Length)
            return;
        if (TireRenderer == null)
        {
            Log.Error("TireRenderer is not assigned.");
            return;
        }
        string path = $"TireTextures/{texturePaths[id]}";
        if (TexturePool.GetTexture(path) is not { } texture)
            return;
        SidewallTexture = texture;
        TireRenderer!.SetTexture(sidewallMaterialId, "_MainTex", texture);
        // Mirror the texture on one side of the vehicle, so that its letters can be read there too. Texture 0, the plain
        // sidewall, has no letters.
        TireRenderer.SetValue(
            sidewallMaterialId,
            "_MainTex_ST",
            new Vector4(mirror && id > 0 ? -1 : 1, 1, 0, 0)
        );
    }
}
