namespace Vostrane.Game;

/// <summary>Camera of the level, as far as the player's vehicle has a say in it.</summary>
public interface IVehicleViews
{
    /// <summary>Vehicle that the camera follows.</summary>
    GameObject? Followed { get; }

    /// <summary>Cab view is on, which the lamps' own glare doesn't reach.</summary>
    bool IsInCab { get; }

    /// <summary>Follows another vehicle from behind, whichever view the last one was driven in.</summary>
    void Follow(GameObject vehicle);

    void SetCamera(int index);
    void CycleCam();
    void LookBack(bool state);

    /// <summary>Puts the camera behind the vehicle at once, after it was moved.</summary>
    void ResetCamera();
    void ResetCamera(Quaternion rotation, Vector3 position);

    /// <summary>Sets the camera's distance for the vehicle's size, in metres.</summary>
    void KeepDistance(float metres);
}
