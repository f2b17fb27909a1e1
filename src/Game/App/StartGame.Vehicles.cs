namespace Vostrane.Game;

public partial class StartGame
{
    /// <summary>What the underside of vehicles is made of: it slides.</summary>
    public PhysicsMaterial CarSkidplateMaterial = new()
    {
        Name = "SkidPlate",
        StaticFriction = 0.25f,
        DynamicFriction = 0.2f,
        FrictionCombine = Combine.Minimum,
    };
}
