using System.Diagnostics;
using System.Globalization;
using System.Net;
using Vostrane.Rooms;

namespace Vostrane.Bench;

/// <summary>
/// What two players do with each other, in two whole games: one takes the other along on his flatbed, fells a tree, and both must see the
/// same. "company".
/// </summary>
static class Company
{
    const string Room = "company";
    const int Level = 1;
    const float Close = 0.5f;

    // Files by which the two tell each other, beside the room, what they have done.
    const string Driven = "driven";
    const string Tree = "tree";
    const string Changed = "changed";

    /// <summary>Seconds for which a player's truck may be out of the other's sight when it is moved or changed.</summary>
    const float LongestAway = 0.5f;

    /// <summary>The place for results: the game itself is silenced.</summary>
    static TextWriter console = TextWriter.Null;

    public static int Run(string[] words)
    {
        console = Console.Out;
        if (words is [var role, var folder])
            return role == "carrier" ? Carry(folder) : Ride(folder);
        using RoomServer? server = RoomServer.Listen(
            new IPEndPoint(IPAddress.Loopback, RoomServer.DefaultPort)
        );
        string shared = Directory.CreateTempSubdirectory("company").FullName;
        Process[] players =
        [
            Strangers.StartBench("company", "carrier", shared),
            Strangers.StartBench("company", "rider", shared),
        ];
        foreach (Process player in players)
            player.WaitForExit();
        return players.Max(static p => p.ExitCode);
    }

    static RoomPlayer Enter(string name, string shared, VehiclePreset build) =>
        new(
            name,
            Directory.CreateDirectory(Path.Combine(shared, name)).FullName,
            Room,
            Level,
            build
        );

    static bool Check(string what, bool isTrue)
    {
        console.WriteLine($"{(isTrue ? "  " : "! ")}{what}");
        return isTrue;
    }

    /// <summary>Drives a truck with a flatbed.</summary>
    static int Carry(string shared)
    {
        VehiclePreset build = new((int)DefaultAttachmentData.ReadableVehicleNames.Hauler);
        AttachmentManager.FitTo(build, ["-Beds0", "Beds2"]);
        RoomPlayer me = Enter("Carrier", shared, build);
        MobileCarController driver = me.Truck.Get<MobileCarController>()!;
        bool took = me.Until(() => me.Truck.drivetrain!.enslavedTransform != null, 60);
        me.Wait(2);
        Vector3 start = me.Truck.Position;
        driver.TouchThrottle(0.5f);
        me.Wait(4);
        driver.TouchThrottle(0);
        driver.TouchBrake(1);
        me.Wait(2);
        driver.TouchBrake(0);
        float way = Vector3.Distance(start, me.Truck.Position);
        File.WriteAllText(Path.Combine(shared, Driven), "");
        bool isGood = Check($"the carrier took the other up and drove {way:F0} m", took && way > 5);
        isGood &= Check(
            "the carrier's bed is free again",
            me.Until(() => me.Truck.drivetrain!.enslavedTransform == null, 30)
        );
        me.Wait(3);
        PhysicalTree? tree = Fell(me);
        if (!Check("the carrier felled a tree", tree != null))
            return 1;
        me.Wait(8);
        Vector3 foot = tree!.Position;
        Vector3 top = tree.treeClone!.TransformPoint(5 * Vector3.UnitY);
        File.WriteAllText(
            Path.Combine(shared, Tree),
            string.Join(
                ' ',
                ((float[])[foot.X, foot.Y, foot.Z, top.X, top.Y, top.Z]).Select(static f =>
                    f.ToString("R", CultureInfo.InvariantCulture)
                )
            )
        );
        me.Wait(10);
        // All that may move a truck without driving: the key that puts it back on its wheels, a restart, and another truck.
        me.Truck.Get<MobileCarController>()!.ResetCar();
        me.Wait(7);
        me.Truck.Get<MobileCarController>()!.RestartCar();
        me.Wait(3);
        VehicleSpawner.Current!.SwapVehicle(new VehiclePreset(2));
        me.Wait(12);
        driver = me.Truck.Get<MobileCarController>()!;
        driver.TouchThrottle(1);
        me.Wait(6);
        driver.TouchThrottle(0);
        File.WriteAllText(Path.Combine(shared, Changed), "");
        me.Wait(10);
        return isGood ? 0 : 1;
    }

    /// <summary>Drives into the trees around, one after the other, until one falls.</summary>
    static PhysicalTree? Fell(RoomPlayer me)
    {
        PhysicalTree[] trees =
        [
            .. GameObject
                .FindAll<PhysicalTree>()
                .Where(static tree => !tree.hasClone)
                .OrderBy(tree => Vector3.Distance(tree.Position, me.Truck.Position))
                .Take(12),
        ];
        foreach (PhysicalTree tree in trees)
        {
            RigidBody body = me.Truck.myBody!;
            body.Kinematic = false;
            me.Truck.Object.SetPose(tree.Position + new Vector3(0, 1.5f, -9), Quaternion.Identity);
            for (double begun = me.Seconds; me.Seconds < begun + 0.8; me.Frame())
                body.Velocity = new Vector3(0, body.Velocity.Y, 14);
            body.Velocity = default;
            me.Wait(3);
            if (tree.hasClone && tree.treeClone!.Up.Y < 0.7f)
                return tree;
        }
        return null;
    }

    /// <summary>Gets on to the other's flatbed, lets himself be taken along, and drives off.</summary>
    static int Ride(string shared)
    {
        RoomPlayer me = Enter("Rider", shared, new VehiclePreset(0));
        VehicleInfo truck = me.Truck;
        MobileCarController driver = truck.Get<MobileCarController>()!;
        GameObject carrier = me.Other.Object;
        Drivetrain drive = truck.drivetrain!;
        // A flatbed takes only those along who have driven on to it themselves. The truck drives off here, and is then lifted
        // over the edge of the bed, because there is no ramp.
        driver.TouchThrottle(0.5f);
        me.Until(() => truck.velocityMagnitude > 1, 10);
        driver.TouchThrottle(0);
        truck.Object.SetPose(carrier.TransformPoint(new Vector3(0, 1.7f, -2.5f)), carrier.Rotation);
        truck.myBody!.Velocity = default;
        // The handbrake parks it there; after that nobody has to hold it.
        driver.TouchHandbrake(1);
        bool isAboard = me.Until(() => drive.isSlavedToAnotherVehicle, 30);
        driver.TouchHandbrake(0);
        me.Wait(1);
        Vector3 place = carrier.InverseTransformPoint(truck.Position);
        float slid = 0;
        Vector3 start = truck.Position;
        me.Until(
            () =>
            {
                slid = MathF.Max(
                    slid,
                    Vector3.Distance(place, carrier.InverseTransformPoint(truck.Position))
                );
                return File.Exists(Path.Combine(shared, Driven));
            },
            60
        );
        float way = Vector3.Distance(start, truck.Position);
        bool isGood = Check(
            $"the rider was taken {way:F0} m without the handbrake, and slid by {slid:F2} m",
            isAboard && way > 5 && slid < Close && drive.isSlavedToAnotherVehicle
        );
        driver.TouchThrottle(1);
        isGood &= Check(
            "the rider drove off when he gave gas",
            me.Until(() => !drive.isSlavedToAnotherVehicle && truck.MySim(), 10)
        );
        me.Wait(1);
        driver.TouchThrottle(0);
        string told = Path.Combine(shared, Tree);
        if (!me.Until(() => File.Exists(told), 90))
            return 1;
        me.Wait(2);
        float[] f =
        [
            .. File.ReadAllText(told)
                .Split(' ')
                .Select(static word => float.Parse(word, CultureInfo.InvariantCulture)),
        ];
        Vector3 foot = new(f[0], f[1], f[2]);
        PhysicalTree? tree = GameObject
            .FindAll<PhysicalTree>()
            .Find(tree => Vector3.Distance(tree.Position, foot) < Close);
        float off = tree is { hasClone: true }
            ? Vector3.Distance(
                new Vector3(f[3], f[4], f[5]),
                tree.treeClone!.TransformPoint(5 * Vector3.UnitY)
            )
            : float.PositiveInfinity;
        isGood &= Check($"the tree lies {off:F2} m from where the other sees it", off < Close);
        double away = 0;
        double before = me.Seconds;
        bool hasChanged = me.Until(
            () =>
            {
                if (me.Other is { Presence.IsAway: true })
                    away += me.Seconds - before;
                before = me.Seconds;
                return File.Exists(Path.Combine(shared, Changed));
            },
            120
        );
        isGood &= Check(
            $"the carrier was put back, restarted and changed his truck, and was out of sight for {away:F1} s",
            hasChanged && away < LongestAway
        );
        PlayerBlocks blocks = MultiplayerManager.instance.Blocks;
        int player = me.Other.networkView!.creator;
        Vector3 last = me.Other.Position;
        blocks.BlockUser(player, false);
        me.Wait(1);
        float gone = Vector3.Distance(me.Other.Position, last);
        blocks.UnblockUser(player, false);
        me.Wait(3);
        float back = Vector3.Distance(me.Other.Position, last);
        isGood &= Check(
            $"the carrier left the level when he was muted ({gone:F0} m), and came back ({back:F0} m)",
            gone > 1000 && back < 50
        );
        return isGood ? 0 : 1;
    }
}
