namespace Vostrane.Game;

/// <summary>Indices of the entries in <see cref="VehiclePreset.auxValues"/>: levels, slider positions and switches.</summary>
public static class AuxIndex
{
    public const int Variant = 0;
    public const int FrontLightPattern = 5;
    public const int RoofLightPattern = 6;
    public const int EngineDetune = 9;

    /// <summary>Level of the winch, 0 to 10; 0 means none.</summary>
    public const int WinchLevel = 10;

    /// <summary>If not 0, the player owns a winch but has removed it.</summary>
    public const int WinchRemoved = 11;
    public const int WinchSpeed = 12;
    public const int RearTyrePressure = 13;
    public const int RearRideHeight = 14;
    public const int RearSpring = 15;
    public const int RearDamper = 16;
    public const int RearRebound = 17;
    public const int FrontRebound = 18;

    /// <summary>1 if the rear anti-roll bar is disconnected.</summary>
    public const int RearSwayBar = 19;
    public const int FuelMixture = 20;

    /// <summary>
    /// Percentage deducted from the resale price of a vehicle that was bought in a daily event or comes from a restoration
    /// project.
    /// </summary>
    public const int SaleDiscount = 21;
    public const int RearTrackWidth = 22;
    public const int FrontStretch = 23;
    public const int RearStretch = 24;

    /// <summary>Points paid for the vehicle and everything on it; 0 counts as its full worth.</summary>
    public const int Paid = 27;

    /// <summary>
    /// Index of the migration stage: the number of the last update that has added newer default parts to the build.
    /// </summary>
    public const int MigrationStage = 30;
    public const int RearCopiedFromFront = 31;
    public const int LightsColorSet = 32;

    /// <summary>Steps a restoration project still needs; 0 is complete.</summary>
    public const int ProjectStepsLeft = 33;
    public const int ProjectTrack = 34;

    /// <summary>
    /// Index of the number of wrap layers (pictures on the paint) that the vehicle may have. The value 0 means that it isn't
    /// set yet.
    /// </summary>
    public const int WrapLayerLimit = 35;
    public const int FrontDuallyUnlocked = 36;
    public const int RearDuallyUnlocked = 37;
    public const int FromCarShow = 38;
}
