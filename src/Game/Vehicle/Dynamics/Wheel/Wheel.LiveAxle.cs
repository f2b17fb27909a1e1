namespace Vostrane.Game;

public partial class Wheel
{
    /// <summary>Solid axle that the wheel shares with the wheel on the other side.</summary>
    public LiveAxle? liveAxle;

    /// <summary>Offset in metres from the hub to the end of the axle's beam; upwards with portal axles.</summary>
    public Vector3 liveAxleOffset;
    public ScalableTire? myScalableTire;

    bool OnLiveAxle => isLiveAxle && liveAxle != null;

    /// <summary>Takes the wheel's lean and offset from its solid axle; false if it has none.</summary>
    bool FollowLiveAxle()
    {
        if (!OnLiveAxle)
            return false;
        lean = -liveAxle!.Object.LocalEulerAngles.X;
        Wheel? other = isLeft ? liveAxle.rightWheel : liveAxle.leftWheel;
        if (other != null)
            rimOffset =
                (isLeft ? 0.08f : -0.08f)
                * MathF.Abs(other!.newContavo.spring.length - newContavo.spring.length);
        return true;
    }

    void ReportToLiveAxle()
    {
        if (!OnLiveAxle || model == null)
            return;
        if (isLeft)
            liveAxle!.didSubmitLeft = true;
        else
            liveAxle!.didSubmitRight = true;
        liveAxle.TryUpdateAxle();
    }

    /// <summary>End of the axle's beam, in the space of the wheel's parent.</summary>
    public Vector3 Hub =>
        liveAxleOffset
        + (
            myDriveshaftPos != null
                ? Object.Parent!.InverseTransformPoint(myDriveshaftPos!.Position)
                : Object.LocalPosition + model!.LocalPosition / localScale
        );
}
