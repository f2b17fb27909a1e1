namespace Vostrane.Game;

/// <summary>
/// How fast the player usually drives in races, and the rivals that suit him. A pace is a part of a course's par time: who
/// drives at 0.8 needs a quarter more seconds than that. A good driver keeps a pace of 0.85 on every course, as all par times come
/// from drives of the same one.
/// </summary>
static class UsualPace
{
    /// <summary>The pace from which a player's first field is drawn.</summary>
    const float Newcomer = 0.77f;

    /// <summary>
    /// The pace that most players reach in their next races. One race says little, so that the first one is remembered as if it came
    /// after this.
    /// </summary>
    const float Average = 0.86f;

    /// <summary>
    /// Factor by which the buggy that newcomers are lent for their first race is faster than trucks of their own, as measured there with
    /// the same driver. With more, they would seem slow drivers, and be alone in front in their second race.
    /// </summary>
    const float Buggy = 1.05f;

    /// <summary>Limits of the remembered pace: one race spent in a ditch shouldn't bring rivals that crawl.</summary>
    const float Slowest = 0.5f;
    const float Fastest = 1.25f;

    /// <summary>
    /// How far the memory moves to the pace of the last race, if that was faster or slower than usual. What mishaps cost is no part of
    /// that pace, so that one slow race tells a beginner from most other players.
    /// </summary>
    const float Up = 0.75f;
    const float Down = 0.7f;

    /// <summary>
    /// The slowest pace that a later race tells, as a part of the remembered one: whoever was far slower than usual was in trouble, and
    /// would be alone in front the next time.
    /// </summary>
    const float Believed = 0.88f;

    /// <summary>
    /// Fraction by which each overall level makes the player faster. On courses full of bends that is little. His pace is
    /// remembered without it.
    /// </summary>
    const float Upgrades = 0.02f;

    /// <summary>
    /// Fraction by which rivals are slower for each overall level of the player's truck: who has saved up for an engine wants to
    /// see it.
    /// </summary>
    const float Reward = 0.005f;

    /// <summary>
    /// The best rival's pace in the easiest races, as a part of the player's usual one, and what each step of
    /// <see cref="LevelTraits.HardnessOf"/> adds.
    /// </summary>
    const float Easiest = 0.942f;
    const float Harder = 0.027f;

    /// <summary>
    /// The best rival's pace in easy races grows by this for each race that the player has won since he lost one, up to the second value:
    /// whoever always wins meets somebody who can beat him.
    /// </summary>
    const float Respect = 0.015f;
    const float Respected = 1;

    /// <summary>
    /// Fraction by which a field may be better or worse than that, so that not every race is decided by the same second.
    /// </summary>
    const float Luck = 0.02f;

    /// <summary>Range of the fraction by which each rival is slower than the one before him: 1 to 2.5 seconds in a minute.</summary>
    const float Closest = 0.017f;
    const float Widest = 0.04f;

    /// <summary>
    /// Factor on these gaps in easy races, up to this hardness, where one slip costs a place or two and not all of them.
    /// </summary>
    const float EasyGaps = 1.7f;
    const float Easy = 1.5f;

    /// <summary>
    /// Factor on these gaps in a player's first race: nobody knows yet how he drives, and one rival should be near him.
    /// </summary>
    const float Unknown = 3;

    /// <summary>
    /// Fraction by which rivals are slower for each time that the player has lost to them, and the most times that count.
    /// </summary>
    const float Mercy = 0.03f;
    const int Mercies = 4;

    /// <summary>The same as <see cref="Buggy"/> for the trucks that people lend for their stories.</summary>
    const float Lent = 1.08f;

    /// <summary>How much faster the player is in the vehicle that he drives now than in trucks of his own.</summary>
    static float Help =>
        PlayerVehicle.Current is not { vehiclePreset: { } build } ? 1
        : build == GarageManager.Instance.Living()?.ftuePresetRace ? Buggy
        : GarageManager.Instance.Living()?.garageData.ownedVehicles?.Contains(build) == false ? Lent
        : 1 + Mighty * Maths.Clamp01((Setup.PullOf(build.modelId) - UsualPull) / MonstersPull);

    /// <summary>
    /// Fraction by which a monster truck makes its owner faster than other trucks do: his rivals are better, or he would be alone in
    /// front from the first bend on.
    /// </summary>
    const float Mighty = 0.1f;

    /// <summary>
    /// Horsepower for each kilogram up to which a stock model counts as a usual truck, and how much more a monster truck has.
    /// </summary>
    const float UsualPull = 0.17f;
    const float MonstersPull = 0.25f;

    /// <summary>Remembers a race that the player has finished.</summary>
    /// <param name="level">His vehicle's overall level.</param>
    public static void Learn(float pace, float level)
    {
        pace /= Help * (1 + Upgrades * level);
        PlayerProgress progress = NativeManager.playerData3.Progress;
        float before = progress.racePace > 0 ? progress.racePace : Average;
        if (progress.racePace > 0)
            pace = MathF.Max(pace, Believed * before);
        float now = Maths.Lerp(before, pace, pace > before ? Up : Down);
        progress.KeepRacePace(Math.Clamp(now, Slowest, Fastest));
    }

    /// <summary>The pace that the player will probably drive, in a vehicle of this overall level; 0 if nobody knows yet.</summary>
    public static float Expect(float level) =>
        NativeManager.playerData3.Progress.racePace * Help * (1 + Upgrades * level);

    /// <summary>Draws the paces of a race's rivals, in random order.</summary>
    /// <param name="rivals">The number of rivals.</param>
    /// <param name="hardness">How hard they are to beat, as <see cref="LevelTraits.HardnessOf"/> says.</param>
    /// <param name="lost">How often the player has lost to them.</param>
    /// <param name="meeting">What they know of him.</param>
    public static float[] DrawField(int rivals, float hardness, float lost, Meeting meeting)
    {
        float usual = meeting.Usual;
        float best = Easiest + Harder * hardness;
        best = MathF.Max(best, MathF.Min(best + Respect * meeting.Wins, Respected));
        float pace = (usual > 0 ? usual : Newcomer * Help) * best;
        pace *= 1 - Reward * meeting.Level;
        pace *= 1 - Mercy * Math.Min(lost, Mercies);
        pace *= 1 + Chance.Game.Range(-Luck, Luck);
        float apart =
            usual <= 0 ? Unknown
            : hardness < Easy ? EasyGaps
            : 1;
        float[] field = new float[rivals];
        for (int i = 0; i < rivals; i++)
        {
            int place = Chance.Game.Range(0, i + 1);
            (field[i], field[place]) = (field[place], pace);
            pace *= 1 - apart * Chance.Game.Range(Closest, Widest);
        }
        return field;
    }
}
