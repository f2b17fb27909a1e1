using System.Net.WebSockets;
using System.Text.RegularExpressions;
using Microsoft.AspNetCore.Connections.Features;
using Vostrane.Backend;
using Vostrane.Rooms;

namespace Vostrane.Server;

/// <summary>Lets players into this machine's rooms, enforces their bans there, and forwards their reports about each other.</summary>
sealed class Doorman
{
    /// <summary>Time between two checks for new bans of players who are already in rooms.</summary>
    static readonly TimeSpan pause = TimeSpan.FromSeconds(3);

    readonly RoomServer rooms;
    readonly Tickets tickets;
    readonly Limits limits;
    readonly IGrainFactory grains;
    readonly ILogger<Doorman> log;

    /// <summary>Patterns that find foul words, each with the statistic in which a line with them counts.</summary>
    readonly (Regex Words, string Figure)[] foul;

    /// <summary>Length in characters from which on no game shows a chat message.</summary>
    const int LongestLine = 1000;

    public Doorman(
        RoomServer rooms,
        Tickets tickets,
        Limits limits,
        IGrainFactory grains,
        ServiceRules rules,
        ILogger<Doorman> log
    )
    {
        WordLists words = WordLists.Read();
        foul = [.. rules.Heard.Select(list => (words.Finder(words[list.Key]), list.Value))];
        rooms.Said = (speaker, line) => _ = Judge(speaker, line);
        (this.rooms, this.tickets, this.limits) = (rooms, tickets, limits);
        (this.grains, this.log) = (grains, log);
        rooms.Accused = (accuser, origin, offender, offence) =>
            _ = Report(accuser, origin, offender, offence);
    }

    public async Task Meet(HttpContext context)
    {
        if (
            !context.WebSockets.IsWebSocketRequest
            || PlayerCalls.VisitorOf(context, tickets) is not (var id, var key)
            || !limits.MayCall(id, PlayerCalls.OriginOf(context))
            || grains.GetGrain<IPlayerGrain>(id) is var player
                && (
                    !await player.IsOpenTo(key)
                    || IsShutOut(await player.Bans(), out bool isSilenced)
                )
        )
        {
            context.Response.StatusCode = StatusCodes.Status403Forbidden;
            return;
        }
        // The system would otherwise take megabytes for a slow reader, which nobody can drop any more.
        if (context.Features.Get<IConnectionSocketFeature>() is { Socket: var line })
            line.SendBufferSize = Link.MostDelayed;
        using WebSocket socket = await context.WebSockets.AcceptWebSocketAsync();
        WebSocketLink link = new(socket, PlayerCalls.OriginOf(context));
        Rights rights = new() { IsSilenced = isSilenced, Keys = await player.Keys() };
        rooms.Admit(link, rights);
        while (await Task.WhenAny(link.Ended, Task.Delay(pause)) != link.Ended)
            try
            {
                if (IsShutOut(await player.Bans(), out isSilenced) || !await player.IsOpenTo(key))
                    link.Close();
                rights.IsSilenced = isSilenced;
            }
            catch (Exception e) when (e is OrleansException or TimeoutException)
            {
                log.LogInformation(e, "The bans of {Player} are asked for again", id);
            }
    }

    static bool IsShutOut(string[] bans, out bool isSilenced)
    {
        isSilenced = bans.Contains("ChatBan");
        return bans.Contains("FullBan");
    }

    /// <summary>
    /// Counts foul words in the account of the player who has said them. The server hears them itself: others could report
    /// what he never said.
    /// </summary>
    async Task Judge(string speaker, string line)
    {
        if (line.Length > LongestLine)
            return;
        foreach ((Regex words, string figure) in foul)
            try
            {
                if (
                    words.IsMatch(line)
                    && await grains.GetGrain<IMachineGrain>(speaker).Account() is { } account
                )
                    await grains.GetGrain<IPlayerGrain>(account).CountOffence(figure);
            }
            catch (Exception e) when (e is OrleansException or TimeoutException)
            {
                log.LogInformation(e, "A foul line isn't counted");
            }
    }

    /// <summary>
    /// Passes a player's report about another one to the reporting player's account. Rooms know both only by the keys of
    /// their machines, so the accounts that belong to these are looked up first.
    /// </summary>
    async Task Report(string accuser, string origin, string offender, string offence)
    {
        try
        {
            if (
                await grains.GetGrain<IMachineGrain>(accuser).Account() is { } his
                && await grains.GetGrain<IMachineGrain>(offender).Account() is { } other
            )
                await grains
                    .GetGrain<IPlayerGrain>(his)
                    .Accuse(other, offence, tickets.HouseholdOf(origin));
        }
        catch (Exception e) when (e is OrleansException or TimeoutException)
        {
            log.LogInformation(e, "A report of {Offence} is lost", offence);
        }
    }
}
