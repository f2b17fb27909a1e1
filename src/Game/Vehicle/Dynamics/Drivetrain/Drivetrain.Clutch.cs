/*
 * Moves the clutch in each physics step and hands its position to the clutch object. ClutchUpdate
 * compares the engine's speed with thresholds and calls EngageClutch, which closes gradually, or
 * DisengageClutch, which opens. UpdateClutchImpulse then asks the clutch for clutchDragImpulse,
 * which loads the engine in IntegrateEngineSpeed and also sets how long a closing at low revs
 * takes. On a remote vehicle, forcedClutchPosition replaces the position that is worked out here.
 */
namespace Vostrane.Game;

/// <summary>Opens and closes the clutch, by itself or by the driver's foot.</summary>
public partial class Drivetrain
{
    /// <summary>0 open, 1 closed.</summary>
    public float clutchPosition;

    /// <summary>The clutch is being let out slowly in low range.</summary>
    bool disengagingClutch;
    /// <summary>
    /// Stays true from the first closing step until EngageClutch finishes, so a dip in the revs
    /// neither stops the closing nor lets the automatic opening interrupt it.
    /// </summary>
    public bool engaging;
    float clutchDragMult = 1;

    /// <summary>The driveline at the clutch, radians per second.</summary>
    public float clutchSpeed;
    public bool forceClutchEngageSpeed;
    float forcedClutchEngageSpeed = 0.25f;
    public float clutchMaxTorque;
    public bool autoClutch = true;
    public float engageRPM = 1500;
    public float reverseEngageRPM = 2000;
    public float disengageRPM = 1000;
    public float effectiveEngageRPM = 2000;

    /// <summary>Seconds to close.</summary>
    public float clutchEngageSpeed;
    public float clutchDragImpulse;

    /// <summary>How much faster the engine's speed changes while pulling away hard, 1 to 3.</summary>
    public float launchMult = 1;
    float forcedClutchPosition;

    /// <summary>
    /// Uses powerMultiplier as it is at the call, so a later change of power reaches the clutch
    /// only with another call.
    /// </summary>
    public void CalcClutchTorque(float additionalMult)
    {
        clutchMaxTorque = Maths.Round(maxNetTorque * 3.6f) * powerMultiplier * additionalMult * 100;
        clutch!.maxTorque = clutchMaxTorque;
    }

    /// <summary>A vehicle that rolls without throttle turns its engine, and so closes the clutch as the engine would.</summary>
    float ClosingRPM => throttle > 0.1f ? rpm : MathF.Max(rpm, clutchSpeed * angularVelo2RPM);

    void ClutchUpdate()
    {
        float target = signedVelo > -1 ? engageRPM : reverseEngageRPM;
        // Closes a fixed fraction of the gap per step, so the threshold glides when the direction
        // changes: with a 0.02 s step, 2% of what is left.
        effectiveEngageRPM += (target - effectiveEngageRPM) * Maths.Clamp01(Clock.FixedStep);
        if (
            (ClosingRPM >= effectiveEngageRPM || engaging)
            && autoClutch
            && carController!.clutchInput == 0
            && clutch!.clutch_position != 1
            && carController.handbrakeInput == 0
            && ratio != 0
        )
            EngageClutch();
        if (rpm == 0)
            rpm = engineAngularVelo * angularVelo2RPM;
        if (ClosingRPM <= disengageRPM && !engaging && autoClutch && !lowGearEngaged)
            DisengageClutch();
        // Firm braking without throttle opens the clutch even if autoClutch is off or a closing is
        // under way.
        if (throttle <= 0.1f && carController!.brake > 0.9f)
            DisengageClutch();
    }

    /// <summary>Closes the clutch by one step, no further than the engine's speed allows.</summary>
    public void EngageClutch()
    {
        disengagingClutch = false;
        engaging = true;
        // At low revs, a load that is heavy for the engine closes the clutch more slowly: drag 3
        // against net impulse 6 gives 0.5 s, and equal impulses give 1 s.
        clutchEngageSpeed =
            rpm < 0.5f * maxPowerRPM && !electric
                ? Math.Clamp(clutchDragImpulse / (netTorqueImpulse + 0.00001f), 0.33f, 1)
                : 0.25f;
        if (lowGearEngaged && (gear == 0 || !carController!.analogThrottle))
            clutchEngageSpeed = 3;
        if (forceClutchEngageSpeed)
            clutchEngageSpeed = forcedClutchEngageSpeed;
        if (clutchEngageSpeed != 0)
            clutchPosition += Clock.FixedStep / (clutchEngageSpeed + 0.00001f);
        clutchPosition = Maths.Clamp01(clutchPosition);
        if (IsRemote)
            clutchPosition = forcedClutchPosition;
        float low = MathF.Min(disengageRPM, effectiveEngageRPM);
        float high = MathF.Max(disengageRPM, effectiveEngageRPM);
        // With thresholds of 1000 and 1500, 1250 rpm lets the clutch close by half at most. Equal
        // thresholds give 0 and keep it open. This also caps a remote vehicle's forced position.
        float ceiling = high == low ? 0 : Maths.Clamp01((ClosingRPM - low) / (high - low));
        clutchPosition = MathF.Min(ceiling, clutchPosition);
        clutch!.SetClutchPosition(clutchPosition);
        // An automatic in low range counts as done at 0.3 already; a manual gearbox must be fully
        // closed and in the gear that was asked for.
        if (
            automatic && (lowGearEngaged ? clutchPosition > 0.3f : clutchPosition == 1)
            || clutchPosition == 1 && gear == nextGear
        )
            engaging = changingGear = false;
    }

    void DisengageClutch()
    {
        if (lowGearEngaged)
        {
            // Low range opens over half a second from fully closed; otherwise the clutch opens at
            // once, or to a quarter during an automatic change.
            disengagingClutch = clutchPosition > 0;
            if (disengagingClutch)
                clutchPosition -= 2 * Clock.FixedStep;
            if (clutchPosition <= 0)
                (clutchPosition, disengagingClutch) = (0, false);
        }
        else
        {
            clutchPosition = automatic && changingGear ? 0.25f : 0;
            disengagingClutch = false;
        }
        // Under throttle the clutch keeps slipping in proportion to the revs, so the drive isn't
        // cut at once: 1250 rpm between 1000 and 1500 holds at least 0.5.
        if (
            throttle > 0.1f
            && rpm >= disengageRPM
            && rpm <= engageRPM
            && (frontDig || carController!.handbrakeInput == 0)
        )
            clutchPosition = MathF.Max(
                clutchPosition,
                (rpm - disengageRPM) / (engageRPM - disengageRPM + 0.00001f)
            );
        else if (carController != null && carController!.brake > 0.9f)
            clutchPosition = 0;
        if (IsRemote)
            clutchPosition = forcedClutchPosition;
        clutch!.SetClutchPosition(clutchPosition);
    }

    void UpdateClutchImpulse(float totalRotationalInertia)
    {
        // Without a gear or with an open clutch nothing may load the engine, so the previous
        // step's impulse has to be cleared.
        if (ratio == 0 || clutch!.clutch_position == 0)
        {
            clutchDragImpulse = 0;
            if (autoClutch)
                DisengageClutch();
            return;
        }
        clutchDragImpulse = clutch.GetDragImpulse(
            engineAngularVelo,
            clutchSpeed,
            EffectiveEngineInertia,
            totalRotationalInertia,
            ratio,
            wheelImpulse,
            netTorqueImpulse
        );
        if (!float.IsFinite(clutchDragImpulse))
            Log.Warning("clutchDragImpulse is NaN or inf after getting drag impulse");
    }

    /// <summary>Lets the engine change its speed faster in a full-throttle start with the clutch mostly open.</summary>
    void UpdateLaunch()
    {
        float hold =
            clutchPosition
            * (1 - 0.85f * Maths.Clamp01(throttle))
            * (1 - 0.95f * Maths.Clamp01(rpm / maxRPM))
            * 0.1f;
        bool launching =
            clutchPosition >= 0.02f
            && throttle >= 0.95f
            && rpm <= 0.99f * maxRPM
            && rpm >= minRPM + 0.5f * (maxRPM - minRPM)
            && velo <= 15
            && hold < 0.09f;
        // Rises quickly and fades slowly: from 1 to 1.4 and 1.72 in two launching steps, but then
        // only 3.5% of the excess is lost per step.
        launchMult += launching ? (3 - launchMult) * 0.2f : (1 - launchMult) * 0.035f;
    }
}
