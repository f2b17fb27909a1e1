namespace Vostrane.Backend;

/// <summary>Sorts shared items by a sort order given as text, such as "rating/average desc, CreationDate desc".</summary>
public static class ItemOrder
{
    const StringComparison AnyCase = StringComparison.OrdinalIgnoreCase;

    static readonly Dictionary<string, Comparison<PlayerItem>> fields = new(
        StringComparer.OrdinalIgnoreCase
    )
    {
        ["CreationDate"] = static (a, b) => a.Created.CompareTo(b.Created),
        ["lastModifiedDate"] = static (a, b) => a.Changed.CompareTo(b.Changed),
        ["rating/average"] = static (a, b) => a.Rating.CompareTo(b.Rating),
        ["rating/totalCount"] = static (a, b) => a.Votes.CompareTo(b.Votes),
        ["rating/Count5Star"] = static (a, b) => a.FiveStars.CompareTo(b.FiveStars),
        ["title/NEUTRAL"] = static (a, b) => string.Compare(a.Title, b.Title, AnyCase),
        ["description/NEUTRAL"] = static (a, b) =>
            string.Compare(a.Description, b.Description, AnyCase),
        ["DisplayProperties/Author"] = static (a, b) => string.CompareOrdinal(a.Creator, b.Creator),
    };

    /// <summary>
    /// Sorts items by a sort order such as "rating/average desc, CreationDate desc". Items that are equal by this order are
    /// sorted by their ids, so that no item appears on two pages of results.
    /// </summary>
    public static IEnumerable<PlayerItem> Sort(IEnumerable<PlayerItem> items, string clause)
    {
        List<(Comparison<PlayerItem> Compare, int Sign)> order =
        [
            .. clause.Split(',').Select(Read),
        ];
        IOrderedEnumerable<PlayerItem> sorted = items.Order(Comparer<PlayerItem>.Create(Compare));
        return sorted.ThenBy(static item => item.Id, StringComparer.Ordinal);

        static (Comparison<PlayerItem>, int) Read(string part) =>
            part.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var field, .. var way]
            && fields.TryGetValue(field, out Comparison<PlayerItem>? compare)
                ? (compare, way is ["desc"] ? -1 : 1)
                : throw new BackendException($"Items can't be sorted by \"{part}\"");

        int Compare(PlayerItem a, PlayerItem b)
        {
            foreach (var (compare, sign) in order)
                if (compare(a, b) is not 0 and int difference)
                    return sign * Math.Sign(difference);
            return 0;
        }
    }
}
