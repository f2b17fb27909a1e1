using System.Runtime.CompilerServices;
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

/// <summary>Builds for tests, and the garage rules over the real rim catalogue.</summary>
static class Builds
{
    public static GarageManager Garage()
    {
        var garage = new GarageManager();
        return garage;
    }

    /// <summary>A build as a reader makes it from a file that is older than every field but the first ones.</summary>
    public static VehiclePreset FromOldFile(int model)
    {
        var build = (VehiclePreset)RuntimeHelpers.GetUninitializedObject(typeof(VehiclePreset));
        build.modelId = model;
        build.ownedRims = new bool[20];
        build.ownedTires = new bool[20];
        build.ownedAttachments = new bool[150];
        build.installedAttachments = new bool[150];
        build.auxValues = new int[10];
        build.setupValues = new int[11];
        build.vehicleName = "OLD";
        return build;
    }

    /// <summary>Parts from a list such as "Top 14, Rear 0".</summary>
    public static IEnumerable<(AttachmentCategories Category, int Id)> Parts(string list) =>
        from part in list.Split(", ", StringSplitOptions.RemoveEmptyEntries)
        let words = part.Split(' ')
        select (Enum.Parse<AttachmentCategories>(words[0]), int.Parse(words[1]));

    /// <summary>Whether a part is both owned and fitted; an error if it is only one of them.</summary>
    public static bool Has(this VehiclePreset build, AttachmentCategories category, int id)
    {
        bool owned = build.Owns((int)category, id);
        Assert.Equal(owned, build.Wears((int)category, id));
        return owned;
    }
}
