/*
 * Joins two hand-kept tables, one of trucks and one of the wrap layers they wear, and hands both
 * to ShopBuilds.Write, which turns them into builds. The tables are tied together by the truck's
 * name, which is the first value of an entry in one and the key in the other. Both are filled
 * once, before Run first reads them, and don't change afterwards. A new truck is therefore a
 * matter of data: an entry in builds, and its layers under the same name in liveries.
 */
using Vostrane.Game;
using static Vostrane.Game.DefaultAttachmentData.AttachmentCategories;
using Models = Vostrane.Game.DefaultAttachmentData.ReadableVehicleNames;

namespace Vostrane.Makers;

/// <summary>Writes the builds that stand in the truck show of a player without a server, from this list into content/Show. Who has made them stands in makers.txt there.</summary>
static class ShowBuilds
{
    /// <summary>
    /// Names have to be unique, since they are the keys of liveries; models needn't be, as
    /// Dominion, Mule, Taz and Mammoth each stand in two entries. After seven fixed values come
    /// pairs of an attachment category and a number, as many as the truck needs: none for BLUEBIRD,
    /// one for HONEYCOMB, two for NIGHT HERON. Categories and models are checked by the compiler,
    /// but the numbers beside them aren't. Colours are six hexadecimal digits without a leading #.
    /// </summary>
    static readonly ShopBuilds.Entry[] builds =
    [
        new(
            "NIGHT HERON",
            Models.Dominion,
            0,
            "16233f",
            0.9f,
            (7, 5, 10, 5),
            (54, 4, 5),
            (Front, 6),
            (Hoods, 2)
        ),
        new(
            "OLD FAITHFUL",
            Models.Mule,
            0,
            "8fb5a4",
            0.7f,
            (5, 4, 7, 5),
            (46, 1, 3),
            (Top, 11),
            (Front, 4)
        ),
        new(
            "SANDPIPER",
            Models.BeachRoach,
            0,
            "e8c07a",
            0.5f,
            (6, 5, 8, 0),
            (53, 4, 4),
            (Mid, 9),
            (Headlights, 5)
        ),
        new(
            "TIN WHISTLE",
            Models.Taz,
            0,
            "b8472a",
            0.4f,
            (5, 5, 8, 5),
            (36, 5, 4),
            (Top, 3),
            (Mid, 12)
        ),
        new(
            "MIDNIGHT OIL",
            Models.TwoFiddy,
            3,
            "101114",
            0.95f,
            (6, 5, 8, 3),
            (37, 4, 4),
            (Front, 1)
        ),
        new("HONEYCOMB", Models.Edge, 1, "f0a81c", 0.6f, (6, 5, 7, 0), (18, 4, 3), (Mid, 9)),
        new(
            "GRIZZLY",
            Models.Mammoth,
            0,
            "5a3d26",
            0.15f,
            (6, 5, 10, 10),
            (30, 5, 5),
            (Front, 4),
            (Top, 5)
        ),
        new("BLUEBIRD", Models.Steed, 0, "2a6fc9", 0.95f, (7, 5, 8, 0), (29, 1, 2)),
        new("CARGO CULT", Models.Hauler, 0, "6b7a3f", 0.1f, (6, 5, 9, 8), (15, 5, 5), (Beds, 1)),
        new("PAPER TIGER", Models.Warrior, 0, "e07b1f", 0.4f, (6, 5, 9, 5), (45, 5, 4)),
        new("SNOWBLIND", Models.MammothEv, 0, "e9eef2", 0.85f, (7, 5, 8, 0), (48, 4, 4)),
        new("TUMBLEWEED", Models.Scout, 0, "b08a55", 0.1f, (5, 5, 8, 6), (20, 5, 4)),
        new("FIRST MATE", Models.Nomad, 0, "0f4c5c", 0.7f, (5, 4, 6, 4), (42, 3, 3)),
        new(
            "LOUDMOUTH",
            Models.Mule,
            5,
            "d4145a",
            0.8f,
            (7, 5, 8, 0),
            (28, 4, 4),
            (Hoods, 2),
            (Top, 4)
        ),
        new("TOADSTOOL", Models.Hopper, 0, "a3201c", 0.3f, (4, 5, 8, 5), (52, 5, 4)),
        new("GOLD DUST", Models.Roamer, 0, "c59b3f", 0.95f, (7, 5, 8, 0), (46, 1, 3)),
        new("RIVERBOAT", Models.Sentinel, 1, "2f6f62", 0.5f, (5, 5, 8, 8), (31, 5, 4)),
        new("BONFIRE", Models.Dominion, 0, "1b1b1d", 0.3f, (7, 5, 9, 0), (47, 4, 5), (Top, 3)),
        new("LITTLE SISTER", Models.Rocky, 0, "f2b8c6", 0.6f, (5, 5, 8, 4), (8, 3, 3)),
        new("GREY GOOSE", Models.Yoter, 0, "9aa3a8", 0.7f, (6, 5, 8, 5), (25, 3, 4)),
        new(
            "DRY THUNDER",
            Models.Mammoth,
            0,
            "6a1b9a",
            0.7f,
            (7, 5, 10, 8),
            (13, 5, 5),
            (Top, 16),
            (Mid, 8)
        ),
        new("MILESTONE", Models.Laborer, 0, "e4dcc4", 0.4f, (5, 4, 7, 4), (26, 3, 3)),
        new(
            "KINGFISHER",
            Models.Taz,
            0,
            "0e8a8a",
            0.8f,
            (6, 5, 8, 5),
            (14, 3, 4),
            (Front, 4),
            (Top, 4)
        ),
        new("LAST ORDERS", Models.Foreman, 4, "274029", 0.5f, (6, 4, 6, 5), (16, 3, 3)),
    ];

    /// <summary>
    /// Keys must repeat the names in builds letter for letter, because the dictionary tells upper
    /// from lower case; a truck is renamed in both tables or loses its match. A key that is written
    /// twice doesn't throw here, since these are index assignments: the later one replaces the
    /// earlier. Each value is an array, so a truck can have several layers in a set order, as
    /// GRIZZLY has Pines and then Bear. BONFIRE gives no colour and so has to pass isFlipped by
    /// name.
    /// </summary>
    static readonly Dictionary<string, WrapLayerInfo[]> liveries = new()
    {
        ["NIGHT HERON"] = [Liveries.Side("NightSea", 0.1f, 3.2f)],
        ["OLD FAITHFUL"] = [Liveries.Side("TwoTone", 0, 3.2f, 0, "f3ead2")],
        ["SANDPIPER"] = [Liveries.Side("Dunes", 0, 2.6f)],
        ["TIN WHISTLE"] = [Liveries.Side("FourByFour", 0, 0.9f, 0.2f, "f4e9d8")],
        ["MIDNIGHT OIL"] = [Liveries.Side("HotRodLines", 0, 2.6f, 0.9f, "d9a441", true)],
        ["HONEYCOMB"] = [Liveries.Side("Dots", 0, 2.6f, 0, "2b1d05")],
        ["GRIZZLY"] = [Liveries.Side("Pines", 0, 3), Liveries.Side("Bear", 0.15f, 0.8f)],
        ["BLUEBIRD"] = [Liveries.Side("Swoosh", 0.05f, 3, 0, "f2f4f7")],
        ["CARGO CULT"] = [Liveries.Side("Woodland", 0.1f, 3.2f)],
        ["PAPER TIGER"] = [Liveries.Side("Tiger", 0, 2.8f)],
        ["SNOWBLIND"] = [Liveries.Side("Summit", 0.1f, 3, 0, "3f7fb0")],
        ["TUMBLEWEED"] = [Liveries.Side("Trail", 0, 2.6f, 0, "5a3f20")],
        ["FIRST MATE"] = [Liveries.Side("Compass", 0.05f, 0.8f, 0.1f, "f0dca8")],
        ["LOUDMOUTH"] =
        [
            Liveries.Side("PaintSplat", 0, 2.2f, 0, "12c2c9"),
            Liveries.Words("LOUDMOUTH", "RussoOne", 0.1f, 1.2f),
        ],
        ["TOADSTOOL"] = [Liveries.Side("Dots", 0, 2.2f, 0, "f7f2e8")],
        ["GOLD DUST"] = [Liveries.Side("Laurel", 0.05f, 0.8f, 0.05f, "3a2a08")],
        ["RIVERBOAT"] = [Liveries.Side("Mountains", 0, 3, 0, "d8e2c4")],
        ["BONFIRE"] = [Liveries.Side("HotRod", 0.1f, 3, 0.8f, isFlipped: true)],
        ["LITTLE SISTER"] = [Liveries.Side("Heart", 0, 0.5f, 0.1f, "c2185b")],
        ["GREY GOOSE"] = [Liveries.Side("Wings", 0.05f, 1.2f, 0.05f, "22303a")],
        ["DRY THUNDER"] = [Liveries.Side("Bolt", 0.1f, 1.2f, 0.1f, "ffd23f")],
        ["MILESTONE"] = [Liveries.Side("Rally", 0, 2.6f)],
        ["KINGFISHER"] = [Liveries.Side("Chevrons", 0, 2.4f, 0, "f08a24")],
        ["LAST ORDERS"] = [Liveries.Side("Stag", 0.05f, 0.8f, 0.1f, "e3c77a")],
    };

    /// <summary>
    /// The number that ShopBuilds.Write returns goes back to the caller unchanged.
    /// </summary>
    public static int Run() => ShopBuilds.Write("Show", builds, liveries);
}
