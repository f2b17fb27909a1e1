namespace Vostrane.Game;

/// <summary>Stack of straw bales that bursts when a vehicle drives into it.</summary>
public sealed class StrawBale : Flattened
{
    /// <summary>
    /// Distance in metres, at scale 1, from the stack's middle to the two points near its ends where it checks for vehicles.
    /// </summary>
    const float Arm = 0.8f;

    protected override Vector3 Heap => new(1.1f, 0.22f, 1.9f);

    protected override float Mass => 25;

    protected override bool IsReachedBy(IHeavy vehicle)
    {
        Vector3 arm = Arm * Object.WorldScale.X * Object.Right;
        return Approach.Touches(vehicle, Position)
            || Approach.Touches(vehicle, Position + arm)
            || Approach.Touches(vehicle, Position - arm);
    }

    protected override void Burst()
    {
        float size = Object.WorldScale.X;
        Vector3 middle = Position + new Vector3(0, 0.5f * size, 0);
        ImpactEffects.Straw(middle, size);
        AudioOneShotManager.PlayOneShot(
            SoundBank.Load($"Impacts/crashSoftLowSpeed{Chance.Effects.Range(1, 4)}"),
            middle,
            1,
            1
        );
    }
}
