/*
 * Turns two hand-written tables into binary vehicle builds, one .bytes file for each entry, in the
 * Daily and Story folders under the resources folder. Run hands each table to Write, which lets
 * Make fill a VehiclePreset and RecordWriter turn it into bytes. Make starts from the chosen model
 * and variant, puts the entry's levels, paint, wheels and parts on it, and looks for a livery
 * under the entry's name. That name is file name, vehicle name and livery key in one, so it must
 * be unique within its table and change in the livery table too.
 */
using Vostrane.Engine;
using Vostrane.Game;
using static Vostrane.Game.DefaultAttachmentData.AttachmentCategories;
using Models = Vostrane.Game.DefaultAttachmentData.ReadableVehicleNames;

namespace Vostrane.Makers;

/// <summary>Writes the vehicles that come with the days' events, from this list into content/Daily. The events themselves stand in art/levels/missions.txt.</summary>
static class EventBuilds
{
    /// <summary>Levels of engine, suspension and wheels; rims, tyres and tyre size; the two colours of its paint as rrggbb, or null for the factory's; parts beyond the stock ones.</summary>
    sealed record Entry(
        string Name,
        Models Model,
        int Variant,
        (int Engine, int Suspension, int Wheels) Levels,
        (int Rims, int Tyres, int Size) Wheels,
        int? Paint,
        int? Second,
        params (DefaultAttachmentData.AttachmentCategories Category, int Id)[] Parts
    );

    /// <summary>
    /// An entry with a livery needs its second colour, because the picture is tinted with it. One
    /// whose name has no livery, such as Basalt, wears its paint alone.
    /// </summary>
    static readonly Entry[] builds =
    [
        new("Mirage", Models.BeachRoach, 0, (4, 3, 6), (17, 4, 3), 0xe8a22c, 0x2b2420, (Mid, 9)),
        new("Redkite", Models.Dominion, 0, (4, 3, 6), (18, 1, 2), 0xa31621, 0x14161a, (Mid, 4)),
        new("Goatfoot", Models.Rocky, 0, (3, 4, 8), (20, 5, 5), 0x3f8f6b, 0xd9d2c0, (Mid, 9)),
        new("Anvilhead", Models.TwoFiddy, 0, (4, 3, 6), (16, 3, 3), 0x2f4f6e, 0xc9c4b8, (Front, 1)),
        new("Bogtrotter", Models.Mammoth, 0, (4, 4, 8), (20, 3, 5), 0x6b7a2e, 0x1d1f1a, (Cages, 0)),
        new("Sirocco", Models.Edge, 0, (5, 4, 6), (14, 4, 3), 0x1fa3b5, 0xf2efe6, (Mid, 9)),
        new("Basalt", Models.Hopper, 0, (4, 4, 8), (30, 5, 4), 0x3a3f47, 0xe0701c),
        new("Nightjar", Models.Taz, 0, (5, 4, 7), (14, 3, 4), 0x3b2a63, 0xb9a7e0),
        new("Longhaul", Models.Hauler, 0, (5, 3, 6), (4, 3, 2), 0xd9cfae, 0x7c2f1b, (Front, 0)),
        new("Evergreen", Models.Mule, 0, (5, 3, 6), (17, 1, 3), 0x1f5c3a, 0xe8e2cf, (Front, 1)),
        new("Campfire", Models.Scout, 0, (5, 4, 7), (20, 3, 3), 0x8a3b1e, 0xe6ddc4),
        new("Saltflat", Models.Steed, 0, (5, 3, 6), (16, 1, 1), 0xcfe3e8, 0x1b2a3a),
        new("Billygoat", Models.Warrior, 0, (4, 4, 8), (30, 5, 4), 0x5b6b2a, 0xd8cfa8),
        new("Patrolman", Models.Deputy, 0, (5, 3, 6), (0, 1, 2), 0x1a1c20, 0xf0f0ea),
        new("Bookmobile", Models.Sentinel, 1, (5, 4, 7), (17, 3, 3), 0xc7a53a, 0x24476b),
        new("Kilowatt", Models.MammothEv, 0, (3, 4, 7), (13, 4, 3), 0x1fb58a, 0x14161a),
    ];

    /// <summary>What they wear on both sides in their second colour, and how many metres wide.</summary>
    static readonly Dictionary<string, (string Picture, float Size)> liveries = new()
    {
        ["Mirage"] = ("Chevrons", 2.4f),
        ["Redkite"] = ("Wings", 1.3f),
        ["Goatfoot"] = ("Mountains", 2.8f),
        ["Anvilhead"] = ("TwoTone", 5.4f),
        ["Sirocco"] = ("Swoosh", 2.6f),
        ["Nightjar"] = ("Contours", 2.6f),
        ["Longhaul"] = ("TwoTone", 6),
        ["Evergreen"] = ("TwoTone", 5.6f),
        ["Campfire"] = ("TwoTone", 4.8f),
        ["Saltflat"] = ("Speed", 3),
        ["Patrolman"] = ("Star", 0.6f),
        ["Bookmobile"] = ("TwoTone", 5.4f),
        ["Kilowatt"] = ("Bolt", 0.7f),
    };

    /// <summary>Those of the special tracks: what is lent on the way, and the wreck that is restored. They wear the factory's paint, as in their pictures.</summary>
    static readonly Entry[] story =
    [
        new("Derp", Models.Derp, 0, (4, 0, 6), (20, 3, 3), null, null),
        new("Project0", Models.Derp, 0, (0, 0, 0), (0, 3, 0), null, null),
        new("Rocky", Models.Rocky, 0, (4, 4, 8), (20, 5, 5), null, null, (Mid, 9)),
        new("Project1", Models.Rocky, 0, (0, 0, 0), (0, 3, 0), null, null),
        new("Timmy", Models.LilTimmy, 0, (4, 4, 6), (18, 3, 3), null, null),
        new("Project2", Models.LilTimmy, 0, (2, 2, 3), (0, 3, 0), null, null),
    ];

    public static int Run()
    {
        Write("Daily", builds);
        Write("Story", story);
        return 0;
    }

    /// <summary>
    /// Overwrites files of the same name and leaves the others in the folder alone, so the earlier
    /// file of a renamed entry has to be removed by hand.
    /// </summary>
    static void Write(string name, Entry[] entries)
    {
        string folder = Path.Combine(Resources.Folder, name);
        Directory.CreateDirectory(folder);
        foreach (Entry entry in entries)
            File.WriteAllBytes(
                Path.Combine(folder, entry.Name + ".bytes"),
                RecordWriter.Write(Make(entry))
            );
    }

    static VehiclePreset Make(Entry entry)
    {
        // Paint isn't set here: the build keeps what its constructor gave it until a colour from
        // the entry replaces it.
        VehiclePreset build = new((int)entry.Model, true, entry.Variant)
        {
            vehicleName = entry.Name,
            engineUpgradeLevel = entry.Levels.Engine,
            suspensionUpgradeLevel = entry.Levels.Suspension,
            wheelUpgradeLevel = entry.Levels.Wheels,
        };
        // Null leaves the constructor's colour, as for the whole story table. The two colours are
        // tested apart, so either can be given without the other.
        if (entry.Paint is { } first)
            build.mainColor = Paint(first);
        if (entry.Second is { } second)
            build.secColor = Paint(second);
        RivalBuilds.PutOnWheels(build, entry.Wheels.Rims, entry.Wheels.Tyres, entry.Wheels.Size);
        // Each part is made owned as well as installed. An entry that lists none, such as
        // Nightjar, skips this.
        foreach ((DefaultAttachmentData.AttachmentCategories category, int id) in entry.Parts)
            build.SetOwnedAndInstalled((int)category, id, true);
        if (liveries.TryGetValue(entry.Name, out (string Picture, float Size) livery))
        {
            // Side adds 0.05 to its base height of 0.25, so the picture's middle lies at 0.3. The
            // x6 keeps leading zeros: a colour of 0x00ff00 gives 00ff00, not ff00.
            WrapLayerInfo layer = Liveries.Side(
                livery.Picture,
                0.05f,
                livery.Size,
                0,
                $"{entry.Second:x6}"
            );
            // A build has one layer at most here, so its name is enough of an id, and a fixed id
            // keeps the file the same from run to run.
            layer.layerGuid = entry.Name;
            build.wrapLayers = [layer];
        }
        // Without the long empty tables.
        build.ConvertOldGarbage();
        return build;
    }

    /// <summary>
    /// Splits rrggbb into shares of 255: 0xe8a22c gives 232, 162 and 44, so about 0.91, 0.64 and
    /// 0.17. Red isn't masked, so the number must not exceed 0xffffff. The fourth value is the
    /// gloss, the same for all these vehicles.
    /// </summary>
    static SerializableColor Paint(int rgb) =>
        new((rgb >> 16) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f, 0.5f);
}
