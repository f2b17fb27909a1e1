/*
 * Reads the options, then prints an error (exit code 2) or the help, or runs the game.
 */
using Vostrane;

Options options;
try
{
    options = Options.Parse(args);
}
catch (OptionException e)
{
    Console.Error.WriteLine(e.Message);
    return 2;
}
if (options.ShowHelp)
{
    Console.WriteLine(Options.Help);
    return 0;
}
KnownMethods.Recall(options.Level is null ? "menu.methods" : "drive.methods");
return new Host(options).Run();
