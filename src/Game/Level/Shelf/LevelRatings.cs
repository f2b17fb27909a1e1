namespace Vostrane.Game;

/// <summary>The stars that the player gave to others' levels, by the levels' ids. They are shown again the next time.</summary>
public static class LevelRatings
{
    static string File => Path.Combine(DataFolder.Path, "myMapRates.dat");

    /// <summary>Stars that the player gave a level, 1 to 5, or 0 for none.</summary>
    public static int Of(string id) => Read().GetValueOrDefault(id);

    /// <summary>Gives stars. The player's own note of them stays even if the service can't be reached.</summary>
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
