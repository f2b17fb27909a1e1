namespace Vostrane.Game;

/// <summary>
/// Where a build comes from: bought, restored or copied, and what was paid for it. All changes to it go through these methods.
/// </summary>
public partial class VehiclePreset
{
    /// <summary>Notes what was paid for the vehicle; 1 stands for one that was free, because 0 means "not noted".</summary>
    internal void NotePaid(long paid) =>
        auxValues[AuxIndex.Paid] = (int)Math.Clamp(paid, 1, int.MaxValue);

    /// <summary>
    /// Sets by how many percent the resale price is reduced. Used for vehicles that the player got cheaply in an event or by
    /// restoring them.
    /// </summary>
    public void CutResale(int percent) => auxValues[AuxIndex.SaleDiscount] = percent;

    /// <summary>Percentage deducted from the price when a vehicle bought in an event is sold again.</summary>
    const int EventSaleCut = 43;

    /// <summary>Notes that the player buys the vehicle of a day's event. He may give it another name.</summary>
    internal void MarkAsFromEvent() => CutResale(EventSaleCut);

    /// <summary>
    /// Per cent of its worth that a vehicle earned with a story doesn't bring when it is sold. At the full price a few easy drives
    /// would pay more than all races of a week. If it was finished for gold, it sells as others bought for gold do.
    /// </summary>
    const int EarnedSaleCut = 90;

    /// <summary>Notes that the player has earned the vehicle with a story.</summary>
    internal void MarkAsEarned() => CutResale(EarnedSaleCut);

    /// <summary>Whether the player has earned the vehicle with a story and not bought it.</summary>
    internal bool IsEarned => auxValues[AuxIndex.SaleDiscount] == EarnedSaleCut;

    /// <summary>Whether the player has bought the vehicle in a day's event.</summary>
    internal bool IsFromEvent => auxValues[AuxIndex.SaleDiscount] == EventSaleCut;

    /// <summary>
    /// Marks this build as a copy of another player's entry in the truck show, so that it can't be entered there again. The
    /// argument is the id of that entry.
    /// </summary>
    public void MarkAsCopy(string entry)
    {
        auxValues[AuxIndex.FromCarShow] = 1;
        ugcId = entry;
    }

    /// <summary>Turns the vehicle into a dirty wreck, which the player restores by missions.</summary>
    /// <param name="track">Number of the series of missions.</param>
    /// <param name="steps">Number of missions until it is restored.</param>
    public void BeginRestoration(int track, int steps)
    {
        auxValues[AuxIndex.ProjectTrack] = track;
        auxValues[AuxIndex.ProjectStepsLeft] = steps;
        dirtiness = 0.95f;
        dirtColor = new SerializableColor(0.2f, 0.17f, 0.14f, 0.95f);
    }

    /// <summary>Notes how many missions the restoration still needs. After the last one, the vehicle is clean.</summary>
    public void Restore(int stepsLeft)
    {
        auxValues[AuxIndex.ProjectStepsLeft] = stepsLeft;
        if (stepsLeft == 0)
            dirtiness = 0;
    }

    /// <summary>Gives the vehicle a permission that the player has bought, such as to fit twin wheels to an axle.</summary>
    /// <param name="right">Which permission: one of the indices in <see cref="AuxIndex"/>.</param>
    /// <param name="value">Value to store at that index.</param>
    internal void Grant(int right, int value) => auxValues[right] = value;
}
