namespace Vostrane.Game;

/// <summary>Hands saves on to the player's account.</summary>
public partial class NativeManager
{
    void Upload(SaveWriter.Stored save)
    {
        BackendLogin backend = BackendLogin.Instance;
        string garage = Convert.ToBase64String(save.Garage);
        backend.AccountFiles.BackupGarageData(garage);
        if (save.LocalOnly || offline && !IsNewerThanCopy())
            return;
        backend.AccountFiles.AddEntityFileAndUpload(
            "playerData3",
            Convert.ToBase64String(save.Player)
        );
        backend.AccountFiles.AddEntityFileAndUpload("garageData", garage);
        backend.AccountFiles.UploadFiles();
        Preferences.SetInt(SharedVersionKey, PlayerData3.Version);
    }

    /// <summary>
    /// Checks that the save is newer than the account's copy. Until that copy is downloaded nothing is uploaded, or progress made
    /// on another machine could be overwritten.
    /// </summary>
    bool IsNewerThanCopy() =>
        BackendLogin.Instance.AccountFiles.downloadedFiles
        && (Download<PlayerData3>("playerData3")?.Version ?? -1) < PlayerData3.Version
        && (Download<PlayerGarageData>("garageData")?.Version ?? -1) < garageData.Version;
}
