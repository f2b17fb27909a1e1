using System.Collections;

namespace Vostrane.Game;

/// <summary>Lets the player choose between two saves if he has played on two machines, starting from the same save.</summary>
public partial class NativeManager
{
    /// <summary>
    /// Asks the player which of two saves to keep. The arguments are the question, the action for yes and the action for no.
    /// It is called again until it returns true, which means that the question is on the screen. If it is null, the newer
    /// save is used.
    /// </summary>
    public static Func<string, Action, Action, bool>? Choice { get; set; }

    /// <summary>
    /// Name of the preference that stores which version of the save this machine last downloaded from the account or uploaded
    /// to it. Saves with a higher version have changed since.
    /// </summary>
    internal static string SharedVersionKey => "sharedVersion" + BackendLogin.Instance.entityId;

    /// <summary>Whether the save here and the account's have both changed since they were last the same.</summary>
    bool HasBranched(PlayerData3 there)
    {
        // Used if no save was ever shared with the account. 0 makes both saves count as changed, so that the player is asked
        // to choose; int.MaxValue makes neither count, so that he isn't asked.
        int unknown = BackendLogin.Instance.Server == null ? int.MaxValue : 0;
        int shared = Preferences.GetInt(SharedVersionKey, unknown);
        return isOwnSave && HasVehicles && there.Version > shared && PlayerData3.Version > shared;
    }

    IEnumerator ChooseSave()
    {
        if (
            Choice == null
            || skipLocalData
            || IsCopyOfSave()
            || Download<PlayerData3>("playerData3") is not { } there
            || Download<PlayerGarageData>("garageData") is not { } garage
            || !HasBranched(there)
        )
            yield break;
        string question = Labels.T(
            "SavesDiffer",
            PlayerData.score,
            garageData.ownedVehicles!.Count,
            there.data1?.score ?? 0,
            garage.ownedVehicles?.Count ?? 0
        );
        bool? staysHere = null;
        while (!Choice(question, () => staysHere = true, () => staysHere = false))
            yield return null;
        while (staysHere == null)
            yield return null;
        Note($"two machines went on, {(staysHere.Value ? "this one" : "the other")} counts");
        if (staysHere.Value)
        {
            PlayerData3.Version = Math.Max(PlayerData3.Version, there.Version) + 1;
            garageData.Version = Math.Max(garageData.Version, garage.Version) + 1;
            postponed = true;
            yield break;
        }
        KeepCopyAside();
        skipLocalData = true;
    }

    /// <summary>Copies the save before it is replaced, so that the player can get it back on the account page.</summary>
    static void KeepCopyAside()
    {
        if (HasSavesAside)
            Directory.Delete(AsideFolder, true);
        Directory.CreateDirectory(AsideFolder);
        foreach (string file in Directory.GetFiles(SaveFolder()))
            File.Copy(file, Path.Combine(AsideFolder, Path.GetFileName(file)));
    }
}
