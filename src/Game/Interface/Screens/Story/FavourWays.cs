using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Buttons that lead to what a story's character needs: one for each thing that is missing, to the missions that bring it. If
/// nothing is missing, a single one leads to him.
/// </summary>
sealed class FavourWays(GameObject parent, UIManager ui)
{
    readonly GameObject list = parent.AddColumn("Ways").Object;

    public void Hide() => list.Active = false;

    /// <summary>Shows the buttons for a mission, which is named by the number of its series and its own in there.</summary>
    public void Show(int track, int mission)
    {
        foreach (GameObject old in list.Children.ToArray())
            GameObject.Destroy(old);
        list.Active = true;
        Favour[] missing = [.. Favour.Of(track, mission).Where(static favour => !favour.IsDone)];
        foreach (Favour favour in missing)
            list.AddButton(
                FavourList.Tell(favour),
                () => ui.Story.LookFor(favour),
                icon: "map"
            ).Along = Align.Start;
        if (missing.Length == 0)
            list.AddButton(
                Story.TellWay(track),
                () => ui.Story.Visit(track),
                icon: "people"
            ).Along = Align.Start;
    }
}
