/*
 * Listens for players on the default port of every IPv4 network interface, then blocks the main
 * thread until SIGTERM or SIGINT arrives. The signal handler only sets an event; `Run` wakes,
 * disposes the server and returns 0.
 */
using System.Net;
using System.Runtime.InteropServices;
using Vostrane.Rooms;

namespace Vostrane;

/// <summary>The server for rooms by itself: it runs until it is ended.</summary>
static class Serving
{
    public static int Run()
    {
        IPEndPoint everywhere = new(IPAddress.Any, RoomServer.DefaultPort);
        using RoomServer? server = RoomServer.Listen(everywhere);
        if (server is null)
        {
            Console.Error.WriteLine($"Something else already uses port {everywhere.Port}.");
            return 1;
        }
        Console.WriteLine(
            $"Rooms are open on port {server.Port}. Players name this machine in their settings."
        );
        using ManualResetEventSlim ended = new();
        using PosixSignalRegistration end = PosixSignalRegistration.Create(
            PosixSignal.SIGTERM,
            Stop
        );
        using PosixSignalRegistration interrupt = PosixSignalRegistration.Create(
            PosixSignal.SIGINT,
            Stop
        );
        ended.Wait();
        return 0;

        void Stop(PosixSignalContext context)
        {
            // Without this, the signal would end the process at once, before `Run` could dispose
            // the server.
            context.Cancel = true;
            ended.Set();
        }
    }
}
