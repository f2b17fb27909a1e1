namespace Vostrane.Backend;

/// <summary>A player's account as the service stores it.</summary>
public sealed class AccountData
{
    /// <summary>An item in the player's inventory. Pieces that can be used up lie together.</summary>
    public sealed class Held
    {
        public string Instance { get; set; } = "";
        public string Catalog { get; set; } = "";
        public string Item { get; set; } = "";
        public int? Uses { get; set; }
    }

    /// <summary>A figure, with the day (UTC) on which it last changed.</summary>
    public sealed class Figure
    {
        public int Value { get; set; }
        public DateOnly Day { get; set; }
    }

    /// <summary>A reward with its number and the answer that the player's game was given.</summary>
    public sealed class Reward
    {
        public string Number { get; set; } = "";
        public string Answer { get; set; } = "";
    }

    /// <summary>Reports of one kind by one player against this one, on a single day.</summary>
    public sealed class Accusation
    {
        /// <summary>The account of the player who reported it.</summary>
        public string By { get; set; } = "";

        /// <summary>The figure in which it counts.</summary>
        public string Figure { get; set; } = "";
        public int Count { get; set; }
        public DateOnly Day { get; set; }
    }

    /// <summary>A ban that the server's administrator has set by hand.</summary>
    public sealed class Ban
    {
        public string Name { get; set; } = "";
        public DateTime Until { get; set; }
        public string Reason { get; set; } = "";
    }

    public string Id { get; set; } = "";
    public string? DisplayName { get; set; }
    public DateTime Created { get; set; }
    public DateTime LastLogin { get; set; }

    /// <summary>The devices that log in here.</summary>
    public List<string> Devices { get; set; } = [];

    /// <summary>The machines that open the account on a server.</summary>
    public List<Machine> Machines { get; set; } = [];

    /// <summary>The identity at an outside provider that opens the account on a server; empty for none.</summary>
    public string Identity { get; set; } = "";

    public Dictionary<string, int> Balances { get; set; } = [];
    public List<Held> Items { get; set; } = [];
    public Dictionary<string, Figure> Statistics { get; set; } = [];

    /// <summary>The names of the player's files; their contents lie beside the accounts.</summary>
    public List<string> Files { get; set; } = [];

    /// <summary>Small values by name, as JSON texts.</summary>
    public Dictionary<string, string> Objects { get; set; } = [];
    public int ObjectsVersion { get; set; }

    /// <summary>
    /// Gifts and messages for the player's next visit, such as QueuedPoints or QueuedMessage. The server's
    /// administrator adds them.
    /// </summary>
    public Dictionary<string, string> Queue { get; set; } = [];

    /// <summary>Gifts already fetched from the queue, kept with their number in case the answer was lost.</summary>
    public Dictionary<string, string> Given { get; set; } = [];
    public int GiftNumber { get; set; }

    /// <summary>Numbers of the last orders that were paid, the newest at the end.</summary>
    public List<string> PaidOrders { get; set; } = [];

    /// <summary>
    /// A vehicle whose place in the show is paid for, while it isn't shown yet: after a crash in between it is shown later.
    /// </summary>
    public string OpenEntry { get; set; } = "";

    /// <summary>The last rewards, the newest at the end.</summary>
    public List<Reward> Rewards { get; set; } = [];

    /// <summary>The time of the last reward from a run or crate.</summary>
    public DateTime LastReward { get; set; }

    /// <summary>The gold earned today by runs and crates.</summary>
    public Figure EarnedToday { get; set; } = new();

    public List<Ban> Bans { get; set; } = [];

    /// <summary>Today's reports about the player.</summary>
    public List<Accusation> Accusations { get; set; } = [];

    /// <summary>The account of a new player, with an id that no other has and the welcome gift.</summary>
    public static AccountData New(ServiceRules rules, DateTime now) =>
        new()
        {
            Id = Guid.NewGuid().ToString("N")[..16].ToUpperInvariant(),
            Created = now,
            LastLogin = now,
            Balances = new(rules.Welcome),
        };

    /// <summary>Notes a login and returns the account, with the time of the login before.</summary>
    public LoginResult LogIn(string country, DateTime now)
    {
        LoginResult who = new(Id, "title_player_account", LastLogin, Created, DisplayName, country);
        LastLogin = now;
        return who;
    }

    /// <summary>A statistic's value, or null if there is none; daily ones are gone on the next day.</summary>
    public int? Statistic(string name, ServiceRules rules, DateOnly today) =>
        Statistics.TryGetValue(name, out Figure? figure)
        && (figure.Day == today || !rules.RuleOf(name).IsDaily)
            ? figure.Value
            : null;
}
