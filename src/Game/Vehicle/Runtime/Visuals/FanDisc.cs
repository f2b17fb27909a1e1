namespace Vostrane.Game;

/// <summary>Shows a fast fan as a blurred disc, because turning blades would flicker.</summary>
sealed class FanDisc
{
    /// <summary>Speed in revolutions per minute from which the disc is shown.</summary>
    const float Fast = 250;

    /// <summary>Radius of the hub as a fraction of the blades' radius, as in the models.</summary>
    const float Hub = 0.26f;

    static readonly Material air = MakeLook("Transparent", new Color(0.55f, 0.55f, 0.55f, 0.32f));
    static readonly Material hub = MakeLook("Matte", new Color(0.03f, 0.03f, 0.03f));

    readonly GameObject blades;
    readonly GameObject disc;
    bool isFast;

    public FanDisc(GameObject blades)
    {
        this.blades = blades;
        Bounds size = blades.Get<MeshRenderer>()!.LocalBounds;
        float radius = size.Max.X;
        disc = new GameObject("Disc", blades.Parent!)
        {
            Layer = blades.Layer,
            LocalPosition = blades.LocalPosition,
            LocalRotation = blades.LocalRotation,
            LocalScale = default,
        };
        Add(disc, Shapes.Turned((radius * Hub, 0), (radius, 0)), air);
        float deep = size.Max.Z;
        Add(
            new GameObject("Hub", disc) { Layer = blades.Layer },
            Shapes.Turned((0, deep), (radius * Hub, deep), (radius * Hub, -deep), (0, -deep)),
            hub
        );
    }

    /// <summary>
    /// Sets the fan's speed. Blades and disc are hidden by scaling them to zero: switching renderers on and off would rebuild
    /// the whole vehicle's combined mesh.
    /// </summary>
    public void SetSpeed(float rpm)
    {
        if (isFast == rpm > Fast)
            return;
        isFast = !isFast;
        blades.LocalScale = isFast ? default : Vector3.One;
        disc.LocalScale = isFast ? Vector3.One : default;
    }

    static void Add(GameObject to, Mesh mesh, Material look)
    {
        MeshRenderer made = to.Add<MeshRenderer>();
        (made.Mesh, made.Materials, made.CastShadows) = (mesh, [look], false);
    }

    static Material MakeLook(string shader, Color colour)
    {
        Material made = new("Fan", shader) { Colour = colour };
        made.SetFloat("_DoubleSided", 1);
        made.SetFloat("_Rough", 0.8f);
        return made;
    }
}
