using System.Runtime.CompilerServices;

namespace Vostrane.Game;

/// <summary>
/// Shows a fast wheel as the eye would see it: the spokes blur into a smooth disc, and letters into rings. Otherwise the
/// wheel would seem to stand still or turn backwards.
/// </summary>
[Serializable]
public class SpinBlur
{
    // Speeds in km/h: above Fast a wheel is shown blurred, and below Slow it is sharp again.
    const float Fast = 42;
    const float Slow = 36;

    static readonly ConditionalWeakTable<ImageTexture, ImageTexture> smeared = [];

    readonly List<MeshRenderer> sharp = [];
    readonly List<MeshRenderer> blurred = [];
    readonly List<TireReference> tyres = [];
    bool isFast;

    /// <summary>
    /// Adds a wheel's rim and tyre, and creates its blurred disc if it has none. Twin wheels are added one after the other.
    /// </summary>
    public void Add(RimReference rim, TireReference tyre)
    {
        if (rim.RimRenderer == null)
            return;
        if (rim.SpokesSpinRenderer == null)
            rim.SpokesSpinRenderer = SpunRim.Add(rim);
        foreach (MeshRenderer? part in (MeshRenderer?[])[rim.RimRenderer, rim.RimCenterRenderer])
            if (part != null)
                sharp.Add(part!);
        blurred.Add(rim.SpokesSpinRenderer!);
        tyres.Add(tyre);
        Apply();
    }

    /// <summary>Switches the blur on or off, depending on the speed of the tread in km/h.</summary>
    public void SetSpeed(float speed)
    {
        if (isFast == speed > (isFast ? Slow : Fast))
            return;
        isFast = !isFast;
        Apply();
    }

    void Apply()
    {
        // Hide the spokes by scaling them to zero. Switching renderers off and on would force the whole vehicle's combined
        // mesh to be rebuilt.
        foreach (MeshRenderer part in sharp)
            part.Object.LocalScale = isFast ? default : Vector3.One;
        foreach (MeshRenderer part in blurred)
            part.Object.LocalScale = isFast ? Vector3.One : default;
        foreach (TireReference tyre in tyres)
            if (
                tyre.SidewallTexture is ImageTexture picture
                && tyre.TireRenderer is { } side
                && side != null
            )
                side.SetTexture(
                    tyre.sidewallMaterialId,
                    "_MainTex",
                    isFast ? smeared.GetValue(picture, Smear) : picture
                );
    }

    /// <summary>
    /// Blurs a sidewall's texture: each row is one circle around the tyre, so all its pixels get their average colour.
    /// </summary>
    static ImageTexture Smear(ImageTexture picture)
    {
        byte[] from = picture.Look();
        byte[] to = new byte[picture.Height * 4];
        for (int i = 0; i < to.Length; i++)
        {
            int sum = 0;
            for (int x = 0; x < picture.Width; x++)
                sum += from[(i / 4 * picture.Width + x) * 4 + i % 4];
            to[i] = (byte)(sum / picture.Width);
        }
        return new ImageTexture(1, picture.Height, to);
    }
}
