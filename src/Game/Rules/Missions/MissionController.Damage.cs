using System.Collections;

namespace Vostrane.Game;

/// <summary>Damage to the player's vehicle in a mission, and its effects: smoke, fire, and an explosion.</summary>
public partial class MissionController
{
    /// <summary>Seconds after a collision during which further collisions do no damage.</summary>
    const float BetweenHits = 1.5f;

    /// <summary>Factor on the damage of a player who just waits in a derby.</summary>
    const float OnEasyTarget = 2;

    public float hitPoints { get; private set; } = 100;
    public float maxHp { get; private set; } = 140;

    /// <summary>Whether collisions do damage. False just after the start.</summary>
    bool canDamage;

    /// <summary>Game time of the last collision that did damage.</summary>
    double lastDamageTime;

    /// <summary>Whether the player's vehicle has exploded in this mission.</summary>
    public bool exploded { get; private set; }
    GameObject? selCar;

    /// <summary>Position under the hood of the player's vehicle where smoke and fire appear.</summary>
    GameObject? engineG;
    public GameObject? smoke;
    public GameObject? fire;

    static readonly Color greySmoke = new(139 / 255f, 139 / 255f, 139 / 255f, 22 / 255f);
    static readonly Color blackSmoke = new(0, 0, 0, 52 / 255f);

    void TakeVehicle(GameObject vehicle)
    {
        killFire();
        (smoke, fire) = (null, null);
        selCar = vehicle;
        engineG = vehicle.Find("Engine");
    }

    /// <summary>
    /// Adds <c>dmg</c> to the hit points of the player's vehicle: negative values are damage, positive ones repair it.
    /// </summary>
    public void modHp(float dmg, VehicleInfo? hitter = null)
    {
        if (MathF.Abs(dmg) <= 1 || Clock.Time - lastDamageTime <= BetweenHits)
            return;
        lastDamageTime = Clock.Time;
        // The truck lent for the tutorial doesn't burn: the player hasn't been told of damage yet.
        if (!restrictMissionStarts || !canDamage || Session.Current.ftueActive)
            return;
        // A wreck can't be repaired, not even by the reward for a rival that burns out after it.
        if (dmg > 0 && hitPoints < 1)
            return;
        dmg = Math.Clamp(dmg, -30, 30);
        if (activatedMission.Living() is { } mission)
        {
            float harm = mission.Kind.Harm(mission.missionAiLevel);
            dmg *=
                dmg < 0
                    ? harm * (mission.aiCarCol.Living()?.HarmToMonster ?? 1)
                    : MathF.Min(harm, 1);
        }
        if (dmg < 0 && activatedMission is { aiCarCol.IsPlayerEasyTarget: true })
            dmg *= OnEasyTarget;
        if (dmg < 0)
        {
            activatedMission.Living()?.Tally.CountBlow(-dmg, selCar!, hitter);
            if (-dmg >= DerbyTally.Felt)
                hitter.Living()?.Get<SimpleAICarController>()?.EndTurn(selCar!);
        }
        hitPoints = Math.Clamp(hitPoints + dmg, 0, maxHp);
        if (hitPoints < 85)
        {
            setSmoke(greySmoke);
            // In a derby the crowd cheers for blows that the player lands.
            if (activatedMission is not { Kind.HasWay: false })
                soundManager.Living()?.PlaySound((int)SoundManager.SoundTypes.CrowdReactionSmall);
        }
        if (hitPoints < 65)
            setSmoke(blackSmoke);
        if (hitPoints < 35)
            setFire();
    }

    IEnumerator DamageDelay()
    {
        canDamage = false;
        yield return Wait.Seconds(2);
        canDamage = true;
    }

    void setSmoke(Color color)
    {
        if (engineG == null)
            return;
        if (smoke == null)
            smoke = EngineEffects.Smoke(engineG!);
        smoke!.Active = true;
        smoke.GetInChildren<ParticleSystem>(true)!.Colour = color;
    }

    void setFire()
    {
        if (engineG == null)
            return;
        if (fire == null)
            fire = EngineEffects.Fire(engineG!);
        fire!.Active = true;
    }

    /// <summary>Puts out the fire and smoke.</summary>
    public void killFire()
    {
        exploded = false;
        if (fire != null)
            fire!.Active = false;
        if (smoke != null)
            smoke!.Active = false;
    }

    /// <summary>Blows up the player's vehicle, at most once in a mission.</summary>
    public void Explode()
    {
        if (exploded || engineG == null)
            return;
        exploded = true;
        EngineEffects.Explode(engineG!);
        soundManager.Living()?.PlaySound((int)SoundManager.SoundTypes.CrowdReactionLarge);
        if (Camera.Main is not { } camera)
            return;
        float distance = Vector3.Distance(engineG!.Position, camera.Position);
        Haptics.ExplosionHaptic(distance);
        selCar!
            .Get<RigidBody>()!
            .AddForceAt(new Vector3(0, 2.5f, 0), engineG!.Position, ForceKind.VelocityChange);
        camera.Get<CarCamerasController>()?.ShakeCamera(0.5f, Maths.Clamp01((20 - distance) / 20));
    }
}
