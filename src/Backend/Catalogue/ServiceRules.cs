using System.Numerics;

namespace Vostrane.Backend;

/// <summary>
/// The rules of the account service: prices, rewards, bans, and the title data (dates, limits and other settings) that it
/// sends to every game. They are read from content/Backend.
/// </summary>
public sealed class ServiceRules
{
    /// <summary>A crate's contents: the least and the greatest number of points, of gold and of rare parts.</summary>
    public sealed record Crate((int Least, int Most) Points, (int, int) Gold, (int, int) Parts)
    {
        /// <summary>The least and the greatest number of different items in the crate.</summary>
        public (int Least, int Most) Kinds { get; init; }
    }

    /// <summary>
    /// An automatic ban, such as from the chat: after Count offences of one kind the player is banned for a number of Days.
    /// </summary>
    public sealed record Ban(string Name, string Offence, int Count, int Days, string Reason);

    readonly Dictionary<(string Catalog, string Id), CatalogItem> items = [];

    readonly List<(string Name, StatisticRule Rule)> statistics = [];

    /// <summary>The items of all catalogues, in the order of the catalogue file.</summary>
    public IReadOnlyCollection<CatalogItem> Items => items.Values;

    /// <summary>Money that a new account starts with, by currency.</summary>
    public IReadOnlyDictionary<string, int> Welcome { get; }

    /// <summary>The contents of each kind of crate, ordered by rarity. The game asks for a crate by its index in this list.</summary>
    public IReadOnlyList<Crate> Crates { get; }

    /// <summary>Items that a crate can contain besides money. The number is the most copies of the item in one crate.</summary>
    public IReadOnlyList<KeyValuePair<string, int>> Finds { get; }

    public IReadOnlyList<Ban> Bans { get; }

    /// <summary>Offences that players may report, each with the name of the statistic that counts it.</summary>
    public IReadOnlyDictionary<string, string> Offences { get; }

    /// <summary>Offences that the server itself hears in the chat: lists of words, each with the name of the statistic.</summary>
    public IReadOnlyDictionary<string, string> Heard { get; }

    /// <summary>Whether a statistic counts offences.</summary>
    public bool CountsOffences(string statistic) =>
        Offences.Values.Contains(statistic) || Heard.Values.Contains(statistic);

    /// <summary>Errors in the rule files, with file and line.</summary>
    public IReadOnlyList<string> Problems { get; }

    readonly TitleData told;

    public ServiceRules(SectionText catalogue, SectionText rules, SectionText titleData)
    {
        foreach (TextSection section in catalogue.Sections)
            if (section.Name.Split(' ', 2) is [var catalog, var id])
                items[(catalog, id)] = ReadItem(catalogue, section, catalog, id);
            else
                catalogue.Report(section.Line, "a section names a catalogue and an item");
        foreach (CatalogItem item in Items)
        foreach (string id in item.Items.Distinct().Where(id => Find(item.Catalog, id) == null))
            catalogue.Report(0, $"{item.Id} holds \"{id}\", which is no item of its catalogue");
        Welcome = Amounts.Read(rules, rules.Section("new account"), "holds");
        Crates = [.. rules.Sections.Where(s => s.Name.StartsWith("crate ")).Select(ReadCrate)];
        TextSection finds = rules.Section("finds");
        Finds = [.. Amounts.Read(rules, finds, "any").Where(IsKnown)];
        foreach (var (line, name, words) in rules.Section("statistics").Entries())
            if (ReadRule(words) is { } rule)
                statistics.Add((name, rule));
            else
                rules.Report(
                    line,
                    $"{name} must be last, sum or highest, and perhaps daily or checked"
                );
        Bans = [.. rules.Sections.Where(s => s.Name.StartsWith("ban ")).Select(ReadBan)];
        Offences = Figures("offences");
        Heard = Figures("heard");
        told = new(titleData);
        foreach (TextSection section in catalogue.Sections.Concat(rules.Sections))
            if (section.Name is not ("statistics" or "offences" or "heard"))
                section.ReportUnknownKeys();
        Problems = [.. catalogue.Problems, .. rules.Problems, .. titleData.Problems];

        Dictionary<string, string> Figures(string section) =>
            rules
                .Section(section)
                .Entries()
                .ToDictionary(static line => line.Key, static line => line.Value);

        bool IsKnown(KeyValuePair<string, int> find)
        {
            bool known = Find("1", find.Key) != null;
            if (!known)
                rules.Report(finds.Line, $"catalogue 1 has no \"{find.Key}\"");
            return known;
        }
    }

    /// <summary>Reads the rules from a folder of text files.</summary>
    /// <param name="own">A second folder, whose files replace those of the same name.</param>
    public static ServiceRules Read(string folder, string own = "")
    {
        return new(Text("catalogue"), Text("rules"), Text("titledata"));

        SectionText Text(string name)
        {
            string file = Path.Combine(own, name + ".txt");
            return own != "" && File.Exists(file)
                ? SectionText.Read(file)
                : SectionText.Read(Path.Combine(folder, name + ".txt"), $"Backend/{name}.txt");
        }
    }

    /// <summary>The title data (prices, dates and limits sent to every game) that holds at the given time in UTC.</summary>
    public IReadOnlyDictionary<string, string> TitleDataOn(DateTime now) => told.On(now);

    public CatalogItem? Find(string catalog, string id) => items.GetValueOrDefault((catalog, id));

    /// <summary>
    /// The most that one player's reports can add to an offence count in a day: an eighth of the offences that lead to the
    /// first ban. Nobody can prove what he reports, so it takes many at different addresses to get somebody banned.
    /// </summary>
    public int MostFromOne(string figure) =>
        Math.Max(
            Bans.Where(ban => ban.Offence == figure)
                .Select(static ban => ban.Count)
                .DefaultIfEmpty()
                .Min() / 8,
            1
        );

    /// <summary>
    /// How a statistic's new values are combined with the old one. For a statistic without a rule the latest value counts.
    /// </summary>
    public StatisticRule RuleOf(string statistic)
    {
        foreach (var (name, rule) in statistics)
            if (name[0] == '*' ? statistic.EndsWith(name[1..]) : statistic == name)
                return rule;
        return new(StatisticRule.Kind.Last, false, false);
    }

    static StatisticRule? ReadRule(string words) =>
        words.Split(' ') is [var way, .. var more]
        && Enum.TryParse(way, true, out StatisticRule.Kind kind)
        && more is [] or ["daily"] or ["checked"]
            ? new(kind, more is ["daily"], more is ["checked"])
            : null;

    static CatalogItem ReadItem(SectionText text, TextSection section, string catalog, string id)
    {
        Dictionary<string, int> inside = Amounts.Read(text, section, "holds");
        return new(catalog, id, section.Text("name", id))
        {
            Tags = section.Text("tags").Split(' ', StringSplitOptions.RemoveEmptyEntries),
            Prices = Amounts.Read(text, section, "price"),
            Currencies = inside
                .Where(held => Amounts.IsCurrency(held.Key))
                .ToDictionary(held => held.Key, held => held.Value),
            Items =
            [
                .. inside
                    .Where(held => !Amounts.IsCurrency(held.Key))
                    .SelectMany(held => Enumerable.Repeat(held.Key, held.Value)),
            ],
            Uses = section.Integer("uses"),
            IsGift = section.Flag("gift"),
            Needs = section.Text("needs"),
        };
    }

    static Ban ReadBan(TextSection section) =>
        new(
            section.Name["ban ".Length..],
            section.Text("offence"),
            section.Integer("count", int.MaxValue),
            section.Integer("days", 1),
            section.Text("reason")
        );

    static Crate ReadCrate(TextSection section)
    {
        return new(Range("points"), Range("gold"), Range("parts")) { Kinds = Range("kinds") };

        (int, int) Range(string key)
        {
            Vector2 pair = section.Pair(key);
            return ((int)pair.X, (int)pair.Y);
        }
    }
}
