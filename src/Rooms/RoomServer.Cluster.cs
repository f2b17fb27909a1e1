using System.Security.Cryptography;
using System.Text;

namespace Vostrane.Rooms;

/// <summary>Several machines with one list of rooms: a player is sent to the machine that has his room.</summary>
public sealed partial class RoomServer
{
    /// <summary>Address of this machine for players; empty if it is the only one.</summary>
    string machine = "";

    /// <summary>Addresses of the other machines in the cluster.</summary>
    string[] others = [];
    RoomElsewhere[] elsewhere = [];

    int PlayersElsewhere => elsewhere.Sum(static room => room.Info.PlayerCount);

    /// <summary>The list of this machine's rooms for the other machines.</summary>
    public byte[] Announce()
    {
        lock (gate)
            return Packer.Pack([
                .. rooms
                    .Where(static room => room.Seats.Count > 0)
                    .Select(static room =>
                        (object?)new object?[] { room.Info.ToValues(), room.Options.Visible }
                    ),
            ]);
    }

    /// <summary>Stores the room lists of the other machines.</summary>
    /// <param name="machine">Address of this machine.</param>
    /// <param name="announced">Packed room lists by machine address.</param>
    public void Learn(string machine, IReadOnlyDictionary<string, byte[]> announced)
    {
        RoomElsewhere[] known =
        [
            .. announced.SelectMany(other =>
                Packer.Unpack(other.Value).Select(room => Read(other.Key, room))
            ),
        ];
        lock (gate)
        {
            this.machine = machine;
            others = [.. announced.Keys];
            listIsOld |= elsewhere.Length + known.Length > 0;
            elsewhere = known;
        }
    }

    static RoomElsewhere Read(string machine, object? room) =>
        room is object?[] and [object?[] info, bool visible] && RoomInfo.From(info) is { } known
            ? new(machine, known, visible)
            : throw new InvalidDataException($"{machine} announces something that is no room");

    /// <summary>
    /// Finds the machine for a room name: the one that has the room, or else the one that must create it, so that friends who
    /// create it at the same moment meet. Null for this machine.
    /// </summary>
    string? MachineFor(string room)
    {
        if (rooms.Exists(known => known.Options.Name == room) || others.Length == 0)
            return null;
        if (Array.Find(elsewhere, other => other.Info.Name == room) is { } known)
            return known.Machine;
        // Each room name ranks the machines in a fixed order, and the first one gets the room. So if a machine is added or
        // removed, only that machine's rooms move.
        string home = others.Append(machine).MaxBy(at => Weight(at, room))!;
        return home == machine ? null : home;
    }

    static ulong Weight(string machine, string room) =>
        BitConverter.ToUInt64(SHA256.HashData(Encoding.UTF8.GetBytes($"{machine} {room}")));
}
