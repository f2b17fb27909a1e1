namespace Vostrane.Game;

public partial class Drivetrain
{
    /// <summary>Swims instead of sinking.</summary>
    public bool floatable;

    // Metres per second squared of lift, and the gains of righting, paddling and steering in water.
    public float floatationForceMult = 1;
    public float floatTorqueMult = 1;
    public float floatationThrottleMult = 1;
    public float floatationSteerMult = 1;

    /// <summary>How strongly tracks turn a vehicle on land, beyond what their drag does.</summary>
    public float cheatSteerMult = 50;

    void Float()
    {
        bool tracks = carController is { tankSteer: true };
        float along = gear <= 0 ? -0.6f : 1;
        float turn = along * (carController == null ? 0 : carController!.steering) * throttle;
        floating = floatable && submersion > (tracks ? 0.05f : 0.25f);
        if (vehicleInfo!.animated)
            return;
        if (floating)
        {
            Vector3 up = Object.Up;
            Quaternion upright = Angles.FromTo(up, Vector3.UnitY);
            body!.AddForce(
                Vector3.UnitY * (floatationForceMult * submersion)
                    + Object.Forward * (along * throttle * floatationThrottleMult * submersion),
                ForceKind.Acceleration
            );
            body.AddTorque(
                new Vector3(upright.X, upright.Y, upright.Z) * (floatTorqueMult * submersion)
                    + Vector3.UnitY * (submersion * floatationSteerMult * turn),
                ForceKind.Acceleration
            );
        }
        else if (tracks && AllOnGround())
            body!.AddTorque(
                Vector3.UnitY
                    * (
                        cheatSteerMult
                        * turn
                        * (1 - submersion)
                        * Math.Clamp((velo + 1) * 0.1f, 0, 1)
                    ),
                ForceKind.Acceleration
            );
    }
}
