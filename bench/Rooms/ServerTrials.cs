using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Vostrane.Backend;
using Vostrane.Rooms;

namespace Vostrane.Bench;

/// <summary>
/// Calls that servers answer, and what a server costs that is killed while players pay: one with SQLite, then one and two
/// with PostgreSQL, if that and Redis are installed.
/// </summary>
static class ServerTrials
{
    const int Players = 200;
    static readonly TimeSpan time = TimeSpan.FromSeconds(5);

    /// <summary>A player at the wheel asks for about this much.</summary>
    const double CallsOfPlayer = 0.3;

    sealed record Server(Process Process, int Port);

    public static int Run()
    {
        string folder = Directory.CreateTempSubdirectory("vostrane-servers").FullName;
        List<Process> started = [];
        try
        {
            Measure("One server, SQLite", [Start(folder, "alone", "")]).Wait();
            if (StartStores() is { } database)
            {
                Server first = Start(folder, "first", database);
                Measure("One server, PostgreSQL", [first]).Wait();
                Server second = Start(folder, "second", database);
                Measure("Two servers, PostgreSQL", [first, second]).Wait();
                Kill(first, second).Wait();
            }
            else
                Console.WriteLine("For several servers install postgresql and redis-server.");
            return 0;
        }
        finally
        {
            foreach (Process process in started)
            {
                process.Kill(true);
                process.WaitForExit();
            }
            Directory.Delete(folder, true);
        }

        Process Begin(string program, string arguments, string database = "")
        {
            ProcessStartInfo how = new(program, arguments) { RedirectStandardOutput = true };
            how.Environment["VOSTRANE_DATABASE"] = database;
            Process process = Process.Start(how)!;
            started.Add(process);
            return process;
        }

        Server Start(string folder, string name, string database)
        {
            int port = FreePort();
            string server = Path.Combine(AppContext.BaseDirectory, "Vostrane.Server.dll");
            string cluster = database == "" ? "" : $"--address 127.0.0.1 --redis 127.0.0.1:{redis}";
            Process process = Begin(
                "dotnet",
                $"{server} --port {port} --data {Path.Combine(folder, name)} {cluster}",
                database
            );
            while (process.StandardOutput.ReadLine() is { } line && !line.Contains("is open")) { }
            return new(process, port);
        }

        // Both run on data of their own, and answer this machine only.
        string? StartStores()
        {
            string? postgres = Directory.Exists("/usr/lib/postgresql")
                ? Directory.GetDirectories("/usr/lib/postgresql").Max()
                : null;
            if (postgres == null || !File.Exists("/usr/bin/redis-server"))
                return null;
            redis = FreePort();
            Begin("redis-server", $"--port {redis} --bind 127.0.0.1 --save \"\"");
            int port = FreePort();
            string data = Path.Combine(folder, "postgres");
            string make =
                $"{postgres}/bin/initdb -D {data} -A trust -U postgres && exec {postgres}/bin/postgres -D {data} -p {port} -k {folder} 2>/dev/null";
            // It refuses to be run by root.
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(folder, (UnixFileMode)0b111_111_111);
            Begin(
                Environment.UserName == "root" ? "su" : "sh",
                Environment.UserName == "root" ? $"postgres -c \"{make}\"" : $"-c \"{make}\""
            );
            while (!IsOpen(port))
                Thread.Sleep(200);
            return $"Host=127.0.0.1;Port={port};Username=postgres;Database=postgres";
        }
    }

    static int redis;

    static int FreePort()
    {
        using TcpListener listener = new(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }

    static bool IsOpen(int port)
    {
        using TcpClient client = new();
        try
        {
            client.Connect(IPAddress.Loopback, port);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    static async Task<IAccount> LogIn(Server server, PlayerKey key)
    {
        string known = Path.GetTempFileName();
        ServerLine line = new($"127.0.0.1:{server.Port}", key, new KnownServers(known));
        return (await new RemoteService(line).LogIn("", "")).Account;
    }

    /// <summary>All players ask as fast as they are answered; first they read, then they pay.</summary>
    static async Task Measure(string name, Server[] servers)
    {
        IAccount[] players = await Task.WhenAll(
            Enumerable
                .Range(0, Players)
                .Select(i => LogIn(servers[i % servers.Length], PlayerKey.Create()))
        );
        double reads = await Count(static player => player.Inventory());
        double changes = await Count(static player =>
            player.UpdateStatistics(new Dictionary<string, int> { ["MD"] = 1 })
        );
        Console.WriteLine(
            $"{name}: {reads:0} reads and {changes:0} stored changes a second; {Players / CallsOfPlayer:0} players at the wheel ask for {Players}"
        );

        async Task<double> Count<T>(Func<IAccount, Task<T>> ask)
        {
            int calls = 0;
            long start = Stopwatch.GetTimestamp();
            await Task.WhenAll(
                players.Select(async player =>
                {
                    while (Stopwatch.GetElapsedTime(start) < time)
                        try
                        {
                            await ask(player);
                            Interlocked.Increment(ref calls);
                        }
                        catch (BackendException)
                        {
                            // Each player may ask only so often.
                            await Task.Delay(50);
                        }
                })
            );
            return calls / Stopwatch.GetElapsedTime(start).TotalSeconds;
        }
    }

    /// <summary>Players of one server pay while the other is killed: no payment that was confirmed may be gone.</summary>
    static async Task Kill(Server victim, Server survivor)
    {
        const int each = 100;
        double longest = 0;
        int confirmed = 0;
        int lost = 0;
        Task players = Task.WhenAll(Enumerable.Range(0, 50).Select(_ => Pay()));
        await Task.Delay(1500);
        victim.Process.Kill(true);
        await players;
        Console.WriteLine(
            $"One of two killed: the longest answer took {longest:0.0} s, {lost} of {confirmed} confirmed payments are gone"
        );

        async Task Pay()
        {
            IAccount player = await LogIn(survivor, PlayerKey.Create());
            List<string> paid = [];
            for (int i = 0; i < each; i++)
            {
                string order = Guid.NewGuid().ToString("N");
                long start = Stopwatch.GetTimestamp();
                while (!await Try(order))
                    await Task.Delay(100);
                longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalSeconds);
                paid.Add(order);
                await Task.Delay(50);
            }
            foreach (string order in paid)
                if (!await player.HasPaid(order))
                    Interlocked.Increment(ref lost);
            Interlocked.Add(ref confirmed, paid.Count);

            async Task<bool> Try(string order)
            {
                try
                {
                    await player.Run(
                        "spendArbitraryVc",
                        new()
                        {
                            ["tg"] = 0,
                            ["tr"] = 0,
                            ["order"] = order,
                        }
                    );
                    return true;
                }
                catch (BackendException)
                {
                    return false;
                }
            }
        }
    }
}
