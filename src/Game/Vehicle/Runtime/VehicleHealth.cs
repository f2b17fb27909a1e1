namespace Vostrane.Game;

public sealed partial class VehicleHealth(VehicleInfo vehicle)
{
    /// <summary>Seconds for which cached damage settings are used.</summary>
    const float cacheInterval = 0.5f;

    float damageMult = 1;

    /// <summary>True if the last hit on this rival came from another rival: the player then gets no reward for wrecking it.</summary>
    public bool lastHitByAi;

    /// <summary>Fractions by which fitted parts and upgrades reduce all damage.</summary>
    public float addedHealthByParts;
    public float addedHealthByUpgrades;
    public float totalDamageMult = 1;

    // What the vehicle's owner has allowed in his settings, as received in multiplayer: damage, realistic damage, and winches
    // of other players.
    public bool mechanicalDamageAllowed;
    public bool realisticMechanicalDamageAllowed;
    public bool otherWinchAllowed;

    // Cached answers whether damage, realistic damage and other players' winches are allowed for this vehicle, each with the
    // time until which it is valid.
    (bool Answer, double Until) cachedMechanicalDamageAllowed = (false, -1);
    (bool Answer, double Until) cachedRealisticMechanicalDamageAllowed = (false, -1);
    (bool Answer, double Until) cachedOtherWinchAllowed = (false, -1);

    public void UpdateDamageMultiplier()
    {
        totalDamageMult = Math.Clamp(
            damageMult * (1 - addedHealthByParts - addedHealthByUpgrades),
            vehicle.aiCar ? 0.65f : 0.35f,
            1.5f
        );
        if (vehicle.Get<SoundController>() is { } sound)
            sound.Body.damageMod = totalDamageMult;
    }

    /// <summary>Whether impacts damage the vehicle. In the tutorial nothing breaks: nobody has told the player of damage yet.</summary>
    public bool GetMechanicalDamageAllowed() =>
        Ask(
            ref cachedMechanicalDamageAllowed,
            static v =>
                v.MyCarMp() && !v.aiCar
                    ? !Session.Current.ftueActive
                        && (!IsFreeRoam || SettingsDataManager.mechanicalDamageInFreeRoam.Value)
                    : v.Health.mechanicalDamageAllowed
        );

    public bool GetRealsiticMechanicalDamageAllowed() =>
        Ask(
            ref cachedRealisticMechanicalDamageAllowed,
            static v =>
                v.MyCarMp() && !v.aiCar
                    ? !IsFreeRoam || SettingsDataManager.realisticMechanicalDamageInFreeRoam.Value
                    : v.Health.realisticMechanicalDamageAllowed
        );

    public bool GetOtherWinchAllowed() =>
        Ask(
            ref cachedOtherWinchAllowed,
            static v =>
                v.MyCarMp()
                    ? SettingsDataManager.otherWinchAllowed.Value
                    : v.Health.otherWinchAllowed
        );

    static bool IsFreeRoam => Session.IsFreeRoam();

    bool Ask(ref (bool Answer, double Until) known, Func<VehicleInfo, bool> question)
    {
        if (Clock.Time >= known.Until)
            known = (question(vehicle), Clock.Time + cacheInterval);
        return known.Answer;
    }
}
