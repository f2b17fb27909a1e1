using System.Globalization;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Texts about what a story's character needs from the player before the next mission.</summary>
static class FavourList
{
    /// <summary>
    /// The character's words about what he still needs; empty if that is nothing. The things themselves stand in a list below:
    /// <see cref="FavourWays"/>.
    /// </summary>
    /// <param name="track">Number of the story's series of missions.</param>
    /// <param name="mission">Number of the next mission in that series.</param>
    public static string Tell(int track, int mission) =>
        Array.TrueForAll(Favour.Of(track, mission), static favour => favour.IsDone)
            ? ""
            : T($"Special{track}Stage{mission}_first");

    /// <summary>Names a thing that a character needs, and what brings it.</summary>
    public static string Tell(Favour favour)
    {
        string line = string.Format(
            CultureInfo.InvariantCulture,
            Form(TextManager.GetText("Favour_" + favour.Kind.Word), favour.Number),
            favour.Number,
            T(favour.Thing),
            T(favour.Level.TextId)
        );
        return !favour.IsDone && favour.Done > 0
            ? $"{line}. {T("DoneOf", favour.Done, favour.Number)}"
            : line;
    }

    /// <summary>Says what a mission has brought for a story, and how much of what the character needs the player has now.</summary>
    public static string TellOf((int Track, Favour Favour) brought)
    {
        Favour[] all = brought.Favour.IsLetter
            ? Favour.LettersOf(brought.Track)
            : Favour.Of(brought.Track, SpecialMissionManager.StageOf(brought.Track));
        int done = all.Count(static favour => favour.IsDone);
        string who = T(SpecialMissionManager.people[brought.Track]);
        return $"{T("FavourDone", T(brought.Favour.Thing), who)} {T("DoneOf", done, all.Length)}";
    }
}
