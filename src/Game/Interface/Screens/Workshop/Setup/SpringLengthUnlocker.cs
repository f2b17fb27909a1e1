namespace Vostrane.Game;

/// <summary>
/// The switch below the slider for suspension travel. It lets a vehicle sit lower than its suspension usually allows.
/// </summary>
public sealed class SpringLengthUnlocker : Component
{
    /// <summary>
    /// The shortest suspension travel at which the axle doesn't touch the frame, as a fraction of the stock travel.
    /// </summary>
    const float ClearOfFrame = 0.225f;

    /// <summary>
    /// Converts a reduction of the suspension travel, as a fraction of the stock travel, to the metres by which the body
    /// sinks. <see cref="RoomForTyres"/> is how many metres it may sink with stock tyres.
    /// </summary>
    const float DownPerTravel = 1.3333f;
    const float RoomForTyres = 0.25f;

    SuspensionSetupMenuManager panel = null!;
    Toggle myToggle = null!;

    public static SpringLengthUnlocker Add(GameObject row, SuspensionSetupMenuManager panel)
    {
        SpringLengthUnlocker made = row.Add<SpringLengthUnlocker>();
        made.panel = panel;
        made.myToggle = row.AddToggle(Labels.T("EvenLower"), false, made.ToggleLower)
            .Explained("EvenLower");
        return made;
    }

    /// <summary>
    /// Returns the lowest suspension travel that the slider allows. The switch lowers it, but less so with larger tyres,
    /// which need the room.
    /// </summary>
    /// <param name="allowed">The lowest travel while the switch is off.</param>
    /// <param name="stock">The stock travel.</param>
    /// <param name="shortest">The lowest travel that the slider can ever show.</param>
    /// <param name="largerTyres">How much larger the tyres' radius is than that of stock ones, in metres.</param>
    public float LowestOf(float allowed, float stock, float shortest, float largerTyres)
    {
        if (!myToggle.IsOn)
            return MathF.Max(allowed, ClearOfFrame * stock);
        float down = Math.Clamp(RoomForTyres - 1.5f * largerTyres, 0, RoomForTyres);
        return MathF.Max(shortest, (ClearOfFrame - down / DownPerTravel) * stock);
    }

    /// <summary>
    /// Shows or hides the switch that lets the vehicle sit lower. It is only offered once the vehicle's suspension has been
    /// upgraded.
    /// </summary>
    public void Offer(bool offered) => myToggle.Object.Active = offered;

    /// <summary>Sets the toggle to on for a vehicle that is lowered already.</summary>
    public void Show(bool lowered) => myToggle.SetSilently(lowered);

    void ToggleLower(bool state) => panel.TakeNewLimits();
}
