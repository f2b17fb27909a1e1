using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>The stars that the player has given in the truck show. Every ten vehicles that he rates bring him gold.</summary>
public sealed class ShowVotes
{
    /// <summary>Gold that the player gets for every ten vehicles that he has rated.</summary>
    public const int Reward = 30;

    readonly Dictionary<string, int> myRatings = Load();

    /// <summary>
    /// Number of vehicles that the player has rated since the game started, without those that he had rated before.
    /// </summary>
    int reviewCounter;

    static string FilePath => Path.Combine(DataFolder.Path, "myRates.dat");

    /// <summary>Reads the stored ratings. A damaged file counts as an empty one.</summary>
    static Dictionary<string, int> Load()
    {
        try
        {
            if (!NativeManager.isUnsaved && File.Exists(FilePath))
                return RecordReader.Read<Dictionary<string, int>>(File.ReadAllBytes(FilePath));
        }
        catch (Exception error) when (error is IOException or InvalidDataException)
        {
            Log.Warning($"The stars given so far can't be read: {error.Message}");
        }
        return [];
    }

    /// <summary>The stars that the player gave an entry, 0 for none.</summary>
    public int Of(string id) => myRatings.GetValueOrDefault(id);

    /// <summary>
    /// Rates an entry in the truck show. Every tenth new rating brings a reward. Returns how many ratings count towards the
    /// next reward (0 right after a reward), or null if the player had rated this entry before.
    /// </summary>
    /// <param name="told">Called with the entry and its new votes.</param>
    public int? Rate(string id, int stars, Action<PlayerItem> told)
    {
        bool isNew = !myRatings.ContainsKey(id);
        if (BackendLogin.Instance.IsYoung)
            Note(id, stars);
        else
            Give(id, stars, told);
        if (!isNew)
            return null;
        int done = ++reviewCounter % 10;
        if (done == 0)
            BackendLogin.Instance.Rewards.RewardRatings();
        return done;
    }

    /// <summary>Notes that the player has bought a copy of a winning vehicle, which counts as a rating of five stars.</summary>
    public void Own(string id)
    {
        TruckShow.Own(id);
        Note(id, 5);
    }

    /// <summary>Sends a rating to the service and stores it locally.</summary>
    void Give(string id, int stars, Action<PlayerItem> told)
    {
        BackendLogin.Instance.Client.AskItems(
            items => items.Rate(id, stars),
            told,
            BackendClient.OnErrorShared
        );
        Note(id, stars);
    }

    void Note(string id, int stars)
    {
        myRatings[id] = stars;
        if (NativeManager.isUnsaved)
            return;
        try
        {
            LevelShelf.Replace(FilePath, RecordWriter.Write(myRatings));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The stars can't be stored: {error.Message}");
        }
    }
}
