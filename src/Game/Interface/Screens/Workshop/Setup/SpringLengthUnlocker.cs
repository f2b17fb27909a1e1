namespace Vostrane.Game;

/// <summary>The switch below the travel's slider that lets a vehicle sit lower than its suspension usually allows.</summary>
public sealed class SpringLengthUnlocker : Component
{
    /// <summary>The share of the stock travel that keeps the axle clear of the frame.</summary>
    const float ClearOfFrame = 0.225f;

    /// <summary>Metres by which the body comes down over stock tyres for each stock travel less, and how far it may.</summary>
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

    /// <summary>The lowest that the slider goes, from what the suspension allows. Tyres that are larger than stock ones, by some metres of radius, need their room.</summary>
    public float LowestOf(float allowed, float stock, float shortest, float largerTyres)
    {
        if (!myToggle.IsOn)
            return MathF.Max(allowed, ClearOfFrame * stock);
        float down = Math.Clamp(RoomForTyres - 1.5f * largerTyres, 0, RoomForTyres);
        return MathF.Max(shortest, (ClearOfFrame - down / DownPerTravel) * stock);
    }

    /// <summary>Shows the switch, which only adjustable suspensions have.</summary>
    public void Offer(bool offered) => myToggle.Object.Active = offered;

    /// <summary>Sets the toggle to on for a vehicle that is lowered already.</summary>
    public void Show(bool lowered) => myToggle.SetSilently(lowered);

    void ToggleLower(bool state) => panel.TakeNewLimits();
}
