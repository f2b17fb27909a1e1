namespace Vostrane.Game;

/// <summary>The functions of the driving camera that vehicles use, for instance to be followed by it.</summary>
public interface IVehicleViews
{
    /// <summary>Vehicle that the camera follows.</summary>
    GameObject? Followed { get; }

    /// <summary>True in the cab view, where the glare of the vehicle's own lamps is hidden.</summary>
    bool IsInCab { get; }

    /// <summary>Follows another vehicle from behind, whichever view was used last.</summary>
    void Follow(GameObject vehicle);

    void SetCamera(int index);
    void CycleCam();
    void LookBack(bool state);

    /// <summary>Puts the camera behind the vehicle at once, after it was moved.</summary>
    void ResetCamera();
    void ResetCamera(Quaternion rotation, Vector3 position);

    /// <summary>Sets how many metres the camera stays behind the vehicle; a longer vehicle needs more.</summary>
    void KeepDistance(float metres);
}
