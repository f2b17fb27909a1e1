using System.Text;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>
/// Copies of the player's files in the account service. They are downloaded after the login, and uploaded again after saves.
/// </summary>
public sealed partial class AccountFiles(BackendLogin account)
{
    /// <summary>Least number of seconds of game time between two uploads.</summary>
    const float UploadInterval = 15;

    /// <summary>
    /// Newest content of each file by name, either downloaded or waiting for its upload. Null while it is being downloaded.
    /// </summary>
    public readonly Dictionary<string, string?> _entityFileJson = [];

    /// <summary>
    /// Number of downloads and uploads in progress. Uploads only start at 0. A download that has failed stays counted, so
    /// that no upload can overwrite the file that the game couldn't read.
    /// </summary>
    internal int GlobalFileLock;

    /// <summary>True if the service couldn't list the player's files, so that none were downloaded.</summary>
    public bool offlineMode;

    /// <summary>True once the player's files have been downloaded from the service, or the download has been given up.</summary>
    public bool downloadedFiles;

    /// <summary>True during an upload. Scene changes wait for its end.</summary>
    public bool uploading;

    /// <summary>
    /// Names of the files that each upload sends. The daily backup is removed from the list once it has been uploaded.
    /// </summary>
    readonly List<string> uploadQueue = [];

    /// <summary>
    /// Game time in seconds at which the last successful upload ended. Failed uploads don't change it, so they don't delay
    /// the next one.
    /// </summary>
    float lastUploadTime;

    internal void LoadAllFiles()
    {
        if (GlobalFileLock != 0)
            throw new InvalidOperationException("Another file operation is still running.");
        GlobalFileLock = 1;
        account.Client.Ask(static player => player.Files(), OnGetFileMeta, FileGetError);
    }

    void FileGetError(BackendError error)
    {
        Log.Warning("API no response, offline mode");
        offlineMode = downloadedFiles = true;
        LogData($"Error getting file metadata, deets: {error.Message}");
    }

    void OnGetFileMeta(IReadOnlyDictionary<string, string> files)
    {
        Log.Detail($"Loading {files.Count} files");
        _entityFileJson.Clear();
        int coming = files.Count;
        if (coming == 0)
        {
            downloadedFiles = true;
            LogData("Not getting files, because there are none in the metadata");
        }
        foreach (var (name, address) in files)
        {
            _entityFileJson[name] = null;
            GlobalFileLock++;
            account.Client.Ask(
                player => player.Download(address),
                bytes =>
                {
                    _entityFileJson[name] = Encoding.UTF8.GetString(bytes);
                    GlobalFileLock--;
                    Arrive();
                },
                error =>
                {
                    Log.Warning($"{name} did not come: {error.Message}");
                    Arrive();
                }
            );
        }
        GlobalFileLock--;

        void Arrive()
        {
            if (--coming > 0)
                return;
            downloadedFiles = true;
            LogData("All reqd files are in the download");
        }
    }

    /// <summary>Content of a downloaded file, or an empty text if there is none.</summary>
    public string GetDownloadedFile(string name) =>
        account.LoggedIn ? _entityFileJson.GetValueOrDefault(name) ?? "" : "";

    /// <summary>Queues a file's newest content for the next upload.</summary>
    public void AddEntityFileAndUpload(string fileName, string contents)
    {
        if (contents == "")
            return;
        Log.Detail($"queuing upload for {fileName}, file lock is {GlobalFileLock}");
        _entityFileJson[fileName] = contents;
        if (GlobalFileLock != 0)
            return;
        if (!uploadQueue.Contains(fileName))
            uploadQueue.Add(fileName);
        todayBackupQueuedSuccessfully |= fileName.Contains(BackupName);
    }

    /// <summary>Sends all waiting files, unless that was done a moment ago.</summary>
    public void UploadFiles()
    {
        bool isSoon = lastUploadTime > 0 && Clock.Time <= lastUploadTime + UploadInterval;
        if (GlobalFileLock != 0 || isSoon || uploadQueue.Count == 0 || !account.LoggedIn)
            return;
        uploading = true;
        GlobalFileLock++;
        string[] names = [.. uploadQueue];
        Log.Detail($"API: Upload starting for {names.Length} files");
        account.Client.Ask(
            player => player.BeginUpload(names),
            addresses => OnInitFileUpload(names, addresses),
            error => OnInitFailed(names, error)
        );
    }

    void OnInitFileUpload(string[] names, IReadOnlyList<string> addresses)
    {
        int sent = 0;
        bool failed = false;
        for (int i = 0; i < names.Length; i++)
        {
            byte[] body = Encoding.UTF8.GetBytes(
                _entityFileJson.GetValueOrDefault(names[i]) ?? "{}"
            );
            (string name, string address) = (names[i], addresses[i]);
            account.Client.Ask(
                player => player.Send(address, body),
                _ =>
                {
                    Log.Detail($"API: SimplePut success for {name}");
                    if (++sent == names.Length)
                        FinalizeUpload(names);
                },
                error =>
                {
                    if (!failed)
                        AbortUploads(names, error);
                    failed = true;
                }
            );
        }
    }

    void FinalizeUpload(string[] names)
    {
        Log.Detail($"API Finalizing Upload for everything");
        lastUploadTime = (float)Clock.Time;
        account.Client.Ask(
            player => player.FinishUpload(names),
            _ => OnUploadSuccess(names),
            error => AbortUploads(names, error)
        );
    }

    void OnUploadSuccess(string[] names)
    {
        Log.Detail($"API successfully uploaded files");
        EndUpload();
        foreach (string name in names)
            if (name.StartsWith(BackupName) && uploadQueue.Remove(name))
            {
                _entityFileJson.Remove(name);
                Log.Detail($"BACKUP: Upload successful, removed backups from queue");
                todayBackupFinalized = true;
            }
    }

    void EndUpload()
    {
        uploading = false;
        GlobalFileLock = 0;
    }

    /// <summary>Handles an upload that couldn't start. If an earlier one is still open in the service, it is aborted first.</summary>
    void OnInitFailed(string[] names, BackendError error)
    {
        if (error.Code == PlayerAccount.UploadPending)
            AbortUploads(names, error);
        else
        {
            Log.Warning($"API: {error.Report}");
            EndUpload();
        }
    }

    /// <summary>Aborts an incomplete upload. The service keeps none of it, and all its files stay queued for the next one.</summary>
    void AbortUploads(string[] names, BackendError error)
    {
        Log.Warning($"API: {error.Report}");
        int open = names.Length;
        foreach (string name in names)
            account.Client.Ask(player => player.AbortUpload(name), _ => Close(), _ => Close());

        void Close()
        {
            if (--open == 0)
                EndUpload();
        }
    }

    static void LogData(string text) =>
        GameEventLogger.LogEvent(GameEventLogger.eventType.Data, text);
}
