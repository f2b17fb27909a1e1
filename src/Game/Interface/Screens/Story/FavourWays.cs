using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// List of what a story's character needs: a tick for each thing that the player has brought, and for each that is missing a button that
/// leads to the missions that bring it. If nothing is missing, a single button leads to the character.
/// </summary>
sealed class FavourWays(GameObject parent, UIManager ui)
{
    /// <summary>Lines that find room below a long talk. Of a longer list, only the next things that are missing are shown.</summary>
    const int Most = 4;

    readonly GameObject list = parent.AddColumn("Ways").Object;

    /// <summary>The first of the buttons; null if none is shown.</summary>
    public Button? First { get; private set; }

    public void Hide()
    {
        list.Active = false;
        First = null;
    }

    /// <summary>Shows the list for a mission, which is named by the number of its series and its own in there.</summary>
    /// <param name="ticks">Whether things that the player has brought are in it, too.</param>
    public void Show(int track, int mission, bool ticks = true)
    {
        foreach (GameObject old in list.Children.ToArray())
            GameObject.Destroy(old);
        Hide();
        list.Active = true;
        Favour[] all = Favour.Of(track, mission);
        bool isLong = all.Length > Most;
        foreach (Favour favour in isLong ? all.Where(static one => !one.IsDone).Take(Most) : all)
            if (!favour.IsDone)
                AddWay(FavourList.Tell(favour), () => ui.Story.LookFor(favour), "map");
            else if (ticks)
                AddTick(T("FavourAlready", FavourList.Tell(favour)));
        if (First == null)
            AddWay(Story.TellWay(track), () => ui.Story.Visit(track), "people");
    }

    void AddWay(string label, Action go, string icon)
    {
        Button way = list.AddButton(label, go, icon: icon);
        way.Along = Align.Start;
        if (First == null)
            First = way;
    }

    void AddTick(string thing)
    {
        Row row = list.AddRow("Brought");
        row.Gap = 12;
        row.Object.AddIcon("check", Tone.Good);
        row.Object.AddText(thing, TextStyle.Body, Tone.Good).Growing().Wrap = true;
    }
}
