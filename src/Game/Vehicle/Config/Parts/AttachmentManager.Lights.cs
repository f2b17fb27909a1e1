using System.Collections;
using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>The off-road light bars on front and roof parts.</summary>
public partial class AttachmentManager
{
    /// <summary>The places for light bars on the parts that are fitted now.</summary>
    public LightManager[] FrontLights { get; private set; } = [];
    public LightManager[] RoofLights { get; private set; } = [];

    void FindLights()
    {
        FrontLights = PlacesOn(AttachmentCategories.Front);
        RoofLights = PlacesOn(AttachmentCategories.Top);
    }

    LightManager[] PlacesOn(AttachmentCategories set) =>
        [
            .. SpawnedAttachments[(int)set]
                .Where(static part => part != null)
                .SelectMany(static part => part.Object.GetAllInChildren<LightManager>(true)),
        ];

    /// <summary>Fits a light bar to all front (0) or roof (2) parts that have a place for one.</summary>
    void SetLights(int type, int index)
    {
        if (vehicleInfo!.hlc == null)
            return;
        bool front = type == (int)AttachmentCategories.Front;
        foreach (LightManager man in front ? FrontLights : RoofLights)
            StartRoutine(WaitForLightsActive(man, index, Choose));
        KeepLights();

        void Choose()
        {
            if (front)
                selectedFrontLights = index;
            else
                selectedRoofLights = index;
        }
    }

    static IEnumerator WaitForLightsActive(LightManager man, int index, Action onComplete)
    {
        while (man != null && !man.Object.ActiveInHierarchy)
            yield return null;
        if (man == null)
            yield break;
        man!.SetLight(index);
        while (man != null && man!.waitingToSet)
            yield return null;
        onComplete();
    }

    void ShowChosenLights()
    {
        SetLights((int)AttachmentCategories.Front, selectedFrontLights);
        SetLights((int)AttachmentCategories.Top, selectedRoofLights);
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
        foreach (LightManager man in PlacesOn(set))
        {
            man.CycleLight();
            vehicleInfo!.Paint.RepaintChildren(man.Object);
            selected = man.currentLight;
        }
        KeepLights();
    }

    /// <summary>Remembers the chosen light bars in the player's build.</summary>
    void KeepLights()
    {
        if (vehicleInfo is { aiCar: false, vehiclePreset: { } build })
            (
                build.auxValues[AuxIndex.FrontLightPattern],
                build.auxValues[AuxIndex.RoofLightPattern]
            ) = (selectedFrontLights, selectedRoofLights);
    }
}
