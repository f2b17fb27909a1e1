namespace Vostrane.Game;

/// <summary>Tent or stall of canvas on thin poles: it falls down around a vehicle that drives into it, instead of holding it.</summary>
public sealed class CanvasTent : Flattened
{
    /// <summary>
    /// Distance in metres between a vehicle's body and the tent at which it falls, with the way that the vehicle drives in
    /// <see cref="Ahead"/> seconds. Wheels and bumpers stick out.
    /// </summary>
    const float Margin = 0.3f;
    const float Ahead = 0.06f;

    /// <summary>Metres by which lamps on a vehicle's roof, and its springs, reach above its body.</summary>
    const float Above = 0.3f;

    protected override Vector3 Heap => new(1.05f, 0.07f, 1.05f);

    protected override float Mass => 150;

    /// <summary>Each pole and wall counts for itself, so that one can drive in under a roof.</summary>
    protected override bool IsReachedBy(IHeavy vehicle)
    {
        RigidBody body = vehicle.myBody!;
        float margin = Margin + Ahead * body.Velocity.Length();
        float top = body.Position.Y + vehicle.BodyBounds.Max.Y + Above;
        foreach (BoxCollider part in Object.GetAllInChildren<BoxCollider>())
        {
            float foot = part.Object.TransformPoint(part.Centre - part.Size / 2).Y;
            if (foot < top && Approach.Covers(vehicle, part, margin))
                return true;
        }
        return false;
    }

    protected override void Burst()
    {
        Vector3 middle = Position + new Vector3(0, 1, 0);
        ImpactEffects.NonMetal(null, middle, 1);
        AudioOneShotManager.PlayOneShot(
            SoundBank.Load($"Impacts/crashSoftHiSpeed{Chance.Effects.Range(1, 4)}"),
            middle,
            1,
            1
        );
    }
}
