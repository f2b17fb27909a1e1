using System.Collections;
using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>Highlights parts in the workshop while the player chooses what to buy.</summary>
public partial class AttachmentManager
{
    /// <summary>Seconds between hiding and showing a blinking part.</summary>
    const float Blink = 0.1f;

    /// <summary>
    /// Id of the group whose parts replace all others of their category. Parts of other groups only replace those of their
    /// own group.
    /// </summary>
    const int WholeCategory = 99;

    readonly List<Routine> flashing = [];

    /// <summary>
    /// Whether parts of a category are large body panels. Those don't blink, because that would show the inside of the
    /// vehicle.
    /// </summary>
    static bool ClosesBody(AttachmentCategories category) =>
        category
            is AttachmentCategories.Fascia
                or AttachmentCategories.Hoods
                or AttachmentCategories.Beds
                or AttachmentCategories.Cages;

    /// <summary>Makes a part blink that was just fitted, so that the player notices it.</summary>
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
            // Show the part again, in case the blinking was stopped while it was hidden.
            if (target != null)
                target!.Active = true;
        }
        // Refresh the part's light bar, whose set-up was interrupted when the part was hidden.
        ShowChosenLights();
    }
}
