using System.Data.Common;
using Microsoft.Data.Sqlite;
using Npgsql;

namespace Vostrane.Server;

/// <summary>The server's database: SQLite in a file for one machine, PostgreSQL for several.</summary>
sealed class Database
{
    readonly DbProviderFactory kind;
    readonly string address;

    /// <summary>
    /// Limits the number of queries that run at the same time. SQLite gets only one: it allows a single writer, and makes a
    /// second one wait longer than necessary.
    /// </summary>
    readonly SemaphoreSlim turns;

    Database(DbProviderFactory kind, string address, int atOnce) =>
        (this.kind, this.address, turns) = (kind, address, new(atOnce));

    /// <summary>Opens the database and creates missing tables.</summary>
    /// <param name="postgres">Connection string for PostgreSQL; empty for SQLite.</param>
    /// <param name="folder">Folder for the SQLite file.</param>
    public static async Task<Database> Open(string postgres, string folder)
    {
        Database opened =
            postgres == ""
                ? new(SqliteFactory.Instance, $"Data Source={Path.Combine(folder, "server.db")}", 1)
                : new(NpgsqlFactory.Instance, postgres, 50);
        if (postgres == "")
            await opened.Do("pragma journal_mode = wal");
        string bytes = postgres == "" ? "blob" : "bytea";
        await opened.Do(
            "create table if not exists things(kind text, id text, version bigint not null, value text not null, primary key(kind, id))"
        );
        await opened.Do(
            $"create table if not exists files(name text primary key, value {bytes} not null)"
        );
        return opened;
    }

    public Task Do(string sql, params (string Name, object Value)[] values) =>
        Ask(sql, static _ => 0, values);

    /// <summary>Runs an SQL statement. Values are passed as parameters, never inside the statement's text.</summary>
    public async Task<T> Ask<T>(
        string sql,
        Func<DbDataReader, T> read,
        params (string Name, object Value)[] values
    )
    {
        await turns.WaitAsync();
        try
        {
            await using DbConnection connection = kind.CreateConnection()!;
            connection.ConnectionString = address;
            await connection.OpenAsync();
            await using DbCommand command = connection.CreateCommand();
            command.CommandText = sql;
            foreach (var (name, value) in values)
            {
                DbParameter parameter = command.CreateParameter();
                (parameter.ParameterName, parameter.Value) = (name, value);
                command.Parameters.Add(parameter);
            }
            await using DbDataReader reader = await command.ExecuteReaderAsync();
            return read(reader);
        }
        finally
        {
            turns.Release();
        }
    }
}
