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
    /// Who went on without waiting for the account's copy must not write over what he may have done elsewhere: then it
    /// stays for the next start.
    /// </summary>
    bool IsNewerThanCopy() =>
        BackendLogin.Instance.AccountFiles.downloadedFiles
        && (Download<PlayerData3>("playerData3")?.Version ?? -1) < PlayerData3.Version
        && (Download<PlayerGarageData>("garageData")?.Version ?? -1) < garageData.Version;
}
