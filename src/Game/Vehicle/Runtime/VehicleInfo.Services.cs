namespace Vostrane.Game;

/// <summary>Part of the vehicle that deals with its driver figure, the camera behind it, and the stages of its restoration.</summary>
public partial class VehicleInfo
{
    /// <summary>Whether the model has a driver figure.</summary>
    public bool hasDriver;
    GameObject? driver;

    DriverFigure? Figure => Object.Find("Driver Rig/Driver Figure")?.Get<DriverFigure>();

    /// <summary>
    /// Keeps the driver figure from swaying for some seconds. Called when the vehicle is put elsewhere or moves suddenly,
    /// which would throw the figure about.
    /// </summary>
    public void HoldDriverStill(float seconds) => Figure.Living()?.HoldStill(seconds);

    /// <summary>The level's camera if it follows this vehicle, otherwise null.</summary>
    internal IVehicleViews? FollowingCamera =>
        PlayerVehicle.Views is { } views && views.Followed == Object ? views : null;

    /// <summary>
    /// If the driving camera follows this vehicle, moves it at once to its place behind the given position, looking in the
    /// given direction.
    /// </summary>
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

    /// <summary>Sets whether the player drives this vehicle. The driver figure is only visible in the one that he drives.</summary>
    public void Choose(bool isDriven)
    {
        active = isDriven;
        EnableDriver(isDriven);
    }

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
    /// Sets whether the cabin is closed. A closed cabin is shown dark from a distance; in an open one the driver is visible
    /// and the engine is loud.
    /// </summary>
    public void SitInside(bool isClosed)
    {
        hasNoisyInterior = !isClosed;
        if (
            Object.Find("Driver Rig") is not { } rig
            || vehiclePreset == null
            || Resources.Load<GameObject>(VehicleFactory.DriverOf(vehiclePreset))
                is not { } template
        )
            return;
        foreach (
            (MeshRenderer part, MeshRenderer model) in rig.GetAllInChildren<MeshRenderer>(true)
                .Zip(template.GetAllInChildren<MeshRenderer>(true))
        )
            part.MiddleMesh = isClosed ? MeshRenderer.Nothing : model.MiddleMesh;
    }

    /// <summary>
    /// Hides the parts that a vehicle under restoration doesn't have yet. Stages count upwards: the bonnet is there from
    /// stage 3, and all parts are from stage 9.
    /// </summary>
    public void SetProjectStage(int stage)
    {
        Hide(2, "Hoods");
        Hide(4, "FrontAttachments", "RearAttachments");
        Hide(6, "Headlights", "Taillights");
        Hide(8, "FenderFlares", "TopAttachments", "MidAttachments");

        void Hide(int last, params string[] holders)
        {
            if (stage > last)
                return;
            foreach (string holder in holders)
                Object.Find($"VisualAttachments/{holder}")?.Active = false;
        }
    }

    /// <summary>Writes a debugging message with the vehicle's name to the log.</summary>
    public void DebugLog(string log) => Log.Detail($"{log} {Name}");

    double putDownAt = double.NegativeInfinity;

    /// <summary>True while the vehicle drops onto its wheels after it was moved, until its driver touches a pedal.</summary>
    public bool IsSettling => Clock.Time < putDownAt + 3;

    public void EndSettling() => putDownAt = double.NegativeInfinity;

    /// <summary>
    /// Lets the vehicle settle after it was moved elsewhere, and moves its loose parts along. Must be called after each such
    /// move.
    /// </summary>
    public void Moved()
    {
        putDownAt = Clock.Time;
        foreach (Attachment part in carDamage.Living()?.DetachedAttachments ?? [])
            if (part != null)
                part.FollowVehicle();
    }
}
