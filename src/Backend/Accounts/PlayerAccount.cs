namespace Vostrane.Backend;

/// <summary>The service as one logged-in player meets it. What it refuses ends in a <see cref="BackendException"/>.</summary>
public sealed partial class PlayerAccount
{
    readonly BackendService service;
    readonly AccountData data;

    internal PlayerAccount(BackendService service, AccountData data) =>
        (this.service, this.data) = (service, data);

    /// <summary>What players share, as this player may use it.</summary>
    internal IPlayerItems Items => service.Items.For(data.Id);

    ServiceRules Rules => service.Rules;

    void Changed() => service.IsChanged = true;

    public IReadOnlyDictionary<string, string> TitleData(params string[] keys) =>
        keys.Length == 0
            ? Rules.TitleData
            : Rules
                .TitleData.Where(entry => keys.Contains(entry.Key))
                .ToDictionary(entry => entry.Key, entry => entry.Value);
}
