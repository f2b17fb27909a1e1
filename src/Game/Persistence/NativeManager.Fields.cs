using System.Reflection;

namespace Vostrane.Game;

/// <summary>The records' fields by name, the names the player has used, and vehicles by their place.</summary>
public partial class NativeManager
{
    /// <summary>The grid that the last row was taken from.</summary>
    public static bool[,] tempBool2dArray = new bool[0, 0];

    /// <summary>The first of the records that has a field of that name, with the field.</summary>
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

    /// <summary>The grid itself, not a copy; an empty one if there is none of that name.</summary>
    static bool[,] GetBoolArray(string key) =>
        Find(key, true) == null ? new bool[0, 0] : Get<bool[,]>(key, true);

    /// <summary>A copy of one row of a grid; empty if there is no grid of that name.</summary>
    public static bool[] GetBoolArrayRow(string key, int row)
    {
        tempBool2dArray = GetBoolArray(key);
        var cells = new bool[tempBool2dArray.GetLength(1)];
        for (int column = 0; column < cells.Length; column++)
            cells[column] = tempBool2dArray[row, column];
        return cells;
    }

    /// <summary>Puts a name in front of those the player has used; the oldest of 30 drops out.</summary>
    public void AddAlias(string name)
    {
        string?[] aliases = PlayerData3.lastAliases;
        Array.Copy(aliases, 0, aliases, 1, aliases.Length - 1);
        aliases[0] = name;
        SaveData(false, false);
    }
}
