namespace Vostrane.Game;

public partial class VehicleDataContainer
{
    static readonly VehicleDataContainer?[] loaded = new VehicleDataContainer?[
        DefaultAttachmentData.names.Length
    ];

    /// <summary>
    /// Returns the data of a vehicle model: its stats, the part packages that the dealership offers, and all parts that exist
    /// for it. The data is loaded when it is first needed.
    /// </summary>
    public static VehicleDataContainer For(int model) => loaded[model] ??= Load(model);

    static VehicleDataContainer Load(int model)
    {
        var data = new VehicleDataContainer
        {
            Name = DefaultAttachmentData.names[model],
            vehicleStats = new()
            {
                name = DefaultAttachmentData.names[model],
                vehicleID = model,
                power = DefaultStats.Stats[model, 0],
                handling = DefaultStats.Stats[model, 1],
                offroad = DefaultStats.Stats[model, 2],
                health = DefaultStats.Stats[model, 3],
            },
        };
        if (VehicleFactory.BodyOf(model) is var body && body != model)
        {
            // Vehicle models that use another model's body use its parts too.
            VehicleDataContainer lender = For(body);
            (data.attachmentDataCollection, data.specData) = (
                lender.attachmentDataCollection,
                lender.specData
            );
            return data;
        }
        data.specData = ReadPackages(model);
        VehiclePreset[] stock =
        [
            .. Enumerable
                .Range(0, Math.Max(1, DefaultAttachmentData.amountOfVariants[model]))
                .Select(variant => new VehiclePreset(model, true, variant)),
        ];
        // List the folders once, which is faster than looking for each of the thousands of possible parts. Folders with a
        // suffix hold parts for certain bodies only.
        string vehicles = System.IO.Path.Combine(Resources.Folder, "Vehicles");
        HashSet<string> files =
        [
            .. new[] { $"{model}", $"{model}_*" }
                .SelectMany(name => Directory.EnumerateDirectories(vehicles, name))
                .SelectMany(static folder => Directory.EnumerateFiles(folder, "*.glb"))
                .Select(static file => System.IO.Path.GetFileName(file)),
        ];
        foreach (CategoryAttachmentData category in data.attachmentDataCollection.attachmentDatas)
            category.attachments = FindParts(model, category, stock, files);
        DescribeParts(model, data);
        return data;
    }

    /// <summary>Reads the parts' names and descriptions from the text file in their folder.</summary>
    static void DescribeParts(int model, VehicleDataContainer data)
    {
        string path = $"Vehicles/{model}/parts";
        if (Resources.FileOf(path, ".txt") is not { } file)
            return;
        SectionText text = SectionText.Read(file, path + ".txt");
        foreach (TextSection section in text.Sections)
        {
            AttachmentDataContainerNonSo? part = data
                .attachmentDataCollection.attachmentDatas.SelectMany(c => c.attachments)
                .FirstOrDefault(p => $"{p.attachmentCategory} {p.attachmentId}" == section.Name);
            if (part is null)
            {
                text.Report(section.Line, $"{section.Name} has no model");
                continue;
            }
            foreach ((int line, string key, string value) in section.Entries())
                if (key == "name")
                    part.attachmentName = value;
                else if (ObjectText.Set(part.attachmentInfo, key, value) is { } problem)
                    text.Report(line, problem);
        }
        foreach (string problem in text.Problems)
            Log.Warning(problem);
    }

    /// <summary>
    /// Returns a category's parts up to the last one that has a model. Unused ids in between stay empty, so that a part's
    /// index is its id.
    /// </summary>
    static AttachmentDataContainerNonSo[] FindParts(
        int model,
        CategoryAttachmentData category,
        VehiclePreset[] stock,
        HashSet<string> files
    )
    {
        var row = Enum.Parse<DefaultAttachmentData.AttachmentCategories>(category.myName);
        int[] groups = GroupParts(stock, (int)row);
        List<AttachmentDataContainerNonSo> parts = [];
        for (int id = 0; id < groups.Length; id++)
        {
            string path = $"Vehicles/{model}/{row}{id}";
            if (!files.Contains($"{row}{id}.glb"))
                continue;
            while (parts.Count <= id)
                parts.Add(
                    new()
                    {
                        attachmentCategory = row,
                        attachmentId = parts.Count,
                        attachmentInfo = new()
                        {
                            vehicleID = model,
                            attachmentID = parts.Count,
                            nonExclusiveID = groups[parts.Count],
                        },
                    }
                );
            parts[id].attachmentName = $"{row}{id}";
            parts[id].prefabPath = path;
        }
        return [.. parts];
    }

    /// <summary>
    /// Gives each part of a category a group number. Parts with the same number replace each other. Parts that a stock
    /// vehicle has at the same time get different numbers, so that they can be combined.
    /// </summary>
    static int[] GroupParts(VehiclePreset[] stock, int category)
    {
        int[] groups = new int[100];
        for (int id = 0; id < groups.Length; id++)
            while (MeetsOneOfItsGroup(id))
                groups[id]++;
        return groups;

        bool MeetsOneOfItsGroup(int id)
        {
            foreach (VehiclePreset build in stock)
                for (int other = 0; build.Wears(category, id) && other < id; other++)
                    if (build.Wears(category, other) && groups[other] == groups[id])
                        return true;
            return false;
        }
    }
}
