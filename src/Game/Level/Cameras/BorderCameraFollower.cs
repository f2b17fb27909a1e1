/*
 * Compares the detector's underwater flag with its own record of the walls in each frame, switches
 * them only when the two disagree, and otherwise moves them along with a submerged camera.
 */
namespace Vostrane.Game;

/// <summary>Walls that close the view under water, shown around the camera, and hidden above the water.</summary>
public partial class BorderCameraFollower : Component
{
    GameObject? cameraTransform;
    CameraWaterDetector? cameraWaterDetector;
    GameObject[] children = [];
    bool bordersHidden;

    protected override void OnFirstFrame()
    {
        cameraTransform = Camera.Main.Living()?.Object;
        cameraWaterDetector = cameraTransform.Living()?.GetInChildren<CameraWaterDetector>();
    }

    protected override void OnFrame()
    {
        if (cameraTransform == null || cameraWaterDetector == null)
            return;
        bool underwater = cameraWaterDetector.cameraUnderwater;
        // Equal values mean that the walls are out of date: above water in the first frame, both
        // are false, so the walls get hidden.
        if (underwater == bordersHidden)
        {
            bordersHidden = !underwater;
            foreach (GameObject child in children)
                child.Active = underwater;
        }
        else if (underwater)
        {
            Vector3 camera = cameraTransform.Position;
            Object.Position = camera with { Y = Object.Position.Y };
        }
    }
}
