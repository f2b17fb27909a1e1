namespace Vostrane.Game;

/// <summary>Stock parts of each vehicle model, and the names of parts, engines and suspensions.</summary>
public static partial class DefaultAttachmentData
{
    /// <summary>The vehicle models, by model id.</summary>
    public enum ReadableVehicleNames
    {
        Taz = 0,
        Hopper = 1,
        Scout = 2,
        Shiga = 3,
        Venturer = 4,
        Hauler = 5,
        Guardian = 6,
        Mammoth = 7,
        Nomad = 8,
        Warrior = 9,
        Yoter = 10,
        TwoFiddy = 11,
        Roamer = 12,
        Deputy = 13,
        Fullsize5 = 14,
        BeachRoach = 15,
        Dominion = 16,
        Laborer = 17,
        Edge = 18,
        Derp = 19,
        Foreman = 20,
        MammothEv = 21,
        Cricket = 22,
        Steed = 23,
        Rocky = 24,
        LilTimmy = 25,
        G8k = 26,
        Sentinel = 27,
        Journeyman = 28,
        Inca = 29,
        Mule = 30,
    }

    /// <summary>
    /// Area of the vehicle where a bolt-on part is mounted. Arrays that hold something for every part use it as their first
    /// index, and the part's id as the second.
    /// </summary>
    public enum AttachmentCategories
    {
        Front = 0,
        Rear = 1,
        Top = 2,
        Mid = 3,
        Fascia = 4,
        Headlights = 5,
        Hoods = 6,
        Tailgate = 7,
        Taillights = 8,
        FenderFlares = 9,
        Beds = 10,
        BodyArmor = 11,
        Cages = 12,
        WindowTint = 13,
        Exhaust = 14,
        Horns = 15,
    }

    /// <summary>Engine layouts; those that end in d burn diesel.</summary>
    public enum EngineTypes
    {
        I4 = 0,
        I6 = 1,
        V6 = 2,
        V8 = 3,
        I4d = 4,
        I6d = 5,
        V6d = 6,
        V8d = 7,
        EV = 8,
        H4 = 9,
    }

    /// <summary>Forced induction types, as flags, so that a model can offer several.</summary>
    [Flags]
    public enum ForcedInductionTypes
    {
        None = 0,
        Turbo = 1,
        Supercharger = 2,
        TurboD = 4,
        CompoundTurboD = 8,
        TwinTurbo = 16,
        TwinCharge = 32,
    }

    /// <summary>Axle and spring designs, from stock to competition.</summary>
    public enum SuspensionTypes
    {
        None = 0,
        StockSolidAxleLeaf = 1,
        ProSolidAxleLeaf = 2,
        CompSolidAxleLeafHD = 3,
        StockSolidAxleCoil = 4,
        ProSolidAxleCoilover = 5,
        CompSolidAxleCoilover = 6,
        CompSolidAxleTrophy = 7,
        CompSolidAxleCoiloverHD = 8,
        MonsterSolidAxleCoiloverHD = 9,
        StockIndependent = 10,
        ProIndependent = 11,
        CompIndependent = 12,
        TractionBeamIndependent = 13,
        ProTractionBeamIndependent = 14,
        CompTractionBeamIndependent = 15,
    }

    /// <summary>Indices of the values in a suspension set-up.</summary>
    public enum SuspensionSetupCategories
    {
        SpringLength = 0,
        SpringStiffness = 1,
        SpringProg = 2,
        ShockBump = 3,
        ShockRebound = 4,
        ShockProg = 5,
        Portals = 6,
        TrackW = 7,
        Stretch = 8,
        SwayB = 9,
        Camber = 10,
    }

    /// <summary>
    /// Indices at which the rear, top and middle parts begin in the oldest saved vehicles, which have a single array for all
    /// parts. Front parts begin at 0.
    /// </summary>
    public const int rearAttachmentIndexOffset = 30;
    public const int topAttachmentIndexOffset = 50;
    public const int midAttachmentIndexOffset = 70;

    /// <summary>
    /// Values of a new build's tuning sliders and switches, indexed by <see cref="SetupIndex"/>. Sliders have their middle at
    /// 4.
    /// </summary>
    public static readonly int[] defaultSetupValues =
    [
        4,
        4,
        4,
        4,
        4,
        7,
        4,
        7,
        4,
        4,
        0,
        4,
        4,
        4,
        4,
        4,
        4,
        4,
        4,
        4,
        0,
        0,
        0,
        0,
        0,
        0,
        0,
        0,
        0,
        0,
        0,
        0,
        0,
        0,
        0,
        0,
        0,
        0,
        0,
    ];
}
