using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// The vehicle that comes with a special mission. It waits beside the marker; while it is driven, the player's own vehicle is
/// parked there.
/// </summary>
public sealed partial class SpecialMission
{
    GameObject? specialVehicle;
    GameObject? playerMainVehicle;

    /// <summary>
    /// The place where the player finds his own vehicle after he has won in the mission's one; null if it is at the marker. A
    /// mission that ends far below its marker sets it, so that the way to the next one is short.
    /// </summary>
    (Vector3 Position, float Heading)? vehicleAfterwards;

    /// <summary>Whether the mission's vehicle, if it has one, stands beside the marker.</summary>
    public bool IsReady =>
        !hasSpecialVehicle || specialVehicle.Living()?.Get<VehicleInfo>() is { spawning: false };

    /// <summary>The build of the mission's vehicle.</summary>
    VehiclePreset? specialVehicleDecodedPreset;

    /// <summary>
    /// The mission of the same series that the player drives in a vehicle provided for it: the series' old vehicle, restored.
    /// Null if the level has no such mission.
    /// </summary>
    SpecialMission? WithVehicle =>
        mControl!
            .Object.GetAllInChildren<SpecialMission>(true)
            .FirstOrDefault(other =>
                other.thisSpecialMissionTrack == thisSpecialMissionTrack && other.hasSpecialVehicle
            );

    /// <summary>
    /// Whether the character who offers the mission also sells the series' old vehicle in restored condition. He stops when
    /// the player has restored his own one.
    /// </summary>
    public bool SellsVehicle => Stage < GarageManager.ProjectSteps && WithVehicle != null;

    /// <summary>
    /// Loads a new copy of the series' restored vehicle for a player who buys it; null if it isn't sold in this level.
    /// </summary>
    public VehiclePreset? ReadVehicleForSale() =>
        WithVehicle is { } other
            ? SpecialMissionManager.ReadBuild(other.specialVehiclePreset)
            : null;

    IEnumerator WaitForPlayerVehicle()
    {
        while (PlayerVehicle.Object == null)
            yield return null;
        if (specialVehicle != null)
            yield break;
        playerMainVehicle = PlayerVehicle.Object;
        specialVehicleDecodedPreset = SpecialMissionManager.ReadBuild(specialVehiclePreset);
        if (specialVehicleDecodedPreset is not { } build)
            yield break;
        GameObject place = SpecialVehicleSpawnLocation!;
        specialVehicle = VehicleSpawner.Current!.SpawnNewVehicleNoStrings(
            build,
            place.Position,
            place.Rotation,
            false
        );
        if (specialVehicle == null)
            yield break;
        VehicleInfo info = specialVehicle!.Get<VehicleInfo>()!;
        if (specialVehicle.Get<MobileCarController>() is { } hands)
            hands.Activate(false);
        info.Choose(false);
        while (specialVehicle != null && info.spawning)
            yield return null;
        if (specialVehicle != null && PlayerVehicle.Object != specialVehicle)
            RunEngine(specialVehicle!, false);
    }

    /// <summary>Starts or stops a vehicle's engine: a parked one is silent.</summary>
    static void RunEngine(GameObject vehicle, bool runs) =>
        vehicle.Get<Drivetrain>()!.Engine.SwitchOn(runs);

    /// <summary>Puts the mission's vehicle back beside the marker, with a gear engaged.</summary>
    void ResetSpecialVehicle()
    {
        if (specialVehicle == null)
            return;
        Park(
            specialVehicle!,
            SpecialVehicleSpawnLocation!.Position,
            SpecialVehicleSpawnLocation.Rotation
        );
        Drivetrain drive = specialVehicle!.Get<Drivetrain>()!;
        drive.Engine.TurnAt(1000, drive.Engine.engineAngularVelo);
        drive.Gearbox.Engage(2);
    }

    static void Park(GameObject vehicle, Vector3 place, Quaternion turn)
    {
        RigidBody body = vehicle.Get<RigidBody>()!;
        body.Velocity = body.AngularVelocity = Vector3.Zero;
        vehicle.SetPose(place, turn);
        vehicle.Get<VehicleInfo>()!.Moved();
        // The view would fly there otherwise, and show the sky on its way.
        if (vehicle == PlayerVehicle.Object)
            PlayerVehicle.Views?.ResetCamera();
    }

    void ControlSpecialVehicle()
    {
        ResetSpecialVehicle();
        RunEngine(specialVehicle!, true);
        playerMainVehicle = PlayerVehicle.Object;
        VehicleSpawner.Current!.SelectCarNew(specialVehicle!);
        // Release the brakes, which may still be on after a lost run.
        PlayerVehicle.Driver.Living()?.ReleaseBrakes();
        // Park the player's own truck where the mission's vehicle stood.
        if (playerMainVehicle != null)
            Park(
                playerMainVehicle!,
                SpecialVehicleSpawnLocation!.Position + new Vector3(0, 0.5f, 0),
                SpecialVehicleSpawnLocation.Rotation
            );
        TakeVehicle(specialVehicle!);
    }

    /// <summary>Gives the player his own vehicle again, at the marker or, if he has won, where the mission wants it.</summary>
    void ControlMainVehicle(bool hasWon)
    {
        if (playerMainVehicle == null || PlayerVehicle.Object == playerMainVehicle)
            return;
        VehicleSpawner.Current!.SelectCarNew(playerMainVehicle!);
        (Vector3 place, Quaternion turn) =
            hasWon && vehicleAfterwards is { } there
                ? (there.Position, Angles.ToRotation(0, there.Heading, 0))
                : (Position, playerMainVehicle!.Rotation);
        Park(playerMainVehicle!, place + new Vector3(0, 1, 0), turn);
        TakeVehicle(playerMainVehicle);
        ResetSpecialVehicle();
        if (specialVehicle != null)
            RunEngine(specialVehicle!, false);
    }

    /// <summary>Brings a player who has won in his own vehicle to where the mission wants it, if his next drive is far away.</summary>
    void BringAlong()
    {
        if (vehicleAfterwards is not { } there || PlayerVehicle.Object is not { } vehicle)
            return;
        Park(
            vehicle,
            there.Position + 0.5f * Vector3.UnitY,
            Angles.ToRotation(0, there.Heading, 0)
        );
        mControl!.FollowPlayer();
    }

    /// <summary>Puts the player's vehicle at the marker, in front of the character.</summary>
    internal void Receive()
    {
        if (PlayerVehicle.Object is not { } vehicle)
            return;
        Park(vehicle, Position + Vector3.UnitY, Object.Rotation);
    }

    void DestroySpecialVehicle()
    {
        if (specialVehicle == null)
            return;
        VehicleSpawner.Current!.Forget(specialVehicle!);
        GameObject.Destroy(specialVehicle);
        specialVehicle = null;
    }
}
