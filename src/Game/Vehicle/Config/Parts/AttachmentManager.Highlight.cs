using System.Collections;
using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>Highlights parts in the workshop while the player chooses what to buy.</summary>
public partial class AttachmentManager
{
    /// <summary>Seconds between the changes of a blinking part.</summary>
    const float Blink = 0.1f;

    /// <summary>The group of parts that replace their whole category.</summary>
    const int WholeCategory = 99;

    readonly List<Routine> flashing = [];

    /// <summary>
    /// Whether a part is a large panel: those are found without blinking, which would open a view into the vehicle.
    /// </summary>
    static bool ClosesBody(AttachmentCategories category) =>
        category
            is AttachmentCategories.Fascia
                or AttachmentCategories.Hoods
                or AttachmentCategories.Beds
                or AttachmentCategories.Cages;

    /// <summary>Lets a part that was just put on blink, so that the eye finds it.</summary>
    public void StartFlashing(GameObject? target) =>
        flashing.Add(StartRoutine(AttachmentFlashing(target)));

    public void StopAllFlashing()
    {
        foreach (Routine routine in flashing)
            StopRoutine(routine);
        flashing.Clear();
    }

    IEnumerator AttachmentFlashing(GameObject? target)
    {
        try
        {
            for (int change = 0; target != null && change < 5; change++)
            {
                target!.Active = change % 2 == 0;
                yield return Wait.Seconds(Blink);
            }
        }
        finally
        {
            // The part is shown again even if the blinking is stopped half-way.
            if (target != null)
                target!.Active = true;
        }
        // Hiding the part stopped its light bar half-way.
        ShowChosenLights();
    }
}
