/*
 * Follows one player through three days of a truck show against the embedded backend: entering on
 * the first, voting on the second and buying a winner's copy on the third. Begin forces the date
 * and starts the game again, so what carries over is what was stored. Press finds buttons by their
 * labels and waits for the screen before and after a click, which lets the steps follow one
 * another directly. Gold is noted before a step and compared after it.
 */
using Vostrane.Backend;
using static Vostrane.Game.UIManager;

namespace Vostrane.Tests;

/// <summary>A player's week with the truck show, by mouse: he enters a truck, votes, and buys a winner.</summary>
public sealed class TruckShowTests : YardFixture
{
    const string Wednesday = "2027-01-13";
    const string Saturday = "2027-01-16";
    const string Sunday = "2027-01-17";

    /// <summary>
    /// Two vehicles to begin with, so the bought copy makes three.
    /// </summary>
    public TruckShowTests()
        : base(0, 18) { }

    public override void Dispose()
    {
        // The forced date is static and would otherwise hold for the tests that run afterwards.
        ServiceClock.ForcedDate = null;
        base.Dispose();
    }

    /// <summary>
    /// Read anew at each use, because the restart in Begin may put another list in its place.
    /// </summary>
    static List<VehiclePreset> Owned => GarageManager.Instance.garageData.ownedVehicles!;

    ShowVisit Visit => Ui.ShowVisit;

    void Begin(string day)
    {
        // The date comes before the restart, so that the game starts on that day. The show's
        // number is 0 until its data has arrived.
        ServiceClock.ForcedDate = DateTime.Parse(day);
        StartAgain(0);
        Until(() => BackendLogin.Instance.TitleData.Show.carShowIteration != 0);
    }

    /// <summary>
    /// Waits until the label is there and the screen is clear, clicks, then waits until neither
    /// darkening nor the blocker covers the screen. A click made earlier could miss the button.
    /// </summary>
    void Press(string label)
    {
        Until(() => !Ui.darkening && Hands.Find(label) != null);
        Frames(20);
        Hands.Click(Hands.Find(label)!);
        Frames(5);
        Until(() => !Ui.darkening && !Ui.IsModalShown(ModalsEnum.Blocker));
    }

    /// <summary>
    /// The star buttons are told apart by their explanation, which holds the number of stars.
    /// </summary>
    void Star(int count) =>
        Hands.Click(
            Ui.Menus[(int)MenusEnum.CarShow]!
                .GetAllInChildren<Button>(false)
                .First(b => b.Explanation == Labels.T("GiveStars", count))
        );

    /// <summary>Goes from one to the next and over to further pages, and gives each the same stars, but for the player's own.</summary>
    void RateAll(int most, int stars)
    {
        // Ends only when enough votes are cast, so the list must have that many trucks of others.
        // The next page is turned to after all places of this one.
        for (int rated = 0; ; Visit.CyclePage(true))
        {
            Until(() => !Ui.darkening);
            for (int place = 0; place < Visit.Entries.Count; place++)
            {
                Visit.SelectCar(place);
                Frames(20);
                if (Visit.Current!.IsOwn)
                    continue;
                Star(stars);
                HearAccount();
                if (++rated == most)
                    return;
            }
        }
    }

    [Fact]
    public void APlayerEntersVotesAndBuysAWinner()
    {
        Begin(Wednesday);
        Fund(9000, 0);
        int gold = Gold();
        // Somebody's build is damaged: it is left out.
        IShowEntries entries = BackendLogin.Instance.Embedded!.Items.Entries;
        ItemDraft damaged = new("VehiclePreset")
        {
            Tags = ["CurrentParticipant"],
            Files = new Dictionary<string, byte[]> { ["compressedPreset"] = [1, 2, 3] },
        };
        entries.Prepare("stranger", "damaged", damaged);
        entries.Show("stranger", "damaged");
        Press("Truck show");
        // The damaged entry isn't counted among the 25, and a page holds five.
        Assert.Equal((25, 5), (Visit.Count, Visit.Entries.Count));
        // The second entry takes the first one's place.
        for (int i = 0; i < 2; i++)
        {
            Owned[0].vehicleName = $"MINE {i}";
            Press(CarShowModeScreen.EnterLabel());
            Press("Enter it anyway");
            string question = Labels.T("SubmitToCarShow", TruckShow.EntryPrice, $"MINE {i}");
            // Only the second time does the question add that the earlier entry will be replaced.
            Assert.True(Hands.Reads(i == 0 ? question : $"{question} {Labels.T("ReplacesEntry")}"));
            Press("Enter it");
            Press("OK");
            Until(() => !Ui.darkening && Visit.Current is { IsOwn: true });
            // 26 both times: the second entry has replaced the first and not joined it.
            Assert.Equal((26, $"MINE {i}"), (Visit.Count, Visit.Current!.Build.vehicleName));
            Hands.Press(Key.Escape);
            Frames(20);
        }
        // Replacing costs the full price again.
        Assert.Equal(gold - 2 * TruckShow.EntryPrice, Gold());

        Begin(Saturday);
        gold = Gold();
        Press("Truck show");
        // Each vote changes this list's order, yet no truck comes twice: ten votes are ten trucks, and bring the reward.
        Visit.Look(CarShowMode.CurrentNeedingVotes);
        Until(() => !Ui.darkening);
        // Kept as it was before the vote, to compare with the one read afterwards.
        PlayerItem first = Visit.Entries.Find(static entry => !entry.IsOwn)!.Item;
        RateAll(10, 5);
        Assert.Equal(gold + 30, Gold());
        // Back to the earlier page, where the first truck must still be found although votes have
        // been cast since.
        Visit.CyclePage(false);
        Until(() => !Ui.darkening);
        PlayerItem again = Visit.Entries.Find(entry => entry.Item.Id == first.Id)!.Item;
        Assert.Equal((first.Votes + 1, first.FiveStars + 1), (again.Votes, again.FiveStars));

        Begin(Sunday);
        Press("Truck show");
        Press("Hall of fame");
        // Three of each of the last three shows.
        Assert.Equal(9, Visit.Count);
        // Price and name are noted before buying, since the purchase leads away to the vehicle
        // selection.
        int price = Visit.PriceOfCopy;
        string winner = Visit.Current!.Item.Title;
        gold = Gold();
        Visit.BuyCopy();
        Press("Buy");
        Until(() => Ui.currentMenu == (int)MenusEnum.CarSelectionMenu && !Ui.darkening);
        Assert.Equal(gold - price, Gold());
        // The copy is put first in the garage and keeps the winner's name.
        Assert.Equal((3, winner), (Owned.Count, Owned[0].vehicleName));
        Assert.Equal(1, Owned[0].auxValues[AuxIndex.FromCarShow]);
    }
}
