/*
 * Runs a seeded random crowd of strangers against a room server and checks that three friends in
 * the same room lose no message, seat or name. Each seed plays 200 rounds: strangers act through
 * Annoy, each friend raises the round's number and may lose his line, then the clock moves by one
 * second and the friends' news is collected. Connect and the test body share the set of
 * unreachable names, which decides whether a friend's client gets a new link.
 */
using Vostrane.Rooms;

namespace Vostrane.Tests;

/// <summary>
/// Strangers do anything that the protocol allows, by chance, in a room with three friends whose lines break now and then.
/// </summary>
public sealed class CrowdedRoomTests
{
    const int Strangers = 16;
    /// <summary>
    /// One empty table serves all seeds and calls, so nothing here may add to it.
    /// </summary>
    static readonly Dictionary<string, object?> nothing = [];

    readonly StoppedTime time = new();

    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, 6)];

    /// <summary>The friends keep their seats and their names, and hear all that they say to each other.</summary>
    [Theory]
    [MemberData(nameof(Seeds))]
    public void Friends_lose_nothing_whatever_strangers_do(int seed)
    {
        // All random choices come from this generator, so a failing seed can be played again. One
        // more or one less call of Next shifts every choice after it.
        Random chance = new(seed);
        using RoomServer server = new(time);
        time.Pass(20);
        Stranger?[] strangers = new Stranger?[Strangers];
        // In every other room, a stranger was there first.
        if (seed % 2 == 0)
        {
            strangers[0] = new Stranger(server, "0").SignIn();
            strangers[0]!.Send((byte)Op.Create, Options, nothing);
        }
        // The link factory in Connect reads this set at each attempt, so it has to exist before
        // the friends are made.
        HashSet<string> unreachable = [];
        string[] names = ["a", "b", "c"];
        TestPlayer[] friends = [.. names.Select(Connect)];
        List<string>[] heard =
        [
            [],
            [],
            [],
        ];
        for (int second = 0; second < 200; second++)
        {
            for (int i = 0; i < 60; i++)
                Annoy(chance.Next(Strangers));
            for (int i = 0; i < friends.Length; i++)
            {
                // Friends speak even while a line is down, so the final comparison also covers
                // what was said during a break.
                friends[i].Client.Raise(1, second, To.Others);
                if (unreachable.Contains(names[i]))
                {
                    if (chance.Next(3) == 0)
                        unreachable.Remove(names[i]);
                }
                else if (chance.Next(20) == 0)
                {
                    // The name goes in before the line breaks; otherwise a client that reconnects
                    // at once would get a new link and not be away at all.
                    unreachable.Add(names[i]);
                    friends[i].Client.Break();
                }
            }
            // Nobody is away for longer than his seat is kept.
            if (second % 5 == 0)
                unreachable.Clear();
            // Because the set is cleared before the clock moves, a line broken in second 1 is back
            // by second 5, after four passes at the longest.
            time.Pass(1);
            for (int i = 0; i < friends.Length; i++)
                heard[i].AddRange(friends[i].News);
        }
        // Lets whoever is still away return and catch up before the last news is read.
        unreachable.Clear();
        time.Pass(8);
        for (int i = 0; i < friends.Length; i++)
        {
            heard[i].AddRange(friends[i].News);
            Assert.DoesNotContain("disconnected", string.Concat(heard[i]));
            RoomState room = friends[i].Client.Room!;
            // Strangers may call themselves "b" too, so a seat or name that went to one of them
            // would show here.
            Assert.Equal(names[i], room.Find(room.LocalNumber)!.Name);
            // News such as "2:1:17" gives sender, code and round. The rounds must be exactly 0 to
            // 199 in order, so a lost, doubled or swapped message fails, and so does a sender
            // whose number changed on the way.
            foreach (TestPlayer other in friends.Where(other => other != friends[i]))
                Assert.Equal(
                    Enumerable.Range(0, 200),
                    heard[i]
                        .Where(news => news.StartsWith($"{other.Client.Room!.LocalNumber}:1:"))
                        .Select(static news => int.Parse(news.Split(':')[2]))
                );
        }
        foreach (TestPlayer friend in friends)
            friend.Client.Dispose();

        // Joins first and creates the room only if there is none: with an odd seed the first
        // friend makes it, with an even one a stranger already has.
        TestPlayer Connect(string name)
        {
            TestPlayer player = new(
                name,
                _ =>
                {
                    if (unreachable.Contains(name))
                        return Task.FromResult<Link?>(null);
                    // One of them shares his address with strangers.
                    (MemoryLink mine, MemoryLink its) = MemoryLink.Pair(name == "c" ? "1" : name);
                    server.Admit(its);
                    return Task.FromResult<Link?>(mine);
                },
                time
            );
            player.Client.Join("trail");
            if (player.News.Contains("not joined: Game does not exist"))
                player.Client.Create(new RoomOptions { Name = "trail" }, nothing);
            // Reading the news also empties it, so what came during joining doesn't get into the
            // collected messages.
            _ = player.News;
            Assert.NotNull(player.Client.Room);
            return player;
        }

        // Lets one stranger take one random step; an empty place, or one whose stranger is out, is
        // filled with a new one first. Places 1, 5, 9 and 13 use address "1", which is also that
        // of friend "c".
        void Annoy(int which)
        {
            if (strangers[which] is not { IsOut: false } stranger)
            {
                stranger = new Stranger(server, $"{which % 4}")
                {
                    Name = chance.Next(2) == 0 ? "b" : "x",
                };
                strangers[which] = stranger.SignIn();
            }
            // The upper bound is exclusive, so this is 1 to 11: it may hit a friend, a stranger or
            // nobody.
            int number = chance.Next(1, 12);
            switch (chance.Next(14))
            {
                case 0:
                    stranger.Leave();
                    break;
                case 1 or 2 or 3:
                    stranger.Send((byte)Op.Join, "trail");
                    break;
                case 4:
                    stranger.Send((byte)Op.Leave, chance.Next(2) == 0);
                    break;
                case 5:
                    // Claims the stranger's own number, or 1 if he has none above zero.
                    stranger.Send(
                        (byte)Op.Resume,
                        "trail",
                        nothing,
                        Math.Max(stranger.Number, 1),
                        0
                    );
                    break;
                case 6 or 7:
                    stranger.Send((byte)Op.Mute, number, chance.Next(4) > 0);
                    break;
                case 8:
                    stranger.Send((byte)Op.Complain, number);
                    break;
                case 9:
                    Say(Caching.None, chance.Next(2) == 0 ? To.Others : number, 60_000);
                    break;
                case 10:
                    Say((Caching)chance.Next(4), To.All, 3000);
                    break;
                case 11:
                    stranger.Send(
                        (byte)Op.SetProperties,
                        new Dictionary<string, object?>
                        {
                            [$"{number}"] = new byte[chance.Next(8000)],
                        }
                    );
                    break;
                case 12:
                    stranger.Send((byte)Op.Create, Options, nothing);
                    break;
                default:
                    stranger.Send((byte)Op.Ping, 0.0, int.MaxValue);
                    break;
            }

            // Code 9 keeps this apart from the friends' messages, which have code 1 and are the
            // ones compared at the end.
            void Say(Caching caching, int whom, int longest) =>
                stranger.Send(
                    (byte)Op.Raise,
                    (byte)9,
                    (byte)caching,
                    whom,
                    Packer.Pack(new byte[chance.Next(longest)])
                );
        }
    }

    static object?[] Options => new RoomOptions { Name = "trail" }.ToValues();
}
