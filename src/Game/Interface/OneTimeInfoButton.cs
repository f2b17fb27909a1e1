namespace Vostrane.Game;

/// <summary>A button that is there until it has been pressed once, for ever.</summary>
public class OneTimeInfoButton : Component
{
    string myName = "InfoButton";

    string Key => "hide_" + myName;

    protected override void OnFirstFrame() => Object.Active = !Preferences.GetBool(Key);

    public void OnClick()
    {
        Preferences.SetBool(Key, true);
        Preferences.Save();
        Object.Active = false;
    }
}
