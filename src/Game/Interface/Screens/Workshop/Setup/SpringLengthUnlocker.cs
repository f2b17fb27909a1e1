namespace Vostrane.Game;

/// <summary>
/// The switch below the slider for suspension travel. It lets a vehicle sit lower than its suspension usually allows.
/// </summary>
public sealed class SpringLengthUnlocker : Component
{
    /// <summary>Fraction of the stock suspension travel that is needed to keep the axle from touching the frame.</summary>
    const float ClearOfFrame = 0.225f;

    /// <summary>
    /// Metres by which the body sinks when the travel is shortened by the length of the stock travel, and the most it may
    /// sink over stock tyres.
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
    /// The lowest value of the slider for suspension travel. If the switch is on, it is lower than the suspension normally
    /// allows, but larger tyres (largerTyres: extra radius in metres) leave less room.
    /// </summary>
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
