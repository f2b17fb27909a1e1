namespace Vostrane.Game;

/// <summary>Surfaces that a vehicle model knows beyond those of the level.</summary>
[Serializable]
public class SetupPhysMatData
{
    public MyPhysicMaterial[]? physicMaterials;
}
