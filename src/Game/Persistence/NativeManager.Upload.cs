namespace Vostrane.Game;

/// <summary>Uploads saves to the player's account.</summary>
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
    /// Whether the save is newer than the account's copy. This is false until that copy has been downloaded, because an
    /// upload could overwrite progress made on another machine.
    /// </summary>
    bool IsNewerThanCopy() =>
        BackendLogin.Instance.AccountFiles.downloadedFiles
        && (Download<PlayerData3>("playerData3")?.Version ?? -1) < PlayerData3.Version
        && (Download<PlayerGarageData>("garageData")?.Version ?? -1) < garageData.Version;
}
