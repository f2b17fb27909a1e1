using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>The off-road light bars on front and roof parts.</summary>
public partial class AttachmentManager
{
    IEnumerable<LightManager> MountsOf(AttachmentCategories set) =>
        SpawnedAttachments[(int)set]
            .Where(static part => part != null)
            .SelectMany(static part => part.Object.GetAllInChildren<LightManager>(true));

    void SetLights(AttachmentCategories set, int pattern)
    {
        foreach (LightManager mount in MountsOf(set))
            mount.SetLight(pattern);
    }

    /// <summary>The next light bar on the front or roof parts that the workshop shows.</summary>
    public void CycleLights()
    {
        AttachmentCategories set = (AttachmentCategories)tempType;
        if (set is not (AttachmentCategories.Front or AttachmentCategories.Top))
            return;
        ref int selected = ref set == AttachmentCategories.Front
            ? ref selectedFrontLights
            : ref selectedRoofLights;
        foreach (LightManager mount in MountsOf(set))
        {
            mount.CycleLight();
            selected = mount.currentLight;
        }
        if (vehicleInfo is { aiCar: false, vehiclePreset: { } build })
            (
                build.auxValues[AuxIndex.FrontLightPattern],
                build.auxValues[AuxIndex.RoofLightPattern]
            ) = (selectedFrontLights, selectedRoofLights);
    }
}
