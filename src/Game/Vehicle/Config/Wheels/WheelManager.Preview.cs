namespace Vostrane.Game;

public partial class WheelManager
{
    /// <summary>
    /// Shows a rim, tyre and beadlock ring on the front or rear wheels as a preview; the vehicle's build stays as it is. The
    /// spare wheels get the same parts as the rear ones.
    /// </summary>
    public void PreviewWheels(int rim, int variant, int tire, int bead, bool rear)
    {
        WheelSet set = rear ? Rear : Front;
        set.Instantiating = true;
        set.Selected.Variant = variant;
        Request(set, new WheelParts(rim, variant, tire, bead));
        if (rear)
            StartRoutine(SpareWheelSpawnRoutine(rim, variant, tire, bead));
    }

    void Preview(WheelSet set, WheelParts parts) =>
        PreviewWheels(parts.Rim, parts.Variant, parts.Tire, parts.Bead, set == Rear);

    /// <summary>Fits the wheels of a build, and calls back once the new wheels are complete.</summary>
    public void ResetWheelsFromPreset(VehiclePreset preset, Action? callback)
    {
        if (!inited)
            Init();
        Log.Detail($"ResetWheelsFromPreset Called on {Name}");
        cachedAction = callback;
        Front.Selected = Valid(FittedFront(preset), preset);
        Rear.Selected = Valid(FittedRear(preset), preset);
        // In the daily event the player drives a lent vehicle, so fit the wheels of the lent build instead of the given one.
        VehiclePreset worn =
            Session.Current.dailyRaceMode && Session.LentBuild is { } daily ? daily : preset;
        Front.Installed = Valid(FittedFront(worn), worn);
        Rear.Installed = Valid(FittedRear(worn), worn);
        Preview(Front, Front.Installed);
        Preview(Rear, Rear.Installed);
    }

    /// <summary>Fits the wheels of the vehicle's own build again.</summary>
    public void ResetWheels()
    {
        if (Build is { } build)
            ResetWheelsFromPreset(build, cachedAction);
    }

    /// <summary>Rebuilds the front or rear wheels if their models don't show the parts that are selected for the preview.</summary>
    public void ResetForPreview()
    {
        if (Front.Selected.Rim == -1 || Rear.Selected.Rim == -1)
            return;
        foreach (WheelSet set in (WheelSet[])[Front, Rear])
            if (!set.IsUpToDate)
                Preview(set, set.Selected);
    }

    /// <summary>Previews a rim on the front or rear wheels.</summary>
    public void PreviewRim(bool front, int id, int variant)
    {
        WheelSet set = front ? Front : Rear;
        (set.Selected.Rim, set.Selected.Variant) = (id, variant);
        Preview(set, set.Selected);
    }

    public void PreviewTire(int id, bool rear)
    {
        WheelSet set = rear ? Rear : Front;
        set.Selected.Tire = id;
        Preview(set, set.Selected);
    }

    public void CyclePreviewBead(bool forwards, bool rear)
    {
        WheelSet set = rear ? Rear : Front;
        set.Selected.Bead = Step(set.Selected.Bead, WheelCatalogue.BeadlockNames.Length, forwards);
        Preview(set, set.Selected);
    }

    static int Step(int at, int count, bool forwards)
    {
        if (count == 0)
            return 0;
        int next = at + (forwards ? 1 : -1);
        return next >= count ? 0
            : next < 0 ? count - 1
            : next;
    }

    /// <summary>
    /// Scales all wheels while the player moves a slider. Takes the wheel set-ups in metres and the sidewall textures.
    /// </summary>
    public void RefreshScalesDynamic(float[] front, float[] rear, int rearTexture, int frontTexture)
    {
        Array.Resize(ref front, 14);
        Array.Resize(ref rear, 14);
        ScaleWheels(front, frontTexture);
        ScaleRearWheels(rear, rearTexture);
        ScaleSpareWheels(rear, rearTexture);
        SpawnOrUpdateDuallySpacers(false, rear[WheelSetupSliders.Dually] > 0.95f);
        SpawnOrUpdateDuallySpacers(true, front[WheelSetupSliders.Dually] > 0.95f);
    }

    void ScaleWheels(float[] values, int texIndex) => Scale(Front, values, texIndex);

    void ScaleRearWheels(float[] values, int texIndex) => Scale(Rear, values, texIndex);

    void ScaleSpareWheels(float[] values, int texIndex) =>
        Scale(scalableSpareTires ?? [], values, texIndex);

    static void Scale(WheelSet set, float[] values, int texIndex)
    {
        ScaleWholeWheels(set, values[0]);
        Scale(set.Scalables, values, texIndex);
    }

    static void Scale(ScalableTire[] tires, float[] v, int texture)
    {
        foreach (ScalableTire tire in tires)
        {
            if (tire == null)
                continue;
            // Skip models that aren't loaded yet; they are scaled as soon as they are.
            if (tire.tireRef == null)
                continue;
            if (!tire.inited)
                tire.Init();
            tire.ScaleWheel(
                v[0],
                Math.Clamp(v[1], 0.1f, 0.9f * MathF.Max(v[0], 0.12f)),
                MathF.Max(v[2], 0.05f),
                MathF.Max(v[5], 0.05f),
                v[6],
                v[7],
                v[8],
                v[9],
                v[10],
                v[12],
                v[11],
                v[13],
                texture
            );
        }
    }
}
