namespace Vostrane.Game;

/// <summary>Moves a wheel's model along with its simple wheel physics.</summary>
public sealed class BasicWheelControl : Component
{
    /// <summary>Model of the wheel, assigned in the vehicle's file.</summary>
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
