using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Cards with which the player chooses a level, in the order of the level list.</summary>
static class LevelCards
{
    const int MostInARow = 4;

    /// <summary>Fills a page with level cards; a press on one reports the level's number.</summary>
    public static Button[] AddLevels(this GameObject page, Action<int> pick)
    {
        Column rows = page.AddColumn("Levels").Growing();
        rows.Gap = 24;
        int count = LevelList.Levels.Count;
        // Spreads the cards evenly over the rows: eight become four and four, five become three and two.
        int inARow = (count - 1) / ((count - 1) / MostInARow + 1) + 1;
        return [.. LevelList.Levels.Chunk(inARow).SelectMany(AddCards)];

        Button[] AddCards(LevelTraits[] levels)
        {
            Row cards = rows.Object.AddRow("Cards").Growing();
            (cards.Gap, cards.Across) = (24, Align.Stretch);
            return
            [
                .. levels.Select(level =>
                    cards
                        .Object.AddCard(
                            Sprites.At($"Interface/Level{level.Folder}"),
                            T("Level" + level.Folder),
                            T($"Level{level.Folder}Line"),
                            () => pick(level.Number)
                        )
                        .Growing()
                ),
            ];
        }
    }
}
