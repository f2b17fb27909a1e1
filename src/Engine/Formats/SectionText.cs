namespace Vostrane.Engine;

/// <summary>
/// A text file that people edit: section names in brackets, each followed by its lines. Errors are listed in <see
/// cref="Problems"/> with file and line, and the rest is still used.
/// </summary>
public sealed class SectionText
{
    /// <summary>The file's name for messages: usually its path in the content folder.</summary>
    public string Name { get; }

    public List<TextSection> Sections { get; } = [];
    public List<string> Problems { get; } = [];

    SectionText(string name) => Name = name;

    /// <summary>Reads a file. If it is missing or can't be read, the text is empty and has a problem.</summary>
    public static SectionText Read(string path, string? name = null)
    {
        try
        {
            return Parse(File.ReadAllText(path), name ?? path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            var text = new SectionText(name ?? path);
            text.Problems.Add($"{text.Name}: {error.Message}");
            return text;
        }
    }

    public static SectionText Parse(string content, string name)
    {
        var text = new SectionText(name);
        TextSection? section = null;
        int number = 0;
        foreach (var raw in content.AsSpan().EnumerateLines())
        {
            number++;
            var line = raw.Trim();
            if (line.IsEmpty || line[0] == '#')
                continue;
            if (line[0] == '[')
            {
                if (line[^1] != ']')
                    text.Report(number, $"the section name \"{line}\" lacks its closing bracket");
                section = new TextSection(text, line.Trim("[]").Trim().ToString(), number);
                text.Sections.Add(section);
            }
            else if (section == null)
                text.Report(number, "stands before the first section");
            else
                section.Lines.Add(new TextLine(number, line.ToString()));
        }
        return text;
    }

    /// <summary>
    /// Returns the first section with this name. If there is none, returns an empty one, whose getters give their fallback
    /// values.
    /// </summary>
    public TextSection Section(string name) =>
        Sections.Find(section => section.Name == name) ?? new TextSection(this, name, 0);

    public void Report(int line, string problem) => Problems.Add($"{Name}({line}): {problem}");
}
