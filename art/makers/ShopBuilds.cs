/*
 * Writes ready-made builds as JSON, one file for each entry, holding only what differs from an
 * empty build. Run passes this class's table and liveries to Write, which other makers can call
 * with their own. Write clears the folder's old JSON, has Make assemble each VehiclePreset, turns
 * it into a JSON object and strips the values that an empty preset has too. Make gets its wheels
 * from RivalBuilds and its pictures from the livery table, whose layers it gives ids. An entry's
 * Name is file name, vehicle name and livery key, so it must be unique and fit for a file name.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Vostrane.Engine;
using Vostrane.Game;
using static Vostrane.Game.DefaultAttachmentData;
using Models = Vostrane.Game.DefaultAttachmentData.ReadableVehicleNames;

namespace Vostrane.Makers;

/// <summary>Writes the ready builds that the dealership sells, from this list into content/Shop. Which list offers them, and for what, stands in lists.txt there.</summary>
static class ShopBuilds
{
    /// <summary>Levels are those of engine, suspension, wheels and winch; wheels are rims, tyres and their size.</summary>
    internal sealed record Entry(
        string Name,
        Models Model,
        int Variant,
        string Paint,
        float Gloss,
        (int Engine, int Suspension, int Wheels, int Winch) Levels,
        (int Rims, int Tyres, int Size) Wheels,
        params (AttachmentCategories Category, int Id)[] Extras
    );

    /// <summary>
    /// Short names for the categories that the table uses, so that an entry can say (Front, 1). A
    /// part of another category needs a further one here or the full name.
    /// </summary>
    const AttachmentCategories Front = AttachmentCategories.Front;
    const AttachmentCategories Top = AttachmentCategories.Top;
    const AttachmentCategories Beds = AttachmentCategories.Beds;
    const AttachmentCategories Mid = AttachmentCategories.Mid;

    /// <summary>
    /// Paint is six hexadecimal digits without a prefix, followed by the gloss from 0 to 1. A
    /// part's id is used both as its id and as its place in the category's list, so the two must
    /// agree for each extra.
    /// </summary>
    static readonly Entry[] builds =
    [
        // Crawlers.
        new("PEBBLES", Models.Hopper, 0, "c9a24b", 0.3f, (1, 3, 4, 3), (36, 3, 3)),
        new("MOSSBACK", Models.Taz, 0, "4d6b3a", 0.1f, (2, 4, 5, 4), (52, 3, 4)),
        new("GECKO", Models.BeachRoach, 0, "7fae2e", 0.4f, (2, 5, 7, 2), (45, 5, 4), (Mid, 9)),
        new(
            "BADGER",
            Models.Mule,
            2,
            "5c6670",
            0.2f,
            (3, 5, 7, 6),
            (20, 3, 5),
            (Front, 1),
            (Top, 9)
        ),
        new("GRANITE", Models.Mammoth, 0, "8c8378", 0.1f, (4, 5, 9, 8), (30, 5, 5)),
        new("HIGH GROUND", Models.Scout, 0, "5f6f4a", 0.2f, (3, 5, 6, 5), (20, 3, 4)),
        new("THORNBUSH", Models.Warrior, 0, "2e4a35", 0.3f, (2, 5, 7, 4), (30, 5, 4)),
        // All-rounders.
        new("POSTCARD", Models.Taz, 0, "3f7fa6", 0.4f, (2, 2, 3, 1), (25, 1, 2)),
        new("DUSTY", Models.TwoFiddy, 2, "a8703c", 0.3f, (3, 2, 4, 2), (31, 1, 2), (Front, 1)),
        new(
            "WANDERER",
            Models.Mule,
            1,
            "2f5d50",
            0.7f,
            (3, 3, 4, 3),
            (42, 3, 3),
            (Front, 1),
            (Top, 9)
        ),
        new("MAILBAG", Models.Laborer, 0, "27476e", 0.3f, (3, 2, 4, 1), (26, 1, 2)),
        new(
            "CAMEL",
            Models.Hauler,
            0,
            "b99a6b",
            0.1f,
            (4, 3, 5, 5),
            (2, 3, 2),
            (Front, 0),
            (Beds, 1)
        ),
        new("LODGE", Models.Nomad, 0, "4a2f1c", 0.6f, (3, 3, 4, 2), (42, 1, 2)),
        new("FERRYMAN", Models.Sentinel, 1, "e0d8c0", 0.3f, (3, 3, 4, 3), (31, 3, 3)),
        // Racers.
        new("WASP", Models.Edge, 1, "f2b705", 0.4f, (3, 3, 4, 0), (18, 1, 1), (Mid, 9)),
        new("STREAK", Models.Mule, 5, "c2271d", 0.7f, (4, 3, 5, 0), (28, 1, 2)),
        new("SALTWIND", Models.BeachRoach, 0, "1f8fa3", 0.7f, (5, 4, 6, 0), (53, 4, 3), (Mid, 9)),
        new("MOONSHINE", Models.TwoFiddy, 3, "1d1f24", 0.75f, (5, 4, 6, 0), (37, 1, 2)),
        new("COMET", Models.Dominion, 0, "e6e3da", 0.75f, (6, 5, 7, 0), (29, 4, 3)),
        new("SWALLOW", Models.Steed, 0, "11304f", 0.75f, (5, 4, 5, 0), (37, 1, 1)),
        new("GLOWWORM", Models.MammothEv, 0, "b8e04a", 0.7f, (5, 4, 6, 0), (29, 4, 3)),
        // Brawlers.
        new("RUSTBELT", Models.Laborer, 0, "7a4a2e", 0.05f, (3, 1, 2, 0), (0, 1, 1)),
        new("BLACK RAM", Models.TwoFiddy, 4, "17181a", 0.05f, (4, 3, 4, 0), (16, 3, 3), (Front, 1)),
        new("KNUCKLE", Models.Mammoth, 0, "6e1f1a", 0.1f, (4, 4, 5, 0), (13, 3, 3)),
        new("ANVIL", Models.Hauler, 0, "3a3d40", 0.05f, (5, 4, 5, 0), (15, 3, 3)),
        new("GATECRASHER", Models.Dominion, 0, "d35c12", 0.3f, (6, 5, 6, 0), (47, 4, 4)),
        new("FOUNDRY", Models.Foreman, 4, "8a8d90", 0.05f, (5, 3, 4, 0), (16, 3, 3)),
        new("STRONGBOX", Models.Guardian, 0, "3b4030", 0.05f, (5, 4, 4, 0), (0, 3, 2)),
        // Premium.
        new(
            "SUNDAY BEST",
            Models.Mule,
            6,
            "7d1128",
            1,
            (6, 5, 8, 5),
            (46, 1, 3),
            (Front, 1),
            (Top, 9)
        ),
        new("AURORA", Models.Mammoth, 0, "2c4fa3", 0.9f, (7, 5, 10, 10), (48, 5, 4)),
        new("GRAND TOUR", Models.Roamer, 0, "3a0f18", 0.95f, (6, 5, 8, 0), (46, 1, 2)),
        new("SOVEREIGN", Models.Dominion, 0, "caa24a", 0.95f, (7, 5, 10, 5), (54, 4, 4)),
    ];

    /// <summary>What some of them wear over their paint. Each picture makes a truck dearer, so the cheap ones go without.</summary>
    static readonly Dictionary<string, WrapLayerInfo[]> liveries = new()
    {
        ["GECKO"] = [Liveries.Side("Tribal", 0, 2.6f, 0, "24330d")],
        ["BADGER"] = [Liveries.Side("Contours", 0, 2.8f, 0, "c8d2da")],
        ["GRANITE"] = [Liveries.Side("Mountains", -0.1f, 3, 0, "4e4841")],
        ["THORNBUSH"] = [Liveries.Side("Tiger", 0, 2.8f)],
        ["WANDERER"] = [Liveries.Side("Pines", -0.1f, 3), Liveries.Side("Compass", 0.05f, 0.5f)],
        ["FERRYMAN"] = [Liveries.Side("Mountains", 0, 3, 0, "3a7d7c")],
        ["STREAK"] = [Liveries.Side("Speed", 0, 3)],
        ["SALTWIND"] = [Liveries.Side("Sunset", 0, 2.6f), Liveries.Side("Shark", 0.1f, 0.6f, 0.3f)],
        ["MOONSHINE"] = [Liveries.Side("HotRod", 0, 2.4f, 1.15f, isFlipped: true)],
        ["COMET"] =
        [
            Liveries.Side("Swoosh", 0.15f, 3, 0, "c2271d"),
            Liveries.Words("COMET", "RussoOne", 0.3f, 0.9f, 0, "17181a"),
        ],
        ["SWALLOW"] = [Liveries.Side("Wings", 0.05f, 1.1f)],
        ["GLOWWORM"] = [Liveries.Side("Dots", 0, 2.8f, 0, "1d2a10")],
        ["BLACK RAM"] = [Liveries.Side("Bull", 0.05f, 0.8f, 0.05f, "c9ccd0")],
        ["KNUCKLE"] =
        [
            Liveries.Side("Claws", 0, 2.6f, 0, "17181a"),
            Liveries.Side("Skull", 0.2f, 0.6f),
        ],
        ["GATECRASHER"] = [Liveries.Side("Hazard", 0.1f, 2.8f)],
        ["AURORA"] = [Liveries.Side("Contours", 0.2f, 3.4f, 0, "7fe0cf")],
        ["SOVEREIGN"] = [Liveries.Side("Laurel", 0.25f, 0.9f, 0.05f, "3a2a08")],
    };

    /// <summary>
    /// The livery table is made once, when the class is first used, and Make writes ids into its
    /// layers, so no layer object should be shared between two entries.
    /// </summary>
    public static int Run() => Write("Shop", builds, liveries);

    /// <summary>Writes builds into a folder of content/, in place of those that were there.</summary>
    internal static int Write(
        string contentFolder,
        Entry[] builds,
        Dictionary<string, WrapLayerInfo[]> liveries
    )
    {
        // Comes before the first preset is made, as PriceList does it before it reads the
        // vehicles' data.
        ModelTemplates.Install();
        string folder = Path.Combine(Resources.Folder, contentFolder);
        Directory.CreateDirectory(folder);
        // Only JSON is deleted: lists.txt, which says what is offered and for how much, lies in
        // the same folder and has to survive.
        foreach (string old in Directory.GetFiles(folder, "*.json"))
            File.Delete(old);
        // The measure for what can be left out. Files depend on it: if a new preset's values
        // change, omitted ones are read back as the new values, so the builds have to be written
        // again.
        JsonObject empty = Json(new VehiclePreset());
        foreach (Entry entry in builds)
        {
            // An empty build's values are left out: reading puts them back.
            JsonObject text = Json(Make(entry, liveries.GetValueOrDefault(entry.Name)));
            // Goes through the empty build's names, not the text's own, because a JSON object
            // can't be changed while it is being enumerated. Only values at the top are compared,
            // each as a whole: an array that differs in one place is written in full. A name
            // missing from the text counts as null, and removing it does nothing.
            foreach ((string name, JsonNode? value) in empty)
                if (JsonNode.DeepEquals(value, text[name]))
                    text.Remove(name);
            File.WriteAllText(Path.Combine(folder, entry.Name + ".json"), text.ToJsonString());
        }
        return 0;

        // Goes through the text that BuildJson writes, so that both sides of the comparison have
        // the form that ends up in the file.
        static JsonObject Json(VehiclePreset build) =>
            JsonSerializer.Deserialize<JsonObject>(BuildJson.Write(build))!;
    }

    /// <summary>
    /// Starts from the model and variant with their own parts, then lays the entry's choices on
    /// top. A null livery means that the table has none for this name, and the build's layers stay
    /// untouched.
    /// </summary>
    static VehiclePreset Make(Entry entry, WrapLayerInfo[]? livery)
    {
        VehiclePreset build = new((int)entry.Model, true, entry.Variant)
        {
            vehicleName = entry.Name,
            mainColor = Paint(entry),
            engineUpgradeLevel = entry.Levels.Engine,
            suspensionUpgradeLevel = entry.Levels.Suspension,
            wheelUpgradeLevel = entry.Levels.Wheels,
        };
        // The winch has no field of its own like the other three levels, but a place in the array
        // of auxiliary values, so it can't stand in the initialiser above.
        build.auxValues[AuxIndex.WinchLevel] = entry.Levels.Winch;
        RivalBuilds.PutOnWheels(build, entry.Wheels.Rims, entry.Wheels.Tyres, entry.Wheels.Size);
        foreach ((AttachmentCategories category, int id) in entry.Extras)
        {
            // What it takes the place of lies in the garage.
            AttachmentDataContainerNonSo[] parts = VehicleDataContainer
                .For(build.modelId)
                .attachmentDataCollection.attachmentDatas[(int)category]
                .attachments;
            // Parts with the same nonExclusiveID exclude each other. For BADGER's (Front, 1), each
            // front part that shares the id of parts[1] is taken off but stays owned if it was,
            // while those with another id are left as they are.
            foreach (AttachmentDataContainerNonSo part in parts)
                if (part.attachmentInfo.nonExclusiveID == parts[id].attachmentInfo.nonExclusiveID)
                    build.SetPart(
                        (int)category,
                        part.attachmentId,
                        build.Owns((int)category, part.attachmentId),
                        false
                    );
            // Must follow the loop, which takes off the chosen part as well, since it belongs to
            // its own group. The other way round the build would end up without it.
            build.SetOwnedAndInstalled((int)category, id, true);
        }
        if (livery is not null)
        {
            // A new list, but of the table's own layer objects, so the ids set below go to these
            // too. COMET's two layers become COMET 1 and COMET 2; the number keeps them apart
            // within one build.
            build.wrapLayers = [.. livery];
            // The same at each writing.
            for (int i = 0; i < livery.Length; i++)
                livery[i].layerGuid = $"{entry.Name} {i + 1}";
        }
        // Without the long empty tables.
        build.ConvertOldGarbage();
        return build;
    }

    /// <summary>
    /// Reads rrggbb and scales each colour to a share of 255: c9a24b gives 201, 162 and 75, so
    /// about 0.79, 0.64 and 0.29, with PEBBLES' gloss of 0.3 as the fourth value.
    /// </summary>
    static SerializableColor Paint(Entry entry)
    {
        // Throws on anything but hexadecimal digits, such as a leading #, so a mistyped colour
        // stops the run. By then the old files are gone and only the entries before it are
        // written.
        int rgb = Convert.ToInt32(entry.Paint, 16);
        return new((rgb >> 16) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f, entry.Gloss);
    }
}
