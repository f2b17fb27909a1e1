using static Vostrane.Game.Labels;
using static Vostrane.Game.SettingsDataManager;

namespace Vostrane.Game;

/// <summary>
/// Setup for a steering wheel controller: asks for its pedals, paddles and gear positions one after the other, and remembers
/// which one the player moved.
/// </summary>
sealed class DrivingWheelScreen : Screen
{
    static readonly (string Id, Setting<int> Place, bool IsPedal)[] steps =
    [
        ("WheelGas", wheelGas, true),
        ("WheelBrake", wheelBrake, true),
        ("WheelClutch", wheelClutch, true),
        ("WheelUp", wheelUp, false),
        ("WheelDown", wheelDown, false),
        ("WheelFirst", wheelFirst, false),
        ("WheelReverse", wheelReverse, false),
    ];

    readonly Text asked;
    readonly Text count;
    int step;

    /// <summary>
    /// Whether the pedal or other control that answered the previous question has been released, so that the next answer can
    /// be read.
    /// </summary>
    bool isFree;

    public DrivingWheelScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("SetUpWheel"), T("SetUpWheelBody"));
        asked = panel.AddText("", TextStyle.Title, Tone.Accent);
        asked.Wrap = true;
        panel.AddToggle("WheelInverted", wheelInverted);
        Row foot = panel.AddRow("Buttons");
        count = foot.Object.AddText("", TextStyle.Small, Tone.Quiet);
        foot.Object.AddSpace();
        foot.Object.AddButton(T("KeyBack"), Close).Wide(Room.Small).IsBack = true;
        Button skip = foot.Object.AddButton(T("WheelSkip"), Next, icon: "next").Wide(Room.Small);
        skip.IsFirst = true;
        root.Add<Watcher>().Screen = this;
    }

    protected override void Open()
    {
        (step, isFree) = (0, false);
        Refresh();
    }

    public override void Refresh()
    {
        asked.Content = T(steps[step].Id);
        count.Content = $"{step + 1} / {steps.Length}";
    }

    void Close() => Ui.HideModalEnum(UIManager.ModalsEnum.DrivingWheelModal);

    void Next()
    {
        isFree = false;
        if (++step == steps.Length)
        {
            step = 0;
            Close();
        }
        Refresh();
    }

    void Watch()
    {
        (_, Setting<int> place, bool isPedal) = steps[step];
        int pressed = isPedal ? DrivingWheel.PressedPedal : DrivingWheel.HeldButton;
        bool isNone = pressed == (isPedal ? 0 : -1);
        if (isNone || !isFree)
        {
            isFree |= isNone;
            return;
        }
        place.Value = pressed;
        Next();
    }

    sealed class Watcher : Component
    {
        public DrivingWheelScreen Screen = null!;

        protected override void OnFrame() => Screen.Watch();
    }
}
