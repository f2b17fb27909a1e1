using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>What each key and gamepad button does while driving, for the screens that tell of it.</summary>
static class KeyGuide
{
    /// <summary>A key as it is written on a button, the gamepad's button for the same, and the text that says what it does.</summary>
    public readonly record struct Line(string Key, string Pad, string Id);

    public static readonly Line[] Lines =
    [
        Of("RT LT", "KeyPedals", Keys.Throttle, Keys.Brake),
        Of("L", "KeySteering", Keys.SteerLeft, Keys.SteerRight),
        Of("RB", "KeyHandbrake", Keys.Handbrake),
        Of("LB", "KeyNitrous", Keys.Nitrous),
        Of("A X", "KeyGears", Keys.GearUp, Keys.GearDown),
        Of("Y", "KeyRange", Keys.Range),
        Of("B", "KeyDiffs", Keys.Differentials),
        Of("↓", "KeyRearSteering", Keys.RearSteering),
        Of("→", "KeyCrawl", Keys.Crawl),
        Of("←", "KeyCruise", Keys.Cruise),
        Of("↑", "KeyLights", Keys.Lights),
        Of("View", "KeyCamera", Keys.Camera),
        // Single looks only change between two chase views; those from inside come with quick presses.
        Of("View ×3", "KeyCockpit", Keys.Camera, Keys.Camera, Keys.Camera),
        Of("RS", "KeyLookBack", Keys.LookBack),
        Of("LS", "KeyWinch", Keys.Winch),
        Of("", "KeyWinchRear", Keys.WinchRear),
        Of("↑ ↓", "KeyWinchRope", Keys.WinchIn, Keys.WinchOut),
        Of("LS", "KeyMovingParts", Keys.MovingParts),
        Of("↑ ↓", "KeyMovePart", Keys.PartForth, Keys.PartBack),
        Of("LS", "KeyStartMission", Keys.StartMission),
        Of("", "KeyReset", Keys.Reset),
        Of("", "KeyRestart", Keys.Restart),
        Of("", "KeyChat", Keys.Chat),
        Of("Menu", "KeyPause", Keys.Pause),
        new("Alt Enter", "", "KeyFullScreen"),
    ];

    static Line Of(string pad, string id, params ReadOnlySpan<InputAction> actions)
    {
        List<string> caps = [];
        foreach (InputAction action in actions)
            caps.Add(CapOf(action.Keys[0]));
        return new(string.Join(' ', caps), pad, id);
    }

    static string CapOf(Key key) =>
        key switch
        {
            Key.Escape => "Esc",
            Key.LeftShift => "Shift",
            _ => key.ToString(),
        };

    /// <summary>What a key does, empty for one that does nothing.</summary>
    public static string Says(string key) =>
        Array.Find(Lines, line => line.Key == key) is { Id: not null } found ? T(found.Id) : "";
}
