namespace Vostrane.Game;

public partial class Mission
{
    /// <summary>Seconds without movement after which a derby driver counts as stuck.</summary>
    const float Stuck = 2;

    /// <summary>
    /// Number of checkpoints that the player has passed in this lap. From the second lap on, the start line counts as the
    /// first.
    /// </summary>
    int passed;

    /// <summary>Whether the player may reset his vehicle. False while it is held at the start.</summary>
    bool mayRecover = true;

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
                Checkpoints = Kind.HasWay ? (passed, Checkpoints.Length + 1) : default,
                // The player's place in the race is only known a moment after the start.
                Position = race is { playerPosition: > 0 }
                    ? (race.playerPosition, race.allCars.Length)
                    : default,
                Laps = race != null && IsCircuit ? (race!.playerLap, race.numberOfLaps) : default,
                Derby =
                    rivals != null && !Kind.HasWay
                        ? (rivals.PlayerPosition, playerKills, rivals.Running, rivals.derbyCars)
                        : default,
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
