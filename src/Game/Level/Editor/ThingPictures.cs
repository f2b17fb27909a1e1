namespace Vostrane.Game;

/// <summary>
/// Small pictures of models, from which the player chooses in the level editor. Each is taken only once. For this, the model
/// is placed high above the level, where nothing else is in view.
/// </summary>
public static class ThingPictures
{
    const int Width = 160;
    const int Height = 128;

    /// <summary>Height in metres above the level at which models are photographed, so that nothing else is in view.</summary>
    const float Sky = 3000;

    static readonly Dictionary<string, Texture> taken = [];

    /// <summary>A model's picture; null without a window, when nothing can be drawn.</summary>
    public static Texture? Of(string model)
    {
        if (taken.TryGetValue(model, out Texture? known))
            return known;
        GameObject thing = ModelTemplates
            .LoadOrStandIn(model)
            .Copy(new Vector3(0, Sky, 0), Angles.ToRotation(0, 30, 0));
        foreach (GameObject part in thing.Tree())
            part.Layer = Layers.Interface;
        Bounds size = ThingCatalogue.SizeOf(model);
        Vector3 middle = thing.TransformPoint(size.Centre);
        float wide = MathF.Max(size.Size.Length(), 0.3f);
        GameObject holder = new("Picture", null, false)
        {
            Position = middle + Vector3.Normalize(new Vector3(-0.5f, 0.45f, -1)) * (wide * 1.15f),
        };
        holder.LookAt(middle);
        Camera camera = holder.Add<Camera>();
        using RenderTexture target = new(Width, Height);
        (camera.Target, camera.FieldOfView, camera.Far) = (target, 36, wide * 4);
        (camera.LayerMask, camera.Background) = (1u << Layers.Interface, Camera.Clearing.Colour);
        camera.BackgroundColour = new Color(0.16f, 0.19f, 0.22f);
        camera.DrawOnce();
        GameObject.Destroy(holder);
        GameObject.Destroy(thing);
        return target.IsCreated ? taken[model] = target.Read() : null;
    }
}
