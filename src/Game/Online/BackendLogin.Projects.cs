namespace Vostrane.Game;

/// <summary>Reports restoration projects to the account.</summary>
public partial class BackendLogin
{
    /// <summary>A track of special missions is done, or its vehicle was bought.</summary>
    public void StartSpecialMissionComplete(string id)
    {
        if (!LoggedIn)
            return;
        LogApi($"Starting Special Mission Complete {id}");
        Client.Run(
            "rewardSpecialMissionEnd",
            new() { ["itemId"] = id },
            static result => Log.Detail($"{result}"),
            static error => LogApi($"Failed special mission {error.Message}")
        );
    }
}
