namespace Vostrane.Game;

public partial class Wheel
{
    public float GetMass() => mass;

    public Vector3 GetWorldCenterOfMass() => newContavo.wheel.worldPosition;

    public GameObject? GetTransform() =>
        flaggedForDestruction ? null : newContavo.wheel.visualTransform;
}
