/*
 * Keeps each player file as one row of the files table, found by its name and read or written as a
 * whole; Database makes each query wait for its turn.
 */
using Vostrane.Backend;

namespace Vostrane.Server;

/// <summary>Stores the players' files in a database table that all servers share.</summary>
sealed class FileTable(Database database) : IFileStore
{
    public Task<byte[]?> Read(string name) =>
        database.Ask(
            "select value from files where name = @name",
            static row => row.Read() ? row.GetFieldValue<byte[]>(0) : null,
            ("name", name)
        );

    /// <summary>
    /// A second write under the same name replaces the bytes, so callers needn't delete first.
    /// </summary>
    public Task Write(string name, byte[] bytes) =>
        database.Do(
            "insert into files values(@name, @value) on conflict (name) do update set value = excluded.value",
            ("name", name),
            ("value", bytes)
        );

    public Task Delete(string name) =>
        database.Do("delete from files where name = @name", ("name", name));
}
