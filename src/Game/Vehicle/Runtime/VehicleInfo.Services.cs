namespace Vostrane.Game;

/// <summary>Small services of a vehicle for other code.</summary>
public partial class VehicleInfo
{
    /// <summary>The model has a figure at the wheel.</summary>
    public bool hasDriver;
    GameObject? driver;

    DriverFigure? Figure => Object.Find("Driver Rig/Driver Figure")?.Get<DriverFigure>();

    /// <summary>Holds the driver figure still while the vehicle is put elsewhere.</summary>
    public void HoldDriverStill(float seconds) => Figure.Living()?.HoldStill(seconds);

    // Parts still missing on a vehicle under restoration, up to each stage. If a list is empty, whole groups of parts
    // are hidden instead.
    GameObject[] ProjectStage2Parts = [];
    GameObject[] ProjectStage4Parts = [];
    GameObject[] ProjectStage6Parts = [];
    GameObject[] ProjectStage8Parts = [];

    /// <summary>The level's camera while it follows this vehicle.</summary>
    internal IVehicleViews? FollowingCamera =>
        PlayerVehicle.Views is { } views && views.Followed == Object ? views : null;

    /// <summary>Puts the driving camera behind a place at once, if it follows this vehicle.</summary>
    void ResetCameraIfMine(Quaternion myRot, Vector3 myPos)
    {
        if (!GameStateManager.isMenu && !NotMyCar())
            FollowingCamera?.ResetCamera(myRot, myPos);
    }

    void ResetCameraToStartPosIfMine()
    {
        if (PlayerVehicle.StartPlace is { } start)
            ResetCameraIfMine(start.Rotation, start.Position);
    }

    public void ResetCameraToCarPosIfMine() => ResetCameraIfMine(Object.Rotation, Position);

    public void EnableDriver(bool enab)
    {
        if (!hasDriver)
            return;
        if (driver == null)
            driver = Figure.Living()?.Object;
        if (driver != null)
            driver!.Active = enab;
    }

    /// <summary>
    /// Darkens closed cabins from middle distance on; in an open one the driver is seen, and the engine is heard.
    /// </summary>
    public void SitInside(bool isClosed)
    {
        hasNoisyInterior = !isClosed;
        if (
            Object.Find("Driver Rig") is not { } rig
            || Resources.Load<GameObject>(VehicleFactory.Driver) is not { } template
        )
            return;
        foreach (
            (MeshRenderer part, MeshRenderer model) in rig.GetAllInChildren<MeshRenderer>(true)
                .Zip(template.GetAllInChildren<MeshRenderer>(true))
        )
            part.MiddleMesh = isClosed ? MeshRenderer.Nothing : model.MiddleMesh;
    }

    /// <summary>Hides the parts that come at this stage of the vehicle's restoration or later.</summary>
    public void SetProjectStage(int stage)
    {
        Hide(2, ProjectStage2Parts, "Hoods");
        Hide(4, ProjectStage4Parts, "FrontAttachments", "RearAttachments");
        Hide(6, ProjectStage6Parts, "Headlights", "Taillights");
        Hide(8, ProjectStage8Parts, "FenderFlares", "TopAttachments", "MidAttachments");

        void Hide(int last, GameObject[] parts, params string[] holders)
        {
            if (stage > last)
                return;
            foreach (GameObject part in parts)
                if (part != null)
                    part.Active = false;
            if (parts.Length == 0)
                foreach (string holder in holders)
                    Object.Find($"VisualAttachments/{holder}")?.Active = false;
        }
    }

    /// <summary>Logs a detail with the vehicle's name, for finding faults.</summary>
    public void DebugLog(string log) => Log.Detail($"{log} {Name}");

    double putDownAt = double.NegativeInfinity;

    /// <summary>
    /// The vehicle was just put down and drops on to its wheels, and nobody has touched a pedal since.
    /// </summary>
    public bool IsSettling => Clock.Time < putDownAt + 3;

    public void EndSettling() => putDownAt = double.NegativeInfinity;

    /// <summary>
    /// Brings loose parts and the like along after the vehicle was put in another place. Call it after each such move.
    /// </summary>
    public void Moved()
    {
        putDownAt = Clock.Time;
        foreach (Attachment part in carDamage.Living()?.DetachedAttachments ?? [])
            if (part != null)
                part.FollowVehicle();
    }
}
