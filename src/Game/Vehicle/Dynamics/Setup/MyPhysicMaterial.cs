namespace Vostrane.Game;

/// <summary>How one kind of ground acts on a wheel: grip, rolling resistance and damage.</summary>
[Serializable]
public class MyPhysicMaterial
{
    public PhysicsMaterial? physicMaterial;
    public float grip = 1;
    public float rollingFriction = 0.018f;
    public float staticFriction = 1;
    public bool isSkidSmoke = true;
    public bool isSkidMark = true;
    public bool isDirty;

    /// <summary>Factor on the damage that a vehicle takes when it hits this ground: 1 is full damage, 0 none.</summary>
    public float damage = 1;
    public CarDynamics.SurfaceType surfaceType;

    public MyPhysicMaterial() { }

    public MyPhysicMaterial(MyPhysicMaterial other)
    {
        physicMaterial = other.physicMaterial;
        grip = other.grip;
        rollingFriction = other.rollingFriction;
        staticFriction = other.staticFriction;
        isSkidSmoke = other.isSkidSmoke;
        isSkidMark = other.isSkidMark;
        isDirty = other.isDirty;
        damage = other.damage;
        surfaceType = other.surfaceType;
    }
}
