namespace Vostrane.Game;

public partial class VehicleDataContainer
{
    static readonly VehicleDataContainer?[] loaded = new VehicleDataContainer?[
        DefaultAttachmentData.names.Length
    ];

    /// <summary>
    /// The data of a model: its set-up text in "Vehicles/Setups", and the parts "Vehicles/MODEL/CATEGORY + ID".
    /// </summary>
    public static VehicleDataContainer For(int model) => loaded[model] ??= Load(model);

    static VehicleDataContainer Load(int model)
    {
        var data = new VehicleDataContainer
        {
            Name = DefaultAttachmentData.names[model],
            vehicleName = (DefaultAttachmentData.ReadableVehicleNames)model,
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
        string setup = $"Vehicles/Setups/{model}";
        if (Resources.FileOf(setup, ".txt") is { } file)
            data.setup = VehicleSetupData.Read(File.ReadAllText(file), setup + ".txt", model);
        else
            Log.Warning($"{setup}.txt is missing: {data.Name} has the usual set-up");
        foreach (CategoryAttachmentData category in data.attachmentDataCollection.attachmentDatas)
            category.attachments = FindParts(model, category);
        return data;
    }

    /// <summary>Up to the last part that has a model; ids between without one keep their places.</summary>
    static AttachmentDataContainerNonSo[] FindParts(int model, CategoryAttachmentData category)
    {
        var row = Enum.Parse<DefaultAttachmentData.AttachmentCategories>(category.myName);
        int[] groups = GroupParts(model, (int)row);
        List<AttachmentDataContainerNonSo> parts = [];
        for (int id = 0; id < groups.Length; id++)
        {
            string path = $"Vehicles/{model}/{row}{id}";
            if (Resources.FileOf(path, ".glb") == null)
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
    /// The replace group of each part of a category. Parts that some stock version wears together must not replace each
    /// other, so each takes the first group in which it meets none of them.
    /// </summary>
    static int[] GroupParts(int model, int category)
    {
        bool[][,] stock =
        [
            .. Enumerable
                .Range(0, Math.Max(1, DefaultAttachmentData.amountOfVariants[model]))
                .Select(variant =>
                    new VehiclePreset(model, true, variant).installedAttachmentsExtensible
                ),
        ];
        int[] groups = new int[100];
        for (int id = 0; id < groups.Length; id++)
            while (
                Enumerable
                    .Range(0, id)
                    .Any(other =>
                        groups[other] == groups[id]
                        && stock.Any(parts => parts[category, id] && parts[category, other])
                    )
            )
                groups[id]++;
        return groups;
    }
}
