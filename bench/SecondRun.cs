using System.Diagnostics;

namespace Vostrane.Bench;

/// <summary>The benchmark once more, for what a program must find in its environment when it starts.</summary>
static class SecondRun
{
    /// <summary>Answers with its exit code.</summary>
    public static int Start(string[] words, params (string Name, string Value)[] environment)
    {
        string program = Environment.ProcessPath!;
        ProcessStartInfo again = new(program);
        if (Path.GetFileNameWithoutExtension(program) == "dotnet")
            again.ArgumentList.Add(typeof(SecondRun).Assembly.Location);
        foreach (string word in words)
            again.ArgumentList.Add(word);
        foreach ((string name, string value) in environment)
            again.Environment[name] = value;
        using Process bench = Process.Start(again)!;
        bench.WaitForExit();
        return bench.ExitCode;
    }
}
