namespace Vostrane.Game;

/// <summary>Fine spray that drifts at the foot of a waterfall. It is drawn only while the camera is near enough to see it.</summary>
public sealed class FallSpray : Component
{
    /// <summary>Width in metres of the waterfall that each spray emitter covers.</summary>
    const float Part = 4;

    /// <summary>Distance in metres beyond which a waterfall is only a white line and needs no spray.</summary>
    const float Reach = 160;

    ParticleSystem spray = null!;

    public static void Add(LevelRiver river)
    {
        for (int i = 1; i < river.Points.Count; i++)
        {
            if (!river.FallsAfter(i - 1) || river.FallsAfter(i))
                continue;
            RiverPoint foot = river.Points[i];
            Vector3 flow = river.FlowAt(i);
            Vector3 aside = Maths.Normal(new Vector3(flow.Z, 0, -flow.X));
            int parts = Math.Max(1, (int)(foot.Width * 0.8f / Part));
            for (int part = 0; part < parts; part++)
                Add(foot.Position + aside * ((part - (parts - 1) / 2f) * Part), flow);
        }
    }

    static void Add(Vector3 place, Vector3 flow)
    {
        GameObject holder = new("FallSpray") { Position = place };
        // The spray drifts upwards, and a little away from the rock behind the waterfall.
        holder.Forward = Maths.Normal(Vector3.UnitY * 3 + Maths.Normal(flow));
        ParticleSystem spray = GroundEffects.Drift(
            holder,
            "dust",
            GroundEffects.ByQuality(12, 22, 30)
        );
        (spray.Lifetime, spray.Speed) = (new Vector2(2.2f, 4), new Vector2(0.4f, 1.3f));
        (spray.Size, spray.ShapeRadius, spray.ConeAngle) = (new Vector2(2, 4), Part / 2, 40);
        spray.Colour = GroundEffects.Water with { A = 0.75f };
        spray.SizeOverLife = Curve.Through((0, 0.5f), (1, 1.7f));
        (spray.Rate, spray.Drag) = (spray.MaxParticles / 3.2f, 0.3f);
        holder.Add<FallSpray>().spray = spray;
    }

    protected override void OnFrame() =>
        spray.Emitting =
            Camera.Main is { } camera
            && Vector3.DistanceSquared(camera.Position, Object.Position) < Reach * Reach;
}
