/*
 * Appends one JSON object per line to a file, about ten a second of game time, so that another
 * program can follow the game as it runs. Write holds the timing and builds the line: the time,
 * then the player's vehicle if there is one to drive, then the other players' vehicles if a room
 * is joined. The static helpers all add to the same open object, so the order of their calls is
 * the order of the properties. The stream stays open from construction until Dispose.
 */
using System.Text.Json;

namespace Vostrane;

/// <summary>Writes a JSON line about the player's vehicle each 0.1 s.</summary>
public sealed class TelemetryWriter(string file) : IDisposable
{
    /// <summary>
    /// A bare line feed on each platform, kept as bytes because it goes straight to the stream and
    /// not through the JSON writer.
    /// </summary>
    static readonly byte[] lineEnd = "\n"u8.ToArray();

    /// <summary>Length in metres of a mission's route that is written ahead of the vehicle, and the distance of its points.</summary>
    const float Ahead = 180;
    /// <summary>
    /// With 180 and 6, the loop in WriteWay asks for points at 0, 6, up to 174 metres: 30 at most,
    /// as the end itself is left out.
    /// </summary>
    const float Step = 6;

    /// <summary>
    /// File.Create empties a file that is already there, so each run starts afresh.
    /// </summary>
    readonly FileStream stream = File.Create(file);
    double next;

    /// <summary>
    /// Can be called each frame: calls that come before the next tenth of a second return without
    /// writing.
    /// </summary>
    public void Write(double time)
    {
        // The small allowance lets a time through that rounding has left just below the mark, such
        // as 0.29999999 for 0.3.
        if (time < next - 1e-6)
            return;
        // The next mark is counted from the tenth that the time lies in, so late frames don't add
        // up to a drift: a line at 0.25 sets it to 0.2 + 0.1 = 0.3. After a long pause only one
        // line is written, not one for each tenth missed.
        next = Math.Floor(time * 10 + 1e-4) / 10 + 0.1;
        // A new writer for each line, since by default one accepts only a single top-level value.
        // Disposing it passes its buffer on to the stream, which stays open.
        using (Utf8JsonWriter line = new(stream))
        {
            line.WriteStartObject();
            line.WriteNumber("t", Math.Round(time, 3));
            // A vehicle that the player has just changed to has no controller for a moment.
            if (
                PlayerVehicle.Driver != null
                && !GameStateManager.isMenu
                && PlayerVehicle.Object!.Get<Drivetrain>() is { carController: not null }
            )
                WriteVehicle(line, PlayerVehicle.Object!);
            if (RoomConnection.Current is { } room)
                WriteOthers(line, room);
            line.WriteEndObject();
        }
        // Has to come after the writer's block: before that, the object may still be in the
        // writer's buffer and the line would end too early.
        stream.Write(lineEnd);
        // Programs that drive the game read along.
        stream.Flush();
    }

    /// <summary>
    /// Writes the positions at which other players' vehicles are shown here, and the time on the clock that all players
    /// share.
    /// </summary>
    static void WriteOthers(Utf8JsonWriter line, RoomConnection room)
    {
        line.WriteNumber("clock", Math.Round(room.Time, 4));
        line.WriteStartObject("others");
        foreach (VehicleInfo vehicle in GameObject.FindAll<VehicleInfo>())
            if (vehicle is { otherPlayersCar: true, myBody: { } body })
            {
                line.WriteStartArray(vehicle.networkView!.owner.ToString());
                foreach (
                    float part in (ReadOnlySpan<float>)
                        [body.Position.X, body.Position.Y, body.Position.Z]
                )
                    Number(line, part);
                line.WriteEndArray();
            }
        // Other networked things go into the same object; the prefix, as in "thing12" for view 12,
        // tells them from the vehicles, which are named by their owner. Views without a positive
        // id are left out.
        foreach (VehicleOptimization thing in GameObject.FindAll<VehicleOptimization>())
            if (thing.networkView is { viewId: > 0 } view)
            {
                line.WriteStartArray($"thing{view.viewId}");
                foreach (
                    float part in (ReadOnlySpan<float>)
                        [thing.Position.X, thing.Position.Y, thing.Position.Z]
                )
                    Number(line, part);
                line.WriteEndArray();
            }
        line.WriteEndObject();
    }

    /// <summary>
    /// Relies on the check in Write: without a drivetrain that has a controller, the lookups here
    /// would fail.
    /// </summary>
    static void WriteVehicle(Utf8JsonWriter line, GameObject vehicle)
    {
        RigidBody body = vehicle.Get<RigidBody>()!;
        Drivetrain drivetrain = vehicle.Get<Drivetrain>()!;
        CarController driver = drivetrain.carController!;
        Vector3 place = body.Position;
        line.WriteStartArray("position");
        foreach (float part in (ReadOnlySpan<float>)[place.X, place.Y, place.Z])
            Number(line, part);
        line.WriteEndArray();
        line.WriteBoolean("onRoute", PlayerVehicle.Run?.WayFrom(place) is not null);
        WriteWay(line, vehicle);
        // Only the part of the velocity along the vehicle's nose counts: rolling backwards gives a
        // negative number, sliding straight sideways gives 0.
        Number(line, "speed", Vector3.Dot(body.Velocity, vehicle.Forward));
        Number(line, "heading", vehicle.EulerAngles.Y);
        Number(line, "up", vehicle.Up.Y);
        Number(line, "rpm", drivetrain.Engine.rpm);
        // Counted from neutral, so neutral is 0 and gears below it are negative: index 3 with
        // neutral at 1 is written as 2.
        line.WriteNumber("gear", drivetrain.Gearbox.gear - drivetrain.Gearbox.neutral);
        line.WriteString("range", drivetrain.Gearbox.lowGearEngaged ? "low" : "high");
        Number(line, "throttle", drivetrain.throttle);
        Number(line, "brake", driver.brake);
        Number(line, "steer", driver.steering);
        // A flat list of x and z in turn, two numbers for each rival that still has hit points.
        line.WriteStartArray("rivals");
        foreach (SimpleAICarController rival in GameObject.FindAll<SimpleAICarController>())
            if (rival.hitPoints > 0)
            {
                Number(line, rival.Position.X);
                Number(line, rival.Position.Z);
            }
        line.WriteEndArray();
        line.WriteStartArray("wheels");
        foreach (Wheel wheel in vehicle.Get<Axles>()!.allWheels)
        {
            Contavo contact = wheel.newContavo;
            line.WriteStartObject();
            Number(line, "load", contact.load);
            Number(line, "slip", contact.forwardFriction.slip);
            Number(line, "compression", contact.spring.compression);
            line.WriteBoolean("grounded", contact.isGrounded);
            line.WriteString("surface", wheel.surfaceType.ToString());
            line.WriteEndObject();
        }
        line.WriteEndArray();
        foreach (Winch winch in vehicle.Get<VehicleInfo>()!.Ropes.Winches)
            if (winch != null && winch.hasWinchTarget)
                WriteWinch(line, winch);
    }

    /// <summary>Writes the running mission, and the way ahead: its route, or else the way to the place chosen on the map.</summary>
    static void WriteWay(Utf8JsonWriter line, GameObject vehicle)
    {
        // Stays empty if there is no way to show; the array is written all the same, so a reader
        // finds "way" whenever there is a vehicle.
        List<Vector2> way = [];
        if (MissionController.Current is { restrictMissionStarts: true, activatedMission: { } run })
        {
            line.WriteString("mission", run.missionName);
            // Off the route no points are given, though the mission's name is. Places that the
            // route can't supply are skipped, so the list may be shorter.
            if (PlayerVehicle.Run!.WayFrom(vehicle.Position) is not null)
                for (float metres = 0; metres < Ahead; metres += Step)
                    if (run.PlaceOnWay(run.Gone + metres) is { } point)
                        way.Add(new Vector2(point.X, point.Z));
        }
        else
            UIManager.GetInstance()?.Waypoint.Trace(vehicle, way);
        line.WriteStartArray("way");
        // The second part of each point is the world's Z, as height is dropped above.
        foreach (Vector2 point in way)
        {
            Number(line, point.X);
            Number(line, point.Y);
        }
        line.WriteEndArray();
    }

    static void WriteWinch(Utf8JsonWriter line, Winch winch)
    {
        line.WriteStartObject(winch.isRear ? "rearWinch" : "winch");
        Number(line, "force", winch.Tension);
        Number(line, "rope", winch.winchJointMaxDistance);
        Number(line, "distance", winch.actualWinchDistance);
        Number(line, "turns", winch.winchSpeed);
        line.WriteBoolean("struggles", winch.winchStruggling);
        line.WriteEndObject();
    }

    static void Number(Utf8JsonWriter line, string name, float value)
    {
        line.WritePropertyName(name);
        Number(line, value);
    }

    /// <summary>Writes a number with four decimals, or null for infinity, which JSON doesn't know.</summary>
    static void Number(Utf8JsonWriter line, float value)
    {
        // NaN becomes null too. The writer would throw on either, and the line would be lost.
        if (float.IsFinite(value))
            line.WriteNumberValue(Math.Round(value, 4));
        else
            line.WriteNullValue();
    }

    public void Dispose() => stream.Dispose();
}
