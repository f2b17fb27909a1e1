namespace Vostrane.Game;

/// <summary>Properties of one kind of ground, as a wheel feels them.</summary>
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

    /// <summary>Share of a blow against this ground that reaches a vehicle.</summary>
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
