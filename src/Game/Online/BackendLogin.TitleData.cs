using System.Globalization;

namespace Vostrane.Game;

/// <summary>What the service tells every player of prices, dates and limits.</summary>
public partial class BackendLogin
{
    public int customMapsMaxUploadedPerUser = 10;

    public void ClientGetTitleData() =>
        Client.Ask(
            static player => player.TitleData(),
            HandleTitleData,
            error => Log.Warning($"Got error getting titleData: {error.Report}")
        );

    /// <summary>Takes the values that are there; the others stay as they are.</summary>
    void HandleTitleData(IReadOnlyDictionary<string, string> data)
    {
        if (data.TryGetValue("customMapsMaxUploadedPerUser", out string? maps))
        {
            customMapsMaxUploadedPerUser = Whole(maps);
            LogApi($"Got {customMapsMaxUploadedPerUser} customMapsMaxUploadedPerUser");
        }
    }

    /// <summary>What is no whole number counts as 0.</summary>
    static int Whole(string text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number)
            ? number
            : 0;
}
