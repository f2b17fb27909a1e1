namespace Vostrane.Game;

/// <summary>Keeps a wheel's model where its simple wheel is.</summary>
public sealed class BasicWheelControl : Component
{
    GameObject? wheelModel;
    WheelCollider? WheelCollider;

    protected override void OnCreated() => WheelCollider = Get<WheelCollider>();

    public void SetParentAsWheelModel() => wheelModel = Object.Parent;

    protected override void OnFrame()
    {
        if (wheelModel == null || WheelCollider == null)
            return;
        WheelCollider!.GetWorldPose(out Vector3 position, out Quaternion rotation);
        wheelModel!.SetPose(position, rotation);
    }
}
