/*
 * Runs the server until it ends, or, when words follow the options, only passes them to a running
 * server and exits with that command's code.
 */
using Vostrane.Server;

if (args is ["--help"] or ["help"])
{
    Console.WriteLine(ServerOptions.Help);
    return 0;
}
ServerOptions options;
try
{
    options = ServerOptions.Parse(args);
}
catch (ArgumentException e)
{
    // Wrong options end here with code 2, before anything has been opened.
    Console.Error.WriteLine(e.Message);
    return 2;
}
if (options.Command.Length > 0)
    return await Keeper.Tell(options);
await using PlayerServer server = await PlayerServer.Start(options);
Console.WriteLine(
    $"The server is open on port {server.Port}. Players name this machine under Settings, \"Server\"."
);
await server.WaitForEnd();
return 0;
