namespace Vostrane.Game;

/// <summary>The soft dark under a vehicle, as long and as wide as its wheels stand apart. It lies on the ground that they touch.</summary>
public class BlobShadowScaler : Component
{
    /// <summary>Metres that the dark reaches beyond the wheels' middles.</summary>
    const float Rim = 0.5f;
    const float Darkness = 0.6f;

    static Material? material;

    readonly Vector3[] corners = new Vector3[4];
    readonly Vector3[] normals = new Vector3[4];
    readonly Color[] colours = new Color[4];
    SkidMesh? shadowObject;
    VehicleInfo vehicle = null!;

    protected override void OnFirstFrame()
    {
        vehicle = Get<VehicleInfo>()!;
        shadowObject = new GameObject("Shadow", Object) { Layer = Object.Layer }.Add<SkidMesh>();
        shadowObject.Material = material ??= Soft();
    }

    protected override void OnAfterFrame()
    {
        Axles axles = vehicle.axles!;
        if (
            vehicle.visible
            && axles.frontAxle.leftWheel is { } fl
            && axles.frontAxle.rightWheel is { } fr
            && axles.rearAxle.leftWheel is { } rl
            && axles.rearAxle.rightWheel is { } rr
        )
            Scale(fl, fr, rl, rr);
    }

    /// <summary>Stretches the dark between the points where the wheels stand; under a wheel in the air there is none.</summary>
    public void Scale(Wheel fl, Wheel fr, Wheel rl, Wheel rr)
    {
        (corners[0], corners[1], corners[2], corners[3]) = (Foot(rl), Foot(rr), Foot(fl), Foot(fr));
        (colours[0], colours[1], colours[2], colours[3]) = (Dark(rl), Dark(rr), Dark(fl), Dark(fr));
        Vector3 across = Maths.Normal(corners[1] - corners[0] + corners[3] - corners[2]) * Rim;
        Vector3 along = Maths.Normal(corners[2] - corners[0] + corners[3] - corners[1]) * Rim;
        corners[0] -= across + along;
        corners[1] += across - along;
        corners[2] += along - across;
        corners[3] += along + across;
        normals.AsSpan().Fill(Maths.Normal(Vector3.Cross(along, across)));
        shadowObject!.Show(corners, normals, colours, 1);
    }

    static Vector3 Foot(Wheel wheel) =>
        wheel.onGroundDown
            ? wheel.newContavo.wheelHit.point
            : wheel.newContavo.wheel.worldPosition - wheel.Object.Up * wheel.radius;

    static Color Dark(Wheel wheel) => Color.Black.WithAlpha(wheel.onGroundDown ? Darkness : 0);

    /// <summary>Full in the middle, nothing at the edges.</summary>
    static Material Soft()
    {
        const int side = 32;
        ImageTexture picture = new(side, side) { Repeat = false };
        for (int i = 0; i < side * side; i++)
            picture.Pixels[i * 4 + 3] = (byte)(255 * Edge(i % side) * Edge(i / side));
        Material made = new("Shadow");
        made.SetTexture("_MainTex", picture);
        return made;

        static float Edge(int at)
        {
            float inwards = Maths.Clamp01(MathF.Min(at, side - 1 - at) / (side * 0.3f));
            return inwards * inwards * (3 - 2 * inwards);
        }
    }
}
