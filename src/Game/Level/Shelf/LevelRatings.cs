namespace Vostrane.Game;

/// <summary>Stars that the player gave to other players' levels, stored by level id so that they can be shown again.</summary>
public static class LevelRatings
{
    static string File => Path.Combine(DataFolder.Path, "myMapRates.dat");

    /// <summary>Stars that the player gave a level, 1 to 5, or 0 for none.</summary>
    public static int Of(string id) => Read().GetValueOrDefault(id);

    /// <summary>Rates a level. The stars are also stored on this machine, even if the service can't be reached.</summary>
    public static void Rate(string id, int stars)
    {
        Dictionary<string, int> all = Read();
        all[id] = stars;
        LevelShelf.Replace(File, RecordWriter.Write(all));
        LevelCatalogue.Rate(id, stars);
    }

    static Dictionary<string, int> Read()
    {
        try
        {
            return System.IO.File.Exists(File)
                ? RecordReader.Read<Dictionary<string, int>>(System.IO.File.ReadAllBytes(File))
                : [];
        }
        catch (Exception error) when (error is IOException or InvalidDataException)
        {
            Log.Warning($"{File}: {error.Message}");
            return [];
        }
    }
}
