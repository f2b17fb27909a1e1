using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

public partial class VehicleDataContainer
{
    /// <summary>The part packages that the dealership offers for a model. The first is the stock vehicle.</summary>
    static SpecData ReadPackages(int model)
    {
        const string path = "Vehicles/packages.txt";
        SectionText text = SectionText.Read(System.IO.Path.Combine(Resources.Folder, path), path);
        FullSpecData[] packages =
        [
            .. text.Section($"{model}")
                .Lines.Select(line => new FullSpecData
                {
                    FullSpecs =
                    [
                        .. line.Text.Split(' ').Select(part => ReadPart(text, line, part)),
                    ],
                }),
        ];
        text.Problems.ForEach(Log.Error);
        return packages.Length == 0
            ? new()
            : new() { fullSpecDatas = [new(), .. packages], partialSpecDatas = [Marked(packages)] };
    }

    /// <summary>
    /// Collects the parts of all packages, grouped by category, so that the workshop can show the parts of a category one
    /// after the other.
    /// </summary>
    static PartialSpecData Marked(FullSpecData[] packages) =>
        new()
        {
            PartialSpecs =
            [
                .. packages
                    .SelectMany(static package => package.FullSpecs)
                    .GroupBy(static entry => entry.category)
                    .Select(static parts => new PartialSpecEntry
                    {
                        category = parts.Key,
                        firstOptions =
                        [
                            .. parts.SelectMany(static e => e.attachments).Distinct().Order(),
                        ],
                    }),
            ],
        };

    /// <summary>Converts the name of a part in a package, such as "Front13", to its category and id.</summary>
    static FullSpecEntry ReadPart(SectionText text, TextLine line, string part)
    {
        string category = part.TrimEnd([.. "0123456789"]);
        if (
            Enum.TryParse(category, out AttachmentCategories row)
            && int.TryParse(part[category.Length..], out int id)
        )
            return new() { category = row, attachments = [id] };
        text.Report(line.Number, $"\"{part}\" is no part");
        return new();
    }
}
