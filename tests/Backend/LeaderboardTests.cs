/*
 * Checks how board values and player names are written, and that both views of the boards show a
 * player's own results. The formatting tests call Leaderboards directly. The last test enters a
 * score and a run, lets frames pass, and then calls HearAccount before it reads the texts of each
 * view.
 */
namespace Vostrane.Tests;

public sealed class LeaderboardTests : GameFixture
{
    /// <summary>
    /// Times are negative milliseconds, so a faster run is the larger number: 83,456 ms is 1 min 23
    /// s 456. Speeds are hundredths, and 50 becomes ".5" without outer zeros.
    /// </summary>
    [Theory]
    [InlineData("QuarterTimeFastest", -83_456, "01:23:456")]
    [InlineData("QuarterTimeFastest", -754, "00:00:754")]
    [InlineData("MileSpeedFastest", 12_345, "123.45")]
    [InlineData("MileSpeedFastest", 50, ".5")]
    [InlineData("TimesWonCarShow", 1234, "1 234")]
    [InlineData("Richest", 0, "0")]
    public void ValuesAreWrittenAsTheirBoardMeansThem(string board, int value, string written) =>
        Assert.Equal(written, Leaderboards.Format(value, Leaderboards.TypeOf(board)));

    /// <summary>
    /// Digits at the end go only if there are at least as many as asked for; otherwise the answer
    /// is null, not the name.
    /// </summary>
    [Theory]
    [InlineData("Racer123456", 6, "Racer")]
    [InlineData("123456", 6, "")]
    [InlineData("123456", 7, null)]
    [InlineData(null, 6, null)]
    public void NamesLoseTheirDigits(string? name, int least, string? shown) =>
        Assert.Equal(shown, Leaderboards.NameOf(name, least));

    [Fact]
    public void BothBoardsShowWhatThePlayersHaveDone()
    {
        BackendLogin account = BackendLogin.Instance;
        // The board of points shows what the player has now, whatever was reported before.
        account.PlayerFigures.UpdatePlayerStat("Richest", 7);
        NativeManager.playerData.score = 4321;
        account.Rewards.Enter(DragRunTests.Steady(9.876f) with { IsSprayed = true });
        for (int i = 0; i < 320; i++)
            Hands.Frame();
        Ui.ShowModalEnum(UIManager.ModalsEnum.LeaderboardsModal);
        LeaderboardModal board = Ui.ScreenOf<LeaderboardModal>(
            UIManager.ModalsEnum.LeaderboardsModal
        );
        HearAccount();
        Assert.Equal(("1", "4 321"), (board.NumbersText.Content, board.ValuesText.Content));
        // Going back from the first board wraps round to the last, and going forward from there
        // returns to 0.
        board.CycleBoard(false);
        Assert.Equal(board.LeaderboardNameList.Count - 1, board.currentBoard);
        board.CycleBoard(true);
        Assert.Equal(0, board.currentBoard);
        LeaderboardLister standing = new GameObject("Board").Add<LeaderboardLister>();
        HearAccount();
        Assert.Contains(
            "YOUR BEST <color=green>1 </color><color=#00DFFF>00:09:876",
            standing.myText!.Content
        );
    }
}
