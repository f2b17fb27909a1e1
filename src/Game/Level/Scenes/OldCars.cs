namespace Vostrane.Game;

/// <summary>Cars that nobody needs any more: a monster truck flattens them. They hold all others.</summary>
public sealed class OldCars : Flattened
{
    /// <summary>
    /// Distance in metres between a truck's body and the cars at which they collapse, with the way that it drives in <see
    /// cref="Ahead"/> seconds. Its wheels stick out.
    /// </summary>
    const float Margin = 1.1f;
    const float Ahead = 0.04f;

    protected override Vector3 Heap => Vector3.One;

    protected override float Mass => 500;

    protected override bool CarriesWheels => true;

    protected override bool IsReachedBy(IHeavy vehicle)
    {
        if (
            vehicle is not VehicleInfo { axles: { } axles }
            || axles.allWheels[0].radius < RollsOver.HighWheel
        )
            return false;
        float margin = Margin + Ahead * vehicle.myBody!.Velocity.Length();
        foreach (BoxCollider car in Object.GetAllInChildren<BoxCollider>())
            if (Approach.Covers(vehicle, car, margin))
                return true;
        return false;
    }

    protected override void Burst()
    {
        Vector3 middle = Position + Vector3.UnitY;
        ImpactEffects.Metal(null, middle, 1);
        foreach (string sound in (string[])["crashHiSpeed", "glassBreak"])
            AudioOneShotManager.PlayOneShot(
                SoundBank.Load($"Impacts/{sound}{Chance.Effects.Range(1, 3)}"),
                middle,
                1,
                1
            );
        Spectators.CheerAt(Position);
    }
}
