using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Applies a vehicle's wraps to its paint, layer by layer. All end up in one texture, so many wraps cost no more while
/// driving than one. The layers' poses are relative to this component's object.
/// </summary>
public sealed class VehicleWrapper : BaseComponent
{
    /// <summary>Greatest number of wrap layers that are drawn, also for builds from other players.</summary>
    const int MostLayers = 54;

    /// <summary>Number of wrap layers applied per frame on another player's vehicle.</summary>
    const int LayersPerFrame = 5;

    /// <summary>
    /// Number of the frame in which all wraps of a vehicle were last drawn. This takes long, so another player's vehicle
    /// waits for a later frame if one was already done in this frame.
    /// </summary>
    static int lastSpread;

    /// <summary>The last of the other players' vehicles whose wraps were drawn. The next one waits until they are finished.</summary>
    static VehicleWrapper? atWork;

    public VehicleInfo vehicleInfo = null!;

    /// <summary>The wrap editor's layers, shown instead of the build's; null while the editor is closed.</summary>
    public List<WrapLayerInfo>? tempLayers;

    /// <summary>
    /// True while the wrap editor is open: the layout of the painted parts is kept in memory, and the texture is finer.
    /// </summary>
    public bool preview { get; private set; }

    /// <summary>
    /// True while the selected layer is being dragged. Its mirrored copy on the far side is drawn only when it stops.
    /// </summary>
    public bool isInMotion;

    /// <summary>True while all wraps are being applied again.</summary>
    bool wrapping;

    /// <summary>Whether all wraps must be drawn again at the end of this frame.</summary>
    public bool fullRefreshNeeded;

    [NotCopied]
    readonly Dictionary<(string, string), ImageTexture> writings = [];

    [NotCopied]
    PaintSkin? skin;

    [NotCopied]
    bool isSpread;

    [NotCopied]
    RenderTexture? paint;

    /// <summary>
    /// Index of the layer selected in the editor. All others are stored in two textures: those below it and those above.
    /// </summary>
    int inHand = -1;
    int changed = -1;

    [NotCopied]
    RenderTexture? below;

    [NotCopied]
    RenderTexture? above;

    /// <summary>Areas of the wrap texture in which the selected layer was last drawn.</summary>
    List<Rect> touched = [];

    List<WrapLayerInfo> Shown(bool fromPrefab) =>
        (fromPrefab ? null : tempLayers) ?? vehicleInfo.vehiclePreset?.wrapLayers ?? [];

    /// <summary>Opens or closes the wrap editor's preview.</summary>
    public void SetPreview(bool state)
    {
        (preview, fullRefreshNeeded) = (state, true);
        if (!state)
            tempLayers = null;
    }

    /// <summary>Marks one of the editor's layers as changed, so that only this layer is drawn again.</summary>
    public void ChangeLayer(int layer) => changed = layer;

    protected override void OnAfterFrame()
    {
        if (!fullRefreshNeeded && changed < 0 || wrapping || vehicleInfo.painting)
            return;
        int only = fullRefreshNeeded ? -1 : changed;
        (fullRefreshNeeded, changed) = (false, -1);
        if (LayInHand(only))
            return;
        inHand = -1;
        IEnumerator work = LayerRefresher(false);
        while (work.MoveNext())
            continue;
    }

    /// <summary>
    /// Draws only the selected layer again, between the stored images of the layers below and above it. Returns false if that
    /// isn't possible, so that all layers must be drawn.
    /// </summary>
    bool LayInHand(int layer)
    {
        if (
            tempLayers is not { } layers
            || (uint)layer >= (uint)layers.Count
            || layers.Count > MostLayers
            || skin is not { IsGone: false }
            || paint is not { IsCreated: true }
        )
            return false;
        if (inHand != layer)
        {
            below = Together(below, layers[..layer]);
            above = Together(above, layers[(layer + 1)..]);
            inHand = layer;
            touched = [new(0, 0, paint.Width, paint.Height)];
        }
        Decal[] decals = [.. DecalsOf(layers[layer]).Take(isInMotion ? 1 : 2)];
        List<Rect>[] landings = [.. decals.Select(decal => skin.PartsUnder(decal))];
        List<Rect> now = [.. landings.SelectMany(static parts => parts)];
        // Only the changed areas of the paint are drawn again.
        List<Rect> changing = Joined([.. touched, .. now]);
        touched = now;
        PaintSkin.LayOver(paint, below!, changing, instead: true);
        foreach ((int i, Decal decal) in decals.Index())
            skin.Throw(paint, decal, landings[i], isQuick: true);
        if (layer < layers.Count - 1)
            PaintSkin.LayOver(paint, above!, changing);
        PaintSkin.Finish(paint);
        return true;
    }

    /// <summary>Merges overlapping areas, because layers drawn twice in the same area would be too strong.</summary>
    static List<Rect> Joined(List<Rect> parts)
    {
        for (int i = 0; i < parts.Count; i++)
        for (int j = i + 1; j < parts.Count; j++)
        {
            if (!parts[i].Overlaps(parts[j]))
                continue;
            (Rect a, Rect b) = (parts[i], parts[j]);
            (float x, float y) = (MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y));
            parts[i] = new(
                x,
                y,
                MathF.Max(a.Right, b.Right) - x,
                MathF.Max(a.Bottom, b.Bottom) - y
            );
            parts.RemoveAt(j);
            // The merged area may now overlap one that was checked before, so the search starts again.
            i = -1;
            break;
        }
        return parts;
    }

    RenderTexture Together(RenderTexture? picture, List<WrapLayerInfo> layers)
    {
        if (picture is null || picture.Width != paint!.Width)
        {
            RenderTexturePool.Return(picture);
            picture = RenderTexturePool.Get(paint!.Width, paint.Height);
        }
        PaintSkin.Clear(picture);
        foreach (WrapLayerInfo layer in layers)
            Lay(layer, picture);
        PaintSkin.Finish(picture);
        return picture;
    }

    /// <summary>Draws all layers: with fromPrefab those of the build, otherwise those of the editor.</summary>
    public IEnumerator LayerRefresher(bool fromPrefab)
    {
        bool patient = vehicleInfo.NotMyCar();
        while (wrapping || patient && (lastSpread == Clock.Frame || atWork is { wrapping: true }))
            yield return null;
        if (patient)
            atWork = this;
        List<WrapLayerInfo> layers = Shown(fromPrefab);
        if (vehicleInfo.Materials.mainMat is not { } body)
            yield break;
        if (layers.Count == 0 || !Window.IsOpen)
        {
            body.SetTexture("_Wraps", null);
            if (!preview)
                Release();
            yield break;
        }
        wrapping = true;
        try
        {
            lastSpread = Clock.Frame;
            int count = Math.Min(layers.Count, MostLayers);
            if (patient)
                // Starts to load all layers' images on other threads. Texts are drawn on this one, so only one in each frame.
                foreach (WrapLayerInfo layer in layers.Take(count).ToArray())
                {
                    _ = PictureOf(layer);
                    if (layer.wrapCategory == WrapLayerInfo.TextCategory)
                        yield return null;
                }
            MakeSkin(body);
            if (patient)
                yield return null;
            Spread(body);
            PaintSkin.Clear(paint!);
            for (int i = 0; i < count; i++)
            {
                if (patient && i % LayersPerFrame == 0)
                    yield return null;
                Lay(layers[i], paint!);
            }
            PaintSkin.Finish(paint!);
            body.SetTexture("_Wraps", paint);
            if (!preview)
                body.SetColor("_WrapsMean", skin!.MeanOf(paint!));
        }
        finally
        {
            wrapping = false;
            if (!preview)
                DropSkin();
        }
    }

    /// <summary>
    /// Prepares the texture, and the layout that spreads all painted surfaces over it. While the editor is open, the layout
    /// is kept, since no parts are changed.
    /// </summary>
    void MakeSkin(Material body)
    {
        int side = vehicleInfo.Paint.wrapTexRes;
        if (paint is null || paint.Width != side || paint.Mipmaps == preview)
        {
            Release();
            // The editor's texture has no mipmaps: there is no time to create them while an image is dragged, and the camera
            // is too close to need them.
            paint = RenderTexturePool.Get(side, side, !preview);
        }
        if (skin is { IsGone: false })
            return;
        skin = new PaintSkin(side);
        skin.MarkHidden(Object, vehicleInfo.Materials.paintableRenderers, body);
        isSpread = false;
    }

    void Spread(Material body)
    {
        if (!isSpread)
            skin!.Spread(Object, vehicleInfo.Materials.paintableRenderers, body);
        isSpread = true;
    }

    void Lay(WrapLayerInfo layer, RenderTexture onto)
    {
        foreach (Decal decal in DecalsOf(layer))
            skin!.Throw(onto, decal);
    }

    /// <summary>
    /// The decals that project a layer's image on to the vehicle: one, or two if the layer is mirrored to the other side.
    /// </summary>
    IEnumerable<Decal> DecalsOf(WrapLayerInfo layer)
    {
        if (PictureOf(layer) is not { } picture)
            yield break;
        float front = layer.normalFrontMult * 1.25f;
        Decal decal = new(picture)
        {
            Position = layer.localPosition.ToVector3(),
            Rotation = layer.localRotation.ToQuaternion(),
            Size = new Vector3(
                layer.flip ? -layer.localScale.x : layer.localScale.x,
                layer.localScale.y,
                layer.penetrationDepth
            ),
            Tint = layer.color.ToColor(),
            Hardness = layer.penetrationDepth > 0.99f ? 5 : 25,
            Front = front,
            Back = layer.backface ? front : 0,
            IsShape = layer.wrapCategory == WrapLayerInfo.TextCategory,
        };
        yield return decal;
        if (!layer.mirror)
            yield break;
        Quaternion turn = decal.Rotation;
        yield return decal with
        {
            Position = decal.Position with { X = -decal.Position.X },
            Rotation = new Quaternion(turn.X, -turn.Y, -turn.Z, turn.W),
            Size = layer.mirrorFlip ? decal.Size : decal.Size with { X = -decal.Size.X },
        };
    }

    /// <summary>Width and height of a layer's image, relative to the longer of the two.</summary>
    public Vector2 ShapeOf(WrapLayerInfo layer) =>
        PictureOf(layer) is { } picture
            ? new Vector2(picture.Width, picture.Height) / Math.Max(picture.Width, picture.Height)
            : Vector2.One;

    /// <summary>A layer's image, or its text drawn as an image; null if the image doesn't exist.</summary>
    ImageTexture? PictureOf(WrapLayerInfo layer)
    {
        if (!WrapResourcePathContainer.All.Holds(layer.spritePath))
            return null;
        string path = layer.spritePath!;
        if (layer.wrapCategory != WrapLayerInfo.TextCategory)
            return Resources.Load<ImageTexture>(path);
        if (layer.text is not { Length: > 0 } text)
            return null;
        if (!writings.TryGetValue((path, text), out ImageTexture? writing))
        {
            // While the player types, the cache fills up with images of unfinished texts, so it is emptied when it gets too
            // large.
            if (writings.Count > MostLayers)
                writings.Clear();
            writings[(path, text)] = writing = WrittenPicture.Outline(text, path);
        }
        return writing;
    }

    void DropSkin()
    {
        skin?.Dispose();
        RenderTexturePool.Return(below);
        RenderTexturePool.Return(above);
        (skin, below, above, inHand) = (null, null, null, -1);
        writings.Clear();
    }

    void Release()
    {
        DropSkin();
        RenderTexturePool.Return(paint);
        paint = null;
    }

    protected override void OnDestroyed()
    {
        Release();
        base.OnDestroyed();
    }
}
