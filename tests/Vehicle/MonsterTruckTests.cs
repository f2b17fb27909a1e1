/*
 * Drives one heavy truck at walls, tyres and parked cars, and checks that it climbs or is held
 * without toppling. The base class gets the model number, and each test sets an obstacle ahead,
 * gives speed or throttle and steps frame by frame. On the way it keeps the extremes, above all
 * the lowest Vehicle.Up.Y, which is 1 when upright, 0 on its side and below 0 on its roof. A look
 * at the final pose alone would miss a truck that tipped and came down again.
 */
using Models = Vostrane.Game.DefaultAttachmentData.ReadableVehicleNames;

namespace Vostrane.Tests;

public sealed class MonsterTruckTests() : VehicleTest((int)Models.LilTimmy)
{
    [Theory]
    [InlineData(0, 0)]
    [InlineData(20, 0)]
    [InlineData(20, 35)]
    [InlineData(14, 60)]
    public void AWallOfTyresHoldsItInsteadOfCarryingIt(float speed, float turn)
    {
        // Two rows of boxes, 0.8 high: the lower reaches from -0.05 to 0.75 and the upper from 0.7
        // to 1.5, so they overlap and leave no gap for a wheel.
        foreach (float foot in (float[])[0.35f, 1.1f])
        {
            GameObject tyres = new("Tyres")
            {
                Position = Vehicle.Position + 15 * Vehicle.Forward,
                Rotation = Angles.ToRotation(0, turn, 0),
            };
            BoxCollider box = tyres.Add<BoxCollider>();
            (box.Centre, box.Size) = (new Vector3(0, foot, 0), new Vector3(40, 0.8f, 0.74f));
            tyres.Add<Cushion>();
        }
        // The speed tests the impact; full throttle over the six seconds after it tests the long
        // push.
        Body.Velocity = speed * Vehicle.Forward;
        float highest = 0;
        float leastUp = 1;
        float start = Vehicle.Position.Y;
        for (int frame = 0; frame < 60 * 6; frame++)
        {
            Drive(throttle: 1);
            Frames(1);
            highest = MathF.Max(highest, Vehicle.Position.Y - start);
            leastUp = MathF.Min(leastUp, Vehicle.Up.Y);
        }
        // An Up.Y of 0.8 is a lean of about 37 degrees.
        Assert.True(highest < 0.5f && leastUp > 0.8f, $"{highest} m up, leaning to {leastUp}");
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(1)]
    public void AtAWallItRearsUpButDoesNotFallOverBackwards(float throttle)
    {
        GameObject wall = new("Wall") { Position = Vehicle.Position + 15 * Vehicle.Forward };
        BoxCollider box = wall.Add<BoxCollider>();
        (box.Centre, box.Size) = (new Vector3(0, 0.5f, 0), new Vector3(9, 1.3f, 3));
        float least = 1;
        Drive(throttle: throttle);
        for (int frame = 0; frame < 60 * 7; frame++)
        {
            Frames(1);
            least = MathF.Min(least, Vehicle.Up.Y);
        }
        // Rearing is allowed up to 0.25, about 75 degrees from upright. The upper limit of 1
        // merely closes the range.
        Assert.InRange(least, 0.25f, 1);
    }

    /// <summary>A narrow jeep passes between its wheels, all others lift it.</summary>
    [Theory]
    [InlineData("7", 0, 12, 1)]
    [InlineData("7", 35, 12, 1)]
    [InlineData("7", 90, 6.5f, 1)]
    [InlineData("1", 0, 6.5f, -0.1f)]
    [InlineData("1", 90, 12, 0.5f)]
    [InlineData("Props/ParkedPickup", 90, 12, 1)]
    [InlineData("Props/RacePickup", 35, 6.5f, 1)]
    public void HeldGasCarriesItOverACar(string what, float turn, float ahead, float up)
    {
        Vector3 place = Vehicle.Position + ahead * Vehicle.Forward;
        // A number is a model, built as a computer-driven car; other text fails to parse and is
        // taken as the path of a prop.
        GameObject car = int.TryParse(what, out int model)
            ? VehicleFactory
                .Create(
                    new VehiclePreset(model) { vehicleName = "AI_1" },
                    place,
                    turn,
                    static vehicle => vehicle.aiCar = true
                )
                .Object
            : Resources.Load<GameObject>(what)!.Copy(place, Angles.ToRotation(0, turn, 0));
        // Both vehicles settle before the direction is taken and the gas is given.
        Frames(90);
        Vector3 way = Vehicle.Forward;
        float least = 1;
        float highest = 0;
        // Measured from where the car is now, so pushing it ahead gains nothing. The value starts
        // near -12 or -6.5 and the run ends at 3.
        float Past() => Vector3.Dot(Vehicle.Position - car.Position, way);
        Drive(throttle: 1);
        for (int frame = 0; frame < 60 * 5 && Past() < 3; frame++)
        {
            Frames(1);
            least = MathF.Min(least, Vehicle.Up.Y);
            highest = MathF.Max(highest, Vehicle.Position.Y);
        }
        // The highest point starts at 0, so a row with -0.1 asks for no climb; 0.4 is a lean of
        // about 66 degrees.
        Assert.True(
            Past() >= 3 && highest > up && least > 0.4f,
            $"{Past()} m past the car, {highest} m up, leaning to {least}"
        );
    }

    /// <summary>They stand in sets that a mission takes away: their wrecks go with them.</summary>
    [Theory]
    [InlineData(0, 5)]
    [InlineData(0, 30)]
    [InlineData(40, 14)]
    public void ItFlattensOldCarsAndDrivesOn(float turn, float speed)
    {
        new GameObject("Camera") { Tag = "MainCamera", Position = Vehicle.Position }.Add<Camera>();
        GameObject set = new("Set");
        Vector3 place = (Vehicle.Position + 14 * Vehicle.Forward) with { Y = 0 };
        GameObject cars = ModelTemplates
            .LoadOrStandIn("Props/OldCars")
            .Copy(place, Angles.ToRotation(0, turn, 0));
        // The cars hang beneath the set, so that destroying the set later is what has to clear
        // them away.
        cars.SetParent(set, true);
        Frames(30);
        Body.Velocity = speed * Vehicle.Forward;
        Drive(throttle: 0.4f);
        float least = 1;
        float highest = 0;
        float start = Vehicle.Position.Y;
        for (int frame = 0; frame < 60 * 6; frame++)
        {
            Frames(1);
            least = MathF.Min(least, Vehicle.Up.Y);
            highest = MathF.Max(highest, Vehicle.Position.Y - start);
        }
        Assert.True(cars.Get<OldCars>()!.IsBurst);
        // The cars stand 14 m ahead, so this takes 22 m of driving. The rise of 0.2 to 2 m shows
        // that it went over them, neither around them nor by a leap.
        Assert.True(
            Vehicle.Position.Z > place.Z + 8 && least > 0.85f && highest is > 0.2f and < 2,
            $"{Vehicle.Position.Z - place.Z} m past them, {highest} m up, leaning to {least}"
        );
        GameObject.Destroy(set);
        Frames(2);
        Assert.DoesNotContain(GameObject.FindAll<Collider>(), static part => part.Name == "Hull_0");
    }
}
