namespace Vostrane.Game;

/// <summary>Tyre model's movable parts and shapes, and how they bring the tyre to its size.</summary>
public partial class TireReference : Component
{
    public const string FatShape = "TireBlend.Fat";
    public const string LowProfileShape = "TireBlend.LowProfile";

    /// <summary>Scalers whose scales and places shape the tyre's seat on the rim and its tread.</summary>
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

    // Mud in the tread, on tyres that carry it.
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

    /// <summary>The scalers' axis across the tyre: 0 is x, 1 is y, 2 is z.</summary>
    [LevelValue]
    public int tireWidthAxisId;

    /// <summary>Blocks far apart, which carry mud and hum on the road.</summary>
    [LevelValue]
    public bool mudTire;

    [LevelValue]
    public float blockSpacingMult = 1;

    [LevelValue]
    public float mudTireVolumeMult = 1;

    /// <summary>Blend factors of the tyre's two shapes.</summary>
    float fatness;
    float lowprofileness;

    [LevelValue]
    public int sidewallMaterialId;

    /// <summary>Pictures of sidewalls, by name below "TireTextures".</summary>
    [LevelValue]
    public string[] texturePaths = [];

    /// <summary>Sidewall picture by number.</summary>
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

    /// <summary>Gives the mesh the shape that scalers and blends ask for.</summary>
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

    /// <summary>Converts a scale from the scalers' axes to the mesh's, which has its width along z.</summary>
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
        // Letters would stand the wrong way round on one side; the plain side has none.
        TireRenderer.SetValue(
            sidewallMaterialId,
            "_MainTex_ST",
            new Vector4(mirror && id > 0 ? -1 : 1, 1, 0, 0)
        );
    }
}
