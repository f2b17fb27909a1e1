using static Vostrane.Game.DefaultAttachmentData.SuspensionSetupCategories;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>
/// Works out spring and wheel values for builds that only store upgrade levels and slider positions, such as new builds and
/// those of rivals. This happens once; afterwards the build stores the values themselves.
/// </summary>
public static class SliderBuild
{
    /// <summary>Slider positions of an axle, converted to factors on the stock values; 1 means unchanged.</summary>
    readonly record struct Sliders()
    {
        public float Spring { get; init; } = 1;
        public float Bump { get; init; } = 1;
        public float Rebound { get; init; } = 1;
        public float Bar { get; init; } = 1;
        public float Height { get; init; } = 1;
        public float Pressure { get; init; } = 1;

        /// <summary>
        /// Track: change of the track width in metres. Stretch: change of the wheelbase as set with the slider; it is still
        /// multiplied by factors for the suspension type and the upgrade level.
        /// </summary>
        public float Track { get; init; }
        public float Stretch { get; init; }
        public bool HasPortals { get; init; }
    }

    /// <summary>
    /// Factors on the change of the wheelbase that the player sets with a slider, indexed by suspension type. With 0, the
    /// slider has no effect.
    /// </summary>
    static readonly float[] stretchByType =
    [
        0,
        0.3f,
        0.3f,
        0.3f,
        1,
        1,
        1,
        1.8f,
        1,
        1.5f,
        1.5f,
        1.5f,
        1.5f,
        0.25f,
        0.25f,
        0.25f,
    ];

    /// <summary>Works out the spring and wheel values that a build lacks.</summary>
    /// <param name="build">The build to complete.</param>
    /// <param name="stock">Stock values of its model.</param>
    /// <param name="levels">Its upgrade levels; those of a rival aren't stored in the build.</param>
    /// <param name="lift">Metres by which the front and the rear suspension raise the vehicle.</param>
    /// <param name="isRival">True to use random tuning, as rivals do.</param>
    public static void GiveValues(
        VehiclePreset build,
        StockSpec stock,
        UpgradeLevels levels,
        (float Front, float Rear) lift,
        bool isRival
    )
    {
        bool hasWheels = build.hasNewWheelValues;
        if (
            hasWheels
            && build.frontWheelSetup.ElementAtOrDefault(WheelSetupSliders.WheelWidth) == 0
        )
        {
            build.SetWheels(
                StockWheels(build.frontWheelSetup, stock),
                StockWheels(build.rearWheelSetup, stock)
            );
        }
        if (hasWheels && build.hasNewSuspensionValues)
            return;
        (Sliders front, Sliders rear) = isRival ? ByChance(levels) : Read(build, levels);
        if (!hasWheels)
        {
            float[] frontWheels = Wheels(
                stock.Wheel,
                build.frontSuspensionType,
                (build.tireLevel, build.rimLevel, build.wheelWidthLevel),
                front.Pressure,
                build.frontDually,
                false
            );
            float[] rearWheels = Wheels(
                stock.Wheel,
                build.rearSuspensionType,
                (build.tireRearLevel, build.rimRearLevel, build.wheelWidthRearLevel),
                rear.Pressure,
                build.rearDually,
                true
            );
            build.SetWheels(frontWheels, rearWheels);
        }
        if (build.hasNewSuspensionValues)
            return;
        float[] frontSprings = Springs(
            stock,
            stock.Front,
            front,
            levels.Suspension,
            build.frontSuspensionType,
            lift.Front
        );
        float[] rearSprings = Springs(
            stock,
            stock.Rear,
            rear,
            levels.Suspension,
            build.rearSuspensionType,
            lift.Rear
        );
        build.SetSuspension(frontSprings, rearSprings);
    }

    static (Sliders Front, Sliders Rear) Read(VehiclePreset build, UpgradeLevels levels)
    {
        int[] v = build.setupValues;
        int[] a = build.auxValues;
        float track = 0.025f * Math.Clamp((levels.Suspension + levels.Wheels) * 0.25f, 1, 3);
        bool portals = v[SetupIndex.PortalAxles] == 1;
        return (
            With(v[SetupIndex.FrontSpring], v[SetupIndex.FrontSwayBar]) with
            {
                Bump = Damper(v[SetupIndex.FrontDamper]),
                Rebound = Damper(a[AuxIndex.FrontRebound]),
                Height =
                    RideHeight(v[SetupIndex.FrontRideHeight])
                    * Rise(v[SetupIndex.FrontSpring], v[SetupIndex.FrontSwayBar]),
                Pressure = Pressure(v[SetupIndex.FrontTyrePressure], build.installedFrontBeadlock),
                Track = track * v[SetupIndex.FrontTrackWidth],
                Stretch = 0.1f * a[AuxIndex.FrontStretch],
                HasPortals = portals,
            },
            With(a[AuxIndex.RearSpring], a[AuxIndex.RearSwayBar]) with
            {
                Bump = Damper(a[AuxIndex.RearDamper]),
                Rebound = Damper(a[AuxIndex.RearRebound]),
                Height =
                    RideHeight(a[AuxIndex.RearRideHeight])
                    * Rise(a[AuxIndex.RearSpring], a[AuxIndex.RearSwayBar]),
                Pressure = Pressure(a[AuxIndex.RearTyrePressure], build.installedRearBeadlock),
                Track = track * a[AuxIndex.RearTrackWidth],
                Stretch = 0.1f * a[AuxIndex.RearStretch],
                HasPortals = portals,
            }
        );

        static Sliders With(int spring, int bar) =>
            new()
            {
                Spring = VehicleSpec.Slide(spring, 1.5f, 0.16f),
                Bar = bar == 1 ? 0 : VehicleSpec.Slide(bar, 0.4f, 0.3f),
            };

        static float Damper(int x) => VehicleSpec.Slide(x, 0.2f, 0.3f);

        float RideHeight(int x) => 1 + 0.06f * levels.Suspension * (x > 4 ? 3 * (x - 4) : x - 5);

        // Factor on the ride height. If the anti-roll bar is disconnected (slider at 1), the two softest spring settings (1
        // and 2) raise the body.
        static float Rise(int spring, int bar) =>
            (bar, spring) switch
            {
                (1, 1) => 1.6f,
                (1, 2) => 1.2f,
                _ => 1,
            };

        static float Pressure(int x, int beadlock) =>
            Maths.Clamp01(0.166f * (x - 1) * (beadlock == 0 ? 1.1f : 1));
    }

    static (Sliders Front, Sliders Rear) ByChance(UpgradeLevels levels)
    {
        int damping = Chance.Game.Range(-2, 2);
        float damper = 1 + damping * (damping > 0 ? 1 : 0.3f);
        return (
            new()
            {
                Spring = 1 + damping * (damping > 0 ? 0.5f : 0.06f),
                Bump = damper,
                Bar = damper,
                Height = 1 + 0.06f * levels.Suspension * Chance.Game.Range(-2, 2),
                Pressure = 0.166f * Chance.Game.Range(1, 4),
            },
            new()
        );
    }

    static float[] Springs(
        StockSpec model,
        AxleSpec stock,
        Sliders sliders,
        int level,
        SuspensionTypes type,
        float lift
    )
    {
        float stretch = stretchByType.ElementAtOrDefault((int)type) * sliders.Stretch * level / 5f;
        float better = 1 + 0.05f * level;
        float[] v = new float[15];
        v[(int)SpringLength] = stock.suspensionTravel + level * 0.02f * sliders.Height + 2 * lift;
        v[(int)SpringStiffness] = Math.Clamp(
            sliders.Spring * stock.suspensionRate * (1 - 0.05f * level),
            model.LeastSpringRate,
            200000
        );
        v[(int)ShockBump] = Math.Clamp(sliders.Bump * stock.bumpRate * better, 100, 17000);
        v[(int)ShockRebound] = Math.Clamp(sliders.Rebound * stock.reboundRate * better, 100, 18000);
        v[(int)Portals] = sliders.HasPortals ? 1 : 0;
        v[(int)TrackW] = sliders.Track;
        v[(int)Stretch] = stretch * 0.35f;
        v[(int)SwayB] = sliders.Bar * stock.antiRollBarRate * (1 - 0.1f * level);
        return v;
    }

    /// <summary>Works out the wheel values of a build that stores its wheel sizes as levels above the stock size.</summary>
    static float[] Wheels(
        WheelSpec stock,
        SuspensionTypes type,
        (int Tyre, int Rim, int Width) levels,
        float pressure,
        bool twins,
        bool rear
    )
    {
        // Multiplies how much the wheels grow with each size level: heavy-duty suspensions can carry larger wheels.
        float carried =
            SuspensionManager.Is(type, "Monster") ? 1.5f
            : SuspensionManager.Is(type, "HD") ? 1.25f
            : 1;
        float narrower =
            !SuspensionManager.Is(type, "HD") ? 1
            : rear ? 0.8f
            : SuspensionManager.Is(type, "Monster") ? 0.65f
            : 0.7f;
        float radius = stock.radius * (1 + carried * levels.Tyre * 0.04f);
        float rim = stock.rimRadius * (1 + carried * levels.Rim * 0.08f);
        float width = stock.width * (1 + narrower * carried * levels.Width * 0.1f);
        float[] v = new float[14];
        v[WheelSetupSliders.WheelRadius] = WheelConversion.GetTotalDiamInchClamped(radius * 1000);
        v[WheelSetupSliders.RimRadius] = WheelConversion.GetTotalDiamInchClamped(
            MathF.Max(MathF.Min(rim, 0.9f * radius), 0.1f) * 1000
        );
        v[WheelSetupSliders.WheelWidth] = v[WheelSetupSliders.TireWidth] =
            WheelConversion.MmToInchClamped(width * 1000);
        v[WheelSetupSliders.TirePressure] = pressure * 45;
        v[WheelSetupSliders.Dually] = twins ? 1 : 0;
        return v;
    }

    static float[] StockWheels(float[] old, StockSpec stock)
    {
        float[] v = SuspensionFitting.Padded(old, 14);
        (float tyre, float rim, float width) = stock.WheelInches;
        (v[WheelSetupSliders.WheelRadius], v[WheelSetupSliders.RimRadius]) = (tyre, rim);
        v[WheelSetupSliders.WheelWidth] = v[WheelSetupSliders.TireWidth] = width;
        v[WheelSetupSliders.TirePressure] = 45;
        return v;
    }
}
