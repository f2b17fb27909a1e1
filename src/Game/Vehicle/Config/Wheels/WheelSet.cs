namespace Vostrane.Game;

/// <summary>Front or rear wheels of a vehicle, left and right, with the state of their models.</summary>
[Serializable]
public class WheelSet
{
    /// <summary>
    /// Wheel models on one side of the vehicle. Each list has the order of Mounts, the objects that carry the wheels; dual
    /// wheels have two entries.
    /// </summary>
    [Serializable]
    public class Side
    {
        public GameObject[] Mounts = [];
        public GameObject?[] DuallyMounts = [];
        public List<GameObject> Rims = [];
        public List<GameObject> Tires = [];
        public List<GameObject> Beads = [];
        public GameObject?[]? Spacers;
    }

    public Wheel[] Wheels = [];
    public ScalableTire[] Scalables = [];
    public Side Left = new();
    public Side Right = new();
    public WheelParts Selected = WheelParts.None;
    public WheelParts Installed;

    /// <summary>
    /// Wheel parts that were requested while other wheels were still being built. They are built next; null if there are
    /// none.
    /// </summary>
    public WheelParts? Pending;
    public bool Building;

    /// <summary>True while wheels are being built; other code waits for this.</summary>
    public bool Instantiating;

    /// <summary>Wheel parts that the present models are made of; null while there are no models.</summary>
    public WheelParts? Built;
    public bool BuiltTwins;

    /// <summary>Whether the models match the selected parts.</summary>
    public bool IsUpToDate =>
        !Building && Pending is null && Built == Selected && BuiltTwins == Wheels[0].dually;

    /// <summary>True until new wheels have been scaled for the first time.</summary>
    public bool WaitingToInit = true;
    public bool HasPaintableMat;
    public int NumberOfMats;

    /// <summary>Scale of a whole wheel's model for a radius of one metre; 0 for wheels that consist of separate parts.</summary>
    public float WholeScale;
}
