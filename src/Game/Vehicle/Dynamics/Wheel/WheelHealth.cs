using System.Collections;

namespace Vostrane.Game;

/// <summary>Health of a wheel: impacts wear its spring, damper and hub; once the hub is worn out, the wheel breaks off.</summary>
public sealed class WheelHealth(Wheel wheel)
{
    /// <summary>Upper limit for the health of a wheel's spring, damper and hub, however many upgrades the vehicle has.</summary>
    const float MostHealth = 10;

    /// <summary>Impulse in newton seconds up to which an impact does no damage.</summary>
    public const float Threshold = 340;

    float wheelDamage => 1 - hubHealth / defaultHubHealth;

    bool Realistic => wheel.drivetrain!.vehicleInfo!.Health.GetRealsiticMechanicalDamageAllowed();

    /// <summary>Damages the wheel by one impact, given its impulse, its speed and a damage factor for each part.</summary>
    public void ProcessCollision(
        float magnitude,
        float relVelMag,
        float mult,
        float suspensionMult,
        float hubMult
    )
    {
        if (
            !(magnitude > Threshold)
            || !wheel.drivetrain!.vehicleInfo!.Health.GetMechanicalDamageAllowed()
        )
            return;
        bool realistic = Realistic;
        float speed = Maths.Clamp01(relVelMag / 100);
        float damage =
            Maths.Clamp01(magnitude / 80000)
            * 3
            * 2
            * speed
            * speed
            * 10
            * mult
            * (realistic ? 22.5f : 1);
        DamageSpring(damage * 0.015f * suspensionMult, realistic);
        DamageDamper(damage * 0.05f * suspensionMult, realistic);
        DamageHub(damage * 0.035f * hubMult, realistic);
        RefreshDamagePercentages();
    }

    static float Worn(float health, float by, float most) =>
        Math.Clamp(health - Math.Clamp(by, 0, most), 0, MostHealth);

    void DamageSpring(float hpFraction, bool realistic)
    {
        springHealth = Worn(springHealth, hpFraction, realistic ? 0.99f : 0.2f);
        if (springHealth < 0.05f)
            wheel.newContavo.WearOutSpring(
                wheel.drivetrain!.carUpgrader!.Stock.Mass
                    / (wheel.axles!.allWheels.Length * 0.125f)
                    * 1.25f
            );
    }

    void DamageDamper(float hpFraction, bool realistic)
    {
        damperHealth = Worn(damperHealth, hpFraction, realistic ? 0.99f : 0.2f);
        if (damperHealth < 0.15f)
            wheel.newContavo.WearOutDamper(damperHealth < 0.05f);
    }

    void DamageHub(float hpFraction, bool realistic)
    {
        hubHealth = Worn(hubHealth, hpFraction, realistic ? 0.79f : 0.1f);
        if (isBroken)
            return;
        wheel.newContavo.Bend(wheelDamage);
        if (hubHealth < 0.01f)
            BreakWheel(true, false);
    }

    void RefreshDamagePercentages()
    {
        if (wheel.drivetrain!.vehicleInfo!.carDamage is { } damage)
            damage.RefreshComponentDamage();
    }

    /// <summary>
    /// Breaks the wheel off. With <c>spawnBodies</c>, the wheel is left lying on the ground, and the bare hub scrapes along.
    /// With <c>breakCar</c>, all wheels of the vehicle also stop turning at that moment.
    /// </summary>
    public void BreakWheel(bool spawnBodies, bool breakCar)
    {
        if (isBroken)
            return;
        if (breakCar)
            wheel.drivetrain!.BreakWheel();
        isBroken = true;
        if (wheel.model != null)
            wheel.model!.Active = false;
        wheel.newContavo.StandOnHub();
        SetAxleSolid(false);
        if (!spawnBodies || wheel.model == null)
            return;
        // A broken-off wheel no longer spins.
        wheel.myScalableTire.Living()?.spinWheel?.SetSpeed(0);
        brokenWheel = wheel.model!.Copy(wheel.model.Position, wheel.model.Rotation);
        foreach (GameObject part in brokenWheel.Tree())
            part.Layer = Layers.LooseParts;
        brokenWheel.Active = true;
        HullCollider hull = brokenWheel.Add<HullCollider>();
        hull.Points =
        [
            .. ContavoWheel.HalfWheel(wheel.radius, wheel.tireWidth, true),
            .. ContavoWheel.HalfWheel(wheel.radius, wheel.tireWidth, false),
        ];
        RigidBody loose = brokenWheel.Add<RigidBody>();
        loose.Mass = wheel.mass;
        // Another player's vehicle may overlap this player's one, and the wheel would hurl it away.
        if (!wheel.drivetrain!.vehicleInfo!.MySim() && PlayerVehicle.Current is { myBody: { } own })
            Physics.PassThrough(loose, own, true);
        wheel.Spin(0);
        wheel.StartRoutine(ApplyForceToRigidBodyAfterAFrame(loose));
        rimScraping = true;
    }

    /// <summary>
    /// Switches the colliders of a solid axle on or off. They are off while a wheel is missing: resting on them, the vehicle
    /// would stand too high. Instead, the axle may sink into the ground a little, and the hub carries the load.
    /// </summary>
    void SetAxleSolid(bool solid)
    {
        if (wheel.Mount.Beam != null)
            foreach (Collider part in wheel.Mount.Beam!.Object.GetAllInChildren<Collider>(true))
                part.Enabled = solid;
    }

    /// <summary>Moves a wheel that came off out of the vehicle's way and gives it a push.</summary>
    IEnumerator ApplyForceToRigidBodyAfterAFrame(RigidBody bWBody)
    {
        Vector3 outwards = wheel.drivetrain!.Object.Right * (wheel.isLeft ? -1 : 1);
        bWBody.Object.Position += outwards * wheel.width;
        for (int frame = 0; frame < 4; frame++)
            yield return null;
        if (bWBody != null)
            bWBody!.AddForceAt(2 * outwards, wheel.Position, ForceKind.VelocityChange);
    }

    public void UnBreak() => UnBreak(true);

    /// <summary>Puts the wheel back on: with fullHeal as good as new, otherwise just good enough to drive home.</summary>
    public void UnBreak(bool fullHeal)
    {
        if (brokenWheel != null)
            GameObject.Destroy(brokenWheel);
        brokenWheel = null;
        wheel.drivetrain!.UnBreakWheels();
        wheel.newContavo.Enabled = true;
        SetAxleSolid(true);
        if (wheel.model != null)
            wheel.model!.Active = true;
        RefreshDefaultHealth();
        if (fullHeal)
        {
            springHealth = damperHealth = steeringHealth = defaultSuspensionHealth;
            hubHealth = defaultHubHealth;
            wheel.newContavo.Bend(0);
        }
        else
        {
            springHealth = MathF.Max(springHealth, 0.15f * defaultSuspensionHealth);
            damperHealth = MathF.Max(damperHealth, 0.15f * defaultSuspensionHealth);
            steeringHealth = MathF.Max(steeringHealth, 0.25f * defaultSuspensionHealth);
            hubHealth = MathF.Max(hubHealth, 0.2f * defaultHubHealth);
            wheel.newContavo.Bend(MathF.Min(wheel.newContavo.Damage, wheelDamage));
        }
        rimScraping = false;
        wheel.QuickRefreshNewWheelValues();
        wheel.Spin(0);
        isBroken = false;
    }

    void RefreshDefaultHealth()
    {
        if (
            wheel.drivetrain == null
            || wheel.drivetrain!.carUpgrader is not { suspensionManager: { } suspension } upgrader
            || wheel.drivetrain.vehicleInfo.Living()?.vehiclePreset is not { } build
        )
            return;
        bool front = !wheel.isRear();
        SetDefaultWheelAndSuspensionHealth(
            suspension.GetTier(front),
            suspension.GetSuspensionTypeMult(front),
            build.suspensionUpgradeLevel,
            build.wheelUpgradeLevel,
            build.engineUpgradeLevel
        );
    }

    void SetDefaultWheelAndSuspensionHealth(
        float suspensionTier,
        float springTypeMult,
        float suspensionLevel,
        float wheelLevel,
        float engineLevel
    )
    {
        defaultWheelHealth =
            (suspensionTier * 2.5f * 0.25f + wheelLevel * 0.35f + 1) * springTypeMult;
        defaultSuspensionHealth =
            (suspensionTier * 2.5f + 1 + suspensionLevel * 0.4f) * springTypeMult;
        int? vehicle =
            wheel.drivetrain == null
                ? null
                : wheel.drivetrain!.vehicleInfo.Living()?.vehiclePreset?.modelId;
        // The LTV's short springs on balloon tyres bottom out on every road.
        if (
            vehicle
            is (int)DefaultAttachmentData.ReadableVehicleNames.LilTimmy
                or (int)DefaultAttachmentData.ReadableVehicleNames.Derp
        )
        {
            defaultWheelHealth *= 3;
            defaultSuspensionHealth *= 3;
        }
        defaultHubHealth =
            (
                suspensionTier * 0.6f
                + engineLevel * 0.3f
                + defaultSuspensionHealth * 1.2f
                + defaultWheelHealth
            ) / 3;
        // A new part gets no more health than MostHealth, because every impact cuts the health down to this value. With more,
        // even the lightest one would take away all the excess.
        defaultSuspensionHealth = MathF.Min(defaultSuspensionHealth, MostHealth);
        defaultHubHealth = MathF.Min(defaultHubHealth, MostHealth);
    }

    /// <summary>Loads the wheel's health that was saved with the vehicle's build.</summary>
    void LoadHealth()
    {
        RefreshDefaultHealth();
        if (
            wheel.drivetrain!.vehicleInfo.Living()?.vehiclePreset?.savedWheelHealth is not { } saved
            || wheel.thisWheelId >= saved.Length
        )
            return;
        PerWheelHealthContainer own = saved[wheel.thisWheelId];
        springHealth = own.springHealth * defaultSuspensionHealth;
        damperHealth = own.damperHealth * defaultSuspensionHealth;
        steeringHealth = defaultSuspensionHealth;
        hubHealth = own.hubHealth * defaultHubHealth;
        wheel.newContavo.Bend(1 - own.hubHealth);
    }

    public void LoadHealthWithWait() => wheel.StartRoutine(LoadWhenReady(), nameof(LoadWhenReady));

    IEnumerator LoadWhenReady()
    {
        while (wheel.drivetrain!.vehicleInfo!.spawning)
            yield return null;
        LoadHealth();
        yield return Wait.Seconds(0.3f);
        // Calls the three damage methods below with a damage of 0. This changes no health, but restores the effects of parts
        // that are already worn.
        bool realistic = Realistic;
        DamageSpring(0, realistic);
        DamageDamper(0, realistic);
        DamageHub(0, realistic);
        RefreshDamagePercentages();
    }

    /// <summary>The broken-off wheel lying on the ground; null if the wheel is on the vehicle.</summary>
    public GameObject? brokenWheel { get; private set; }

    // Health of the wheel's parts: 0 is broken. A new part has about 1, and up to 10 with upgrades.
    public float springHealth { get; private set; } = 1;
    public float damperHealth { get; private set; } = 1;
    public float steeringHealth { get; private set; } = 1;
    public float hubHealth { get; private set; } = 1;

    /// <summary>Sets the health of the wheel's parts as another player's game reports it.</summary>
    public void Follow(float hub, float damper, float spring, float steering)
    {
        (hubHealth, damperHealth) = (hub, damper);
        (springHealth, steeringHealth) = (spring, steering);
    }

    float defaultWheelHealth = 1;

    public float defaultSuspensionHealth { get; private set; } = 1;

    public float defaultHubHealth { get; private set; } = 1;

    public bool isBroken { get; private set; }

    public bool rimScraping { get; private set; }

    /// <summary>Ends the scraping of the rim, because the wheel is a new one.</summary>
    public void StopScraping() => rimScraping = false;
}
