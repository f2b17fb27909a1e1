/*
 * Checks which values the texts beside models can set. One test loads real content and takes any
 * warning in the log as a failure; the other sets single values through ObjectText, where null
 * means success and anything else a refusal.
 */
using System.Text.RegularExpressions;

namespace Vostrane.Tests;

/// <summary>Texts beside models may set marked values only, and everything that content sets must be marked.</summary>
public sealed class ModelValueTests : VehicleTest
{
    [Fact]
    public void EveryKindOfValueInContentCanBeSet()
    {
        List<string> warnings = [];
        Log.Written += Hear;
        HashSet<string> seen = [];
        foreach (
            string text in Directory.EnumerateFiles(
                Resources.Folder,
                "*.txt",
                SearchOption.AllDirectories
            )
        )
        {
            if (!File.Exists(Path.ChangeExtension(text, ".glb")))
                continue;
            bool isNew = false;
            // List positions are levelled, so "Controls.3.speed" and "Controls.0.speed" count as
            // one kind. The |= still calls Add for each key after a new one was found, which ||
            // would not.
            foreach (TextSection section in SectionText.Read(text).Sections)
            foreach ((_, string key, _) in section.Entries())
                isNew |= seen.Add(Regex.Replace(key, @"\.\d+", ".0"));
            // Loading is what applies the text, so a model is loaded only if its text brings a new
            // kind of key.
            if (isNew)
                Resources.Load<GameObject>(
                    Path.ChangeExtension(Path.GetRelativePath(Resources.Folder, text), null)
                );
        }
        Log.Written -= Hear;
        // Guards against passing because hardly any content was found.
        Assert.True(seen.Count > 100);
        Assert.Empty(warnings);

        void Hear(Log.Level level, string message)
        {
            if (level == Log.Level.Warning)
                warnings.Add(message);
        }
    }

    [Theory]
    [InlineData("RigidBody.mass", "40", true)]
    [InlineData("AuxController.Controls.0.speed", "2", true)]
    [InlineData("RigidBody.formChanged", "true", false)]
    [InlineData("AuxController.Controls.0.myInput", "1", false)]
    public void OnlyMarkedValuesAreWithinReach(string key, string value, bool isOpen)
    {
        GameObject thing = new("Thing");
        Assert.Equal(isOpen, ObjectText.Set(thing, thing, key, value) is null);
    }
}
