namespace Vostrane.Game;

/// <summary>Hit points of a rival, and the visible damage.</summary>
public partial class SimpleAICarController
{
    /// <summary>
    /// Damage in hit points up to which a hit is ignored. In a derby slight touches count, as they do for the player: there even
    /// somebody who drives slowly wears others down. A single hit never does more damage than <see cref="HardestHit"/>: in a
    /// derby less than in a race, or somebody would be out in the first seconds.
    /// </summary>
    float SlightestHit => derbyMode ? 1 : 5;
    float HardestHit => derbyMode ? 45 : 70;

    static readonly Color greySmoke = new(139 / 255f, 139 / 255f, 139 / 255f, 22 / 255f);

    public float hitPoints { get; private set; } = 150;
    public float maxHitPoints { get; private set; } = 150;

    /// <summary>The game time of the last damage.</summary>
    public double lastDmgTime;

    /// <summary>Whether the vehicle is wrecked and out of the race or derby.</summary>
    public bool deadCar { get; private set; }
    public override bool IsWrecked => deadCar;

    public override float? DerbyHealth =>
        !derbyMode ? null
        : deadCar ? 0
        : Maths.Clamp01(hitPoints / maxHitPoints);

    public GameObject? smoke;
    public GameObject? fire;

    /// <summary>Changes the hit points; negative values are damage. In races slight touches cost none.</summary>
    public override void ModHp(float dmg)
    {
        if (waitToStart || HasArrived || !derbyMode && tracker == null)
            return;
        if (dmg < 0)
            dmg *= Weariness * ShareOf(LastHitter);
        if (MathF.Abs(dmg) <= SlightestHit || Clock.Time - lastDmgTime <= 0.5)
            return;
        lastDmgTime = Clock.Time;
        // Wrecks can't be repaired.
        if (deadCar && dmg > 0)
            return;
        dmg *= 1 + 2 * drivetrain!.GetFractionOfBrokenWheels();
        if (derbyMode && !deadCar && dmg < 0 && LastHitter == PlayerVehicle.Object)
            aiCarCol.Living()?.CountLanded(MathF.Min(-dmg, HardestHit), Object);
        // Repairs stop at full health, or a rival that leaves the arena again and again could never be beaten.
        hitPoints = MathF.Min(
            hitPoints + Math.Clamp(dmg, -HardestHit, HardestHit),
            MathF.Max(hitPoints, maxHitPoints)
        );
        if (hitPoints < 85)
        {
            maxThrottleInput = 1;
            if (!derbyMode || LastHitter == PlayerVehicle.Object)
                soundManager.Living()?.PlaySound((int)SoundManager.SoundTypes.CrowdReactionSmall);
            setSmoke(
                hitPoints < 35 ? Black(200)
                : hitPoints < 65 ? Black(52)
                : greySmoke
            );
        }
        if (hitPoints < 5)
            Die();
    }

    GameObject? LastHitter => Get<SoundController>()?.Body.LastHitObject;

    /// <summary>
    /// Factors on the damage that the player does in easy derbies, where his blows decide, and in medium ones, and that the other
    /// rivals do in easy ones, where nobody is out before he has got at him.
    /// </summary>
    const float ByPlayer = 1.6f;
    const float ByPlayerInMedium = 1.1f;
    const float ByOthers = 0.55f;

    float ShareOf(GameObject? hitter) =>
        !derbyMode || aiCarCol.Living() is not { } field ? 1
        : hitter == PlayerVehicle.Object
            ? field.SparesPlayer ? ByPlayer
                : field.IsForNewcomers ? ByPlayerInMedium
                : 1
        : field.SparesPlayer ? ByOthers
        : 1;

    static Color Black(float alpha) => new(0, 0, 0, alpha / 255);

    void Die()
    {
        if (!deadCar)
        {
            deadCar = true;
            Explode();
            if (aiCarCol != null)
                aiCarCol!.CountWreck(Object);
        }
        setFire();
        maxThrottleInput = 0.3f;
        setSmoke(Black(255));
        allWheels[Chance.Game.Range(0, Math.Min(4, allWheels.Length))]
            .Health.BreakWheel(true, true);
    }

    void setSmoke(Color color)
    {
        if (engine == null)
            return;
        if (smoke == null)
            smoke = EngineEffects.Smoke(engine!);
        smoke!.Active = true;
        smoke.GetInChildren<ParticleSystem>()!.Colour = color;
    }

    void setFire()
    {
        if (engine == null)
            return;
        if (fire == null)
            fire = EngineEffects.Fire(engine!);
        fire!.Active = true;
    }

    void Explode()
    {
        if (engine == null)
            return;
        EngineEffects.Explode(engine!);
        body!.AddForceAt(new Vector3(0, 2.5f, 0), engine!.Position, ForceKind.VelocityChange);
        soundManager.Living()?.PlaySound((int)SoundManager.SoundTypes.CrowdReactionLarge);
        if (Camera.Main is not { } camera)
            return;
        float distance = Vector3.Distance(Position, camera.Position);
        Haptics.ExplosionHaptic(0);
        camera.Get<CarCamerasController>()?.ShakeCamera(0.5f, Maths.Clamp01((20 - distance) / 20));
    }
}
