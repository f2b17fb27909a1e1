using System.Collections;

namespace Vostrane.Game;

/// <summary>Lets the player choose a save when two of his machines have both gone on from the same one.</summary>
public partial class NativeManager
{
    /// <summary>
    /// Is given a question and what to do if the player says yes or no, until it answers that it has asked. Without it the
    /// newer save counts.
    /// </summary>
    public static Func<string, Action, Action, bool>? Choice { get; set; }

    /// <summary>The preference with the version of the account's copy that this machine last took or sent.</summary>
    internal static string SharedVersionKey => "sharedVersion" + BackendLogin.Instance.entityId;

    /// <summary>The saves have parted: neither has what was done on the other machine.</summary>
    bool HasBranched(PlayerData3 there)
    {
        // An account on a server that this machine never had a save of has nothing in common with the one here.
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

    /// <summary>Keeps the save that is about to be replaced, for the account page to offer it back.</summary>
    static void KeepCopyAside()
    {
        if (HasSavesAside)
            Directory.Delete(AsideFolder, true);
        Directory.CreateDirectory(AsideFolder);
        foreach (string file in Directory.GetFiles(SaveFolder()))
            File.Copy(file, Path.Combine(AsideFolder, Path.GetFileName(file)));
    }
}
