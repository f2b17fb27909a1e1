namespace Vostrane.Game;

/// <summary>Keeps a wheel's model where its simple wheel is.</summary>
public sealed class BasicWheelControl : Component
{
    /// <summary>Wheel model, named by the vehicle's text.</summary>
    [LevelValue]
    public GameObject? wheelModel;
    WheelCollider? WheelCollider;

    protected override void OnCreated() => WheelCollider = Get<WheelCollider>();

    protected override void OnFrame()
    {
        if (wheelModel == null || WheelCollider == null)
            return;
        WheelCollider!.GetWorldPose(out Vector3 position, out Quaternion rotation);
        wheelModel!.SetPose(position, rotation);
    }
}
