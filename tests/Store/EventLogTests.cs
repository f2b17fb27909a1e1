/*
 * Tests the diary through the files it writes in the data folder and through the copy among the
 * account's files. Time passes only by Hands.Frame, so the tests run frames wherever the diary or
 * the account needs time to act.
 */
using System.Text;

namespace Vostrane.Tests;

/// <summary>The player's diary: what is written where, and what gets to his account.</summary>
public sealed class EventLogTests : GameFixture
{
    static string PathOf(string file) => Path.Combine(DataFolder.Path, file);

    static string[] Lines(string file) => File.ReadAllLines(PathOf(file));

    [Fact]
    public void EveryEntryIsALineWithItsTimeAndPurchasesHaveAFileOfTheirOwn()
    {
        GameEventLogger.LogEvent(GameEventLogger.eventType.BuyInApp, "a pack");
        GameEventLogger.LogIap("its price");
        // Still the last line after LogIap, which therefore writes to the purchases' file only,
        // and without a time.
        Assert.Matches(@"^\d\d:\d\d:\d\d: BuyInApp: a pack$", Lines("eventLog.log")[^1]);
        Assert.Equal(["a pack", "its price"], Lines("pLog.log"));
        int before = Lines("eventLog.log").Length;
        // Blows come 70 frames apart. The second is too soon after the first and is left out; the
        // third, 140 frames after the first, is written.
        for (int blow = 0; blow < 3; blow++)
        {
            GameEventLogger.LogSlam($"{blow} slammed");
            for (int i = 0; i < 70; i++)
                Hands.Frame();
        }
        Assert.Equal(
            ["0 slammed", "2 slammed"],
            Lines("eventLog.log")[before..].Select(static line => line[^9..])
        );
    }

    /// <summary>
    /// At 150,000 characters the file stays whole; one more, and 99,999 of them remain.
    /// </summary>
    [Theory]
    [InlineData(150_000, 150_000)]
    [InlineData(150_001, 99_999)]
    public void ALongFileKeepsItsEnd(int length, int kept)
    {
        File.WriteAllText(PathOf("eventLog.log"), new string('#', length));
        // The length is dealt with when a diary starts, so the old one has to go, with a frame to
        // let it, before a new one finds the long file.
        GameObject.Destroy(GameEventLogger.Instance!.Object);
        Hands.Frame();
        new GameObject("Diary").Add<GameEventLogger>();
        Assert.Equal(kept, File.ReadAllText(PathOf("eventLog.log")).Count(static c => c == '#'));
    }

    [Fact]
    public void TheAccountGetsTheDiaryWhenThereIsSomethingNew()
    {
        BackendLogin account = BackendLogin.Instance;
        GameEventLogger.LogEvent("something new");
        string text = "";
        // The copy reaches the account some frames later; after 2000 frames without it the
        // assertion fails with the last text seen.
        for (int i = 0; i < 2000 && !text.Contains("something new"); i++)
        {
            Hands.Frame();
            // The account holds the file as Base64 of zlib-compressed UTF-8, unpacked here in
            // reverse order.
            if (
                account.AccountFiles._entityFileJson.GetValueOrDefault("eventLog.log") is { } packed
            )
                text = Encoding.UTF8.GetString(Zlib.Decompress(Convert.FromBase64String(packed)));
        }
        Assert.Contains("something new", text);
    }
}
