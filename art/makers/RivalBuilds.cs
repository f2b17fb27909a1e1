/*
 * Makes the opponents' and the lent vehicles from one table and writes each as a .bytes file named
 * after its kind and its number within that kind. Run empties both target folders, groups the
 * table by kind and sends each entry through Make and RecordWriter. Make sets levels, wheels,
 * extra parts and paint, then asks Livery for the pictures on the doors. Livery depends on the
 * entry's place in the whole table, so the order of entries is part of the result. PutOnWheels
 * also serves the event and shop builds.
 */
using Vostrane.Engine;
using Vostrane.Game;
using static Vostrane.Game.DefaultAttachmentData.AttachmentCategories;
using Models = Vostrane.Game.DefaultAttachmentData.ReadableVehicleNames;

namespace Vostrane.Makers;

/// <summary>
/// Writes the builds that rivals drive, from this list into content/Rivals; the game takes each of a kind once in a field.
/// Those that are lent for a first drive go to content/Lent.
/// </summary>
static class RivalBuilds
{
    /// <summary>
    /// Level is that of engine, suspension and, doubled, wheels; then come rims, tyres, tyre size and the paint, if it isn't the
    /// model's.
    /// </summary>
    sealed record Entry(
        string Kind,
        string Name,
        Models Model,
        int Variant,
        int Level,
        int Rims,
        int Tyres,
        int Size,
        string Paint = ""
    );

    /// <summary>
    /// Order counts twice: the place within a kind gives the file's number, and the place in the
    /// whole list gives start number and motif. An entry added at the end leaves the other files as
    /// they were, while one put in the middle changes those after it. A kind may go on further
    /// down: Biscuit Tin is the seventh of DerbyEasy and becomes DerbyEasy6.
    /// </summary>
    static readonly Entry[] builds =
    [
        new("RaceEasy", "Pebble", Models.Taz, 0, 0, 3, 1, 0),
        new("RaceEasy", "Clover", Models.Hopper, 0, 0, 1, 1, 1),
        new("RaceEasy", "Mailman", Models.Laborer, 0, 1, 0, 3, 0),
        new("RaceEasy", "Barley", Models.Mule, 1, 0, 2, 1, 1),
        new("RaceEasy", "Sandbar", Models.BeachRoach, 0, 1, 7, 3, 0),
        new("RaceEasy", "Foghorn", Models.TwoFiddy, 1, 1, 5, 1, 0),
        new("RaceEasy", "Dandelion", Models.Cricket, 0, 1, 0, 1, 0),
        new("RaceEasy", "Carpool", Models.Inca, 0, 1, 0, 1, 0),
        new("RaceEasy", "Tin Star", Models.Deputy, 1, 1, 3, 1, 0),
        new("RaceMed", "Thicket", Models.Hopper, 0, 3, 8, 3, 3),
        new("RaceMed", "Gravelbelle", Models.Dominion, 0, 2, 6, 4, 2),
        new("RaceMed", "Red Ledger", Models.TwoFiddy, 3, 3, 11, 3, 2),
        new("RaceMed", "Hornet", Models.Edge, 1, 2, 9, 3, 1),
        new("RaceMed", "Old Copper", Models.Mule, 3, 3, 12, 4, 3),
        new("RaceMed", "Longshadow", Models.Mammoth, 0, 3, 10, 3, 2),
        new("RaceMed", "Firebrand", Models.Warrior, 0, 3, 8, 3, 2),
        new("RaceMed", "Longbonnet", Models.Roamer, 0, 3, 6, 1, 1),
        new("RaceMed", "Woodpanel", Models.Nomad, 0, 3, 11, 1, 1),
        new("RaceMed", "Kestrel", Models.Yoter, 0, 3, 12, 3, 2),
        new("RaceHard", "Quickstep", Models.Taz, 0, 5, 14, 3, 4),
        new("RaceHard", "Widowmaker", Models.Edge, 0, 5, 16, 4, 3),
        new("RaceHard", "Stormglass", Models.Dominion, 0, 5, 18, 3, 4),
        new("RaceHard", "Lodestar", Models.Mammoth, 0, 5, 13, 4, 4),
        new("RaceHard", "Saltwind", Models.BeachRoach, 1, 5, 17, 3, 4),
        new("RaceHard", "Nightwind", Models.Steed, 0, 5, 16, 4, 1),
        new("RaceHard", "Skylark", Models.Venturer, 0, 5, 14, 3, 2),
        new("RaceHard", "Static", Models.MammothEv, 0, 5, 13, 4, 3),
        new("DerbyEasy", "Dent", Models.TwoFiddy, 0, 1, 0, 1, 0),
        new("DerbyEasy", "Lunchbox", Models.Laborer, 0, 0, 1, 1, 0),
        new("DerbyEasy", "Rustbucket", Models.Mule, 2, 1, 5, 1, 1),
        new("DerbyEasy", "Scrapper", Models.Mammoth, 0, 0, 3, 1, 1),
        new("DerbyEasy", "Payday", Models.Foreman, 0, 0, 0, 1, 0),
        new("DerbyEasy", "Milk Run", Models.Shiga, 0, 0, 0, 3, 0),
        new("DerbyMed", "Doorstop", Models.Dominion, 0, 3, 8, 3, 2),
        new("DerbyMed", "Anvil", Models.Hauler, 0, 2, 6, 3, 2),
        new("DerbyMed", "Bramble", Models.Mule, 5, 3, 12, 4, 2),
        new("DerbyMed", "Coalface", Models.Mammoth, 0, 3, 4, 3, 2),
        new("DerbyMed", "Chimney Sweep", Models.Journeyman, 2, 2, 6, 3, 2),
        new("DerbyMed", "Tailgater", Models.Fullsize5, 7, 3, 8, 3, 2),
        new("DerbyMed", "Pathfinder", Models.Scout, 0, 3, 12, 3, 2),
        new("DerbyHard", "Gatecrasher", Models.Hauler, 0, 5, 15, 4, 4),
        new("DerbyHard", "Black Ram", Models.TwoFiddy, 4, 5, 16, 3, 4),
        new("DerbyHard", "Thunderhead", Models.Dominion, 0, 5, 18, 4, 4),
        new("DerbyHard", "Last Word", Models.Mammoth, 0, 5, 13, 3, 4),
        new("DerbyHard", "Heavyweight", Models.G8k, 0, 5, 16, 4, 4),
        new("DerbyHard", "Night Watch", Models.Sentinel, 1, 5, 15, 3, 4),
        new("DerbyHard", "Doomsday", Models.Guardian, 0, 3, 0, 1, 1),
        // Small ones, for players whose own vehicle is small.
        new("DerbyEasy", "Biscuit Tin", Models.Yoter, 0, 0, 1, 1, 0),
        new("DerbyEasy", "Bumper Car", Models.Taz, 0, 0, 3, 1, 0),
        new("DerbyEasy", "Sardine", Models.Hopper, 0, 0, 1, 1, 1),
        new("DerbyEasy", "Tomato", Models.Warrior, 0, 0, 2, 1, 0),
        // Those whom a mission names ("against" in its level's missions.txt).
        new("Parcel", "Pronto 1", Models.Dominion, 0, 1, 25, 1, 1, "6b2a94"),
        new("Parcel", "Pronto 2", Models.Dominion, 0, 1, 25, 1, 1, "6b2a94"),
        new("Parcel", "Pronto 3", Models.Dominion, 0, 1, 25, 1, 1, "6b2a94"),
        new("Gentlemen", "The Baron", Models.Roamer, 0, 1, 46, 1, 1, "12301f"),
        new("Gentlemen", "The Colonel", Models.Nomad, 0, 1, 46, 1, 1, "5c1020"),
        new("Gentlemen", "The Professor", Models.Steed, 0, 1, 46, 1, 1, "101319"),
        new("LentRace", "Firefly", Models.Edge, 0, 2, 9, 3, 1),
        new("LentCrawl", "Goat", Models.Rocky, 0, 2, 8, 3, 3),
    ];

    public static int Run()
    {
        // Both folders are emptied before anything is written, whatever the files in them are
        // called. Otherwise a kind that has become shorter would keep its old last builds, since
        // their numbers would not be overwritten.
        foreach (string folder in (string[])["Rivals", "Lent"])
        {
            Directory.CreateDirectory(Path.Combine(Resources.Folder, folder));
            foreach (string old in Directory.GetFiles(Path.Combine(Resources.Folder, folder)))
                File.Delete(old);
        }
        // GroupBy keeps the list's order within each kind, and Index counts from 0, so Pebble
        // becomes RaceEasy0 and Clover RaceEasy1. The kind's beginning alone decides on the
        // folder: LentRace goes to Lent, everything without that beginning to Rivals.
        foreach (IGrouping<string, Entry> kind in builds.GroupBy(static build => build.Kind))
        foreach ((int number, Entry entry) in kind.Index())
            File.WriteAllBytes(
                Path.Combine(
                    Resources.Folder,
                    kind.Key.StartsWith("Lent") ? "Lent" : "Rivals",
                    $"{kind.Key}{number}.bytes"
                ),
                RecordWriter.Write(Make(entry))
            );
        return 0;
    }

    /// <summary>Gloss of paint that was chosen for a build.</summary>
    const float Polished = 0.85f;

    static VehiclePreset Make(Entry entry)
    {
        // One Level serves three upgrades. PriceList has room for suspension levels 0 to 5 and
        // wheel levels 0 to 10, so Level should stay within 0 to 5: Quickstep's 5 gives its wheels
        // 10.
        VehiclePreset build = new((int)entry.Model, true, entry.Variant)
        {
            // By the beginning the game knows that the parts are chosen.
            vehicleName = "AI_" + entry.Name,
            engineUpgradeLevel = entry.Level,
            suspensionUpgradeLevel = entry.Level,
            wheelUpgradeLevel = 2 * entry.Level,
        };
        PutOnWheels(build, entry.Rims, entry.Tyres, entry.Size);
        (DefaultAttachmentData.AttachmentCategories Category, int Id)[] extras = entry.Model switch
        {
            Models.TwoFiddy or Models.Mule => [(Front, 1)],
            Models.Hauler => [(Front, 13)],
            Models.Mammoth => [(Mid, 8), (Cages, 0)],
            Models.Dominion => [(Mid, 4)],
            Models.BeachRoach => [(Cages, 1)],
            _ => [],
        };
        // Extras go by model, not by entry, and only to builds that have been upgraded at all:
        // Barley is a Mule of level 0 and goes without the front part that Old Copper, a Mule of
        // level 3, gets.
        if (entry.Level > 0)
            foreach ((DefaultAttachmentData.AttachmentCategories category, int id) in extras)
                build.SetOwnedAndInstalled((int)category, id, true);
        // An empty text, the default, keeps the paint that the constructor gave. The colour's
        // alpha carries the gloss, not transparency.
        if (entry.Paint != "")
            build.mainColor = new(Color.Parse(entry.Paint).WithAlpha(Polished));
        build.wrapLayers = Livery(entry);
        // Without the long empty tables.
        build.ConvertOldGarbage();
        return build;
    }

    /// <summary>
    /// Race builds take these in turn by their place in the list, so adding, removing or moving a
    /// name gives many of them another picture. Each must be a picture in the wrap catalogue,
    /// because Liveries looks for names it doesn't find there among the fonts.
    /// </summary>
    static readonly string[] racing =
    [
        "Sunset",
        "Speed",
        "HotRod",
        "Chequers",
        "Swoosh",
        "Mountains",
        "Claws",
    ];
    /// <summary>
    /// The same for derby builds, with a turn of six instead of seven: Dent, at place 27, gets 27 %
    /// 6 = 3, the Shark.
    /// </summary>
    static readonly string[] rough =
    [
        "Hazard",
        "Splinter",
        "MudSpray",
        "Shark",
        "Dazzle",
        "Scratches",
    ];

    /// <summary>What a parcel service paints on its trucks.</summary>
    static List<WrapLayerInfo> Firm() =>
        [
            Liveries.Side("TwoTone", 0, 3.2f, 0, "f4f1e6"),
            Liveries.Words("PRONTO", "RussoOne", 0.12f, 1.5f, 0.1f, "f0641e"),
        ];

    /// <summary>A start number on both doors, and what its driver likes.</summary>
    static List<WrapLayerInfo> Livery(Entry entry)
    {
        // The firm's trucks all look alike and carry no start number, so this comes before
        // anything that depends on the place in the list.
        if (entry.Kind == "Parcel")
            return Unnamed(Firm());
        // Records compare by value, so this finds the first entry with equal contents. Two entries
        // alike in everything would share a number; different names keep them apart.
        int number = Array.IndexOf(builds, entry);
        bool races = entry.Kind.StartsWith("Race");
        // Kinds such as Gentlemen and LentRace end here with bare paint. LentRace contains Race
        // but doesn't begin with it, so it doesn't count as a racer.
        if (!races && !entry.Kind.StartsWith("Derby"))
            return [];
        string[] motifs = races ? racing : rough;
        // Motif first, then the roundel, then the digits that the loop adds at the roundel's
        // height. Thicket, at place 9, gets 9 % 7 = 2, the HotRod.
        List<WrapLayerInfo> livery =
        [
            Liveries.Side(motifs[number % motifs.Length], 0, 2.9f),
            Liveries.Side("Roundel", 0.05f, 0.6f),
        ];
        // Start numbers begin at 3, so the first seven places have one digit and later ones two.
        string digits = $"{number + 3}";
        for (int i = 0; i < digits.Length; i++)
        {
            // Spreads the digits evenly around the middle, 0.26 apart. One digit gets 0; two get
            // -0.13 and 0.13.
            float off = 0.13f * (2 * i + 1 - digits.Length);
            // Forwards on the left side is to the left.
            livery.Add(Liveries.Side($"Number{digits[i]}", 0.05f, 0.4f, 0.05f - off));
            // A single digit can simply be mirrored to the other side. With two, mirroring would
            // keep each at the same distance ahead, and 12 would read 21 on the right, so that
            // side gets layers of its own below.
            livery[^1].mirror = digits.Length == 1;
            livery[^1].mirrorFlip = true;
            if (digits.Length == 1)
                continue;
            WrapLayerInfo right = livery[^1].Clone();
            // Forwards is to the right on this side, so the offset is added instead of subtracted.
            // For 12 the 1 lies at 0.18 on the left and -0.08 on the right, the 2 the other way
            // round. The height 0.3 is what Side makes of 0.05, and x and the turn have the
            // opposite sign of Side's.
            right.localPosition = new(1, 0.3f, 0.05f + off);
            right.localRotation = new(Angles.ToRotation(0, -90, 0));
            livery.Add(right);
        }
        return Unnamed(livery);
    }

    /// <summary>The game gives layers their ids when it reads the build; new ones here would change the files each time.</summary>
    static List<WrapLayerInfo> Unnamed(List<WrapLayerInfo> livery)
    {
        // Changes the layers themselves and hands back the same list, so it must come after the
        // last layer is added.
        foreach (WrapLayerInfo layer in livery)
            layer.layerGuid = null;
        return livery;
    }

    /// <summary>
    /// Front and rear always get the same. The rim is stored twice, as a plain number and as a pair
    /// with 0, and both must name the same one.
    /// </summary>
    internal static void PutOnWheels(VehiclePreset build, int rims, int tyres, int size)
    {
        build.installedRims = build.installedRearRims = rims;
        build.installedTires = build.installedRearTires = tyres;
        build.tireLevel = build.tireRearLevel = size;
        build.installedRim = build.installedRearRim = new(rims, 0);
    }
}
