namespace Vostrane.Game;

public partial class Mission
{
    /// <summary>Seconds without movement after which a derby driver counts as stuck.</summary>
    const float Stuck = 2;

    /// <summary>
    /// Number of checkpoints passed in this lap, as shown to the player. From the second lap on it begins at 1, because he
    /// has just passed the mission's marker, where each lap ends.
    /// </summary>
    int passed;

    /// <summary>Whether the player may reset his vehicle. False while it is held at the start.</summary>
    bool mayRecover = true;

    /// <summary>Number of objectives that the player has reached, and of all.</summary>
    private protected virtual (int, int) Reached => (passed, Checkpoints.Length + 1);

    internal MissionStatus Status
    {
        get
        {
            AICarCollection? rivals = Kind.HasRivals ? aiCarCol.Living() : null;
            RaceManager? race = rivals != null ? rivals.raceManager.Living() : null;
            bool isStuck = Kind.HasWay || carDynamics is { timeWithoutMotion: > Stuck };
            return new MissionStatus
            {
                Seconds = Kind.HasClock ? timer : null,
                Checkpoints = Kind.HasWay ? Reached : default,
                // The player's place is 0 until it is worked out for the first time, a moment after the start. Until then
                // none is shown.
                Position = race is { playerPosition: > 0 }
                    ? (race.playerPosition, race.allCars.Length)
                    : default,
                Laps = race != null && IsCircuit ? (race!.playerLap, race.numberOfLaps) : default,
                Gap = race.Living() is { PlayerGap: { } gap } ? (int)MathF.Round(gap) : null,
                Derby =
                    rivals != null && !Kind.HasWay
                        ? (rivals.PlayerPosition, playerKills, rivals.Running, rivals.derbyCars)
                        : default,
                LastOut = rivals != null && !Kind.HasWay ? rivals.LastOut : default,
                Arrived = race != null ? race!.Arrived : 0,
                Kills = playerKills,
                IsWrecked = mControl!.hitPoints < 1,
                Health = mControl.hitPoints / mControl.maxHp,
                CanReset = mayRecover && isStuck,
                CanRestart = mayRecover,
            };
        }
    }
}
