/*
 * Turns the command line into one object that tells the program how to run. `Parse` walks the
 * words from left to right with one index: a plain switch sets a flag, while an option with a
 * value pulls the following word through `Next` and, for numbers, checks it with `Number` or
 * `Whole`. Options that are absent keep their initial values. Properties such as `IsStepped` and
 * `IsUnsaved` store nothing and are worked out from the others at each read. The first invalid
 * word ends the parse with an `OptionException`, so a caller gets either a complete object or
 * none.
 */
using System.Globalization;

namespace Vostrane;

/// <summary>The game's start options, for players, tests and screenshots.</summary>
public sealed class Options
{
    /// <summary>
    /// Printed as it stands for --help. `Parse` doesn't read this text, so a new option needs both
    /// a line here and a case there.
    /// </summary>
    public const string Help = """
        ./play [options]
          --level N --vehicle ID   straight to a drive in an unsaved stock build (level 1 is Forest, 2 Desert, 0 the proving ground)
          --at X,Z,HEADING         start elsewhere in the level (heading 0 is +z, 90 is +x)
          --mission NAME           begin one of the level's missions, such as GravelDash; seconds count from "GO!"
          --edit NAME              the level editor with one of your own levels; a name that is new begins one among hills
          --room NAME              drive there with others: who names the same room meets
          --parts LIST             fit these parts of the vehicle's catalogue, such as Beds2,Front0; -Hoods0 takes one off
          --winch LEVEL            fit winches of this level, 1 to 10
          --night                  drive by night
          --date YYYY-MM-DD        the day that holidays go by, instead of today
          --drive FILE             play inputs from a CSV file: time,throttle,brake,steer,handbrake,press
          --pad FILE               a gamepad that does what is added to the file, such as "South 1", "South 0", "LeftX -0.5"
          --seconds S              end by itself
          --fast                   as fast as the machine can, on the same steps as in real time
          --picture FILE@S         save what the window shows at S; may be repeated
          --telemetry FILE         a JSON line about the vehicle each 0.1 s
          --sound FILE             save what is heard as a WAV file
          --sheet DIR              pictures of every finished vehicle and level; with --vehicle of that one, in all paints, dirty and by night
          --screens DIR            pictures of every menu and modal, checked for cut and overlapping text
          --size WxH               window size
          --quality 0..2           quality level; the highest also draws in full size
          --seed N                 random seed
          --data DIR               another data folder
          --account STATE          how the player's account behaves: slow (answers take 2 s), off or refusing (no charge succeeds)
          --store MANNER           open a store for real money, in which nobody pays: test, slow, refusing, twice, late or closed
          --adverts test           show stand-ins for adverts
          --dev                    allow the development keys, show the vehicle's figures, print what happens
          --offscreen              no display needed
          --as-card                draw as on a graphics card where there is none (slow)
          --driver-faults          print what the graphics driver finds wrong, and end with an error if there was anything
        """;

    /// <summary>
    /// Null until --level, --vehicle or --room sets it. Any value, even 0, makes the run unsaved,
    /// so test for null and not for zero.
    /// </summary>
    public int? Level { get; private set; }
    /// <summary>
    /// Starts at 0, which is also a number that --vehicle accepts; only `HasVehicle` tells the two
    /// apart.
    /// </summary>
    public int Vehicle { get; private set; }

    /// <summary>Whether the options name a vehicle.</summary>
    public bool HasVehicle { get; private set; }
    public (float X, float Z, float Heading)? At { get; private set; }
    public string? Mission { get; private set; }
    public string? Edit { get; private set; }
    public string? Room { get; private set; }
    public string[] Parts { get; private set; } = [];
    /// <summary>
    /// From 0 to 10; an absent option also leaves 0.
    /// </summary>
    public int Winch { get; private set; }
    public bool Night { get; private set; }
    public DateTime? Date { get; private set; }
    public string? Drive { get; private set; }
    public string? Pad { get; private set; }
    public double? Seconds { get; private set; }
    public bool Fast { get; private set; }
    /// <summary>
    /// Pairs in the order of the command line, not sorted by time. A single entry is enough to make
    /// the run stepped and to keep frames drawn.
    /// </summary>
    public List<(string File, double At)> Pictures { get; } = [];
    public string? Telemetry { get; private set; }
    /// <summary>
    /// When set, the host opens no sound device and the run is stepped.
    /// </summary>
    public string? SoundFile { get; private set; }
    public string? Sheet { get; private set; }
    public string? Screens { get; private set; }

    /// <summary>Size of the window; null for its last size.</summary>
    public (int Width, int Height)? Size { get; private set; }
    /// <summary>
    /// Null when not given, which differs from 0, the lowest level.
    /// </summary>
    public int? Quality { get; private set; }
    /// <summary>
    /// Restarts both of the host's random generators, so runs without --seed all begin from 1.
    /// </summary>
    public int Seed { get; private set; } = 1;
    /// <summary>
    /// May be a relative path: the host makes it a full one before use. Null leaves the data folder
    /// as it is.
    /// </summary>
    public string? Data { get; private set; }

    /// <summary>
    /// Simulated trouble with the player's account: a slow connection ("slow"), none ("off"), one that breaks after a minute
    /// ("lost"), or a server that refuses payments ("refusing"); empty for none.
    /// </summary>
    public string Account { get; private set; } = "";

    /// <summary>
    /// Behaviour of a simulated store for purchases with real money, one of <see cref="TestStore.Manners"/>; empty for no
    /// store.
    /// </summary>
    public string Store { get; private set; } = "";

    public bool Adverts { get; private set; }
    public bool Dev { get; private set; }
    /// <summary>
    /// Also keeps the saved window size out of play: without --size, the host then opens at 1280 by
    /// 720.
    /// </summary>
    public bool Offscreen { get; private set; }

    /// <summary>
    /// Whether to draw all effects that normally need a graphics card, even on a computer without one. This is slow, but
    /// shows the game as most players see it.
    /// </summary>
    public bool AsCard { get; private set; }

    /// <summary>Whether the graphics driver checks each call and reports errors.</summary>
    public bool DriverFaults { get; private set; }
    /// <summary>
    /// Looked at only after the whole command line was read, so an invalid option next to --help
    /// gives its error instead of the help.
    /// </summary>
    public bool ShowHelp { get; private set; }

    /// <summary>Whether each frame is exactly 1/60 s of game time, however long it takes.</summary>
    public bool IsStepped =>
        Drive is not null
        || Fast
        || Pictures.Count > 0
        || SoundFile is not null
        || Sheet is not null
        || Screens is not null;

    /// <summary>
    /// Whether no frame is drawn at all, because the run only records sound or telemetry, and drawing would take most of the
    /// time.
    /// </summary>
    public bool IsUnseen =>
        Offscreen
        && Pictures.Count == 0
        && Sheet is null
        && Screens is null
        && (SoundFile ?? Telemetry) is not null;

    /// <summary>Whether the run leaves the player's saved progress unchanged.</summary>
    public bool IsUnsaved =>
        Level is not null || Edit is not null || Sheet is not null || Screens is not null;

    /// <summary>Reads the command line; throws an <see cref="OptionException"/> that names an invalid option.</summary>
    public static Options Parse(IReadOnlyList<string> words)
    {
        Options options = new();
        // `Next` moves the index too, so a word taken as a value is never looked at as an option:
        // in "--level --fast", the second word goes to `Whole` and is refused.
        for (int i = 0; i < words.Count; i++)
        {
            // Declared inside the loop so that the local functions below can name the option in
            // their messages even after the index has moved on to its value.
            string word = words[i];
            switch (word)
            {
                case "--help" or "-h":
                    options.ShowHelp = true;
                    break;
                case "--level":
                    // Checks only the range; whether such a level exists isn't tested here.
                    options.Level = Whole(Next(), 0, 99);
                    break;
                case "--vehicle":
                    (options.Vehicle, options.HasVehicle) = (Whole(Next(), 0, 30), true);
                    // A vehicle needs a level to drive in. Only a missing level is filled in, and
                    // a later --level overwrites it, so "--vehicle 3 --level 2" and "--level 2
                    // --vehicle 3" both give level 2.
                    options.Level ??= 1;
                    break;
                case "--at":
                    // Each piece is converted before the pieces are counted: "200,x" fails in
                    // `Number`, while "200,310" converts well and then fails for having two pieces
                    // instead of three.
                    float[] at = [.. Next().Split(',').Select(n => (float)Number(n))];
                    options.At =
                        at.Length == 3
                            ? (at[0], at[1], at[2])
                            : throw new OptionException(
                                "--at takes X,Z,HEADING, such as 200,310,90"
                            );
                    break;
                case "--pad":
                    options.Pad = Next();
                    break;
                case "--mission":
                    options.Mission = Next();
                    break;
                case "--edit":
                    options.Edit = Next();
                    // Only ASCII counts: "Hill2" passes, but a name with a space, dot, slash or
                    // accented letter is refused.
                    if (!options.Edit.All(char.IsAsciiLetterOrDigit))
                        throw new OptionException("--edit takes a name of letters and digits");
                    break;
                case "--room":
                    options.Room = Next();
                    // As with --vehicle, level 1 stands in only if no level was named, whatever
                    // the order of the two options.
                    options.Level ??= 1;
                    break;
                case "--parts":
                    // Kept as written, including a leading "-" that takes a part off; names aren't
                    // compared with a catalogue here.
                    options.Parts = Next().Split(',');
                    break;
                case "--winch":
                    options.Winch = Whole(Next(), 0, 10);
                    break;
                case "--night":
                    options.Night = true;
                    break;
                case "--date":
                    string date = Next();
                    // The fixed pattern and invariant culture make the result independent of the
                    // computer's regional settings. Month and day need two digits each, and a day
                    // that the calendar lacks is refused.
                    options.Date = DateTime.TryParseExact(
                        date,
                        "yyyy-MM-dd",
                        CultureInfo.InvariantCulture,
                        DateTimeStyles.None,
                        out DateTime day
                    )
                        ? day
                        : throw new OptionException("--date takes a day, such as 2026-12-24");
                    break;
                case "--drive":
                    options.Drive = Next();
                    break;
                case "--seconds":
                    options.Seconds = Number(Next());
                    break;
                case "--fast":
                    options.Fast = true;
                    break;
                case "--picture":
                    string picture = Next();
                    int mark = picture.LastIndexOf('@');
                    if (mark < 1)
                        throw new OptionException(
                            "--picture takes FILE@SECONDS, such as out.png@4"
                        );
                    // Adds to the list where other options replace their value, which is what lets
                    // --picture be repeated.
                    options.Pictures.Add((picture[..mark], Number(picture[(mark + 1)..])));
                    break;
                case "--telemetry":
                    options.Telemetry = Next();
                    break;
                case "--sound":
                    options.SoundFile = Next();
                    break;
                case "--sheet":
                    options.Sheet = Next();
                    break;
                case "--screens":
                    options.Screens = Next();
                    break;
                case "--size":
                    // Splits at a small "x" only: "1920x1080" gives two pieces, "1920X1080" one,
                    // which is refused.
                    string[] size = Next().Split('x');
                    if (size.Length != 2)
                        throw new OptionException("--size takes WIDTHxHEIGHT, such as 1920x1080");
                    // Giving a size also stops the host from restoring the window's last size and
                    // from saving the new one.
                    options.Size = (Whole(size[0], 320, 7680), Whole(size[1], 200, 4320));
                    break;
                case "--quality":
                    options.Quality = Whole(Next(), 0, 2);
                    break;
                case "--seed":
                    // Every int is allowed, negative ones included, so `Whole` serves here just to
                    // refuse text that isn't an int.
                    options.Seed = Whole(Next(), int.MinValue, int.MaxValue);
                    break;
                case "--account":
                    options.Account = Next();
                    // Compared exactly, capitals included, so a misspelt state ends the start
                    // instead of being passed on.
                    if (options.Account is not ("slow" or "off" or "refusing" or "lost"))
                        throw new OptionException("--account takes slow, off, refusing or lost");
                    break;
                case "--store":
                    options.Store = Next();
                    // Both the check and the message use the store's own list, so a manner added
                    // there is accepted here without a change.
                    if (!TestStore.Manners.Contains(options.Store))
                        throw new OptionException(
                            $"--store takes {string.Join(", ", TestStore.Manners)}"
                        );
                    break;
                case "--adverts":
                    options.Adverts =
                        Next() == "test" ? true : throw new OptionException("--adverts takes test");
                    break;
                case "--data":
                    options.Data = Next();
                    break;
                case "--dev":
                    options.Dev = true;
                    break;
                case "--offscreen":
                    options.Offscreen = true;
                    break;
                case "--as-card":
                    options.AsCard = true;
                    break;
                case "--driver-faults":
                    options.DriverFaults = true;
                    break;
                default:
                    // Stray words without a leading "--" end up here as well, such as a second
                    // value after an option that takes one.
                    throw new OptionException($"There is no option {word}; --help lists them");
            }

            // Each call consumes a word, so a case must call this once per value and keep the
            // result if it needs it again. An option at the very end has no word left and throws.
            string Next() =>
                i + 1 < words.Count
                    ? words[++i]
                    : throw new OptionException($"{word} lacks its value");

            // The invariant culture reads "0.5" alike on every computer, also where a comma is the
            // decimal sign. The finite check is needed because "NaN" and "Infinity" parse
            // successfully.
            double Number(string text) =>
                double.TryParse(
                    text,
                    NumberStyles.Float,
                    CultureInfo.InvariantCulture,
                    out double n
                ) && double.IsFinite(n)
                    ? n
                    : throw new OptionException($"{word} takes a number, not \"{text}\"");

            // Both limits are included. Only a leading sign is allowed besides digits, so "2.0"
            // and " 2" are refused just like a number out of range: "--quality 3" reports a whole
            // number from 0 to 2.
            int Whole(string text, int from, int to) =>
                int.TryParse(
                    text,
                    NumberStyles.AllowLeadingSign,
                    CultureInfo.InvariantCulture,
                    out int n
                )
                && n >= from
                && n <= to
                    ? n
                    : throw new OptionException(
                        $"{word} takes a whole number from {from} to {to}, not \"{text}\""
                    );
        }
        return options;
    }
}
