/*
 * Checks that FairLine serves a newcomer ahead of a longer queue from an address that has already
 * taken much of its time.
 */
using Vostrane.Server;

namespace Vostrane.Tests;

public sealed class FairLineTests
{
    /// <summary>Strangers at one address ask for much, each with an account of his own, and a friend comes last.</summary>
    [Fact]
    public async Task WhoHasTakenLittleNeedNotWaitForACrowd()
    {
        FairLine line = new();
        // Twenty finished pieces of work, about 10 ms each, count against this address before the
        // contest begins.
        for (int i = 0; i < 20; i++)
            await line.Serve("", "their address", () => Work(10));
        List<string> served = [];
        TaskCompletionSource first = new();
        // Stays unfinished until SetResult, by which time all the others have asked, the friend
        // last.
        List<Task> all = [line.Serve("first", "", () => first.Task.ContinueWith(_ => 0))];
        for (int i = 0; i < 20; i++)
            all.Add(Ask($"stranger {i}", "their address"));
        all.Add(Ask("friend", "his address"));
        first.SetResult();
        await Task.WhenAll(all);
        Assert.Equal("friend", served[0]);
        // Twenty strangers and the friend; the first request adds no name.
        Assert.Equal(21, served.Count);

        Task Ask(string who, string household) =>
            line.Serve(
                who,
                household,
                () =>
                {
                    served.Add(who);
                    return Work(1);
                }
            );

        static async Task<int> Work(int milliseconds)
        {
            await Task.Delay(milliseconds);
            return 0;
        }
    }
}
