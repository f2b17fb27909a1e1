using System.Globalization;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>
/// A row that edits one setup value of a vehicle with a slider or a switch. The slider's unlocked range is marked; if the
/// upgrades don't allow the value at all, the row is locked and says why.
/// </summary>
public sealed class SetupSliderManager : BaseComponent
{
    public SetupMenuManager? man;
    public Slider? mySlider;

    /// <summary>Marks the part of the slider's range that is unlocked.</summary>
    public RangeSlider? myRangeSlider;

    /// <summary>Text with the current value, or the reason why the row is locked.</summary>
    public Text numbersText = null!;
    public bool isToggle;
    public Toggle? myToggle;
    public int myId;

    /// <summary>True once a panel uses this row; before that, its slider has no effect.</summary>
    public bool inited;
    public Text titleText = null!;

    /// <summary>
    /// Level to which the vehicle's suspension must be upgraded to unlock this row; -1 if none is needed. <see
    /// cref="minUpgradeTier"/> is the tier that the type of suspension must have, such as professional or competition.
    /// </summary>
    public int minUpgradeLevel = -1;
    public int minUpgradeTier = -1;
    public SuspensionTypes[] NonApplicableTypes = [];

    /// <summary>
    /// Whether the slider is finer near its lower end. Despite the name, the value grows with the cube of the slider's
    /// position.
    /// </summary>
    public bool quadratic;
    public Button? TypeInButton;

    /// <summary>
    /// Another row that copies this row's value while <see cref="slaveLocked"/> is true; null for none. The player links them
    /// with <see cref="SlaveLock"/>.
    /// </summary>
    public SetupSliderManager? SlaveSlider;
    public bool slaveLocked { get; private set; }
    public Toggle? SlaveLock;

    float sliderVal;
    float currentValue;
    float min;
    float max = 1;

    /// <summary>
    /// The lowest value that the player may choose now; <see cref="high"/> is the highest. The slider shows a wider range, of
    /// which upgrades unlock more.
    /// </summary>
    public float low = 0.25f;
    public float high = 0.75f;

    bool IsWheelRow => man is WheelSetupMenuManager;

    /// <summary>Shows the name of this row, and sets the explanation of what it does.</summary>
    void ShowTitle(Selectable control)
    {
        string id = (IsWheelRow ? "wheelSetup" : "suspSetup") + myId;
        titleText.Content = Labels.T(id);
        control.Explained(id);
    }

    public static float ConvertQuadToVal(float quad, float minV, float maxV) =>
        minV + Maths.Clamp01(quad * quad * quad) * (maxV - minV);

    public static float ConvertValToQuad(float val, float minV, float maxV) =>
        minV == maxV ? 0 : MathF.Cbrt(Maths.Clamp01((val - minV) / (maxV - minV)));

    float PositionOf(float value) => quadratic ? ConvertValToQuad(value, min, max) : value;

    float ValueAt(float position) => quadratic ? ConvertQuadToVal(position, min, max) : position;

    /// <summary>
    /// Shows a value on the slider. minRange and maxRange are the slider's ends, lowLimit and highLimit the part of it that
    /// the player may use. If <c>forceListen</c> is true, the value is also applied to the vehicle, as if the player had
    /// moved the slider.
    /// </summary>
    public void SetValues(
        float minRange,
        float maxRange,
        float lowLimit,
        float highLimit,
        float val,
        bool forceListen
    )
    {
        ShowTitle(mySlider!);
        (min, max, low, high) = (minRange, maxRange, lowLimit, highLimit);
        currentValue = MathF.Max(min, MathF.Min(max, val));
        (float from, float to) = quadratic ? (0, 1) : (min, max);
        (myRangeSlider!.Min, myRangeSlider.Max) = (from, to);
        (myRangeSlider.Low, myRangeSlider.High) = (PositionOf(low), PositionOf(high));
        (mySlider!.Min, mySlider.Max) = (from, to);
        mySlider.Step = (myRangeSlider.High - myRangeSlider.Low) / 20;
        mySlider.Next = IsSize ? NextSize : null;
        mySlider.Origin = !quadratic && min < 0 && max > 0 ? 0 : null;
        if (forceListen)
            mySlider.Value = PositionOf(currentValue);
        else
            mySlider.SetSilently(PositionOf(currentValue));
        UpdateNumbers(currentValue);
    }

    public void SetToggleValue(float val)
    {
        ShowTitle(myToggle!);
        myToggle!.SetSilently(val > 0);
    }

    /// <summary>Called when the player, or the row that this one follows, has moved the slider.</summary>
    public void SliderAction(float val)
    {
        if (!inited)
            return;
        // Limits the value to the unlocked range before the vehicle gets it.
        sliderVal = Kept(val);
        mySlider!.SetSilently(sliderVal);
        currentValue = ValueAt(sliderVal);
        UpdateNumbers(currentValue);
        if (quadratic)
            man!.SetQuadraticValueById(myId, sliderVal);
        else
            man!.SetValueById(myId, sliderVal);
        if (slaveLocked && SlaveSlider != null)
            SlaveSlider!.SliderAction(sliderVal);
    }

    /// <summary>Whether the value is a size in inches, of which only some are made.</summary>
    bool IsSize => IsWheelRow && myId is 0 or 1 or 2 or 5;

    /// <summary>
    /// Returns the slider position to which an arrow key leads: that of another size, however small the unlocked range is.
    /// </summary>
    float NextSize(int way)
    {
        float least = WheelSetupMenuManager.StepOfSize(currentValue);
        float wanted = ValueAt(mySlider!.Value + way * mySlider.Step);
        return PositionOf(
            way > 0
                ? MathF.Max(wanted, currentValue + least)
                : MathF.Min(wanted, currentValue - least)
        );
    }

    /// <summary>
    /// Returns the nearest allowed slider position: within the unlocked range, and for wheels also a size that exists.
    /// </summary>
    float Kept(float position)
    {
        if (IsSize)
            position = PositionOf(WheelSetupMenuManager.RoundSize(ValueAt(position)));
        return MathF.Max(PositionOf(low), MathF.Min(PositionOf(high), position));
    }

    public void ToggleAction(bool val)
    {
        if (inited)
            man!.SetValueById(myId, val ? 1 : 0);
    }

    /// <summary>Locks or unlocks the row. A locked row shows why: if several reasons apply, the one of the last call.</summary>
    /// <param name="toLock">True to lock the row.</param>
    /// <param name="typeReq">Whether another type of suspension is needed.</param>
    /// <param name="levelReq">The upgrade level that is needed; -1 for none.</param>
    /// <param name="tierReq">The suspension tier that is needed; -1 for none.</param>
    public void LockUnlockSlider(bool toLock, bool typeReq, int levelReq, int tierReq)
    {
        // Hide the switch or slider of a locked row, to make room for the reason why it is locked.
        if (isToggle)
            myToggle!.Object.Active = !toLock;
        else
            myRangeSlider!.Object.Active = TypeInButton!.Interactable = !toLock;
        numbersText.Tone = toLock ? Tone.Warning : Tone.Normal;
        if (toLock)
            numbersText.Content = ReasonOf(typeReq, levelReq, tierReq) ?? numbersText.Content;
        else if (isToggle)
            numbersText.Content = "";
        else
            UpdateNumbers(currentValue);
    }

    /// <summary>The vehicle's level of the upgrade that unlocks this row: wheels or suspension.</summary>
    float Level =>
        IsWheelRow ? man!.carUpgrader!.WhlUpgradeLevel : man!.carUpgrader!.SuspUpgradeLevel;

    string? ReasonOf(bool typeReq, int levelReq, int tierReq) =>
        Level < levelReq ? Labels.T("suspLevelNeeded", levelReq)
        : tierReq == 2 ? Labels.T("suspCompTierNeeded")
        : tierReq == 1 ? Labels.T("suspProTierNeeded")
        : tierReq != -1 ? null
        : typeReq ? Labels.T("suspWrongTypeLeaf")
        : isToggle && myId == 4 && IsWheelRow ? Labels.T("unlockDuallyBelow")
        : Labels.T("LOCKED");

    void UpdateNumbers(float val)
    {
        string format =
            max < 2 ? "##0.###"
            : max < 10 ? "##0.##"
            : max < 110 ? "##0.#"
            : val > 999999 ? "### ### ##0"
            : val > 999 ? "### ##0"
            : "##0";
        string plus = min < 0 && val > 0 ? "+" : "";
        numbersText.Content = plus + val.ToString(format, CultureInfo.InvariantCulture);
    }

    /// <summary>Lets the player type the value if he begins with a digit while the slider has the focus.</summary>
    protected override void OnFrame()
    {
        if (mySlider is not { HasFocus: true } || Interface.TookKeys)
            return;
        for (int digit = 0; digit <= 9; digit++)
            if (Input.Pressed(Key.Digit0 + digit))
            {
                TypeIn($"{digit}");
                return;
            }
    }

    /// <summary>Lets the player replace the present value by typing another.</summary>
    public void TypeIn() => TypeIn("");

    /// <summary>Opens a window in which the player types the value as a number.</summary>
    /// <param name="begun">What he has typed already; if it is empty, the window shows the present value.</param>
    void TypeIn(string begun)
    {
        InputField? field = null;
        UIManager.ShowSmallInputModalWithGetTextS(
            titleText.Content,
            out field,
            () =>
            {
                if (field != null)
                    OnInputField(field!.Content);
            },
            null,
            numbersText.Content.Replace(" ", ""),
            PartOfNumber
        );
        if (begun != "" && field != null)
            field!.Content = begun;
    }

    /// <summary>Accepts only characters that can be part of a number. A comma counts as a decimal point.</summary>
    static char PartOfNumber(string before, int at, char typed) =>
        char.IsAsciiDigit(typed) || typed is '-' or '+' && at == 0 ? typed
        : typed is '.' or ',' && !before.Contains('.') ? '.'
        : '\0';

    public void OnInputField(string value)
    {
        if (
            float.TryParse(value, CultureInfo.InvariantCulture, out float number)
            && float.IsFinite(number)
        )
            SetValueAndApply(MathF.Max(low, MathF.Min(high, number)));
    }

    void SetValueAndApply(float val) => SetValues(min, max, low, high, val, true);

    public void LockSlave(bool val) => LockSlave(val, true);

    /// <summary>Links <see cref="SlaveSlider"/> to this row, so that it copies this row's value, or unlinks it.</summary>
    public void LockSlave(bool val, bool applyValue)
    {
        if (SlaveSlider is not { man: not null } follower)
            return;
        slaveLocked = val;
        follower.LockUnlockSlider(val, false, -1, -1);
        if (val && applyValue)
            follower.SliderAction(mySlider!.Value);
    }
}
