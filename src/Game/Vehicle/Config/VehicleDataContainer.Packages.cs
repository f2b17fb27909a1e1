using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

public partial class VehicleDataContainer
{
    /// <summary>The part packages that the dealership offers for a model; most have none.</summary>
    static SpecData ReadPackages(int model)
    {
        const string path = "Vehicles/packages.txt";
        SectionText text = SectionText.Read(System.IO.Path.Combine(Resources.Folder, path), path);
        SpecData packages = new()
        {
            fullSpecDatas =
            [
                .. text.Section($"{model}")
                    .Lines.Select(line => new FullSpecData
                    {
                        FullSpecs =
                        [
                            .. line.Text.Split(' ').Select(part => ReadPart(text, line, part)),
                        ],
                    }),
            ],
        };
        text.Problems.ForEach(Log.Error);
        return packages;
    }

    /// <summary>A part such as "Front13".</summary>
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
