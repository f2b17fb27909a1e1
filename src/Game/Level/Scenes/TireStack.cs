namespace Vostrane.Game;

/// <summary>Pile of tyres that is one object until a vehicle runs into it, and then falls apart.</summary>
public sealed class TireStack : Component, IContactBegin
{
    [LevelValue]
    int tyres = 4;

    /// <summary>Thickness of a tyre in metres, and so the distance from one to the next in the pile.</summary>
    const float Thickness = 0.225f;

    bool isApart;

    public void OnContactBegin(Contact contact)
    {
        if (!isApart && contact.OtherBody.Living()?.Get<VehicleInfo>() != null)
            FallApart();
    }

    void FallApart()
    {
        isApart = true;
        RigidBody pile = Get<RigidBody>()!;
        GameObject model = ModelTemplates.LoadOrStandIn("Props/TyreLoose");
        for (int i = 0; i < tyres; i++)
        {
            Vector3 place = Object.TransformPoint(new Vector3(0, i * Thickness, 0));
            GameObject tyre = model.Copy(place, Object.Rotation);
            tyre.Name = "Tire";
            tyre.LocalScale = Object.WorldScale;
            tyre.Get<RigidBody>()!.Velocity = pile.PointVelocity(place);
        }
        GameObject.Destroy(Object);
    }
}
