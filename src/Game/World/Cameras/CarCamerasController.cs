namespace Vostrane.Game;

/// <summary>Turns a camera's number into settings of the camera rig beside it.</summary>
public partial class CarCamerasController : Component
{
    public CarCameras? carCameras;
    public int cameraIndex;

    protected override void OnCreated() => carCameras = Get<CarCameras>();

    public void SetCamera(int index) => cameraIndex = index;

    public void CycleCam() { }

    public void LookBack(bool state)
    {
        if (carCameras != null)
            carCameras!.lookingBack = state;
    }
}
