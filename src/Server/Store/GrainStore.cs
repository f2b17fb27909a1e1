/*
 * Keeps grain state as JSON in the things table, one row for each kind and key, where Identity has
 * rows too. Reading puts the row's version into the state's ETag, and writing hands it back to
 * prove that nothing has changed in between. A write thus depends on the ETag of the last read,
 * write or clear.
 */
using System.Globalization;
using System.Text.Json;
using Orleans.Storage;

namespace Vostrane.Server;

/// <summary>
/// Stores the state of each grain in a database row with a version number, so that one machine can't overwrite what another
/// has changed.
/// </summary>
sealed class GrainStore(Database database) : IGrainStorage
{
    public const string Name = "store";

    public async Task ReadStateAsync<T>(string kind, GrainId id, IGrainState<T> state)
    {
        (string? version, T? value) = await database.Ask(
            "select version, value from things where kind = @kind and id = @id",
            static row =>
                row.Read()
                    ? (
                        row.GetInt64(0).ToString(CultureInfo.InvariantCulture),
                        JsonSerializer.Deserialize<T>(row.GetString(1))
                    )
                    : (null, default),
            ("kind", kind),
            ("id", id.Key.ToString()!)
        );
        // Without a row the grain gets a fresh object and a null ETag, which the next write takes
        // for version 0.
        state.State = value ?? Activator.CreateInstance<T>();
        (state.ETag, state.RecordExists) = (version, version != null);
    }

    public async Task WriteStateAsync<T>(string kind, GrainId id, IGrainState<T> state)
    {
        // A new row starts at version 1. An existing one changes only if its version equals the
        // ETag: with "3" stored version 3 becomes 4, but with "2" the update matches nothing, no
        // row returns and the result is 0. A null ETag counts as 0, which no stored row has, so it
        // can only insert.
        long version = await database.Ask(
            """
            insert into things values(@kind, @id, 1, @value)
            on conflict (kind, id) do update set value = excluded.value, version = things.version + 1
            where things.version = @before returning version
            """,
            static row => row.Read() ? row.GetInt64(0) : 0,
            ("kind", kind),
            ("id", id.Key.ToString()!),
            ("value", JsonSerializer.Serialize(state.State)),
            ("before", long.Parse(state.ETag ?? "0", CultureInfo.InvariantCulture))
        );
        // The ETag is left as it was, so the stale state can't be written until it is read again.
        if (version == 0)
            throw new InconsistentStateException($"{id} was changed by another server");
        (state.ETag, state.RecordExists) = (version.ToString(CultureInfo.InvariantCulture), true);
    }

    public async Task ClearStateAsync<T>(string kind, GrainId id, IGrainState<T> state)
    {
        await database.Do(
            "delete from things where kind = @kind and id = @id",
            ("kind", kind),
            ("id", id.Key.ToString()!)
        );
        (state.State, state.ETag, state.RecordExists) = (
            Activator.CreateInstance<T>(),
            null,
            false
        );
    }
}
