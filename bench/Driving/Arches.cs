/*
 * Spawns the requested models one after another, lets each settle on its springs, and prints how
 * far corners of the body's meshes lie inside its left tyres. Measure sets the steering and picks
 * the cases, and Deepest does the geometry on the wheel's pose at that moment. Nothing is held
 * against limits, so Run returns 0 and the figures are only for reading.
 */
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>Whether the wheels of each model have room in their arches, straight and at full lock.</summary>
static class Arches
{
    public static int Run(string[] words)
    {
        ProvingGround.Open();
        Console.WriteLine(
            "millimetres by which a tyre reaches into the body, at rest / fully pressed in"
        );
        foreach (string word in words)
            Measure(int.Parse(word));
        return 0;
    }

    static void Measure(int model)
    {
        TestDrive drive = ProvingGround.Spawn(model, 150, 300);
        VehicleInfo vehicle = drive.Drivetrain.vehicleInfo!;
        drive.Run(1.5f);
        List<string> figures = [];
        foreach (float steer in (float[])[0, 1, -1])
        {
            drive.Set(steer: steer);
            drive.Run(1.2f);
            foreach (
                Wheel wheel in (Wheel[])
                    [vehicle.axles!.frontAxle.leftWheel!, vehicle.axles.rearAxle.leftWheel!]
            )
            {
                // Steering cases are wanted for the front wheel only, so the rear one is measured
                // once, with the wheel straight.
                if (steer != 0 && wheel.isRear())
                    continue;
                // Travel that the spring has left: 0.2 m of travel at a compression of 0.4 leaves
                // 0.12 m. Deepest raises the tyre by it in the calculation alone, so no bump has
                // to be driven.
                float rise = wheel.suspensionTravel * (1 - wheel.newContavo.spring.compression);
                (float rest, _) = Deepest(vehicle, wheel, 0);
                (float up, string where) = Deepest(vehicle, wheel, rise);
                string turned = wheel.isRear()
                    ? "rear"
                    : steer switch
                    {
                        0 => "front",
                        1 => "inwards",
                        _ => "outwards",
                    };
                figures.Add($"{turned} {rest * 1000:F0} / {up * 1000:F0}{where}");
            }
        }
        Console.WriteLine($"{model, 2} {vehicle.Name, -12} {string.Join(",  ", figures)}");
        GameObject.Destroy(vehicle.Object);
        Loop.RunFrame(ProvingGround.Frame);
    }

    /// <summary>The corner of the body that lies deepest under the tyre's tread.</summary>
    static (float Depth, string Where) Deepest(VehicleInfo vehicle, Wheel wheel, float rise)
    {
        GameObject model = wheel.model!;
        Vector3 centre = model.Position + vehicle.Object.Up * rise;
        Vector3 axle = Vector3.Normalize(model.Right);
        (float deepest, string where) = (0, "");
        foreach (string holder in (string[])["Body", "VisualAttachments"])
        foreach (MeshRenderer part in vehicle.Object.Find(holder)!.GetAllInChildren<MeshRenderer>())
        foreach (Vector3 corner in part.Mesh!.Positions)
        {
            Vector3 from = part.Object.TransformPoint(corner) - centre;
            float along = Vector3.Dot(from, axle);
            // Corners count up to 2 cm inside either edge of the tread: for a tyre 0.30 m wide,
            // those within 0.13 m of its middle plane.
            if (MathF.Abs(along) > wheel.tireWidth / 2 - 0.02f)
                continue;
            // A corner 0.37 m from the axle line of a 0.40 m tyre gives 0.03, printed as 30.
            // Corners outside the tyre come out negative and cannot replace the starting 0.
            float depth = wheel.radius - (from - axle * along).Length();
            if (depth > deepest)
            {
                Vector3 place = vehicle.Object.InverseTransformPoint(
                    part.Object.TransformPoint(corner)
                );
                (deepest, where) = (depth, $" ({part.Name} at {place:F2})");
            }
        }
        return (deepest, where);
    }
}
