namespace Vostrane.Game;

public partial class VehicleInfo
{
    public HeadlightController? hlc { get; private set; }

    public bool headlightsOn => hlc is { headlightsOn: true };

    /// <summary>Low beams, high beams, off.</summary>
    public void ToggleHeadlights()
    {
        if (hlc != null)
            hlc!.CycleHeadLights();
    }

    /// <summary>All that the player can move on the vehicle's parts; null until somebody asked.</summary>
    List<AuxControl>? AuxControls;

    public List<AuxControl> RefreshAuxControls()
    {
        AuxControls = [];
        foreach (AuxController part in Object.GetAllInChildren<AuxController>())
        {
            part.drivetrain = drivetrain;
            AuxControls.AddRange(part.Controls);
        }
        return AuxControls;
    }

    /// <summary>Puts the moving parts back.</summary>
    public void ResetAux()
    {
        foreach (AuxControl control in AuxControls ?? [])
            if (control.controller != null)
                control.Reset();
    }

    /// <summary>0 straight, 1 against the front wheels, 2 with them, 3 by themselves.</summary>
    int rearWheelSteeringMode;
    int lastForceSetSteerMode;

    /// <summary>The next way in which the rear wheels steer, or a given one.</summary>
    public void CycleRearSteeringMode(int def)
    {
        int mode = def != -1 ? def : (rearWheelSteeringMode + 1) % 4;
        rearWheelSteeringMode = lastForceSetSteerMode = mode;
        if (axles == null || mode is < 0 or > 3)
            return;
        Axle front = axles!.frontAxle;
        float lock1 = front.maxSteeringAngle;
        Steer(front, mode == 3 ? 0 : lock1);
        Steer(
            axles.rearAxle,
            mode switch
            {
                1 => -15,
                2 => lock1,
                3 => -20,
                _ => 0,
            }
        );
        Axle[] others = axles.otherAxles;
        for (int i = 0; i < others.Length; i++)
            if (mode == 0)
                Steer(others[i], others[i].maxSteeringAngle);
            else if (others.Length <= 2)
                Steer(
                    others[i],
                    (mode, First: i == 0 && others.Length == 2) switch
                    {
                        (1, true) => 20,
                        (1, false) => -10,
                        (2, _) => lock1,
                        (_, true) => 0,
                        _ => -15,
                    }
                );

        static void Steer(Axle axle, float degrees)
        {
            foreach (Wheel wheel in axle.wheels)
                wheel.maxSteeringAngle = degrees;
        }
    }
}
