namespace Vostrane.Game;

/// <summary>
/// Tyre tracks of all vehicles in a level, stored as a ring buffer of sections, each linked to the previous one of its track.
/// </summary>
[Order(500)]
public partial class Skidmarks : BaseComponent
{
    /// <summary>A section of a track: its middle and both edges.</summary>
    public struct MarkSection
    {
        public Vector3 pos;
        public Vector3 normal;
        public Vector3 posl;
        public Vector3 posr;
        public Color color;
        public float intensity;

        /// <summary>How many sections of its track came before it.</summary>
        public int before;

        /// <summary>Previous section of the track, -1 at its start.</summary>
        public int lastIndex;
    }

    /// <summary>Opacity of tyre tracks on loose ground, 0 to 1. The ground's own colour and grain show through them.</summary>
    const float OnLooseGround = 0.55f;

    /// <summary>Opacity on sand. It is dry below its surface too, so tracks are hardly darker than what lies beside them.</summary>
    const float OnSand = 0.3f;

    int maxMarks = 1024;
    public float markWidth = 0.275f;
    float groundOffset = 0.03f;
    float minDistance = 0.1f;
    public float smokeOpacityMult = 1;
    int numMarks;
    float veloMult = 2;
    MarkSection[] skidmarks = [];
    SkidMesh mesh = null!;

    protected override void OnCreated()
    {
        int quality = SettingsDataManager.qualityLevel.Value;
        maxMarks = 512 + 1024 * quality + (quality == 2 ? 1024 : 0);
        minDistance = 1.5f - 0.5f * quality;
        InitSkidmarks();
    }

    void InitSkidmarks()
    {
        skidmarks = new MarkSection[maxMarks];
        mesh = Object.GetOrAdd<SkidMesh>();
        mesh.Material = GroundEffects.Look("skid");
        mesh.Reserve(maxMarks);
    }

    public int AddSkidMark(
        Vector3 pos,
        Vector3 normal,
        float intensity,
        int lastIndex,
        bool dirty,
        bool mudding,
        WheelEffects tyre,
        bool notMyCar,
        Vector3 velo
    )
    {
        float strength = MathF.Min(intensity, 1);
        if (!(strength > 0.05f))
            return -1;
        // The previous mark may have been overwritten by other vehicles' tracks.
        if (lastIndex <= numMarks - maxMarks)
            lastIndex = -1;
        float speed =
            MathF.Min(velo.Length() * 0.01f, 1) / MathF.Max(MathF.Min(2 * strength, 1), 0.15f);
        Vector3 place = pos + velo * (Clock.FixedStep * veloMult);
        float spacing = notMyCar ? 2 * minDistance : minDistance * (1 + speed);
        float away =
            lastIndex >= 0
                ? Vector3.Distance(skidmarks[lastIndex % maxMarks].pos, place)
                : 1.1f * spacing;
        if (away < spacing)
            return lastIndex;
        if (away > 15)
            return -1;
        ref MarkSection mark = ref skidmarks[numMarks % maxMarks];
        mark = new MarkSection
        {
            pos = place + normal * groundOffset,
            normal = normal,
            color = tyre.TrackColour.WithAlpha(strength),
            intensity =
                mudding ? 1.5f * strength
                : dirty ? (tyre.IsSandy ? OnSand : OnLooseGround) * strength
                : strength,
            lastIndex = lastIndex,
        };
        int quad = numMarks % maxMarks;
        if (lastIndex == -1)
            mesh.Put(quad, default, default);
        else
        {
            ref MarkSection before = ref skidmarks[lastIndex % maxMarks];
            Vector3 across = Maths.Normal(Vector3.Cross(mark.pos - before.pos, normal));
            float half = markWidth * (mudding ? 0.65f : 0.5f) * SkidMesh.Wider;
            mark.before = before.before + 1;
            (mark.posl, mark.posr) = (mark.pos + across * half, mark.pos - across * half);
            if (before.lastIndex == -1)
                (before.posl, before.posr) = (mark.pos + across * half, mark.pos - across * half);
            // A track fades out over its newest section, which becomes fully visible when the next is added.
            mesh.Put(quad, EndOf(before), EndOf(mark) with { Colour = mark.color.WithAlpha(0) });
            int older = before.lastIndex;
            if (older >= 0 && older > numMarks - maxMarks)
            {
                ref MarkSection first = ref skidmarks[older % maxMarks];
                mesh.Put(lastIndex % maxMarks, EndOf(first), EndOf(before));
            }
        }
        return numMarks++;
    }

    /// <summary>A track fades in over its first sections.</summary>
    static SkidMesh.End EndOf(in MarkSection mark) =>
        new(
            mark.posl,
            mark.posr,
            mark.normal,
            mark.color.WithAlpha(mark.intensity * MathF.Min(mark.before / 5f, 1))
        );
}
