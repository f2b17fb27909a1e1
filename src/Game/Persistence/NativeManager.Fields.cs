using System.Reflection;

namespace Vostrane.Game;

/// <summary>Access to the saved records' fields by name, the player's former names, and his vehicles by index.</summary>
public partial class NativeManager
{
    /// <summary>The two-dimensional array from which a row was read last.</summary>
    public static bool[,] tempBool2dArray = new bool[0, 0];

    /// <summary>Finds the first of the saved records that has a field with this name.</summary>
    static (object Record, FieldInfo Field)? Find(string name, bool mainToo)
    {
        object[] records = mainToo
            ? [playerData, playerData2, playerData3]
            : [playerData, playerData2];
        foreach (object record in records)
            if (record.GetType().GetField(name) is { } field)
                return (record, field);
        return null;
    }

    static T Get<T>(string name, bool mainToo) =>
        Find(name, mainToo) is var (record, field)
            ? (T)field.GetValue(record)!
            : throw new ArgumentException($"The player's records have no field {name}.");

    static void Set<T>(string name, T value, bool mainToo)
    {
        if (Find(name, mainToo) is var (record, field))
            field.SetValue(record, value);
    }

    public static bool GetBool(string name) => Get<bool>(name, false);

    public static void SetBool(string name, bool value) => Set(name, value, false);

    public static int GetInt(string name) => Get<int>(name, true);

    public static void SetInt(string name, int value) => Set(name, value, true);

    /// <summary>Returns the two-dimensional array with this name itself, not a copy, or an empty one if there is none.</summary>
    static bool[,] GetBoolArray(string key) =>
        Find(key, true) == null ? new bool[0, 0] : Get<bool[,]>(key, true);

    /// <summary>Returns a copy of one row of a two-dimensional array; empty if there is no array with this name.</summary>
    public static bool[] GetBoolArrayRow(string key, int row)
    {
        tempBool2dArray = GetBoolArray(key);
        var cells = new bool[tempBool2dArray.GetLength(1)];
        for (int column = 0; column < cells.Length; column++)
            cells[column] = tempBool2dArray[row, column];
        return cells;
    }

    /// <summary>Adds a name to the front of the player's former names. Only the latest 30 are kept.</summary>
    public void AddAlias(string name)
    {
        string?[] aliases = PlayerData3.lastAliases;
        Array.Copy(aliases, 0, aliases, 1, aliases.Length - 1);
        aliases[0] = name;
        SaveData(false, false);
    }
}
