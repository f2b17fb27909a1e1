namespace Vostrane.Game;

public partial class VehicleInfo
{
    public HeadlightController? hlc { get; private set; }

    /// <summary>Switches between low beams, high beams and off.</summary>
    public void ToggleHeadlights()
    {
        if (hlc != null)
            hlc!.CycleHeadLights();
    }

    /// <summary>Controls for the movable pieces of fitted parts, such as a tipping load bed; null until first requested.</summary>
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

    /// <summary>Moves all pieces that the driver can move on the vehicle's bolt-on parts back to their rest positions.</summary>
    public void ResetAux()
    {
        foreach (AuxControl control in AuxControls ?? [])
            if (control.controller != null)
                control.Reset();
    }

    /// <summary>Steering mode that the driver chose for the rear wheels; null stands for the model's own.</summary>
    int? rearWheelSteeringMode;

    /// <summary>
    /// Steering mode of the rear wheels: 0 fixed, 1 against the front wheels, 2 in the same direction as these, 3 only the
    /// rear wheels steer.
    /// </summary>
    public int RearSteeringMode =>
        HasRearSteering ? rearWheelSteeringMode ?? (hasStockRws ? 1 : 0) : 0;

    /// <summary>Whether the rear wheels can steer: some models have it from stock, others get it through upgrades.</summary>
    public bool HasRearSteering =>
        (hasStockRws || carUpgrader is { rearSteerUnlocked: true })
        && drivetrain is not { carController.tankSteer: true };

    /// <summary>Selects the given steering mode for the rear wheels, or with -1 the next one.</summary>
    public void CycleRearSteeringMode(int def)
    {
        rearWheelSteeringMode = def != -1 ? def : (RearSteeringMode + 1) % 4;
        RefreshRearSteering();
    }

    /// <summary>Sets how far each wheel can steer, and to which side, for the current rear steering mode.</summary>
    public void RefreshRearSteering()
    {
        int mode = RearSteeringMode;
        if (axles == null || mode is < 0 or > 3)
            return;
        Axle front = axles!.frontAxle;
        float lock1 = front.Spec.maxSteeringAngle;
        Steer(front, mode == 3 ? 0 : lock1);
        Steer(
            axles.rearAxle,
            mode switch
            {
                1 => hasStockRws ? -axles.rearAxle.Spec.maxSteeringAngle : -15,
                2 => lock1,
                3 => -20,
                _ => 0,
            }
        );
        Axle[] others = axles.otherAxles;
        for (int i = 0; i < others.Length; i++)
            if (mode == 0)
                Steer(others[i], others[i].Spec.maxSteeringAngle);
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

        void Steer(Axle axle, float degrees)
        {
            foreach (Wheel wheel in axle.wheels)
                wheel.SteerUpTo(degrees, mode == 1 && degrees < 0);
        }
    }
}
