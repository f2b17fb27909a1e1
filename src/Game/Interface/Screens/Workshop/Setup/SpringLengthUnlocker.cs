namespace Vostrane.Game;

/// <summary>
/// The switch below the slider for suspension travel. It lets a vehicle sit lower than its suspension usually allows.
/// </summary>
public sealed class SpringLengthUnlocker : Component
{
    /// <summary>Fraction of the stock suspension travel that is needed to keep the axle from touching the frame.</summary>
    const float ClearOfFrame = 0.225f;

    /// <summary>
    /// How far the body sinks for a shorter suspension: this many metres if the whole stock travel were removed. The next
    /// value is how far it may sink over stock tyres.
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
    /// Returns the lower end of the slider for suspension travel. While the switch is on, it is lower than usual, as far as
    /// the tyres leave room.
    /// </summary>
    /// <param name="allowed">The usual limit.</param>
    /// <param name="stock">The stock travel.</param>
    /// <param name="shortest">The least travel that is possible at all.</param>
    /// <param name="largerTyres">How much larger the tyres' radius is than that of stock ones, in metres.</param>
    public float LowestOf(float allowed, float stock, float shortest, float largerTyres)
    {
        if (!myToggle.IsOn)
            return MathF.Max(allowed, ClearOfFrame * stock);
        float down = Math.Clamp(RoomForTyres - 1.5f * largerTyres, 0, RoomForTyres);
        return MathF.Max(shortest, (ClearOfFrame - down / DownPerTravel) * stock);
    }

    /// <summary>Shows or hides the switch. It is only offered once the vehicle's suspension has been upgraded.</summary>
    public void Offer(bool offered) => myToggle.Object.Active = offered;

    /// <summary>Sets the toggle to on for a vehicle that is lowered already.</summary>
    public void Show(bool lowered) => myToggle.SetSilently(lowered);

    void ToggleLower(bool state) => panel.TakeNewLimits();
}
