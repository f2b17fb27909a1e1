namespace Vostrane.Game;

/// <summary>
/// Lets the player's monster truck roll over rivals, wrecks and parked cars. After the first blow its body and rims, which would
/// only push the car ahead, no longer touch it. Its tyres climb the car as they climb the ground, and press it down.
/// </summary>
public sealed class RollsOver : Component, IContactBegin, IContactStay
{
    /// <summary>Tag of the scenery's cars that carry a monster truck.</summary>
    const string Parked = "ParkedCar";

    /// <summary>Radius in metres of wheels that are high enough, and how many times heavier than the car the truck must be.</summary>
    public const float HighWheel = 0.75f;
    const float Heavier = 1.3f;

    /// <summary>Metres between the middles of truck and car from which on they can't touch each other.</summary>
    const float Apart = 6.5f;

    VehicleInfo truck = null!;

    /// <summary>Cars that the truck rolls over, or that are still close to it.</summary>
    [NotCopied]
    readonly List<GameObject> under = [];

    protected override void OnCreated() => truck = Get<VehicleInfo>()!;

    public void OnContactBegin(Contact contact) => OnContactStay(contact);

    public void OnContactStay(Contact contact)
    {
        if (
            Object != PlayerVehicle.Object
            || truck.axles is not { } axles
            || axles.allWheels[0].radius < HighWheel
            || !IsDrivingAt(contact)
            || CarOf(contact) is not { } car
            || under.Contains(car)
        )
            return;
        under.Add(car);
        Collide(car, false);
        LetWheelsClimb();
    }

    /// <summary>Whether the driver gives gas towards what the truck touches.</summary>
    bool IsDrivingAt(Contact contact)
    {
        if (contact.Points.Length == 0 || Get<CarController>() is not { } driver)
            return false;
        // In reverse, an automatic gearbox swaps the pedals.
        (float gas, int way) = driver.reverse ? (driver.brakeInput, -1) : (driver.throttleInput, 1);
        return gas > 0.3f
            && way * Vector3.Dot(contact.Points[0].Point - Position, Object.Forward) > 0;
    }

    GameObject? CarOf(Contact contact)
    {
        if (contact.OtherBody is { } body)
            return
                body.Get<VehicleInfo>() is { aiCar: true }
                && truck.myBody!.Mass > Heavier * body.Mass
                ? body.Object
                : null;
        GameObject scenery = contact.Other.Object;
        return scenery.Tag == Parked ? scenery
            : scenery.Parent is { Tag: Parked } ? scenery.Parent
            : null;
    }

    void Collide(GameObject car, bool on)
    {
        if (car.Get<RigidBody>() is { } body)
        {
            Physics.IgnorePair(truck.myBody!, body, !on);
            return;
        }
        foreach (Collider mine in Object.GetAllInChildren<Collider>(true))
        foreach (Collider other in car.GetAllInChildren<Collider>(true))
            Physics.IgnorePair(mine, other, !on);
    }

    void LetWheelsClimb()
    {
        foreach (Wheel wheel in truck.axles!.allWheels)
            wheel.newContavo.standsOnVehicles = under.Count > 0;
    }

    protected override void OnPhysicsStep()
    {
        if (under.Count == 0)
            return;
        for (int i = under.Count - 1; i >= 0; i--)
        {
            GameObject car = under[i];
            if (car != null && Vector3.Distance(car!.Position, Position) < Apart)
                continue;
            if (car != null)
                Collide(car!, true);
            under.RemoveAt(i);
        }
        LetWheelsClimb();
        foreach (Wheel wheel in truck.axles!.allWheels)
            if (wheel.newContavo is { isGrounded: true, hitRigidbody: { } car } && car != null)
                car.Get<SoundController>()?.Body.BearWeight(truck.myBody!);
    }
}
