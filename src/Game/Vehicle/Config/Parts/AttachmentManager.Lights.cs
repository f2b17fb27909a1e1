using System.Collections;
using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>The off-road light bars on front and roof parts.</summary>
public partial class AttachmentManager
{
    /// <summary>The places for light bars on the fitted front parts (FrontLights) and on the roof parts (RoofLights).</summary>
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

    /// <summary>Fits the chosen light bars to all front and roof parts that have a place for one.</summary>
    void ShowChosenLights()
    {
        if (vehicleInfo!.hlc == null)
            return;
        foreach (LightManager place in FrontLights)
            StartRoutine(SetOnceVisible(place, Build.LightBar(AttachmentCategories.Front)));
        foreach (LightManager place in RoofLights)
            StartRoutine(SetOnceVisible(place, Build.LightBar(AttachmentCategories.Top)));
    }

    static IEnumerator SetOnceVisible(LightManager place, int light)
    {
        while (place != null && !place.Object.ActiveInHierarchy)
            yield return null;
        if (place != null)
            place.SetLight(light);
    }

    /// <summary>Switches to the next light bar on the front or roof parts that the workshop shows.</summary>
    public void CycleLights()
    {
        AttachmentCategories set = (AttachmentCategories)tempType;
        if (set is not (AttachmentCategories.Front or AttachmentCategories.Top))
            return;
        foreach (LightManager place in PlacesOn(set))
        {
            place.CycleLight();
            vehicleInfo!.Paint.RepaintChildren(place.Object);
            Build.FitLightBar(set, place.currentLight);
        }
    }
}
