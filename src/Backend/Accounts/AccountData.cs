namespace Vostrane.Backend;

/// <summary>A player's account as the service stores it.</summary>
public sealed class AccountData
{
    /// <summary>An item in the player's inventory. Items that can be used up are kept as one entry with a number of uses.</summary>
    public sealed class Held
    {
        public string Instance { get; set; } = "";
        public string Catalog { get; set; } = "";
        public string Item { get; set; } = "";
        public int? Uses { get; set; }
    }

    /// <summary>The value of a player's statistic, with the day (UTC) on which it last changed.</summary>
    public sealed class Figure
    {
        public int Value { get; set; }
        public DateOnly Day { get; set; }
    }

    /// <summary>A reward already paid: its request number and the answer that the game got, in case the game asks again.</summary>
    public sealed class Reward
    {
        public string Number { get; set; } = "";
        public string Answer { get; set; } = "";
    }

    /// <summary>Reports of one kind that one player made against the owner of this account on a single day.</summary>
    public sealed class Accusation
    {
        /// <summary>Account id of the player who made the reports.</summary>
        public string By { get; set; } = "";

        /// <summary>Name of the statistic that counts these reports.</summary>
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

    /// <summary>
    /// Ids of the game installations that may log in to this account. Only the service inside the game uses them; a server
    /// uses <see cref="Machines"/> instead.
    /// </summary>
    public List<string> Devices { get; set; } = [];

    /// <summary>The player's computers that may log in to this account on a server.</summary>
    public List<Machine> Machines { get; set; } = [];

    /// <summary>Id at an outside sign-in provider with which the player can also open the account; empty for none.</summary>
    public string Identity { get; set; } = "";

    public Dictionary<string, int> Balances { get; set; } = [];
    public List<Held> Items { get; set; } = [];
    public Dictionary<string, Figure> Statistics { get; set; } = [];

    /// <summary>Names of the player's files. Their contents are stored separately, beside the accounts.</summary>
    public List<string> Files { get; set; } = [];

    /// <summary>Small values that the game stores here, by name, each as JSON.</summary>
    public Dictionary<string, string> Objects { get; set; } = [];
    public int ObjectsVersion { get; set; }

    /// <summary>Adds gifts or messages for the player's next visit.</summary>
    internal void Give(IEnumerable<KeyValuePair<string, string>> gifts)
    {
        foreach (var (name, value) in gifts)
            Queue[name] = value;
    }

    /// <summary>Takes over the waiting gifts from another stored copy of this account, such as one that was edited by hand.</summary>
    internal void TakeGiftsOf(AccountData other) => Queue = other.Queue;

    /// <summary>
    /// Moves the waiting gifts into a new numbered delivery, which the game gets again until it confirms that it has saved
    /// the gifts.
    /// </summary>
    internal void Deliver()
    {
        (Given, Queue) = (Queue, []);
        GiftNumber++;
    }

    /// <summary>
    /// Forgets the last delivery of gifts and counts deliveries from 0 again. Called when the player resets his account.
    /// </summary>
    internal void ForgetDelivery() => (Given, GiftNumber) = ([], 0);

    /// <summary>
    /// Gifts and messages for the player's next visit, such as QueuedPoints or QueuedMessage. The server's
    /// administrator adds them.
    /// </summary>
    public Dictionary<string, string> Queue { get; set; } = [];

    /// <summary>
    /// The gifts of the last delivery, by name. They are sent again, with the same <see cref="GiftNumber"/>, until the game
    /// confirms that it has saved them.
    /// </summary>
    public Dictionary<string, string> Given { get; set; } = [];
    public int GiftNumber { get; set; }

    /// <summary>Numbers of the latest paid orders, newest last. They prevent a repeated order from being paid twice.</summary>
    public List<string> PaidOrders { get; set; } = [];

    /// <summary>
    /// Id of a vehicle whose place in the weekly show is paid for, but which isn't shown yet. If the game crashes in between,
    /// it is shown at the next login. Empty for none.
    /// </summary>
    public string OpenEntry { get; set; } = "";

    /// <summary>The latest rewards, newest last.</summary>
    public List<Reward> Rewards { get; set; } = [];

    /// <summary>
    /// When the player last got a reward for a finished mission, an opened crate, or voting in the weekly vehicle show. It is
    /// used to refuse rewards that follow impossibly fast. Only servers record it.
    /// </summary>
    public DateTime LastReward { get; set; }

    /// <summary>
    /// When the service last accepted a run over a drag strip. A run reported impossibly soon after that is refused.
    /// </summary>
    public DateTime LastDragRun { get; set; }

    /// <summary>
    /// The gold that the player has earned today with missions, by opening crates and by voting in the weekly vehicle show.
    /// Servers limit this amount; the account service inside the game doesn't count it.
    /// </summary>
    public Figure EarnedToday { get; set; } = new();

    public List<Ban> Bans { get; set; } = [];

    /// <summary>Today's reports about the player.</summary>
    public List<Accusation> Accusations { get; set; } = [];

    /// <summary>Creates the account of a new player, with a unique id and the starting balances.</summary>
    public static AccountData New(ServiceRules rules, DateTime now) =>
        new()
        {
            Id = Guid.NewGuid().ToString("N")[..16].ToUpperInvariant(),
            Created = now,
            LastLogin = now,
            Balances = new(rules.Welcome),
        };

    /// <summary>Records a login. Returns the account's data with the time of the previous login.</summary>
    public LoginResult LogIn(string country, DateTime now)
    {
        LoginResult who = new(Id, "title_player_account", LastLogin, Created, DisplayName, country);
        LastLogin = now;
        return who;
    }

    /// <summary>
    /// The value of a player's statistic. Null if he has none, or if the statistic is reset daily and was last changed on an
    /// earlier day.
    /// </summary>
    public int? Statistic(string name, ServiceRules rules, DateOnly today) =>
        Statistics.TryGetValue(name, out Figure? figure)
        && (figure.Day == today || !rules.RuleOf(name).IsDaily)
            ? figure.Value
            : null;
}
