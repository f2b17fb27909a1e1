/*
 * Builds steering and pedal pads and turns press and release into full or zero input for the
 * current driver.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Pedals and steering for fingers.</summary>
static class TouchControls
{
    public static void Build(GameObject root, UIManager ui)
    {
        Row steering = root.AddRow("Steering");
        steering.Get<RectArea>()!.Pin(0, 1, right: 32, down: -32);
        // Pressing left sends -1 and right 1; letting go sends 0. The pedals likewise know only 1
        // and 0.
        Pad(steering.Object, "left", on => Set(d => d.SetUISteerInput(on ? -1 : 0)));
        Pad(steering.Object, "right", on => Set(d => d.SetUISteerInput(on ? 1 : 0)));
        Row pedals = root.AddRow("Pedals");
        pedals.Get<RectArea>()!.Pin(1, 1, right: -320, down: -90);
        Pad(pedals.Object, T("Brake"), on => Set(d => d.SetUIBrakeInput(on ? 1 : 0)));
        Pad(pedals.Object, T("Gas"), on => Set(d => d.SetUIThrottleInput(on ? 1 : 0)));

        // Looks the driver up at every press, so the pads follow a change of vehicle; without a
        // driver the press has no effect.
        void Set(Action<MobileCarController> act)
        {
            if (DrivingScreen.Driver(ui) is { } driver)
                act(driver);
        }
    }

    static void Pad(GameObject row, string name, Action<bool> held)
    {
        Button pad = row.AddButton(name, null, ButtonKind.Pad);
        pad.PointerDown += () => held(true);
        pad.PointerUp += () => held(false);
    }
}
