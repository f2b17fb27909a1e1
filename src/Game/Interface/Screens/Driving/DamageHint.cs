namespace Vostrane.Game;

/// <summary>Tells the driver once that his vehicle is badly damaged, and where he can repair it.</summary>
sealed class DamageHint(InfoLine line)
{
    /// <summary>Seconds for which the hint can be read.</summary>
    const float Reading = 5;

    bool told;

    /// <summary>
    /// Tells the player once that a part of his vehicle is badly damaged, and which key leads to the repair. Called each time
    /// the gauges are refreshed.
    /// </summary>
    public void Step(VehicleInfo vehicle)
    {
        if (vehicle.carDamage is not { componentHealthPercentages: { Length: > 0 } healths })
            return;
        bool isRed = false;
        for (int i = 0; i < healths.Length; i++)
            isRed |= TachometerManager.Shown(i, healths[i]) <= TachometerManager.Serious;
        if (!isRed)
            told = false;
        else if (!told && VehicleCare.CanRepairInLevel)
        {
            told = true;
            string key = KeyGuide.NameOf(Keys.Pause);
            line.ShowInfoText(Labels.T("DamageHint", key), new Color(1, 0.8f, 0.3f, Reading));
        }
    }
}
