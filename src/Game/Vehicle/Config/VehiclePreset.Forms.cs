using System.Runtime.InteropServices;

namespace Vostrane.Game;

/// <summary>
/// Converts a build between two formats. While the game runs, owned parts are stored in arrays indexed by id; in files and
/// messages they are lists of ids, which need a tenth of the space.
/// </summary>
public partial class VehiclePreset
{
    const int Rows = 25;
    const int Ids = 100;

    /// <summary>
    /// Returns a copy of the build in the format for files. It shares no data that the game may change while the file is
    /// being written.
    /// </summary>
    internal VehiclePreset ForFile()
    {
        var copy = (VehiclePreset)MemberwiseClone();
        copy.ConvertOldGarbage();
        if (!copy.convertedOldGarbage || convertedOldGarbage)
            return copy;
        copy.auxValues = CopyOf(auxValues);
        copy.setupValues = CopyOf(setupValues);
        copy.frontSuspensionSetup = CopyOf(frontSuspensionSetup);
        copy.rearSuspensionSetup = CopyOf(rearSuspensionSetup);
        copy.ownedFrontSuspensions = CopyOf(ownedFrontSuspensions);
        copy.ownedRearSuspensions = CopyOf(ownedRearSuspensions);
        copy.ownedPrebuiltSuspensions = ownedPrebuiltSuspensions?.ToList();
        copy.frontWheelSetup = CopyOf(frontWheelSetup);
        copy.rearWheelSetup = CopyOf(rearWheelSetup);
        copy.savedWheelHealth = CopyOf(savedWheelHealth);
        copy.savedHits = savedHits?.ToList()!;
        copy.wrapLayers = wrapLayers?.ConvertAll(layer => layer.Clone());
        copy.ownedRimsVar = CopyOf(ownedRimsVar);
        copy.ownedRearRimsVar = CopyOf(ownedRearRimsVar);
        copy.ownedDuallyRimsVar = CopyOf(ownedDuallyRimsVar);
        copy.ownedDuallyRearRimsVar = CopyOf(ownedDuallyRearRimsVar);
        // Front and rear wheels share one list of owned variants for the stock rim, so that a variant bought for one fits
        // both. Make them share a list in the copy too.
        foreach (var (rim, variants) in ownedRimsVar ?? [])
            if (ownedRearRimsVar?.GetValueOrDefault(rim) == variants)
                copy.ownedRearRimsVar![rim] = copy.ownedRimsVar[rim];
        return copy;
    }

    // Builds straight from an old file may lack some arrays.
    static T[] CopyOf<T>(T[]? array) => array == null ? null! : [.. array];

    static Dictionary<int, List<int>> CopyOf(Dictionary<int, List<int>>? rims) =>
        rims?.ToDictionary(rim => rim.Key, rim => rim.Value?.ToList()!)!;

    /// <summary>
    /// Creates empty arrays for the owned and fitted parts, rims and tyres. The game uses these arrays in memory, while files
    /// store lists of ids instead.
    /// </summary>
    public void InitOldGarbage()
    {
        ownedAttachmentsExtensible = new bool[Ids, Ids];
        installedAttachmentsExtensible = new bool[Ids, Ids];
        ownedRims = new bool[Ids];
        ownedTires = new bool[Ids];
        ownedRearRims = new bool[Ids];
        ownedRearTires = new bool[Ids];
        ownedDuallyRims = new bool[Ids];
        ownedDuallyTires = new bool[Ids];
        ownedRearDuallyRims = new bool[Ids];
        ownedRearDuallyTires = new bool[Ids];
        ownedFrontBeadLock = new bool[Ids];
        ownedRearBeadLock = new bool[Ids];
        ownedDuallyBeadlocks = new bool[Ids];
        ownedRearDuallyBeadlocks = new bool[Ids];
    }

    /// <summary>
    /// Empties the arrays of owned and fitted parts, including those of older formats. Called once the parts have been copied
    /// to the lists that files use.
    /// </summary>
    public void DeleteOldGarbage()
    {
        ownedAttachments = installedAttachments = [];
        ownedFrontAttachments =
            ownedRearAttachments =
            ownedMidAttachments =
            ownedTopAttachments =
                [];
        ownedMiscAttachments = ownedHeadlightsAttachments = [];
        installedFrontAttachments =
            installedRearAttachments =
            installedMidAttachments =
            installedTopAttachments =
                [];
        installedMiscAttachments = InstalledHeadlightsAttachments = [];
        ownedRims = ownedTires = ownedRearRims = ownedRearTires = [];
        ownedDuallyRims = ownedDuallyTires = ownedRearDuallyRims = ownedRearDuallyTires = [];
        ownedFrontBeadLock =
            ownedRearBeadLock =
            ownedDuallyBeadlocks =
            ownedRearDuallyBeadlocks =
                [];
        ownedAttachmentsExtensible = new bool[0, 0];
        installedAttachmentsExtensible = new bool[0, 0];
    }

    /// <summary>Converts the build to the format for files. A build without arrays for parts or rims stays unchanged.</summary>
    public void ConvertOldGarbage()
    {
        if (convertedOldGarbage || ownedRims is not { Length: > 0 })
            return;
        if (!HasPartGrids)
            return;
        ownedAttachmentsSparse = ConvertToSparse(ownedAttachmentsExtensible);
        installedAttachmentsSparse = ConvertToSparse(installedAttachmentsExtensible);
        listOwnedRims = ConvertToSparse(ownedRims);
        listOwnedTires = ConvertToSparse(ownedTires);
        listOwnedRearRims = ConvertToSparse(ownedRearRims);
        listOwnedRearTires = ConvertToSparse(ownedRearTires);
        listOwnedDuallyRims = ConvertToSparse(ownedDuallyRims);
        listOwnedDuallyTires = ConvertToSparse(ownedDuallyTires);
        listOwnedRearDuallyRims = ConvertToSparse(ownedRearDuallyRims);
        listOwnedRearDuallyTires = ConvertToSparse(ownedRearDuallyTires);
        listOwnedFrontBeadLock = ConvertToSparse(ownedFrontBeadLock);
        listOwnedRearBeadLock = ConvertToSparse(ownedRearBeadLock);
        listOwnedDuallyBeadlocks = ConvertToSparse(ownedDuallyBeadlocks);
        listOwnedRearDuallyBeadlocks = ConvertToSparse(ownedRearDuallyBeadlocks);
        DeleteOldGarbage();
        convertedOldGarbage = true;
    }

    /// <summary>Converts the build back from the format for files to the one that the game uses.</summary>
    public void ConvertBackToOldGarbage()
    {
        if (!convertedOldGarbage || ownedAttachmentsSparse == null)
            return;
        ownedAttachmentsExtensible = ConvertToDense(ownedAttachmentsSparse, Rows, Ids);
        installedAttachmentsExtensible = ConvertToDense(installedAttachmentsSparse, Rows, Ids);
        ownedRims = ConvertToDense(listOwnedRims, Ids);
        ownedTires = ConvertToDense(listOwnedTires, Ids);
        ownedRearRims = ConvertToDense(listOwnedRearRims, Ids);
        ownedRearTires = ConvertToDense(listOwnedRearTires, Ids);
        ownedDuallyRims = ConvertToDense(listOwnedDuallyRims, Ids);
        ownedDuallyTires = ConvertToDense(listOwnedDuallyTires, Ids);
        ownedRearDuallyRims = ConvertToDense(listOwnedRearDuallyRims, Ids);
        ownedRearDuallyTires = ConvertToDense(listOwnedRearDuallyTires, Ids);
        ownedFrontBeadLock = ConvertToDense(listOwnedFrontBeadLock, Ids);
        ownedRearBeadLock = ConvertToDense(listOwnedRearBeadLock, Ids);
        ownedDuallyBeadlocks = ConvertToDense(listOwnedDuallyBeadlocks, Ids);
        ownedRearDuallyBeadlocks = ConvertToDense(listOwnedRearDuallyBeadlocks, Ids);
        convertedOldGarbage = false;
    }

    /// <summary>
    /// Converts a grid to lists: for each row, the columns that are true. Rows from 25 on are never used, so they are left
    /// out.
    /// </summary>
    public static List<int>?[]? ConvertToSparse(bool[,]? grid)
    {
        if (grid is not { Length: > 0 })
            return null;
        var lists = new List<int>?[Math.Min(Rows, grid.GetLength(0))];
        for (int row = 0; row < lists.Length; row++)
        {
            lists[row] = SetIn(
                MemoryMarshal.CreateReadOnlySpan(ref grid[row, 0], grid.GetLength(1))
            );
        }
        return lists;
    }

    /// <summary>Returns the indices of the array's true values, in ascending order.</summary>
    public static List<int>? ConvertToSparse(bool[]? array)
    {
        return array is { Length: > 0 } ? SetIn(array) : null;
    }

    static List<int> SetIn(ReadOnlySpan<bool> cells)
    {
        List<int> set = [];
        for (int from = 0; cells[from..].IndexOf(true) is >= 0 and int next; from += next + 1)
            set.Add(from + next);
        return set;
    }

    /// <summary>Returns a grid in which the listed cells are true. Cells outside the grid are logged and left out.</summary>
    public static bool[,] ConvertToDense(List<int>?[]? lists, int totalRows, int totalCols)
    {
        var grid = new bool[totalRows, totalCols];
        for (int row = 0; row < (lists?.Length ?? 0); row++)
            foreach (int id in lists![row] ?? [])
                if (row < totalRows && (uint)id < (uint)totalCols)
                    grid[row, id] = true;
                else
                    Log.Warning($"A build lists part {id} of category {row}, which can't exist");
        return grid;
    }

    /// <summary>Returns an array in which the listed indices are true. Indices outside the array are logged and left out.</summary>
    public static bool[] ConvertToDense(List<int>? list, int totalLength)
    {
        var array = new bool[totalLength];
        foreach (int id in list ?? [])
            if ((uint)id < (uint)totalLength)
                array[id] = true;
            else
                Log.Warning($"A build lists wheel item {id}, which can't exist");
        return array;
    }

    public override string ToString() =>
        $"[Vehicle: id={modelId}, name = {vehicleName}, engineUpgradeLevel={engineUpgradeLevel}, "
        + $"suspensionUpgradeLevel={suspensionUpgradeLevel}, wheelUpgradeLevel={wheelUpgradeLevel}]";
}
