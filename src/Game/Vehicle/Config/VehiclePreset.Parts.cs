using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>
/// A build's bolt-on parts by category and id: which are owned and which are fitted. All changes to them go through these
/// methods.
/// </summary>
public partial class VehiclePreset
{
    public bool Owns(int category, int id) => IsSet(ownedAttachmentsExtensible, category, id);

    public bool Wears(int category, int id) => IsSet(installedAttachmentsExtensible, category, id);

    public IEnumerable<(int Category, int Id)> OwnedParts => PartsIn(ownedAttachmentsExtensible);

    public IEnumerable<(int Category, int Id)> WornParts => PartsIn(installedAttachmentsExtensible);

    static bool IsSet(bool[,] parts, int category, int id) =>
        (uint)category < (uint)parts.GetLength(0)
        && (uint)id < (uint)parts.GetLength(1)
        && parts[category, id];

    static IEnumerable<(int Category, int Id)> PartsIn(bool[,] parts)
    {
        for (int category = 0; category < parts.GetLength(0); category++)
        for (int id = 0; id < parts.GetLength(1); id++)
            if (parts[category, id])
                yield return (category, id);
    }

    public void SetPart(int category, int id, bool isOwned, bool isWorn)
    {
        ownedAttachmentsExtensible[category, id] = isOwned;
        installedAttachmentsExtensible[category, id] = isWorn;
    }

    /// <summary>Makes a part both owned and fitted if state is true, and neither if it is false.</summary>
    public void SetOwnedAndInstalled(int category, int id, bool state) =>
        SetPart(category, id, state, state);

    /// <summary>Makes a part owned, without fitting it.</summary>
    public void Own(int category, int id) => ownedAttachmentsExtensible[category, id] = true;

    internal void Fit(AttachmentCategories category, params ReadOnlySpan<int> ids)
    {
        foreach (int id in ids)
            SetOwnedAndInstalled((int)category, id, true);
    }

    internal void Remove(AttachmentCategories category, params ReadOnlySpan<int> ids)
    {
        foreach (int id in ids)
            SetOwnedAndInstalled((int)category, id, false);
    }

    /// <summary>Index of the light bar on the front or roof parts; -1 for none.</summary>
    public int LightBar(AttachmentCategories place) => auxValues[LightIndex(place)];

    public void FitLightBar(AttachmentCategories place, int light) =>
        auxValues[LightIndex(place)] = light;

    static int LightIndex(AttachmentCategories place) =>
        place == AttachmentCategories.Front
            ? AuxIndex.FrontLightPattern
            : AuxIndex.RoofLightPattern;

    /// <summary>Returns a copy of the grid of fitted parts, for trying out changes.</summary>
    internal bool[,] CopyOfWorn() => (bool[,])installedAttachmentsExtensible.Clone();

    /// <summary>Fits exactly the given parts; removed parts stay owned.</summary>
    internal void Wear(bool[,] parts) => installedAttachmentsExtensible = (bool[,])parts.Clone();

    /// <summary>Copies the owned and fitted parts of another build.</summary>
    internal void TakePartsOf(VehiclePreset other)
    {
        ownedAttachmentsExtensible = (bool[,])other.ownedAttachmentsExtensible.Clone();
        installedAttachmentsExtensible = other.CopyOfWorn();
    }

    /// <summary>Removes all parts that are owned but not fitted.</summary>
    /// <param name="first">Lowest part id to remove: 0 removes all spare parts, and 1 keeps the first part of each category.</param>
    internal void GiveUpSpares(int first)
    {
        foreach ((int category, int id) in OwnedParts)
            if (id >= first && !Wears(category, id))
                ownedAttachmentsExtensible[category, id] = false;
    }

    /// <summary>Whether the build stores its parts in the current format, as grids by category and id.</summary>
    bool HasPartGrids =>
        ownedAttachmentsExtensible is { Length: > 0 }
        && installedAttachmentsExtensible is { Length: > 0 };

    /// <summary>Creates the grids of parts for a build from before the current format.</summary>
    internal void MakePartGrids()
    {
        ownedAttachmentsExtensible ??= new bool[0, 0];
        installedAttachmentsExtensible ??= new bool[0, 0];
        Enlarge(ref ownedAttachmentsExtensible);
        Enlarge(ref installedAttachmentsExtensible);
    }
}
