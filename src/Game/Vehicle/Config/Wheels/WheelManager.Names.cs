/*
 * Gives flat names to the state that the two wheel sets, Front and Rear, hold. Nothing is stored
 * here: each property reads its value anew, so it follows every preview, reset and rebuild. Arrays
 * and lists are handed out as the sets' own objects, so a caller that changes an element changes
 * the set too. OnCreated fills in the wheels and their holders, and Init the fitted parts and
 * scalable tyres; before that, readers get the sets' starting values.
 */
namespace Vostrane.Game;

/// <summary>The same wheels by the names under which the rest of the game asks for them.</summary>
public partial class WheelManager
{
    /// <summary>
    /// Looked up through the vehicle on each access and not joined from the two sets; throws before
    /// OnCreated has set vehicleInfo.
    /// </summary>
    public Wheel[] Wheels => vehicleInfo!.Get<Axles>()!.allWheels;
    public Wheel[] FrontWheels => Front.Wheels;
    /// <summary>
    /// Includes middle axles that follow the rear: with one middle axle of two wheels, this has
    /// four entries and FrontWheels two.
    /// </summary>
    public Wheel[] RearWheels => Rear.Wheels;

    // What the workshop shows, by catalogue number.
    public int selectedFrontRimIndex => Front.Selected.Rim;
    /// <summary>
    /// Starts at 0 while the rim starts at -1, so only the rim number tells that nothing is
    /// selected yet.
    /// </summary>
    public int selectedFrontRimVariant => Front.Selected.Variant;
    public int selectedFrontTireIndex => Front.Selected.Tire;
    public int selectedFrontBeadIndex => Front.Selected.Bead;
    public int selectedRearRimIndex => Rear.Selected.Rim;
    public int selectedRearRimVariant => Rear.Selected.Variant;
    public int selectedRearTireIndex => Rear.Selected.Tire;
    public int selectedRearBeadIndex => Rear.Selected.Bead;

    // What the build has fitted.
    public int installedRimIndex => Front.Installed.Rim;
    /// <summary>
    /// Installed parts start as zeros, not -1, so before Init a 0 doesn't prove that part 0 is
    /// fitted.
    /// </summary>
    public int installedFrontRimVariant => Front.Installed.Variant;
    public int installedTireIndex => Front.Installed.Tire;
    public int installedFrontBeadIndex => Front.Installed.Bead;
    public int installedRearRimIndex => Rear.Installed.Rim;
    public int installedRearRimVariant => Rear.Installed.Variant;
    public int installedRearTireIndex => Rear.Installed.Tire;
    public int installedRearBeadIndex => Rear.Installed.Bead;

    // The wheels' holders, and the outer ones of twin wheels.
    public GameObject[] LeftWheelModelParents => Front.Left.Mounts;
    /// <summary>
    /// The rear axle's holder comes first, then that of a middle axle.
    /// </summary>
    public GameObject[] LeftRearWheelModelParents => Rear.Left.Mounts;
    public GameObject[] RightWheelModelParents => Front.Right.Mounts;
    public GameObject[] RightRearWheelModelParents => Rear.Right.Mounts;
    /// <summary>
    /// Shares its indexes with LeftWheelModelParents; an entry is null where no second wheel hangs.
    /// </summary>
    public GameObject?[] DuallyLeftWheelModelParents => Front.Left.DuallyMounts;
    public GameObject?[] DuallyLeftRearWheelModelParents => Rear.Left.DuallyMounts;
    public GameObject?[] DuallyRightWheelModelParents => Front.Right.DuallyMounts;
    public GameObject?[] DuallyRightRearWheelModelParents => Rear.Right.DuallyMounts;

    // Rims, tyres and beadlock rings as they hang there.
    public List<GameObject> LeftFrontWheelModels => Front.Left.Rims;
    public List<GameObject> RightFrontWheelModels => Front.Right.Rims;
    public List<GameObject> LeftRearWheelModels => Rear.Left.Rims;
    public List<GameObject> RightRearWheelModels => Rear.Right.Rims;
    public List<GameObject> LeftFrontWheelTireModels => Front.Left.Tires;
    public List<GameObject> RightFrontWheelTireModels => Front.Right.Tires;
    public List<GameObject> LeftRearWheelTireModels => Rear.Left.Tires;
    public List<GameObject> RightRearWheelTireModels => Rear.Right.Tires;
    public List<GameObject> LeftFrontBeadModels => Front.Left.Beads;
    public List<GameObject> RightFrontBeadModels => Front.Right.Beads;
    public List<GameObject> LeftRearBeadModels => Rear.Left.Beads;
    public List<GameObject> RightRearBeadModels => Rear.Right.Beads;

    // The drums between twin wheels.
    public GameObject?[]? FrontDuallySpacersLeft => Front.Left.Spacers;
    /// <summary>
    /// Null until the spacers are first updated. Drums no longer needed stay in the array, switched
    /// off.
    /// </summary>
    public GameObject?[]? FrontDuallySpacersRight => Front.Right.Spacers;
    public GameObject?[]? RearDuallySpacersLeft => Rear.Left.Spacers;
    public GameObject?[]? RearDuallySpacersRight => Rear.Right.Spacers;

    public ScalableTire[] scalableTires => Front.Scalables;
    public ScalableTire[] scalableRearTires => Rear.Scalables;
    public bool instantiatingFrontWheels => Front.Instantiating;
    /// <summary>
    /// Stays true until the spare wheels are mounted as well, since their routine clears it only
    /// when no rear build is running or pending.
    /// </summary>
    public bool instantiatingRearWheels => Rear.Instantiating;
    public bool isFrontInstantiating => Front.Building;
    public bool isRearInstantiating => Rear.Building;
    public WheelParts? pendingFrontParams => Front.Pending;
    public WheelParts? pendingRearParams => Rear.Pending;
    public bool hasPaintableMat => Front.HasPaintableMat;
    public bool hasRearPaintableMat => Rear.HasPaintableMat;
    public int numberOfFrontMats => Front.NumberOfMats;
    public int numberOfRearMats => Rear.NumberOfMats;
    public float frontRadius => Front.Radius;
    public float rearRadius => Rear.Radius;
    /// <summary>
    /// Also true before any wheels were requested.
    /// </summary>
    public bool waitingToInit => Front.WaitingToInit;
    public bool waitingToInitRear => Rear.WaitingToInit;
}
